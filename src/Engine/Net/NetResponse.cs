namespace Engine;

/// <summary>The result of a request.</summary>
internal sealed record NetResponse
{
    /// <summary>The HTTP status; 0 if there was no response.</summary>
    public int Status { get; init; }

    /// <summary>The error message; empty on success.</summary>
    public string Error { get; init; } = "";

    public IReadOnlyDictionary<string, string>? Headers { get; init; }

    public byte[]? Bytes { get; init; }

    /// <summary>The object created from the bytes in the background: a texture, a sound or an opened bundle.</summary>
    public object? Prepared { get; init; }

    public bool IsFromCache { get; init; }
}
