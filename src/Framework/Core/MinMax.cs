using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Veltrix.Util;

/// <summary>A range set in the content, written as one number or two: "1 3".</summary>
public class MinMax : IParsable<MinMax>
{
    public float Min;
    public float Max;

    public MinMax()
    {
    }

    public MinMax(float inMin, float inMax)
    {
        Min = inMin;
        Max = inMax;
    }

    public float GetRandomValue() => Runtime.Current.Random.Range(Min * 1000f, Max * 1000f) / 1000f;

    public float GetRandomFloat() => GetRandomValue();

    /// <summary>Returns a random value rounded to a whole number, so the bounds come up half as often as the numbers between them.</summary>
    public int GetRandomInt() => (int)MathF.Round(GetRandomValue(), MidpointRounding.AwayFromZero);

    public bool IsInRange(float inValue) => inValue >= Min && inValue <= Max;

    public static MinMax Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out MinMax? range) ? range : throw new FormatException($"\"{s}\" is not a range.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out MinMax result)
    {
        result = NumberRange.TryParse(s, provider, out NumberRange range) ? new MinMax(range.Min, range.Max) : null;
        return result is not null;
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"Min : {Min}, Max : {Max}");
}
