namespace Backend.Services;

/// <summary>The response to a request.</summary>
public sealed record ServiceResponse
{
    internal const string BinaryContentType = "application/octet-stream";

    public int Status { get; init; } = 200;

    /// <summary>Whether the status is an error.</summary>
    public bool IsError => Status >= 400;

    public string ContentType { get; init; } = BinaryContentType;

    public ReadOnlyMemory<byte> Body { get; init; }

    public IReadOnlyList<(string Name, string Value)> Headers { get; init; } = [];

    /// <summary>Creates a response with a record or a simple value as XML.</summary>
    public static ServiceResponse Xml<T>(T value) => new() { ContentType = "text/xml; charset=utf-8", Body = XmlRecords.Write(value) };
}
