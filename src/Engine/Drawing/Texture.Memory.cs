namespace Engine;

// Tracks which pixels the display has copied, and whether they stay in memory afterwards.
public sealed partial class Texture
{
    private readonly List<Rect> changes = [];
    private Func<byte[]>? restorePixels;
    private bool arePixelsInUse;
    private bool hasChangedWhole;

    /// <summary>
    /// Creates a texture whose pixels can be restored. They are freed once the display has copied them, unless <see cref="Pixels"/>
    /// was read, and are restored when needed.
    /// </summary>
    internal Texture(Picture picture, string name, Func<byte[]> restorePixels)
    {
        Width = picture.Width;
        Height = picture.Height;
        Name = name;
        DisplayCopy = picture.Prepared;
        pixels = picture.Pixels.Length > 0 ? picture.Pixels : null;
        this.restorePixels = restorePixels;
    }

    /// <summary>The areas that have changed since the display last copied the texture.</summary>
    public IReadOnlyList<Rect> Changes => hasChangedWhole ? [new Rect(0f, 0f, Width, Height)] : changes;

    /// <summary>The pixels for the display to copy. Unlike <see cref="Pixels"/>, reading them doesn't keep them in memory.</summary>
    public ReadOnlySpan<byte> PixelsToCopy => pixels ??= restorePixels!();

    /// <summary>Called when the display has copied all pixels; frees them if they can be restored.</summary>
    public void MarkCopied()
    {
        changes.Clear();
        hasChangedWhole = false;
        if (restorePixels is not null && !arePixelsInUse)
        {
            pixels = null;
        }
    }
}
