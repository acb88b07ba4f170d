namespace Engine;

// What the display has copied of the pixels, and whether they stay in memory then.
public sealed partial class Texture
{
    private readonly List<Rect> changes = [];
    private Func<byte[]>? remake;
    private bool areInUse;
    private bool hasChangedWhole;

    /// <summary>
    /// Shows a picture whose pixels can be had again: they go once the display has copied them, unless somebody reads them,
    /// and are made anew when needed.
    /// </summary>
    internal Texture(Picture picture, string name, Func<byte[]> remake)
    {
        Width = picture.Width;
        Height = picture.Height;
        Name = name;
        DisplayCopy = picture.Prepared;
        pixels = picture.Pixels.Length > 0 ? picture.Pixels : null;
        this.remake = remake;
    }

    /// <summary>The areas that have changed since the display last copied the texture.</summary>
    public IReadOnlyList<Rect> Changes => hasChangedWhole ? [new Rect(0f, 0f, Width, Height)] : changes;

    /// <summary>The pixels for the display.</summary>
    public ReadOnlySpan<byte> PixelsToCopy => pixels ??= remake!();

    /// <summary>Takes note that the display has all pixels as they are now.</summary>
    public void MarkCopied()
    {
        changes.Clear();
        hasChangedWhole = false;
        if (remake is not null && !areInUse)
        {
            pixels = null;
        }
    }
}
