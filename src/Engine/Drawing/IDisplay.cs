namespace Engine;

/// <summary>Shows the frames in a window, or nowhere.</summary>
public interface IDisplay
{
    /// <summary>Window pixels per canvas unit; glyphs are rendered for this scale.</summary>
    float PixelsPerUnit { get; }

    /// <summary>Whether images are visible. If not, only the size of an image is read at first, and its pixels when they are needed.</summary>
    bool ShowsPictures => true;

    /// <summary>Returns an empty frame for the engine to fill.</summary>
    DrawFrame BeginFrame();

    void Show(DrawFrame frame);

    /// <summary>Makes the frame visible; called after the debug overlays were drawn.</summary>
    void EndFrame();

    /// <summary>Copies what a camera drew into a target texture back into the texture's pixels.</summary>
    void ReadBack(Texture target);

    /// <summary>Frees the display's copy of a texture.</summary>
    void Release(Texture texture);

    /// <summary>
    /// Prepares an image for drawing; can run on any thread. The result becomes the first <see cref="Texture.DisplayCopy"/>; null if
    /// the display will copy the texture's pixels instead. The density is that of the image's sprite sheet in pixels per canvas unit,
    /// or 0.
    /// </summary>
    object? Prepare(int width, int height, ReadOnlySpan<byte> pixels, float density) => null;
}

/// <summary>A display that shows nothing; its last frame can be inspected.</summary>
public sealed class NoDisplay : IDisplay
{
    /// <summary>The frame shown last.</summary>
    public DrawFrame Frame { get; } = new();

    public float PixelsPerUnit => 1f;

    public bool ShowsPictures { get; init; }

    public DrawFrame BeginFrame()
    {
        Frame.Clear();
        return Frame;
    }

    public void Show(DrawFrame frame)
    {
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
