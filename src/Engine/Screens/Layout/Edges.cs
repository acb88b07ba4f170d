namespace Engine;

/// <summary>
/// Distances from the four sides. In content files it is one number for all, two (left and right, bottom and top), or four: left,
/// bottom, right, top.
/// </summary>
public readonly record struct Edges(float Left, float Bottom, float Right, float Top) : IParsable<Edges>
{
    /// <summary>The sum of the distances in width and height.</summary>
    public Vector2 Size => new(Left + Right, Bottom + Top);

    public static implicit operator Edges(float all) => new(all, all, all, all);

    public static Edges Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out Edges edges) ? edges : throw new FormatException($"\"{s}\" is neither one number nor two or four.");

    public static bool TryParse(string? s, IFormatProvider? provider, out Edges result)
    {
        string text = s ?? "";
        if (ValueParser.ReadNumbers(text, 4) is { } n)
        {
            result = new Edges(n[0], n[1], n[2], n[3]);
            return true;
        }
        float[]? numbers = ValueParser.ReadNumbers(text, 2) ?? ValueParser.ReadNumbers(text, 1);
        result = numbers is null ? default : new Edges(numbers[0], numbers[^1], numbers[0], numbers[^1]);
        return numbers is not null;
    }
}
