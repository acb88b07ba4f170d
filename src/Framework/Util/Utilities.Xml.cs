using System.IO;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;
using System.Xml;
using System.Xml.Serialization;

namespace Veltrix.Util;

public static partial class Utilities
{
    private const string NO_DATA = "Deserialize error inData is null!";

    /// <summary>Returns the MD5 hash of a text's UTF-8 bytes, in lower-case hexadecimal digits.</summary>
    public static string GetMd5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));

    /// <summary>Converts a record to the XML that a request sends: by its declared type, and labelled as UTF-8.</summary>
    public static string ProcessSendObject<T>(T inObject) => Write(CopyToDeclaredType(inObject, typeof(T)), typeof(T), "utf-8", noNamespace: false);

    public static string SerializeToString(object obj) => SerializeToXml(obj, noNamespace: false);

    public static string SerializeToXml(object inData, bool noNamespace = false) => Write(inData, inData.GetType(), "utf-16", noNamespace);

    public static T? DeserializeFromXml<T>(string? inData) => DeserializeFromXml<T>(inData, isSecret: false);

    /// <summary>Reads a record from XML. Secret text is never written to the log.</summary>
    internal static T? DeserializeFromXml<T>(string? inData, bool isSecret)
    {
        if (string.IsNullOrEmpty(inData))
        {
            EngineLog.Error(NO_DATA);
            return default;
        }
        return Read(inData, typeof(T), isSecret, "") is T record ? record : default;
    }

    public static object? DeserializeFromXml(string? inData, Type inType) => DeserializeFromXml(inData, inType, isSecret: false);

    internal static object? DeserializeFromXml(string? inData, Type inType, bool isSecret)
    {
        string typeText = "\n Data Type : " + inType.FullName;
        if (string.IsNullOrEmpty(inData))
        {
            EngineLog.Error(NO_DATA + typeText);
            return GetDefault(inType);
        }
        object? record = Read(inData, inType, isSecret, typeText);
        return IsNullOrDestroyed(record) ? GetDefault(inType) : record;
    }

    public static T? ProcessResultValue<T>(string? data)
    {
        try
        {
            return (T?)ReadRecord(data ?? "", typeof(T));
        }
        catch (Exception failure) when (failure is InvalidOperationException or XmlException or InvalidCastException)
        {
            VlxDebug.LogError("Deserialize error = " + failure.Message);
            return default;
        }
    }

    public static object? GetDefault(Type? type) =>
        type is null || !type.IsValueType || type == typeof(void) ? null : Activator.CreateInstance(type);

    /// <summary>Returns an independent copy of a record, made through its XML.</summary>
    public static T? Clone<T>(T inSource) => inSource is null ? default : DeserializeFromXml<T>(SerializeToXml(inSource));

    /// <summary>Writes a record in the format that game and server use: a member without a value is left out instead of being written as nil.</summary>
    public static void WriteRecord(XmlWriter writer, object? data, Type type, XmlSerializerNamespaces namespaces)
    {
        using var members = new RecordWriter(writer, type);
        new XmlSerializer(type).Serialize(members, data, namespaces);
    }

    /// <summary>
    /// Prepares the reading of types in the background, because the first record of a type takes long to read. A type that cannot be
    /// read is logged, and the others are still prepared.
    /// </summary>
    public static void PrepareSerializers(params Type[] types) => Task.Run(() => Array.ForEach(types, PrepareSerializer));

    private static void PrepareSerializer(Type type)
    {
        try
        {
            ReadRecord(Write(Activator.CreateInstance(type), type, "utf-16", noNamespace: true), type);
        }
        catch (Exception failure)
        {
            EngineLog.Exception(new InvalidOperationException($"Records of the type {type} can't be read.", failure));
        }
    }

    /// <summary>Copies a derived record into its declared type, because the serializer rejects derived types that the declared type does not list.</summary>
    private static object? CopyToDeclaredType(object? data, Type type)
    {
        if (IsNullOrDestroyed(data) || !data.GetType().IsSubclassOf(type) || type == typeof(object) || type.IsDefined(typeof(XmlIncludeAttribute)))
        {
            return data;
        }
        object copy = RuntimeHelpers.GetUninitializedObject(type);
        for (Type? currentType = type; currentType is not null; currentType = currentType.BaseType)
        {
            foreach (FieldInfo field in currentType.GetFields(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            {
                field.SetValue(copy, field.GetValue(data));
            }
        }
        return copy;
    }

    private static string Write(object? data, Type type, string encodingLabel, bool noNamespace)
    {
        // The declaration is written here, because the writer produces text and does not know the encoding.
        var text = new StringBuilder($"<?xml version=\"1.0\" encoding=\"{encodingLabel}\"?>\n");
        var namespaces = new XmlSerializerNamespaces();
        if (noNamespace)
        {
            namespaces.Add("", "");
        }
        else
        {
            namespaces.Add("xsi", "http://www.w3.org/2001/XMLSchema-instance");
            namespaces.Add("xsd", "http://www.w3.org/2001/XMLSchema");
        }
        var settings = new XmlWriterSettings { Indent = true, NewLineChars = "\n", NewLineHandling = NewLineHandling.Entitize, OmitXmlDeclaration = true };
        using (XmlWriter writer = XmlWriter.Create(text, settings))
        {
            WriteRecord(writer, data, type, namespaces);
        }
        return text.ToString();
    }

    private static object? Read(string data, Type type, bool isSecret, string typeText)
    {
        if (!isSecret)
        {
            VlxDebug.LogFastP(50, "*****Deserialize from xml\n", data);
        }
        try
        {
            return ReadRecord(data, type);
        }
        catch (Exception failure) when (failure is InvalidOperationException or XmlException)
        {
            string reason = (failure.InnerException ?? failure).Message;
            EngineLog.Error(isSecret ? $"Deserialize error = {reason}{typeText}" : $"Deserialize error = {reason} \n {data}{typeText}");
            return null;
        }
    }

    private static object? ReadRecord(string data, Type type)
    {
        // A reader that is created this way rejects document type definitions.
        using XmlReader reader = XmlReader.Create(new StringReader(data.TrimStart('\uFEFF')));
        return new XmlSerializer(type).Deserialize(reader);
    }
}
