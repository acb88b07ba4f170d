namespace Engine;

/// <summary>The game's colours by name, beside the common colour names and hexadecimal ones.</summary>
public sealed class Palette
{
    private readonly Dictionary<string, Color> colors = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, Color> Colors => colors;

    /// <summary>
    /// Reads a name of the running game's palette, a common colour name or a hexadecimal colour; an opacity may follow it
    /// ("Ink 0.5").
    /// </summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        int space = text.LastIndexOf(' ');
        if (space > 0 && PlainText.TryNumber(text[(space + 1)..], out float alpha))
        {
            bool isColor = TryParse(text[..space], out color);
            color = color.WithAlpha(color.A * alpha);
            return isColor;
        }
        Palette? palette = Runtime.CurrentOrNone?.Palette;
        return (palette is not null && palette.colors.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color))
            || Color.TryParse(text, out color);
    }

    /// <summary>Gives a colour a name; false when another bears it.</summary>
    internal bool Add(string name, Color color) => colors.TryAdd(name, color);
}
