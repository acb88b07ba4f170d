namespace Engine;

/// <summary>
/// An image as RGBA pixels, one byte per channel, rows from the top. The display keeps its own copy, made when the texture is first
/// drawn and again when the pixels change.
/// </summary>
public sealed partial class Texture : EngineObject
{
    private byte[]? pixels;

    public Texture(int width, int height, byte[]? pixels = null, string name = "")
    {
        if (width <= 0 || height <= 0 || (pixels is not null && pixels.Length != width * height * 4))
        {
            throw new ArgumentException($"Texture \"{name}\": {width} x {height} pixels need {width * height * 4} bytes, but {pixels?.Length} were given.");
        }
        Width = width;
        Height = height;
        this.pixels = pixels ?? new byte[width * height * 4];
        Name = name;
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>The pixels; call <see cref="Apply"/> after changing them.</summary>
    public byte[] Pixels
    {
        get
        {
            arePixelsInUse = true;
            return pixels ??= restorePixels!();
        }
    }

    /// <summary>Whether a camera draws into the texture. The result is in the display's copy; the pixels here change only when they are read back.</summary>
    public bool IsRenderTarget { get; init; }

    /// <summary>Whether colours are blended between pixels when the texture is scaled; off for images with sharp pixels.</summary>
    public bool IsSmooth { get; set; } = true;

    /// <summary>Whether the display keeps smaller copies for drawing the texture much reduced. Better off for textures that change often.</summary>
    public bool HasMipmaps { get; init; } = true;

    /// <summary>Whether the texture repeats beyond its edges instead of stretching its last pixels.</summary>
    public bool Repeats { get; set; }

    /// <summary>Increases with every change of the pixels.</summary>
    public int Version { get; private set; }

    /// <summary>The display's copy of the texture.</summary>
    public object? DisplayCopy { get; set; }

    /// <summary>Tells the display that the pixels have changed.</summary>
    public void Apply()
    {
        Version++;
        changes.Clear();
        hasChangedWhole = true;
    }

    /// <summary>Tells the display that the pixels of an area have changed. Y is the distance from the texture's top.</summary>
    public void Apply(Rect area)
    {
        Version++;
        if (!hasChangedWhole)
        {
            changes.Add(area);
        }
    }

    /// <summary>Replaces the pixels, possibly with those of another size.</summary>
    public void Replace(int width, int height, byte[] pixels)
    {
        Width = width;
        Height = height;
        this.pixels = pixels;
        restorePixels = null;
        Apply();
    }

    private protected override void OnReleased()
    {
        Runtime.CurrentOrNull?.Options.Display.Release(this);
        pixels = [];
    }
}
