/*
 * Checks how texts break into lines, shrink, are cut, coloured, aligned and outlined, and how
 * carets and fonts behave. Most tests put a text on a DrawingStage and compare its lines through
 * LinesOf, which brings the layout up to date itself. Those that look at the mesh or at pixels
 * call stage.Draw first. The expected line breaks depend on the widths of the letters in the font,
 * so another font or default size would change them.
 */
using System.IO;

namespace Engine.Tests.Screens;

public class TextTests
{
    [Fact]
    public void Lines_break_between_words_and_within_words_that_are_too_long()
    {
        using var stage = new DrawingStage();
        TextElement text = stage.AddText(new Rect(0f, 0f, 100f, 200f), "one two three\nfourfourfourfourfour x");
        Assert.Equal(["one two", "three", "fourfourfo", "urfourfour", "x"], LinesOf(text));
        // Without wrapping, only the line break in the text itself still counts.
        text.Wraps = false;
        Assert.Equal(["one two three", "fourfourfourfourfour x"], LinesOf(text));
        // An empty text keeps one empty line instead of having none.
        text.Text = "";
        Assert.Equal([""], LinesOf(text));
    }

    [Fact]
    public void A_centred_text_does_not_end_with_a_single_word()
    {
        using var stage = new DrawingStage();
        TextElement text = stage.AddText(new Rect(0f, 0f, 190f, 200f), "one two three four five");
        text.Align = Alignment.UpperLeft;
        Assert.Equal(["one two three four", "five"], LinesOf(text));
        // The first four words would fit, as the case before shows, but a centred text hands
        // "four" down so that "five" does not stand alone.
        text.Align = Alignment.Center;
        Assert.Equal(["one two three", "four five"], LinesOf(text));
    }

    [Fact]
    public void A_text_that_may_shrink_does_not_end_with_a_single_word_either()
    {
        using var stage = new DrawingStage();
        TextElement text = stage.AddText(new Rect(0f, 0f, 190f, 200f), "one two three four five");
        text.Align = Alignment.UpperLeft;
        // Permission to shrink brings the same balancing to a text that is aligned to the left.
        text.SmallestSize = 8f;
        Assert.Equal(["one two three", "four five"], LinesOf(text));
        // A break written in the text is kept, even if it leaves a single word on the last line.
        text.Text = "one two three four\nfive";
        Assert.Equal(["one two three four", "five"], LinesOf(text));
    }

    [Fact]
    public void Lines_are_the_same_at_every_size_of_the_window()
    {
        const string words = "The quick brown fox jumps over the lazy dog and runs, runs away.";
        // Letter widths that were rounded to pixels at each scale would move the breaks, so the
        // text is laid out at a small, a plain and a doubled scale.
        string[][] linesPerScale = [.. new[] { 0.37f, 1f, 2f }.Select(scale =>
        {
            using var stage = new DrawingStage(scale);
            TextElement text = stage.AddText(new Rect(0f, 0f, 130f, 200f), words, 17f);
            stage.Draw();
            return LinesOf(text);
        })];
        Assert.Equal(linesPerScale[0], linesPerScale[1]);
        Assert.Equal(linesPerScale[0], linesPerScale[2]);
    }

    /// <summary>
    /// The box of 180 is divided into nine fields of 60. Columns count from the left and rows from
    /// the bottom, so the upper left is column 0, row 2.
    /// </summary>
    [Theory]
    [InlineData(Alignment.UpperLeft, 0, 2)]
    [InlineData(Alignment.Center, 1, 1)]
    [InlineData(Alignment.LowerRight, 2, 0)]
    public void A_text_stands_where_it_is_aligned(Alignment align, int column, int row)
    {
        using var stage = new DrawingStage();
        stage.AddText(new Rect(0f, 0f, 180f, 180f), "Hp").Align = align;
        stage.Draw();
        Rect drawn = stage.FindDrawnArea();
        Assert.Equal((column, row), ((int)(drawn.Center.X / 60f), (int)(drawn.Center.Y / 60f)));
        // The intersection equals the drawn area only if no pixel lies outside the box. "H" and
        // "p" test both the upper and the lower end.
        Assert.Equal(drawn, drawn.Intersect(new Rect(0f, 0f, 180f, 180f)));
    }

    [Fact]
    public void Colour_tags_are_applied_and_unknown_tags_are_shown_as_text()
    {
        using var stage = new DrawingStage();
        // Both notations are used, angle and square brackets, along with a named colour. "[1]",
        // "<3" and "<odd>" look like tags but are none, so they must stay visible.
        TextElement text = stage.AddText(new Rect(0f, 0f, 200f, 100f), "<color=#FF0000>a</color>[00FF00]b[-]<color=Ink><b>c</b></color> [1] <3 <odd>");
        text.Color = Color.White.WithAlpha(0.5f);
        Assert.Equal(["abc [1] <3 <odd>"], LinesOf(text));
        stage.Draw();
        uint[] colors = [.. text.Mesh.Vertices.ToArray().Select(static v => v.Color).Distinct()];
        // Colours from tags take over the alpha of the text: 0.5 becomes 80 in hexadecimal.
        // Distinct keeps the order of the letters, so the plain white of the rest comes last.
        Assert.Equal(["#FF000080", "#00FF0080", "#4A2C1A80", "#FFFFFF80"], colors.Select(static c => Color.FromRgba32(c).ToString()));
        text.HasTags = false;
        text.Text = "<b>x</b>";
        Assert.Equal(["<b>x</b>"], LinesOf(text));
    }

    [Fact]
    public void An_end_tag_without_a_start_tag_is_ignored()
    {
        using var stage = new DrawingStage();
        // If the stray end tags were counted, the later start tags would merely cancel them and
        // the "b" would not be bold. The "x" shows that the proper end tags do work.
        TextElement text = stage.AddText(new Rect(0f, 0f, 200f, 100f), "</b></i><b>b</b><i>i</i>x");
        Assert.Equal(
            [(true, false), (false, true), (false, false)],
            text.Block.Glyphs.ToArray().Select(static glyph => (glyph.Look.IsBold, glyph.Look.IsItalic)));
    }

    [Fact]
    public void A_text_that_is_too_large_shrinks_or_is_cut()
    {
        using var stage = new DrawingStage();
        TextElement text = stage.AddText(new Rect(0f, 0f, 100f, 26f), "Far too much for one line", 20f);
        // The text shrinks only as far as needed, so the effective size settles well above the
        // limit of 5.
        text.SmallestSize = 5f;
        Assert.InRange(text.EffectiveSize, 8f, 13f);
        // A smallest size of 0 turns shrinking off, which leaves cutting as the only way to fit.
        text.SmallestSize = 0f;
        text.Cuts = true;
        Assert.Equal(["Far too…"], LinesOf(text));
        // Twice the height makes room for a second line, and the ellipsis moves to the end of that
        // one.
        text.Element.SizeDelta = new Vector2(100f, 52f);
        Assert.Equal(["Far too", "much for…"], LinesOf(text));
        // As a single long line the text is cut wherever the width ends, even within a word and
        // although there is height for two lines.
        text.Wraps = false;
        Assert.Equal(["Far too m…"], LinesOf(text));
    }

    [Fact]
    public void An_outline_surrounds_the_letters()
    {
        using var stage = new DrawingStage();
        TextElement text = stage.AddText(new Rect(50f, 50f, 100f, 100f), "Oak", 40f);
        stage.Draw();
        Rect letters = stage.FindDrawnArea();
        text.OutlineColor = Color.Black;
        text.OutlineWidth = 3f;
        stage.Draw();
        // The outline adds its width of 3 on each of the four sides.
        Assert.Equal(Rect.FromCorners(letters.Min - new Vector2(3f), letters.Max + new Vector2(3f)), stage.FindDrawnArea());
    }

    [Fact]
    public void The_position_of_a_caret_leads_back_to_its_index()
    {
        using var stage = new DrawingStage();
        TextElement text = stage.AddText(new Rect(10f, 10f, 100f, 150f), "one two three\nfour");
        text.Align = Alignment.UpperLeft;
        // Runs up to and including the length, as a caret can also stand behind the last letter.
        // The point lies slightly to the right of the caret and must still lead to the same index.
        for (int i = 0; i <= text.Text.Length; i++)
        {
            Rect caret = text.GetCaret(i);
            Assert.Equal(i, text.GetIndexAt(new Vector2(caret.X + 0.1f, caret.Center.Y)));
        }
        // The lines are "one two", "three" and "four". Index 8 is the "t" of "three", so a caret
        // at a wrapped break belongs to the start of the lower line. Index 13 stands before the
        // written break, and 14 after it on the next line down.
        Assert.Equal(8, text.GetIndexInOtherLine(0, 1));
        Assert.Equal(text.GetCaret(8).Y, text.GetCaret(13).Y);
        Assert.True(text.GetCaret(14).Y < text.GetCaret(13).Y);
    }

    [Fact]
    public void Letters_that_a_font_lacks_come_from_another()
    {
        using var stage = new DrawingStage();
        Font fredoka = stage.Game.Assets.LoadBuiltIn<Font>("Fredoka-SemiBold")!;
        const int devanagari = 0x0915;
        // Glyph 0 is what a font returns for a character that it lacks.
        Assert.Equal(0, fredoka.GetGlyph(devanagari));
        (Font font, int glyph) = stage.Game.Fonts.Find(fredoka, devanagari);
        Assert.NotSame(fredoka, font);
        Assert.NotEqual(0, glyph);
    }

    /// <summary>The camera shows two world units on 200 canvas units, and a canvas unit is not a whole number of pixels.</summary>
    [Fact]
    public void In_the_world_letters_are_as_crisp_as_on_a_screen()
    {
        (Vector2 Size, float Contrast)[] measurements = [.. new[] { false, true }.Select(static isInWorld =>
        {
            using var stage = new DrawingStage(0.83f);
            if (isInWorld)
            {
                Camera camera = new SceneObject("Camera").Add<Camera>();
                camera.OrthographicSize = 1f;
                camera.ClearsBackground = false;
                WorldText text = new SceneObject("Text").Add<WorldText>();
                // An uneven position puts the letters between whole pixels, where they would blur
                // if they were drawn without being aligned.
                text.Transform.Position = new Vector3(0.0137f, 0.0071f, 0f);
                text.Text = "Hillfort";
                // One world unit covers 100 canvas units here, so 0.4 matches the size of 40 in
                // the other branch.
                text.Size = 0.4f;
            }
            else
            {
                stage.AddText(new Rect(0f, 0f, 200f, 200f), "Hillfort", 40f).Align = Alignment.Center;
            }
            stage.Draw();
            return (stage.FindDrawnArea().Size, stage.MeasureContrast());
        })];
        Assert.Equal(measurements[0].Size, measurements[1].Size);
        Assert.Equal(measurements[0].Contrast, measurements[1].Contrast, 0.02f);
    }

    [Fact]
    public void A_letters_stem_has_the_same_width_where_outlines_overlap()
    {
        using var font = new FontOutlines("L", File.ReadAllBytes(Path.Combine(AllContent.BuiltIn, "fonts", "Baloo2-Bold.ttf")));
        GlyphBitmap letter = font.Draw(font.FindGlyph('L'), 40f, 0.5f);
        // Both heights cross only the stem of the "L", above its foot. Overlapping outlines that
        // were counted wrongly would make one of the rows wider or narrower.
        Assert.InRange(WidthAt(13) - WidthAt(19), -0.2f, 0.2f);

        // Adds up the coverage of one row of pixels, where 255 is a full pixel, so partly covered
        // edges count as fractions.
        float WidthAt(int height)
        {
            // Rows are stored from the top, while the height is measured upwards from the
            // baseline. With a Bottom of 0 and a Height of 28, height 13 is row 15.
            int row = letter.Bottom + letter.Height - height;
            return letter.Pixels.AsSpan(row * letter.Width, letter.Width).ToArray().Sum(static coverage => coverage / 255f);
        }
    }

    private static string[] LinesOf(TextElement text)
    {
        // Read only for its effect: it lays the text out, so that Block is current even without a
        // draw.
        _ = text.EffectiveSize;
        return [.. text.Block.Lines.ToArray().Select(line =>
        {
            PlacedGlyph[] glyphs = text.Block.Glyphs[line.FirstGlyph..line.EndGlyph].ToArray();
            // The space at which a line was wrapped still belongs to that line, so it is trimmed.
            return string.Concat(glyphs.Select(static glyph => char.ConvertFromUtf32(glyph.Character))).TrimEnd();
        })];
    }
}
