namespace Engine;

/// <summary>A typeface, read from a TrueType file. Its measures are for a size of 1; they grow with the size.</summary>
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

    /// <summary>The font of texts that name none: the first one that ships with the program.</summary>
    public static Font? Default => Runtime.Current.Fonts.Default;

    /// <summary>How far letters reach above the line that they stand on.</summary>
    public float Ascent => Outlines.Ascent;

    /// <summary>How far letters reach below the line that they stand on.</summary>
    public float Descent => Outlines.Descent;

    /// <summary>From one line to the next.</summary>
    public float LineHeight => Outlines.LineHeight;

    internal byte[] File { get; }

    internal FontOutlines Outlines => outlines.Value;

    /// <summary>The number of a character's glyph; 0 where the font has none.</summary>
    internal int GlyphOf(int character)
    {
        if (!glyphs.TryGetValue(character, out int glyph))
        {
            glyph = Outlines.FindGlyph(character);
            glyphs.Add(character, glyph);
        }
        return glyph;
    }

    internal float Advance(int glyph)
    {
        if (!advances.TryGetValue(glyph, out float advance))
        {
            advance = Outlines.Advance(glyph);
            advances.Add(glyph, advance);
        }
        return advance;
    }

    /// <summary>How much nearer or farther than usual a glyph stands to the one before.</summary>
    internal float Kerning(int before, int glyph)
    {
        int pair = (before << 16) | glyph;
        if (!kernings.TryGetValue(pair, out float kerning))
        {
            kerning = Outlines.Kerning(before, glyph);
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
