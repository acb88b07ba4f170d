using System.Linq;

namespace Engine;

/// <summary>The game's colours by name, beside the common colour names and hexadecimal ones.</summary>
public sealed class Palette
{
    private readonly Dictionary<string, Color> colors = new(StringComparer.OrdinalIgnoreCase);

    internal Palette(IEnumerable<ContentDocument> files)
    {
        var faults = new ContentFaults();
        foreach (ContentNode node in files.SelectMany(static file => file.Root.Children))
        {
            if (node["name"] is not { } name || !Color.TryParse(node["value"], out Color color) || !colors.TryAdd(name, color))
            {
                faults.Add(node.Error("A colour needs a name that no other bears and a value such as #4A2C1A."));
            }
        }
        faults.ThrowIfAny();
    }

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
        Palette? palette = Runtime.CurrentOrNone?.Assets.Palette;
        return (palette is not null && palette.colors.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color))
            || Color.TryParse(text, out color);
    }
}
