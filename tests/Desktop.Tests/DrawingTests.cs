/*
 * Draws frames into a TestWindow and compares single pixels as RRGGBB text. The canvas is 400 by
 * 600 with y going up, whereas window positions count down from the top. The default window shows
 * it at half size, so canvas point (x, y) is seen at (x / 2, 300 - y / 2).
 */
namespace Desktop.Tests;

public sealed class DrawingTests
{
    private static readonly Color Half = new(1f, 1f, 1f, 0.5f);

    [Fact]
    public void A_frame_lies_upright_in_the_middle_of_a_wider_window()
    {
        using var window = new TestWindow(400, 300);
        window.Draw(static frame => frame.AddPass(Color.Blue).Fill(new Rect(0f, 0f, 400f, 60f), Color.Green));

        // The 400 by 300 window shows the frame at half size between x = 100 and 300. The bars
        // beside it may have any colour but the frame's blue, as long as both match.
        string bars = window.At(50, 150);
        Assert.Equal(bars, window.At(350, 150));
        Assert.Equal("0000FF", window.At(105, 5));
        Assert.Equal("0000FF", window.At(295, 265));
        Assert.Equal("00FF00", window.At(105, 275));
        Assert.Equal("00FF00", window.At(295, 295));
        Assert.NotEqual("0000FF", bars);
    }

    [Fact]
    public void Blending_and_clipping_decide_what_is_seen()
    {
        using var window = new TestWindow();
        window.Draw(static frame => frame.AddPass(Color.Blue)
            .Fill(new Rect(0f, 500f, 400f, 100f), Half)
            .Fill(new Rect(0f, 400f, 400f, 100f), Color.Red, blend: BlendMode.Additive)
            .Fill(new Rect(0f, 300f, 400f, 100f), Half, blend: BlendMode.Opaque)
            .Fill(new Rect(0f, 0f, 400f, 300f), Color.Green, clip: new Rect(200f, 100f, 100f, 100f)));

        // Half-transparent white over blue gives 8080FF, added red gives FF00FF, and opaque
        // blending ignores the alpha and gives plain white.
        Assert.Equal("8080FF", window.At(100, 25));
        Assert.Equal("FF00FF", window.At(100, 75));
        Assert.Equal("FFFFFF", window.At(100, 125));
        Assert.Equal("00FF00", window.At(102, 202));
        Assert.Equal("00FF00", window.At(147, 247));
        // The clip covers x 100 to 150 and y 200 to 250 in the window; these points lie just
        // outside each of its four edges.
        foreach ((int x, int y) in new[] { (97, 225), (153, 225), (125, 197), (125, 253) })
        {
            Assert.Equal("0000FF", window.At(x, y));
        }
    }

    [Fact]
    public void A_texture_is_shown_upright_and_updated_when_its_pixels_change()
    {
        using var window = new TestWindow();
        using var game = new Runtime(new RuntimeOptions { Display = window.Display });
        Texture texture = Drawings.MakeTexture(2, Color.Red, Color.Green, Color.Blue, Half);
        void Fill(DrawFrame frame) => frame.AddPass(Color.Black).Fill(Drawings.WholeCanvas, Color.White, texture);

        window.Draw(Fill);
        // Pixels run from the top left, row by row. The last one is half-transparent white, which
        // gives 808080 over black.
        Assert.Equal(["FF0000", "00FF00", "0000FF", "808080"], [window.At(50, 75), window.At(150, 75), window.At(50, 225), window.At(150, 225)]);

        texture.Pixels.AsSpan(0, 3).Fill(255);
        texture.Apply();
        window.Draw(Fill);
        Assert.Equal("FFFFFF", window.At(50, 75));

        texture.Pixels.AsSpan().Fill(255);
        // All pixels are now white in memory, but only the right column is applied, so the lower
        // left one still shows blue.
        texture.Apply(new Rect(1f, 0f, 1f, 2f));
        window.Draw(Fill);
        Assert.Equal(["FFFFFF", "FFFFFF", "0000FF", "FFFFFF"], [window.At(50, 75), window.At(150, 75), window.At(50, 225), window.At(150, 225)]);

        // Replace needs no Apply to become visible.
        texture.Replace(1, 1, [0, 255, 255, 255]);
        window.Draw(Fill);
        Assert.Equal("00FFFF", window.At(150, 225));

        // After the display's copy is released, the next draw must build it again with the
        // replaced pixel included.
        window.Display.Release(texture);
        window.Draw(Fill);
        Assert.Equal("00FFFF", window.At(150, 225));

        // The graphics card's copy is freed with the texture.
        EngineObject.DestroyNow(texture);
        Assert.Null(texture.DisplayCopy);
    }

    [Fact]
    public void Invisible_pixels_do_not_colour_their_neighbours()
    {
        using var window = new TestWindow();
        Texture texture = Drawings.MakeTexture(2, Color.White, new Color(0f, 0f, 0f, 0f));
        texture.IsSmooth = true;
        window.Draw(frame => frame.AddPass(Color.White).Fill(Drawings.WholeCanvas, Color.White, texture));

        // Halfway between the two pixels, plain mixing would give grey at half alpha, 0.5 * 0.5 +
        // 0.5 = 0.75 over white. The result stays white only if the invisible pixel's black
        // carries no weight.
        Assert.Equal("FFFFFF", window.At(100, 150));
    }

    [Fact]
    public void A_target_is_drawn_to_shown_and_read_back_upright()
    {
        using var window = new TestWindow();
        var target = new Texture(40, 60) { IsRenderTarget = true, IsSmooth = false };
        // The pass that fills the target has to come before the one that shows it.
        window.Draw(frame =>
        {
            frame.AddPass(Color.Clear, target)
                .Fill(new Rect(0f, 300f, 400f, 300f), Color.Red.WithAlpha(0.5f))
                .Fill(Drawings.WholeCanvas, Color.Green, clip: new Rect(0f, 0f, 400f, 100f));
            frame.AddPass(Color.Blue).Fill(Drawings.WholeCanvas, Color.White, target);
        });
        Assert.Equal(["80007F", "0000FF", "00FF00"], [window.At(100, 75), window.At(100, 200), window.At(100, 290)]);

        window.Display.ReadBack(target);
        // Colours are read back without their alpha multiplied in: half-transparent red is 255, 0,
        // 0, 128. Byte 6400 starts row 40 (40 pixels of 4 bytes each), in the untouched middle.
        Assert.Equal([255, 0, 0, 128], target.Pixels[..4]);
        Assert.Equal([0, 0, 0, 0], target.Pixels[6400..6404]);
        Assert.Equal([0, 255, 0, 255], target.Pixels[^4..]);
    }

    [Fact]
    public void With_depth_nearer_opaque_areas_hide_others_in_any_order()
    {
        using var window = new TestWindow();
        window.Draw(static frame =>
        {
            frame.AddPass(Color.Black).UsesDepth = true;
            frame[0]
                .Fill(new Rect(0f, 0f, 200f, 600f), Color.Green, blend: BlendMode.Opaque, z: 50f)
                .Fill(new Rect(200f, 300f, 200f, 300f), Color.Green, z: 50f)
                .Fill(Drawings.WholeCanvas, Color.Red, blend: BlendMode.Opaque);
            // Without a background colour the pass keeps the picture below it, but depth starts
            // afresh: blue at -50 covers green at 50.
            frame.AddPass(null).UsesDepth = true;
            frame[1].Fill(new Rect(0f, 0f, 400f, 100f), Color.Blue, blend: BlendMode.Opaque, z: -50f);
        });

        // A higher z is nearer. The opaque green on the left hides the red drawn after it; the
        // green on the right is not opaque, so the later red covers it.
        Assert.Equal(["00FF00", "FF0000", "0000FF"], [window.At(50, 100), window.At(150, 100), window.At(50, 290)]);
    }
}
