namespace Engine;

internal sealed partial class TextBlock
{
    /// <summary>Returns the line of a caret index; at a line break it is the lower line.</summary>
    public int GetLineIndex(int index)
    {
        int line = lines.Count - 1;
        while (line > 0 && lines[line].FirstCharacter > index)
        {
            line--;
        }
        return line;
    }

    /// <summary>Returns the distance of the caret before a character from the element's left edge.</summary>
    public float GetCaretX(int index)
    {
        TextLine line = lines[GetLineIndex(index)];
        float x = 0f;
        foreach (ref readonly PlacedGlyph glyph in Glyphs[line.FirstGlyph..line.EndGlyph])
        {
            if (glyph.CharacterIndex >= index)
            {
                return line.X + glyph.X;
            }
            x = glyph.X + glyph.Advance;
        }
        return line.X + x;
    }

    /// <summary>Returns the caret index nearest to a point, which is relative to the element's upper left corner.</summary>
    public int GetIndexAt(Vector2 point)
    {
        int lineIndex = 0;
        while (lineIndex < lines.Count - 1 && lines[lineIndex].Baseline + lines[lineIndex].Descent < point.Y)
        {
            lineIndex++;
        }
        return GetIndexInLine(lineIndex, point.X);
    }

    public int GetIndexInLine(int lineIndex, float x)
    {
        TextLine line = lines[lineIndex];
        foreach (ref readonly PlacedGlyph glyph in Glyphs[line.FirstGlyph..line.EndGlyph])
        {
            if (x < line.X + glyph.X + (glyph.Advance / 2f))
            {
                return glyph.CharacterIndex;
            }
        }
        // If the line was broken automatically, the index after its last character belongs to the next line.
        bool isBroken = lineIndex < lines.Count - 1 && lines[lineIndex + 1].FirstCharacter == line.EndCharacter && line.EndGlyph > line.FirstGlyph;
        return isBroken ? glyphs[line.EndGlyph - 1].CharacterIndex : line.EndCharacter;
    }
}
