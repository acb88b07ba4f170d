namespace Engine;

/// <summary>Distances from the four sides. In content it is one number for all, two for the sides and the ends, or four: left, bottom, right, top.</summary>
public readonly record struct Edges(float Left, float Bottom, float Right, float Top) : IParsable<Edges>
{
    /// <summary>What they take away from the width and the height.</summary>
    public Vector2 Size => new(Left + Right, Bottom + Top);

    public static implicit operator Edges(float all) => new(all, all, all, all);

    public static Edges Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out Edges edges) ? edges : throw new FormatException($"\"{s}\" is neither one number nor two or four.");

    public static bool TryParse(string? s, IFormatProvider? provider, out Edges result)
    {
        string text = s ?? "";
        if (PlainText.Numbers(text, 4) is { } n)
        {
            result = new Edges(n[0], n[1], n[2], n[3]);
            return true;
        }
        float[]? few = PlainText.Numbers(text, 2) ?? PlainText.Numbers(text, 1);
        result = few is null ? default : new Edges(few[0], few[^1], few[0], few[^1]);
        return few is not null;
    }
}
