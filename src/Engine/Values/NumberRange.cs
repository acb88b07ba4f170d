/*
 * Holds two limits and picks evenly between them; through IParsable, ValueParser can read it
 * without an entry of its own.
 */
using System.Globalization;

namespace Engine;

/// <summary>A range from which a random number is picked. In content files it is one number, or two: "0.5 1.5".</summary>
public readonly record struct NumberRange(float Min, float Max) : IParsable<NumberRange>
{
    public static implicit operator NumberRange(float value) => new(value, value);

    /// <summary>
    /// NextSingle is at least 0 and below 1, so equal limits always give that number. Min may
    /// exceed Max.
    /// </summary>
    public float Pick(Random random) => Min + ((Max - Min) * random.NextSingle());

    public static NumberRange Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out NumberRange range) ? range : throw new FormatException($"\"{s}\" is neither one number nor two.");

    public static bool TryParse(string? s, IFormatProvider? provider, out NumberRange result)
    {
        string[] words = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        float min = 0f;
        float max = 0f;
        // For a single word, words[0] and words[^1] are the same, so "2" gives 2 to 2. Null or
        // blank text has no words and fails.
        bool isRange = words.Length is 1 or 2 && Read(words[0], out min) && Read(words[^1], out max);
        result = new NumberRange(min, max);
        return isRange;

        static bool Read(string word, out float number) => float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
    }
}
