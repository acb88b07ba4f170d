namespace Engine;

/// <summary>All that decides where the letters of a text stand.</summary>
/// <param name="SmallestSize">The text shrinks to this size until it fits; 0 leaves it as it is.</param>
/// <param name="Cuts">Leaves out what doesn't fit.</param>
internal readonly record struct TextFormat(Font Font, float Size, float SmallestSize, Alignment Align, bool Wraps, bool Cuts, bool HasTags, float LineSpacing);

/// <summary>A letter as laid out. Its place is counted from the upper left corner of the element.</summary>
internal struct PlacedGlyph
{
    public Font Font;
    public int Glyph;
    public int Character;

    /// <summary>Where the character stands in the text.</summary>
    public int Source;
    public float X;
    public float Advance;
    public TextLook Look;

    public readonly bool IsSpace => Character is ' ' or '\t' or 0x3000;
}

/// <summary>A line as laid out: its glyphs, and the characters of the text between which it stands.</summary>
internal struct TextLine
{
    public int First;
    public int End;
    public int SourceStart;
    public int SourceEnd;

    /// <summary>Without spaces at its end.</summary>
    public float Width;

    /// <summary>From its left edge to that of the element.</summary>
    public float X;

    /// <summary>From the upper edge of the element down to the line that the letters stand on.</summary>
    public float Baseline;
    public float Ascent;
    public float Descent;
}

/// <summary>What tags change in a part of a text.</summary>
/// <param name="Color">As bytes; none for the colour of the text.</param>
internal readonly record struct TextLook(float Size, uint? Color, bool IsBold, bool IsItalic);
