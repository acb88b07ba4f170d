namespace Engine;

internal sealed partial class TextBlock
{
    /// <summary>The line that a place between two characters lies in; at a break it is the lower one.</summary>
    public int LineOf(int index)
    {
        int line = lines.Count - 1;
        while (line > 0 && lines[line].SourceStart > index)
        {
            line--;
        }
        return line;
    }

    /// <summary>How far from the element's left edge the place before a character lies.</summary>
    public float CaretX(int index)
    {
        TextLine line = lines[LineOf(index)];
        float x = 0f;
        foreach (ref readonly PlacedGlyph glyph in Glyphs[line.First..line.End])
        {
            if (glyph.Source >= index)
            {
                return line.X + glyph.X;
            }
            x = glyph.X + glyph.Advance;
        }
        return line.X + x;
    }

    /// <summary>The place between two characters that lies nearest to a point, counted from the element's upper left corner.</summary>
    public int IndexAt(Vector2 point)
    {
        int number = 0;
        while (number < lines.Count - 1 && lines[number].Baseline + lines[number].Descent < point.Y)
        {
            number++;
        }
        return IndexInLine(number, point.X);
    }

    public int IndexInLine(int number, float x)
    {
        TextLine line = lines[number];
        foreach (ref readonly PlacedGlyph glyph in Glyphs[line.First..line.End])
        {
            if (x < line.X + glyph.X + (glyph.Advance / 2f))
            {
                return glyph.Source;
            }
        }
        // The place after a line that is broken belongs to the next one.
        bool isBroken = number < lines.Count - 1 && lines[number + 1].SourceStart == line.SourceEnd && line.End > line.First;
        return isBroken ? glyphs[line.End - 1].Source : line.SourceEnd;
    }
}
