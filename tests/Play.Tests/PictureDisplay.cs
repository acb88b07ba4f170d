/*
 * Passes calls on to a software display, but Show skips the drawing unless IsWanted is set, while
 * frames still begin and end as usual.
 */
namespace Play.Tests;

/// <summary>Draws only the frames of which a picture is wanted; that takes long.</summary>
internal sealed class PictureDisplay : IDisplay
{
    private readonly SoftwareDisplay display = new(new Vector2(1080f, 1920f), 0.5f);

    /// <summary>
    /// Has to be true before Show is called; setting it later doesn't draw that frame.
    /// </summary>
    public bool IsWanted { get; set; }

    public float PixelsPerUnit => display.PixelsPerUnit;

    public Texture Screen => display.Screen;

    public DrawFrame BeginFrame() => display.BeginFrame();

    public void Show(DrawFrame shown)
    {
        if (IsWanted)
        {
            display.Show(shown);
        }
    }

    public void EndFrame() => display.EndFrame();

    public void ReadBack(Texture target) => display.ReadBack(target);

    public void Release(Texture texture) => display.Release(texture);
}
