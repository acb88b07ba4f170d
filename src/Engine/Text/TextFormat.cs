namespace Engine;

/// <summary>Everything that determines the layout of a text.</summary>
/// <param name="SmallestSize">The smallest size to which the text may shrink to fit; 0 to never shrink it.</param>
/// <param name="Cuts">Whether text that doesn't fit is cut off.</param>
internal readonly record struct TextFormat(Font Font, float Size, float SmallestSize, Alignment Align, bool Wraps, bool Cuts, bool HasTags, float LineSpacing);

/// <summary>A glyph in the layout of a text. X is its distance from the start of the line.</summary>
internal struct PlacedGlyph
{
    public Font Font;
    public int Glyph;
    public int Character;

    /// <summary>Index of the character in the text.</summary>
    public int CharacterIndex;
    public float X;
    public float Advance;
    public TextLook Look;

    public readonly bool IsSpace => Character is ' ' or '\t' or 0x3000;
}

/// <summary>A line in the layout of a text: its range of glyphs, and its range of characters in the text.</summary>
internal struct TextLine
{
    public int FirstGlyph;
    public int EndGlyph;
    public int FirstCharacter;
    public int EndCharacter;

    /// <summary>Width without the spaces at the end.</summary>
    public float Width;

    /// <summary>Distance from the element's left edge.</summary>
    public float X;

    /// <summary>Distance from the element's upper edge down to the baseline.</summary>
    public float Baseline;
    public float Ascent;
    public float Descent;
}

/// <summary>The properties that tags can change for a part of a text.</summary>
/// <param name="Color">The colour as RGBA bytes; null for the text's own colour.</param>
internal readonly record struct TextLook(float Size, uint? Color, bool IsBold, bool IsItalic);
