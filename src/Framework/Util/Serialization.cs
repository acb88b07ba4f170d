using System.IO;
using System.Text;
using System.Text.Json;
using System.Xml;
using System.Xml.Serialization;

namespace Veltrix.Util;

/// <summary>Records as XML text or bytes, without failures: what can't be written or read is logged and gives none.</summary>
public static class Serialization
{
    private static readonly JsonSerializerOptions BinaryOptions = new() { IncludeFields = true };

    public static string? GenerateXML<T>(T inObject) => Guarded(
        "GenerateXML failed to serailize object",
        () =>
        {
            using var stream = new MemoryStream();
            using (var writer = new StreamWriter(stream, new UTF8Encoding(false), leaveOpen: true))
            {
                new XmlSerializer(typeof(T)).Serialize(writer, inObject);
            }
            return Encoding.UTF8.GetString(stream.ToArray());
        });

    public static T? DeserializeXML<T>(string? inText)
    {
        if (inText is null)
        {
            VlxDebug.LogError("ERROR: Serialization.DeserializeXML failed, inText is null!!");
            return default;
        }
        return Guarded("DeserializeXML failed to deserialize text stream", () =>
        {
            using XmlReader reader = XmlReader.Create(new StringReader(inText));
            return (T?)new XmlSerializer(typeof(T)).Deserialize(reader);
        });
    }

    /// <summary>Writes a record as bytes of our own; they name members, never types.</summary>
    public static byte[]? GenerateBinary<T>(T inObject) =>
        Guarded("GenerateBinary failed to serailize object", () => JsonSerializer.SerializeToUtf8Bytes(inObject, BinaryOptions));

    /// <summary>Reads what <see cref="GenerateBinary"/> wrote; only the members of the asked-for type are built.</summary>
    public static T? DeserializeBinary<T>(byte[]? inBytes)
    {
        if (inBytes is null)
        {
            VlxDebug.LogError("ERROR: Serialization.DeserializeBinary failed, inBytes is null!!");
            return default;
        }
        return Guarded("DeserializeBinary failed to deserialize byte stream", () => JsonSerializer.Deserialize<T>(inBytes, BinaryOptions));
    }

    private static TResult? Guarded<TResult>(string failureText, Func<TResult?> work)
    {
        try
        {
            return work();
        }
        catch (Exception failure)
        {
            VlxDebug.LogError($"ERROR: Serialization.{failureText}. Reason: {failure.Message}");
            return default;
        }
    }
}
