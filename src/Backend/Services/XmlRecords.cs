using System.Text;
using System.Xml;
using System.Xml.Serialization;
using Veltrix.Util;

namespace Backend.Services;

/// <summary>Turns records into XML and back, in the form that the game reads and writes.</summary>
public static class XmlRecords
{
    private static readonly XmlSerializerNamespaces NoNamespaces = new([XmlQualifiedName.Empty]);
    private static readonly XmlWriterSettings Form = new() { Encoding = new UTF8Encoding(false), Indent = true, NewLineChars = "\n", NewLineHandling = NewLineHandling.Entitize };

    public static byte[] Write<T>(T value)
    {
        using var xml = new MemoryStream();
        using (var writer = XmlWriter.Create(xml, Form))
        {
            Utilities.WriteRecord(writer, value, typeof(T), NoNamespaces);
        }
        return xml.ToArray();
    }

    public static string WriteText<T>(T value) => Encoding.UTF8.GetString(Write(value));

    /// <summary>Reads a record. Unreadable text, and text with a document type definition, is refused.</summary>
    public static T Read<T>(string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml), new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null });
        try
        {
            return (T)new XmlSerializer(typeof(T)).Deserialize(reader)!;
        }
        catch (InvalidOperationException failure)
        {
            throw new BadCallException($"not a readable {typeof(T).Name}: {(failure.InnerException ?? failure).Message}");
        }
    }

    /// <summary>Reads a record out of the state. A damaged one counts as none: a single character must not shut its player out.</summary>
    public static T? ReadKept<T>(string xml) where T : class
    {
        try
        {
            return Read<T>(xml);
        }
        catch (BadCallException)
        {
            return null;
        }
    }
}
