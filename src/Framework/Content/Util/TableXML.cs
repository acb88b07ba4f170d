using System.IO;
using System.Xml;

namespace Veltrix.Content.Util;

/// <summary>
/// Reads spreadsheet documents row by row and passes their tables to the subclass. A keyword in the first column gives the kind of a
/// row: "Field ID" and "Field Type" describe the fields, "Table ID" begins a table, "Records" and "EndRecords" enclose its records.
/// The cells from a "//" to the end of a row are a comment.
/// </summary>
public partial class TableXML
{
    public const string commentMark = "//";
    public const string propTag = "//-Prop";

    /// <summary>The highest column number of a spreadsheet.</summary>
    private const int MAX_COLUMN = 16384;

    private static readonly Dictionary<string, ParseMode> modeMap = new()
    {
        ["Schema ID"] = ParseMode.SCHEMA_ID,
        ["Field ID"] = ParseMode.FIELD_ID,
        ["Field Type"] = ParseMode.FIELD_TYPE,
        ["Table ID"] = ParseMode.TABLE_ID,
        [propTag] = ParseMode.TABLE_PROP,
        ["Records"] = ParseMode.RECORDS,
        ["EndRecords"] = ParseMode.NONE,
    };

    private static readonly Dictionary<string, DataType> typeMap = new()
    {
        ["int"] = DataType.SLONG,
        ["uint"] = DataType.ULONG,
        ["float"] = DataType.FLOAT,
        ["vector"] = DataType.VECTOR3D,
        ["string"] = DataType.STRING,
        ["idstring"] = DataType.IDSTRING,
        ["key"] = DataType.KEYSTRING,
        ["[int]"] = DataType.SLONG_ARRAY,
        ["[uint]"] = DataType.ULONG_ARRAY,
        ["[float]"] = DataType.FLOAT_ARRAY,
        ["[vector]"] = DataType.VECTOR3D_ARRAY,
        ["[string]"] = DataType.STRING_ARRAY,
        ["[idstring]"] = DataType.IDSTRING_ARRAY,
        ["[key]"] = DataType.KEYSTRING_ARRAY,
    };

    private readonly List<Field> schema = [];
    private ParseMode mode;

    /// <summary>Whether the subclass accepted the current table.</summary>
    private bool tableValid;

    public enum ParseMode
    {
        NONE,
        SCHEMA_ID,
        FIELD_ID,
        FIELD_TYPE,
        TABLE_ID,
        TABLE_PROP,
        RECORDS,
    }

    /// <summary>Splits a vector, written [x,y,z], into its components.</summary>
    public static string[] ParseVector(string inText) => inText.TrimStart('[').TrimEnd(']').Split(',');

    /// <summary>Reads a whole document. Throws if it is not valid XML or a value can't be read; the tables read until then are kept.</summary>
    public bool LoadString(string inXml)
    {
        using var text = new StringReader(inXml);
        return Parse(text);
    }

    public bool LoadFile(string inPath)
    {
        using var text = new StreamReader(inPath);
        return Parse(text);
    }

    /// <summary>Returns the index of the field to which a column belongs; -1 if there is none.</summary>
    public int FindField(int inColumn) => schema.FindIndex(field => field.Owns(inColumn));

    /// <summary>Called when a table begins; returns 0 to accept it.</summary>
    protected virtual int OnTableBegin(string inTableId, IReadOnlyList<Field> inSchema) => 0;

    protected virtual int OnPropertyValue(string inKey, string inValue) => 0;

    protected virtual int OnRecordBegin() => 0;

    protected virtual int OnFieldValue(Field inField, string inValue) => 0;

    protected virtual int OnTableEnd() => 0;

    private bool Parse(TextReader inText)
    {
        schema.Clear();
        mode = ParseMode.NONE;
        tableValid = false;
        var stack = new Stack<ParseNode>([new Root(this)]);

        // Document types are ignored, so that nothing outside the document is ever read.
        var settings = new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null };
        using var reader = XmlReader.Create(inText, settings);
        bool isRead = reader.Read();
        while (isRead)
        {
            switch (reader.NodeType)
            {
                case XmlNodeType.Element when stack.Peek().Add(reader) is { } child:
                    if (!reader.IsEmptyElement)
                    {
                        stack.Push(child);
                    }
                    break;
                case XmlNodeType.Element when !reader.IsEmptyElement:
                    // Skip has already moved on to the next node.
                    reader.Skip();
                    continue;
                case XmlNodeType.Text:
                    stack.Peek().SetData(reader.Value);
                    break;
                case XmlNodeType.EndElement:
                    stack.Pop().End();
                    break;
            }
            isRead = reader.Read();
        }
        schema.Clear();
        return true;
    }

    /// <summary>A named column, or several columns that form an array.</summary>
    public class Field(int index, string name)
    {
        /// <summary>The number of the column with the name, counted from 1.</summary>
        public int index { get; } = index;

        /// <summary>Number of columns of an array; -1 if it reaches to the end of the row.</summary>
        public int arraySize { get; internal set; } = -1;

        public string name { get; } = name;

        public DataType type { get; internal set; }

        public bool isArray { get; internal set; }

        internal bool Owns(int inColumn) =>
            inColumn == index || (inColumn > index && isArray && (arraySize == -1 || inColumn - index < arraySize));
    }

    /// <summary>A cell of a record. The array index is -1 if the field is no array.</summary>
    public readonly record struct RecordValue(int field, int arrayIdx, string value);
}
