/*
 * Brackets each frame between Raylib's BeginDrawing and EndDrawing and has one painter draw it.
 * BeginFrame hands out a cleared DrawFrame, Show paints a frame inside the letterbox, and EndFrame
 * adds the overlays before the picture is presented. The overlays share the painter, and so its
 * texture and mesh stores.
 */
using Raylib_cs;

namespace Desktop;

/// <summary>Shows the game's frames in the window.</summary>
internal sealed class WindowDisplay : IDisplay
{
    private readonly GameWindow window;
    private readonly DrawFrame frame = new();
    private readonly TextureStore textures = new();
    private readonly MeshStore meshes = new();
    private readonly FramePainter painter;

    public WindowDisplay(GameWindow window)
    {
        this.window = window;
        textures.PixelsPerUnit = PixelsPerUnit;
        painter = new FramePainter(textures, meshes);
        Overlays = new OverlayGui(window, painter);
    }

    public OverlayGui Overlays { get; }

    /// <summary>Called when a frame is drawn but not visible yet.</summary>
    public Action? FrameDrawn { get; set; }

    public float PixelsPerUnit => window.Letterbox.PixelsPerUnit;

    /// <summary>
    /// Returns the same object each time, so its content lasts only until the next call.
    /// </summary>
    public DrawFrame BeginFrame()
    {
        Raylib.BeginDrawing();
        // Copied anew each frame, since the letterbox's scale may differ from the one read in the
        // constructor.
        textures.PixelsPerUnit = PixelsPerUnit;
        textures.FreeReleased();
        meshes.FreeReleased();
        frame.Clear();
        return frame;
    }

    public void Show(DrawFrame shown)
    {
        // The bars beside the canvas get a dark shade of the palette's colour Moss.
        Rlgl.ClearColor(27, 51, 32, 255);
        Rlgl.ClearScreenBuffers();
        painter.Paint(shown, window.Letterbox);
    }

    public void EndFrame()
    {
        // The overlays come after the game's picture to cover it, and before FrameDrawn so that
        // its handler gets them too.
        Overlays.Render();
        FrameDrawn?.Invoke();
        Raylib.EndDrawing();
    }

    public void ReadBack(Texture target) => textures.ReadBack(target);

    public void Release(Texture texture) => textures.Release(texture);

    public object Prepare(int width, int height, ReadOnlySpan<byte> pixels, float density) =>
        new PreparedPicture(width, height, pixels, density, textures.PixelsPerUnit);
}
