namespace Engine;

/// <summary>The game's own named colours. They can be used wherever common colour names and hexadecimal colours can.</summary>
public sealed class Palette
{
    private readonly Dictionary<string, Color> colors = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, Color> Colors => colors;

    /// <summary>Reads a name from the running game's palette, a common colour name or a hexadecimal colour, which an opacity may follow ("Ink 0.5").</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        text = text.Trim();
        int space = text.LastIndexOf(' ');
        if (space > 0 && ValueParser.TryParseNumber(text[(space + 1)..], out float alpha))
        {
            bool isColor = TryParse(text[..space], out color);
            color = color.WithAlpha(color.A * alpha);
            return isColor;
        }
        Palette? palette = Runtime.CurrentOrNull?.Palette;
        return (palette is not null && palette.colors.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color))
            || Color.TryParse(text, out color);
    }

    /// <summary>Adds a named colour; returns false if the name exists already.</summary>
    internal bool Add(string name, Color color) => colors.TryAdd(name, color);
}
