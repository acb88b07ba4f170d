/*
 * Builds drawing passes and coloured rectangles for tests that check pictures. A test calls
 * AddPass on a frame and then Fill on the result as often as it needs, since both return the pass
 * for chaining. MakeTexture supplies small textures whose first row is the top one, which is why
 * Fill gives the upper corners the vertical texture coordinate 0.
 */
namespace Desktop.Tests;

/// <summary>Helpers that draw what tests look at. Positions are in canvas units, y up.</summary>
internal static class Drawings
{
    public static readonly Rect WholeCanvas = new(0f, 0f, TestWindow.Canvas.X, TestWindow.Canvas.Y);

    public static DrawPass AddPass(this DrawFrame frame, Color? background, Texture? target = null)
    {
        // Without arguments, this is the frame's own method and not the extension, which needs a
        // background.
        DrawPass pass = frame.AddPass();
        pass.Viewport = WholeCanvas;
        pass.ViewProjection = Matrix4x4.CreateOrthographicOffCenter(0f, WholeCanvas.Width, 0f, WholeCanvas.Height, -100f, 100f);
        pass.ClearColor = background;
        pass.Target = target;
        return pass;
    }

    public static DrawPass Fill(
        this DrawPass pass, Rect area, Color color, Texture? texture = null, BlendMode blend = BlendMode.Normal, Rect? clip = null, float z = 0f)
    {
        uint tint = color.ToRgba32();
        pass.Append(
            [
                new Vertex(new Vector3(area.X, area.Y, z), new Vector2(0f, 1f), tint),
                new Vertex(new Vector3(area.X, area.Top, z), new Vector2(0f, 0f), tint),
                new Vertex(new Vector3(area.Right, area.Top, z), new Vector2(1f, 0f), tint),
                new Vertex(new Vector3(area.Right, area.Y, z), new Vector2(1f, 1f), tint),
            ],
            [0, 1, 2, 0, 2, 3], texture, blend, clip);
        return pass;
    }

    /// <summary>Makes a texture of a few colours, in rows from the top.</summary>
    public static Texture MakeTexture(int width, params Color[] colors)
    {
        byte[] pixels = [.. colors.SelectMany(static color => BitConverter.GetBytes(color.ToRgba32()))];
        // The height follows from the number of colours: four at a width of 2 make 2 rows.
        return new Texture(width, colors.Length / width, pixels) { IsSmooth = false };
    }
}
