/*
 * Implements a display in plain memory: BeginFrame hands out one reused, emptied frame, and Show
 * rasterises its passes in order into their targets or the screen texture. The remaining methods
 * of the interface have nothing to do here, as the pixels are written straight to the textures.
 */
namespace Support;

/// <summary>Draws frames into a texture without a window or a graphics card, for screenshots in tests.</summary>
public sealed class SoftwareDisplay(Vector2 canvas, float pixelsPerUnit = 1f) : IDisplay
{
    private readonly DrawFrame frame = new();

    public float PixelsPerUnit => pixelsPerUnit;

    /// <summary>The frame that was drawn last.</summary>
    public Texture Screen { get; } = new((int)MathF.Round(canvas.X * pixelsPerUnit), (int)MathF.Round(canvas.Y * pixelsPerUnit), name: "Screen");

    public DrawFrame BeginFrame()
    {
        frame.Clear();
        return frame;
    }

    public void Show(DrawFrame shown)
    {
        for (int i = 0; i < shown.PassCount; i++)
        {
            DrawPass pass = shown[i];
            Texture target = pass.Target == null ? Screen : pass.Target;
            // Viewports are in canvas units with y up, whatever the target's size. For a canvas of
            // 100 x 50 and a target of 200 x 100, the scale is 2, and a viewport from y 0 to 40
            // covers the rows 20 to 100.
            Vector2 scale = new Vector2(target.Width, target.Height) / canvas;
            Vector2 min = pass.Viewport.Min * scale;
            Vector2 max = pass.Viewport.Max * scale;
            new SoftwareRasterizer(target, Rect.FromCorners(new Vector2(min.X, target.Height - max.Y), new Vector2(max.X, target.Height - min.Y))).Draw(pass);
            target.Apply();
        }
    }

    public void EndFrame()
    {
    }

    public void ReadBack(Texture target)
    {
    }

    public void Release(Texture texture)
    {
    }
}
