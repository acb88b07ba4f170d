namespace Engine;

/// <summary>
/// A picture as pixels, red, green, blue and alpha a byte each, rows from the top. The display keeps its own copy, made
/// when first drawn and again when the pixels change.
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

    /// <summary>The pixels themselves; call <see cref="Apply"/> after changing them.</summary>
    public byte[] Pixels
    {
        get
        {
            areInUse = true;
            return pixels ??= remake!();
        }
    }

    /// <summary>True for the target of a camera; the display draws into it, and the pixels here follow only when read back.</summary>
    public bool IsTarget { get; init; }

    /// <summary>Blends between pixels when enlarged or reduced; off for a picture that shall keep its edges.</summary>
    public bool IsSmooth { get; set; } = true;

    /// <summary>Keeps smaller copies of itself for being drawn much reduced. What changes often does better without.</summary>
    public bool HasSmallerSizes { get; init; } = true;

    /// <summary>Repeats beyond its edges instead of stretching its last row.</summary>
    public bool Repeats { get; set; }

    /// <summary>Counts the changes of the pixels.</summary>
    public int Version { get; private set; }

    /// <summary>What the display keeps for this texture.</summary>
    public object? DisplayCopy { get; set; }

    /// <summary>Tells the display that the pixels have changed.</summary>
    public void Apply()
    {
        Version++;
        changes.Clear();
        hasChangedWhole = true;
    }

    /// <summary>Tells the display that the pixels of an area have changed; Y counts from the texture's top down.</summary>
    public void Apply(Rect area)
    {
        Version++;
        if (!hasChangedWhole)
        {
            changes.Add(area);
        }
    }

    /// <summary>Takes over other pixels, also of another size.</summary>
    public void Replace(int width, int height, byte[] pixels)
    {
        Width = width;
        Height = height;
        this.pixels = pixels;
        remake = null;
        Apply();
    }

    private protected override void OnReleased()
    {
        Runtime.CurrentOrNone?.Options.Display.Release(this);
        pixels = [];
    }
}
