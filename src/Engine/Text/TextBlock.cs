using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>
/// The layout of a text: glyphs in lines. It uses canvas units and doesn't depend on the window's pixels, so it is the same at every
/// window size.
/// </summary>
internal sealed partial class TextBlock
{
    /// <summary>Tolerance for rounding errors when a text gets exactly the width that was measured for it.</summary>
    private const float Tolerance = 0.02f;

    /// <summary>Maximum number of lines that are made equally long; longer texts are paragraphs and fill their width.</summary>
    private const int MaxBalancedLines = 4;

    private readonly List<PlacedGlyph> glyphs = [];
    private readonly List<TextLine> lines = [];
    private readonly TagReader tags = new();
    private TextFormat format;
    private float width;
    private bool hasBrokenWord;

    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    /// <summary>The size of the whole text.</summary>
    public Vector2 Extent { get; private set; }

    /// <summary>Lays out a text in a rectangle; an infinite width or height doesn't limit it.</summary>
    public void Layout(string text, in TextFormat newFormat, Vector2 available)
    {
        float size = newFormat.Size;
        Layout(text, newFormat, size, available.X);
        if (newFormat.SmallestSize > 0f && newFormat.SmallestSize < newFormat.Size && !Fits(available))
        {
            size = ShrinkToFit(text, newFormat, available);
        }
        if (newFormat.Wraps && lines.Count is > 1 and <= MaxBalancedLines && !hasBrokenWord
            && (newFormat.Align.GetFraction(0) == 0.5f || (newFormat.SmallestSize > 0f && EndsWithSingleWord(text))))
        {
            Balance(text, newFormat, size);
        }
        if (newFormat.Cuts && !Fits(available))
        {
            Cut(available);
        }
        Align(available);
    }

    /// <summary>Resets the layout to one line without glyphs, for a game without fonts.</summary>
    public void Clear()
    {
        glyphs.Clear();
        lines.Clear();
        lines.Add(default);
        Extent = Vector2.Zero;
    }

    /// <summary>Whether an automatic line break has left a single word in the last line.</summary>
    private bool EndsWithSingleWord(string text)
    {
        TextLine last = lines[^1];
        foreach (ref readonly PlacedGlyph glyph in Glyphs[last.FirstGlyph..last.EndGlyph])
        {
            if (glyph.IsSpace)
            {
                return false;
            }
        }
        return text[last.FirstCharacter - 1] != '\n';
    }

    /// <summary>Makes the lines of a short text about equally long, so that no line has only a single word.</summary>
    private void Balance(string text, in TextFormat newFormat, float size)
    {
        int count = lines.Count;
        float low = Extent.X / 2f;
        float high = Extent.X;
        while (high - low > size / 2f)
        {
            float middle = (low + high) / 2f;
            Layout(text, newFormat, size, middle);
            if (lines.Count == count && !hasBrokenWord)
            {
                high = middle;
            }
            else
            {
                low = middle;
            }
        }
        Layout(text, newFormat, size, high);
    }

    /// <summary>Finds the largest whole font size that fits, by bisection.</summary>
    private float ShrinkToFit(string text, in TextFormat newFormat, Vector2 available)
    {
        float low = newFormat.SmallestSize;
        float high = newFormat.Size;
        while (high - low > 1f)
        {
            float middle = MathF.Floor((low + high) / 2f);
            middle = middle > low ? middle : low + 1f;
            Layout(text, newFormat, middle, available.X);
            if (Fits(available))
            {
                low = middle;
            }
            else
            {
                high = middle;
            }
        }
        Layout(text, newFormat, low, available.X);
        return low;
    }

    private bool Fits(Vector2 available) =>
        Extent.X <= available.X + Tolerance && Extent.Y <= available.Y + Tolerance && !(hasBrokenWord && format.SmallestSize > 0f);

    private void Layout(string text, in TextFormat newFormat, float size, float available)
    {
        format = newFormat;
        width = newFormat.Wraps ? available + Tolerance : float.PositiveInfinity;
        hasBrokenWord = false;
        glyphs.Clear();
        lines.Clear();
        // Sizes in tags shrink by the same factor as the text.
        tags.Begin(newFormat.Size);
        float shrinkage = size / newFormat.Size;
        PlaceGlyphs(text, shrinkage);
        Measure(size);
    }

    private void PlaceGlyphs(string text, float shrinkage)
    {
        FontSet fonts = Runtime.Current.Fonts;
        var line = new TextLine();
        int wordStart = 0;
        float x = 0f;
        for (int i = 0; i < text.Length;)
        {
            char character = text[i];
            if (format.HasTags && character is '<' or '[' && tags.ReadTag(text.AsSpan(i)) is > 0 and int length)
            {
                i += length;
                continue;
            }
            if (character == '\n')
            {
                EndLine(ref line, glyphs.Count, i, i + 1);
                wordStart = glyphs.Count;
                x = 0f;
                i++;
                continue;
            }
            Rune.DecodeFromUtf16(text.AsSpan(i), out Rune rune, out int charCount);
            rune = character == '\t' ? new Rune(' ') : rune;
            if (!Rune.IsControl(rune))
            {
                TextLook look = tags.Look with { Size = tags.Look.Size * shrinkage };
                PlacedGlyph glyph = CreateGlyph(fonts, rune.Value, i, look);
                x += GetKerningBefore(glyph, line.FirstGlyph);
                if (x + glyph.Advance > width && !glyph.IsSpace && glyphs.Count > line.FirstGlyph)
                {
                    hasBrokenWord |= wordStart <= line.FirstGlyph;
                    x = BreakLine(ref line, wordStart > line.FirstGlyph ? wordStart : glyphs.Count, x, i);
                    wordStart = line.FirstGlyph;
                }
                glyph.X = x;
                x += glyph.Advance;
                glyphs.Add(glyph);
                if (glyph.IsSpace || rune.Value is '-' or 0x2013 or 0x2014)
                {
                    wordStart = glyphs.Count;
                }
            }
            i += charCount;
        }
        EndLine(ref line, glyphs.Count, text.Length, text.Length);
    }

    private PlacedGlyph CreateGlyph(FontSet fonts, int character, int characterIndex, TextLook look)
    {
        (Font font, int glyph) = fonts.Find(format.Font, character);
        return new PlacedGlyph
        {
            Font = font,
            Glyph = glyph,
            Character = character,
            CharacterIndex = characterIndex,
            Look = look,
            Advance = (font.GetAdvance(glyph) + (look.IsBold ? TextMesher.BoldSpread * 2f : 0f)) * look.Size,
        };
    }

    private float GetKerningBefore(in PlacedGlyph glyph, int lineStart)
    {
        if (glyphs.Count == lineStart)
        {
            return 0f;
        }
        ref PlacedGlyph before = ref CollectionsMarshal.AsSpan(glyphs)[^1];
        return ReferenceEquals(before.Font, glyph.Font) && before.Look.Size == glyph.Look.Size
            ? glyph.Font.GetKerning(before.Glyph, glyph.Glyph) * glyph.Look.Size
            : 0f;
    }

    /// <summary>Ends the line before a glyph, and moves that glyph and all after it to the next line; returns the total width of the moved glyphs.</summary>
    private float BreakLine(ref TextLine line, int before, float x, int characterIndex)
    {
        Span<PlacedGlyph> moved = CollectionsMarshal.AsSpan(glyphs)[before..];
        float offset = moved.IsEmpty ? x : moved[0].X;
        characterIndex = moved.IsEmpty ? characterIndex : moved[0].CharacterIndex;
        foreach (ref PlacedGlyph glyph in moved)
        {
            glyph.X -= offset;
        }
        EndLine(ref line, before, characterIndex, characterIndex);
        return x - offset;
    }

    private void EndLine(ref TextLine line, int end, int endCharacter, int nextCharacter)
    {
        line.EndGlyph = end;
        line.EndCharacter = endCharacter;
        lines.Add(line);
        line = new TextLine { FirstGlyph = end, FirstCharacter = nextCharacter };
    }
}
