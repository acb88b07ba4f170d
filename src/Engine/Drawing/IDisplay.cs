namespace Engine;

/// <summary>Where frames are shown: a window, or nothing.</summary>
public interface IDisplay
{
    /// <summary>Window pixels per canvas unit; text is drawn from glyphs made for it.</summary>
    float PixelsPerUnit { get; }

    /// <summary>False where nobody will see a picture: only its size is read then, and its pixels when somebody asks for them.</summary>
    bool ShowsPictures => true;

    /// <summary>Gives the cleared frame that is to be filled.</summary>
    DrawFrame BeginFrame();

    void Show(DrawFrame frame);

    /// <summary>Comes after the debug overlays; makes the frame visible.</summary>
    void EndFrame();

    /// <summary>Copies what a camera drew into a target texture back into the texture's pixels.</summary>
    void ReadBack(Texture target);

    /// <summary>Frees what the display keeps for a texture.</summary>
    void Release(Texture texture);

    /// <summary>
    /// Makes a picture ready to be shown, beside the frames and on any thread. The result becomes the first
    /// <see cref="Texture.DisplayCopy"/>; none when the display will go by the texture's pixels. The density is that of the
    /// picture's sheet, in pixels per canvas unit, or 0.
    /// </summary>
    object? Prepare(int width, int height, ReadOnlySpan<byte> pixels, float density) => null;
}

/// <summary>Shows nothing; the frame's passes can be looked at.</summary>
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
