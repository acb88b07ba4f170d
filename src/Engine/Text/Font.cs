namespace Engine;

/// <summary>A typeface, read from a TrueType file. Its measures are for a font size of 1.</summary>
public sealed class Font : EngineObject
{
    private readonly Dictionary<int, int> glyphs = [];
    private readonly Dictionary<int, float> kernings = [];
    private readonly Dictionary<int, float> advances = [];
    private readonly Lazy<FontOutlines> outlines;

    public Font(string name, byte[] file)
    {
        Name = name;
        File = file;
        outlines = new Lazy<FontOutlines>(() => new FontOutlines(name, file));
    }

    /// <summary>The font of texts that have none of their own: the first built-in one.</summary>
    public static Font? Default => Runtime.Current.Fonts.Default;

    /// <summary>How far letters reach above the baseline.</summary>
    public float Ascent => Outlines.Ascent;

    /// <summary>How far letters reach below the baseline.</summary>
    public float Descent => Outlines.Descent;

    /// <summary>Distance from one baseline to the next.</summary>
    public float LineHeight => Outlines.LineHeight;

    internal byte[] File { get; }

    internal FontOutlines Outlines => outlines.Value;

    /// <summary>Returns the index of a character's glyph; 0 if the font has none.</summary>
    internal int GetGlyph(int character)
    {
        if (!glyphs.TryGetValue(character, out int glyph))
        {
            glyph = Outlines.FindGlyph(character);
            glyphs.Add(character, glyph);
        }
        return glyph;
    }

    internal float GetAdvance(int glyph)
    {
        if (!advances.TryGetValue(glyph, out float advance))
        {
            advance = Outlines.GetAdvance(glyph);
            advances.Add(glyph, advance);
        }
        return advance;
    }

    /// <summary>Returns how much the distance between two adjacent glyphs differs from the usual one.</summary>
    internal float GetKerning(int previousGlyph, int glyph)
    {
        int pair = (previousGlyph << 16) | glyph;
        if (!kernings.TryGetValue(pair, out float kerning))
        {
            kerning = Outlines.GetKerning(previousGlyph, glyph);
            kernings.Add(pair, kerning);
        }
        return kerning;
    }

    private protected override void OnReleased()
    {
        if (outlines.IsValueCreated)
        {
            Outlines.Dispose();
        }
    }
}
