namespace Engine;

/// <summary>A film in its stored form: pictures at a fixed rate, and one sound. The pictures are decoded when they are shown.</summary>
public sealed class Film : EngineObject
{
    private byte[] file;
    private readonly Range[] pictures;

    private Film(string name, byte[] file, AviFile content)
    {
        Name = name;
        this.file = file;
        pictures = [.. content.Pictures];
        FrameRate = content.FrameRate;
        Sound = content.ExtractSound(file) is { } sound ? AudioClip.Read(name, sound) : null;
    }

    public int FrameCount => pictures.Length;

    /// <summary>Pictures per second.</summary>
    public float FrameRate { get; }

    /// <summary>The length in seconds.</summary>
    public float Length => FrameCount / FrameRate;

    /// <summary>The film's sound, or null for a silent film.</summary>
    public AudioClip? Sound { get; }

    /// <summary>Creates a film from an AVI file with JPEG pictures and uncompressed sound (Motion JPEG, PCM).</summary>
    public static Film Read(string name, byte[] file) => new(name, file, AviFile.Read(name, file));

    /// <summary>Decodes a picture, on any thread; returns null if it is damaged.</summary>
    internal Picture? Decode(int frame)
    {
        try
        {
            return Picture.Decode(file[pictures[frame]]);
        }
        catch (Exception failure) when (Picture.IsDamage(failure))
        {
            return null;
        }
    }

    private protected override void OnReleased()
    {
        file = [];
        if (Sound != null)
        {
            Destroy(Sound);
        }
    }
}
