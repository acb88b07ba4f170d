namespace Engine;

/// <summary>Finds fonts for texts that have none, and for characters that a font lacks.</summary>
/// <param name="all">The built-in fonts; loaded when they are first needed.</param>
internal sealed class FontSet(IEnumerable<Font> all)
{
    private Font[]? builtIn;

    public Font? Default => BuiltIn is [var first, ..] ? first : null;

    private Font[] BuiltIn => builtIn ??= [.. all];

    /// <summary>Returns the glyph of a character and the font that has it. If no font has it, this is the given font's sign for a missing character.</summary>
    public (Font Font, int Glyph) Find(Font font, int character)
    {
        int glyph = font.GetGlyph(character);
        if (glyph == 0 && character > ' ')
        {
            foreach (Font other in BuiltIn)
            {
                if (other.GetGlyph(character) is var found and not 0)
                {
                    return (other, found);
                }
            }
        }
        return (font, glyph);
    }
}
