namespace Engine;

/// <summary>How a request ended.</summary>
internal sealed record NetAnswer
{
    /// <summary>The HTTP status; 0 when no answer came at all.</summary>
    public int Status { get; init; }

    /// <summary>What went wrong; empty when nothing did.</summary>
    public string Error { get; init; } = "";

    public IReadOnlyDictionary<string, string>? Headers { get; init; }

    public byte[]? Bytes { get; init; }

    /// <summary>What was made of the bytes beside the frames: a texture, a sound, an opened bundle.</summary>
    public object? Prepared { get; init; }

    public bool IsFromCache { get; init; }
}
