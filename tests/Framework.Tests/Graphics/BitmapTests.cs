/*
 * Checks drawing, blending, filling and saving of bitmaps on pictures small enough to write as
 * text. Read turns rows of letters into a bitmap and Write turns the result back into letters, so
 * that drawing tests compare two strings. Area parses four numbers into a rectangle, and ReadColor
 * reuses it for the colours that AssertColor compares within a tolerance. The test of files works
 * on a uniquely named temporary file, which it deletes even if an assertion fails.
 */
using System.Globalization;
using System.IO;
using Veltrix.Graphics;

namespace Framework.Tests.Graphics;

/// <summary>Tests drawing into bitmaps. Pictures are written as rows of letters; each letter is a shade of grey.</summary>
public sealed class BitmapTests
{
    /// <summary>
    /// A size of zero stands for the natural size: the whole picture as source, the size of the
    /// source as target. Otherwise each target pixel takes the source pixel that its position
    /// scales to: four columns reduced to two read columns 0 and 2, which gives "ac". REPEAT counts
    /// tiles from the corner of the target area, ALIGNEDREPEAT from (0, 0) of the target bitmap, so
    /// there pixel (1, 1) shows source pixel (1, 1), an "f". Where the source area leaves the
    /// picture, the background stays.
    /// </summary>
    [Theory]
    [InlineData(RepeatMode.STAMP, "0 0 0 0", "-3 0 0 0", "d.... h.... l.... .....", "cut off on the left")]
    [InlineData(RepeatMode.REPEAT, "0 0 0 0", "3 2 0 0", "..... ..... ...ab ...ef", "and on the right")]
    [InlineData(RepeatMode.STAMP, "0 0 0 0", "9 3 0 0", "..... ..... ..... .....", "beside the last row")]
    [InlineData(RepeatMode.STAMP, "1 1 2 2", "1 0 4 4", ".ffgg .ffgg .jjkk .jjkk", "stretched")]
    [InlineData(RepeatMode.STAMP, "0 0 4 2", "0 0 2 1", "ac... ..... ..... .....", "reduced")]
    [InlineData(RepeatMode.STAMP, "0 0 2 2", "-2 -2 4 4", "ff... ff... ..... .....", "stretched and cut off")]
    [InlineData(RepeatMode.STAMP, "-1 0 2 1", "0 0 4 1", "..aa. ..... ..... .....", "stretched, with nothing in its first half")]
    [InlineData(RepeatMode.STAMP, "0 0 1 1", "-9 0 10 4", "a.... a.... a.... a....", "of one pixel that is mostly outside")]
    [InlineData(RepeatMode.REPEAT, "0 0 2 2", "1 1 4 3", "..... .abab .efef .abab", "tiled")]
    [InlineData(RepeatMode.ALIGNEDREPEAT, "0 0 2 2", "1 1 4 3", "..... .fefe .baba .fefe", "tiled from the corner of the target")]
    [InlineData(RepeatMode.REPEAT, "3 0 2 1", "0 0 5 1", "d.d.d ..... ..... .....", "tiled with what lies outside")]
    [InlineData((RepeatMode)3, "0 0 2 2", "0 0 5 4", "..... ..... ..... .....", "in no known way")]
    [InlineData(RepeatMode.STAMP, "0 0 0 0", "5 0 9 9", "..... ..... ..... .....", "outside")]
    public void A_bitmap_is_drawn_into_another(RepeatMode mode, string sourceArea, string targetArea, string expected, string description)
    {
        Bitmap picture = Read("abcd efgh ijkl");
        Bitmap target = Read("..... ..... ..... .....");
        picture.SetBlendMode(BlendOp.REPLACE, BlendOp.REPLACE, mode);
        picture.BlitTo(target, Area(sourceArea), Area(targetArea));
        Assert.True(expected == Write(target), $"{description}: {Write(target)}");
    }

    [Fact]
    public void Rows_far_down_in_a_large_picture_are_enlarged_evenly()
    {
        // Row 2047 starts at pixel 2047 * 4096 = 8,384,512. Floats of that size are 0.5 apart, so
        // steps of a third of a pixel would be lost if row and column were added up in one float.
        var large = new Bitmap("Large", 4096, 2048, c: false, default);
        for (int x = 0; x < 3; x++)
        {
            large.SetPixel(x, 2047, new Color(x, 0f, 0f));
        }
        var row = new Bitmap("Row", 9, 1, c: false, default);
        large.BlitTo(row, new Rect(0f, 2047f, 3f, 1f), new Rect(0f, 0f, 9f, 1f));
        Assert.Equal([0f, 0f, 0f, 1f, 1f, 1f, 2f, 2f, 2f], row._Colors.Select(static color => color.R));
    }

    /// <summary>
    /// The first colour passed to BlendColors is the one drawn, the second is the background. NONE
    /// keeps the background, ADD stops at 1 (alpha 0.7 + 0.5), and FROMCONSTANT returns the colour
    /// set on the brush. USEALPHA mixes by the drawn alpha: red is 0.3 * 0.7 + 0.6 * 0.3 = 0.39.
    /// FROMCOLOR turns the drawn colour's mean, (0.3 + 0.6 + 0.9) / 3 = 0.6, into alpha.
    /// </summary>
    [Theory]
    [InlineData(BlendOp.NONE, "0.6 0.2 0 0.5")]
    [InlineData(BlendOp.REPLACE, "0.3 0.6 0.9 0.7")]
    [InlineData(BlendOp.ADD, "0.9 0.8 0.9 1")]
    [InlineData(BlendOp.MULTIPLY, "0.18 0.12 0 0.35")]
    [InlineData(BlendOp.FROMCONSTANT, "0.1 0.2 0.3 0.4")]
    [InlineData(BlendOp.INVERSE, "0.7 0.4 0.1 0.3")]
    [InlineData(BlendOp.AND, "0.3 0.6 0.9 0.7")]
    [InlineData(BlendOp.FROMCOLOR, "0.3 0.6 0.9 0.6")]
    [InlineData(BlendOp.FROMCOLORINVERSE, "0.3 0.6 0.9 0.4")]
    [InlineData(BlendOp.FROMALPHA, "0.7 0.7 0.7 0.7")]
    [InlineData(BlendOp.USEALPHA, "0.39 0.48 0.63 0.7")]
    [InlineData(BlendOp.USEALPHAMULTCONST, "0.3 0.6 0.9 0.7")]
    [InlineData(BlendOp.OVERLAY, "0.6 0.2 0 0.5")]
    [InlineData(BlendOp.NUMBLENDOP, "0.3 0.6 0.9 0.7")]
    public void Two_pixels_are_blended(BlendOp op, string expected)
    {
        var brush = new Bitmap("Brush", 1, 1, c: false, default);
        brush.SetConstant(new Color(0.1f, 0.2f, 0.3f, 0.4f));
        brush.SetBlendMode(op, op, RepeatMode.STAMP);
        AssertColor(expected, brush.BlendColors(new Color(0.3f, 0.6f, 0.9f, 0.7f), new Color(0.6f, 0.2f, 0f, 0.5f)));
    }

    /// <summary>
    /// The effect grows with the brightness of the background. At 0.4 nothing changes, not even
    /// alpha. At 0.8 the result is 1 - 0.2 * 0.5 = 0.9. At 0.58 the same formula gives 0.79, and
    /// the expected 0.685 lies halfway between that and the background.
    /// </summary>
    [Theory]
    [InlineData("0.4 0.4 0.4 0.5", "0.4 0.4 0.4 0.5")]
    [InlineData("0.58 0.58 0.58 0.5", "0.685 0.685 0.685 1")]
    [InlineData("0.8 0.8 0.8 0.5", "0.9 0.9 0.9 1")]
    public void Overlay_changes_only_bright_pixels(string background, string expected)
    {
        var light = new Bitmap("Light", 1, 1, c: false, default);
        light.SetBlendMode(BlendOp.OVERLAY, BlendOp.REPLACE, RepeatMode.STAMP);
        AssertColor(expected, light.BlendColors(new Color(0.5f, 0.5f, 0.5f), ReadColor(background)));
    }

    [Fact]
    public void Pixels_outside_the_bitmap_are_clear_and_cannot_be_set()
    {
        Bitmap picture = Read("... ... ...");
        // Columns -1 to 0 and rows 1 to 9 are cut down to column 0 of rows 1 and 2.
        picture.ClearRect(Shade('a'), new Rect(-1f, 1f, 2f, 9f));
        // In a picture three pixels wide, x = 3 would hit the start of the second row if only the
        // index into the array were checked.
        picture.SetPixel(3, 0, Shade('x'));
        picture.SetPixel(0, -1, Shade('x'));
        Assert.Equal((Color.Clear, "... a.. a.."), (picture.GetPixel(0, 3), Write(picture)));
    }

    [Fact]
    public void An_area_is_flipped_vertically()
    {
        Bitmap picture = Read("abc def ghi");
        picture.FlipUpDown(new Rect(1f, 0f, 2f, 2f));
        Assert.Equal("aef dbc ghi", Write(picture));
        picture.FlipUpDown();
        Assert.Equal("ghi dbc aef", Write(picture));
        // This area sticks out on the right. It is ignored rather than cut off, which would have
        // swapped "i" and "c". A negative width changes nothing either.
        picture.FlipUpDown(new Rect(2f, 0f, 2f, 2f));
        picture.FlipUpDown(new Rect(0f, 0f, -1f, 2f));
        Assert.Equal("ghi dbc aef", Write(picture));
    }

    /// <summary>
    /// The pattern "xy yx" repeats every two pixels, counted from the corner of the picture.
    /// Filling spreads sideways, up and down but not diagonally: (3, 3) stays open although it
    /// touches the filled (2, 2). A start at (9, 0) must not wrap to pixel 9, which is the open
    /// pixel (4, 1).
    /// </summary>
    [Theory]
    [InlineData(0, 0, "0 0 0 0", "xyx## y#y#. xyx#. ###..", "also around corners")]
    [InlineData(0, 0, "0 0 2 2", "xy.## y#.#. ...#. ###..", "as far as the rectangle")]
    [InlineData(1, 1, "0 0 0 0", "...## .#.#. ...#. ###..", "not from the border")]
    [InlineData(9, 0, "0 0 0 0", "...## .#.#. ...#. ###..", "nor from outside")]
    public void An_area_enclosed_by_an_outline_is_filled(int x, int y, string bounds, string expected, string description)
    {
        Bitmap picture = Read("...## .#.#. ...#. ###..");
        // The tolerance of 40 lies between "#" (35) and "." (46), so only "#" is dark enough to
        // count as border.
        picture.FloodFill(Read("xy yx"), Read("...## .#.#. ...#. ###.."), x, y, Area(bounds), borderTolerance: 40f / 255f);
        Assert.True(expected == Write(picture), $"{description}: {Write(picture)}");
    }

    [Fact]
    public void Pixels_are_applied_to_the_texture_and_saved_to_files()
    {
        string file = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid():N}.png");
        var texture = new Texture(2, 2);
        var picture = new Bitmap(texture, c: true, Color.Red);
        picture.SetPixel(1, 0, Color.Blue);
        // Four bytes make a pixel, so offset 4 is pixel (1, 0). The texture keeps its red there
        // until Apply copies the pixels over.
        Assert.Equal(Color.Red.ToRgba32(), BitConverter.ToUInt32(texture.Pixels, 4));
        picture.Apply();
        Assert.Equal(Color.Blue.ToRgba32(), BitConverter.ToUInt32(texture.Pixels, 4));
        try
        {
            picture.SaveToExtFile(file);
            // The size comes from the file and replaces the 9 by 9 given here.
            var loaded = new Bitmap(file, 9, 9, loadPix: true);
            Assert.Equal((2, 2, file), (loaded._Width, loaded._Height, loaded.GetTexture()!.Name));
            Assert.Equal(picture._Colors, loaded._Colors);
            byte[] cutOffJpeg = [0xFF, 0xD8, 0xFF, 0xE0, 0x55, 0x10, 0x4A, 0x46];
            foreach (byte[] damaged in new[] { "no picture"u8.ToArray(), cutOffJpeg })
            {
                File.WriteAllBytes(file, damaged);
                // A file that can't be decoded must leave the pixels of the previous load
                // untouched.
                loaded.LoadFromExtFile(file, loadPix: true);
                Assert.Equal(picture._Colors, loaded._Colors);
            }
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>
    /// All rows need the same length, because the width is taken from the first one and the pixel
    /// array is replaced as a whole.
    /// </summary>
    private static Bitmap Read(string rows)
    {
        string[] lines = rows.Split(' ');
        var picture = new Bitmap("Picture", lines[0].Length, lines.Length, c: false, default);
        picture._Colors = [.. string.Concat(lines).Select(Shade)];
        return picture;
    }

    /// <summary>
    /// Rounding is needed because dividing a letter by 255 and multiplying again may end just below
    /// the whole number.
    /// </summary>
    private static string Write(Bitmap picture) =>
        string.Join(
            ' ', picture._Colors.Chunk(picture._Width).Select(static row => string.Concat(row.Select(static color => (char)MathF.Round(color.R * 255f)))));

    private static Color Shade(char letter) => new(letter / 255f, 0f, 0f);

    private static Rect Area(string text)
    {
        float[] parts = [.. text.Split(' ').Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
        return new Rect(parts[0], parts[1], parts[2], parts[3]);
    }

    private static Color ReadColor(string text) => Area(text) is var (r, g, b, a) ? new Color(r, g, b, a) : default;

    private static void AssertColor(string expected, Color actual)
    {
        Color expectedColor = ReadColor(expected);
        Assert.True(
            Vector4.Distance(
                new Vector4(expectedColor.R, expectedColor.G, expectedColor.B, expectedColor.A), new Vector4(actual.R, actual.G, actual.B, actual.A)) < 0.001f,
            $"{actual.R} {actual.G} {actual.B} {actual.A}");
    }
}
