namespace Backend.Services;

/// <summary>What is sent back for a request.</summary>
public sealed record WebAnswer
{
    internal const string Binary = "application/octet-stream";

    public int Status { get; init; } = 200;

    /// <summary>Whether the status tells of an error.</summary>
    public bool IsRefusal => Status >= 400;

    public string ContentType { get; init; } = Binary;

    public ReadOnlyMemory<byte> Body { get; init; }

    public IReadOnlyList<(string Name, string Value)> Headers { get; init; } = [];

    /// <summary>A record, or a plain value, as XML.</summary>
    public static WebAnswer Xml<T>(T value) => new() { ContentType = "text/xml; charset=utf-8", Body = XmlRecords.Write(value) };
}
