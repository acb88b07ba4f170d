/*
 * Turns placed glyphs into lines with a width, a baseline and a position, and shortens what
 * doesn't fit. Measure runs first and works from the top of the text, Cut compares those baselines
 * with the available height, and Align comes last because it moves them. All share the glyph and
 * line lists, where each line owns a range of glyphs directly after that of the line before, so a
 * change to the glyphs must also shift the later ranges.
 */
using System.Runtime.InteropServices;

namespace Engine;

internal sealed partial class TextBlock
{
    private const int Ellipsis = 0x2026;

    private void Measure(float size)
    {
        Font font = format.Font;
        float widest = 0f;
        float previousDescent = 0f;
        float baseline = 0f;
        Span<TextLine> all = CollectionsMarshal.AsSpan(lines);
        for (int i = 0; i < all.Length; i++)
        {
            ref TextLine line = ref all[i];
            // A line without glyphs still takes up the height of the text's own size.
            float largest = line.FirstGlyph == line.EndGlyph ? size : 0f;
            line.Width = 0f;
            foreach (ref readonly PlacedGlyph glyph in Glyphs[line.FirstGlyph..line.EndGlyph])
            {
                largest = Math.Max(largest, glyph.Look.Size);
                line.Width = glyph.IsSpace ? line.Width : glyph.X + glyph.Advance;
            }
            line.Ascent = font.Ascent * largest;
            line.Descent = font.Descent * largest;
            float gap = (font.LineHeight - font.Ascent - font.Descent) * largest;
            // With ascent 8, descent 2, gap 2 and a line spacing of 1, the baselines are 8 and 20.
            // The spacing doesn't move the first line.
            baseline += i == 0 ? line.Ascent : (previousDescent + gap + line.Ascent) * format.LineSpacing;
            line.Baseline = baseline;
            previousDescent = line.Descent;
            widest = Math.Max(widest, line.Width);
        }
        Extent = new Vector2(widest, baseline + previousDescent);
    }

    private void Align(Vector2 available)
    {
        float alignedWidth = float.IsFinite(available.X) ? available.X : Extent.X;
        // Negative if the text is too high: centred text then overflows equally above and below.
        float offsetY = (float.IsFinite(available.Y) ? available.Y - Extent.Y : 0f) * format.Align.GetFraction(1);
        float fraction = format.Align.GetFraction(0);
        foreach (ref TextLine line in CollectionsMarshal.AsSpan(lines))
        {
            line.X = (alignedWidth - line.Width) * fraction;
            line.Baseline += offsetY;
        }
    }

    /// <summary>Removes the lines that don't fit, and ends shortened lines with an ellipsis.</summary>
    private void Cut(Vector2 available)
    {
        // The first line stays even if it is too high, so there is a line to end with the
        // ellipsis.
        int keptLines = 1;
        while (keptLines < lines.Count && lines[keptLines].Baseline + lines[keptLines].Descent <= available.Y + Tolerance)
        {
            keptLines++;
        }
        bool isShortened = keptLines < lines.Count;
        if (isShortened)
        {
            glyphs.RemoveRange(lines[keptLines].FirstGlyph, glyphs.Count - lines[keptLines].FirstGlyph);
            lines.RemoveRange(keptLines, lines.Count - keptLines);
        }
        for (int i = keptLines - 1; i >= 0; i--)
        {
            if (lines[i].Width > available.X + Tolerance || (isShortened && i == keptLines - 1))
            {
                CutLine(i, available.X);
            }
        }
        float widest = 0f;
        foreach (TextLine line in lines)
        {
            widest = Math.Max(widest, line.Width);
        }
        Extent = new Vector2(widest, lines[^1].Baseline + lines[^1].Descent);
    }

    private void CutLine(int lineIndex, float available)
    {
        TextLine line = lines[lineIndex];
        TextLook look = line.EndGlyph > line.FirstGlyph ? glyphs[line.EndGlyph - 1].Look : tags.Look;
        // With the line's end as its index, the ellipsis is where GetCaretX puts carets of removed
        // characters.
        PlacedGlyph ellipsis = CreateGlyph(Runtime.Current.Fonts, Ellipsis, line.EndCharacter, look);
        int end = line.EndGlyph;
        // Also drops spaces before the ellipsis. If nothing else fits, the ellipsis stands alone
        // at 0, even if it is too wide itself.
        while (end > line.FirstGlyph && (glyphs[end - 1].IsSpace || glyphs[end - 1].X + glyphs[end - 1].Advance + ellipsis.Advance > available + Tolerance))
        {
            end--;
        }
        ellipsis.X = end > line.FirstGlyph ? glyphs[end - 1].X + glyphs[end - 1].Advance : 0f;
        // For glyphs 0 to 10 (exclusive) cut at 7, three go and one comes, so later lines shift by
        // -2.
        int indexShift = end + 1 - line.EndGlyph;
        glyphs.RemoveRange(end, line.EndGlyph - end);
        glyphs.Insert(end, ellipsis);
        Span<TextLine> all = CollectionsMarshal.AsSpan(lines);
        all[lineIndex].EndGlyph = end + 1;
        all[lineIndex].Width = ellipsis.X + ellipsis.Advance;
        foreach (ref TextLine later in all[(lineIndex + 1)..])
        {
            later.FirstGlyph += indexShift;
            later.EndGlyph += indexShift;
        }
    }
}
