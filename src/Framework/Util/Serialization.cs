using System.IO;
using System.Text;
using System.Text.Json;
using System.Xml;
using System.Xml.Serialization;

namespace Veltrix.Util;

/// <summary>Converts objects to and from XML text or bytes. Throws no exceptions: a failure is logged, and the result is null.</summary>
public static class Serialization
{
    private static readonly JsonSerializerOptions BinaryOptions = new() { IncludeFields = true };

    public static string? GenerateXML<T>(T inObject) => RunSafely(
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
        return RunSafely("DeserializeXML failed to deserialize text stream", () =>
        {
            using XmlReader reader = XmlReader.Create(new StringReader(inText));
            return (T?)new XmlSerializer(typeof(T)).Deserialize(reader);
        });
    }

    /// <summary>Converts an object to bytes. They contain the names of members, but never of types.</summary>
    public static byte[]? GenerateBinary<T>(T inObject) =>
        RunSafely("GenerateBinary failed to serailize object", () => JsonSerializer.SerializeToUtf8Bytes(inObject, BinaryOptions));

    /// <summary>Reads the output of <see cref="GenerateBinary"/>. The data can only create the requested type and its members.</summary>
    public static T? DeserializeBinary<T>(byte[]? inBytes)
    {
        if (inBytes is null)
        {
            VlxDebug.LogError("ERROR: Serialization.DeserializeBinary failed, inBytes is null!!");
            return default;
        }
        return RunSafely("DeserializeBinary failed to deserialize byte stream", () => JsonSerializer.Deserialize<T>(inBytes, BinaryOptions));
    }

    private static TResult? RunSafely<TResult>(string failureText, Func<TResult?> work)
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
