using System.Text;
using System.Xml;
using System.Xml.Serialization;
using Veltrix.Util;

namespace Backend.Services;

/// <summary>Converts records to XML and back, in the form that the game uses.</summary>
public static class XmlRecords
{
    private static readonly XmlSerializerNamespaces NoNamespaces = new([XmlQualifiedName.Empty]);
    private static readonly XmlWriterSettings WriterSettings = new()
    {
        Encoding = new UTF8Encoding(false),
        Indent = true,
        NewLineChars = "\n",
        NewLineHandling = NewLineHandling.Entitize,
    };

    public static byte[] Write<T>(T value)
    {
        using var xml = new MemoryStream();
        using (var writer = XmlWriter.Create(xml, WriterSettings))
        {
            Utilities.WriteRecord(writer, value, typeof(T), NoNamespaces);
        }
        return xml.ToArray();
    }

    public static string WriteText<T>(T value) => Encoding.UTF8.GetString(Write(value));

    /// <summary>Reads a record. Throws for unreadable XML, and for XML with a document type definition.</summary>
    public static T Read<T>(string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml), new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null });
        try
        {
            return (T)new XmlSerializer(typeof(T)).Deserialize(reader)!;
        }
        catch (InvalidOperationException failure)
        {
            throw new BadRequestException($"not a readable {typeof(T).Name}: {(failure.InnerException ?? failure).Message}");
        }
    }

    /// <summary>Reads a stored record. Returns null if it is damaged, so that a single wrong character doesn't lock the player out.</summary>
    public static T? ReadStored<T>(string xml) where T : class
    {
        try
        {
            return Read<T>(xml);
        }
        catch (BadRequestException)
        {
            return null;
        }
    }
}
