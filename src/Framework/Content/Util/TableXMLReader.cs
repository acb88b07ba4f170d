/*
 * Builds a typed table for each table of the document, out of the calls that TableXML makes while
 * it reads. OnTableBegin creates the fields from the schema and appends the table, OnRecordBegin
 * adds a record to the newest table, and OnFieldValue parses a text into the last record, so the
 * calls must come in this order. The list is not cleared between loads: the tables of a second
 * document join those of the first.
 */
using System.Globalization;
using System.Linq;
using System.Xml;

namespace Veltrix.Content.Util;

/// <summary>Creates tables from a spreadsheet document.</summary>
public class TableXMLReader : TableXML, IEnumerable<(string Name, Util.Table Table)>
{
    private readonly List<(string Name, Util.Table Table)> mTableList = [];

    /// <summary>The first table with this name, or null.</summary>
    public Util.Table? this[string inTableName] => mTableList.Find(entry => entry.Name == inTableName).Table;

    /// <summary>Loads a document. If that fails, logs the error and keeps the tables read until then.</summary>
    public bool TryLoadString(string inXml)
    {
        // LoadString reports failure by exceptions. The kinds listed here are logged and become
        // false; others pass on to the caller.
        try
        {
            return LoadString(inXml);
        }
        catch (Exception failure) when (failure is XmlException or FormatException or OverflowException or InvalidCastException)
        {
            VlxDebug.LogError("The tables could not be read completely: " + failure.Message);
            return false;
        }
    }

    public IEnumerator<(string Name, Util.Table Table)> GetEnumerator() => mTableList.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// Tables A and B give "XML contains {[A],[B],}".
    /// </summary>
    public override string ToString() => $"XML contains {{{string.Concat(mTableList.Select(entry => $"[{entry.Name}],"))}}}";

    public static Vector3 ParseVector3(string inText)
    {
        // Missing parts become 0 and those past the third are dropped: "[1,2]" gives (1, 2, 0). An
        // empty text fails in ParseFloat with a FormatException.
        float[] parts = [.. ParseVector(inText).Take(3).Select(ParseFloat)];
        return new Vector3(parts[0], parts.ElementAtOrDefault(1), parts.ElementAtOrDefault(2));
    }

    protected override int OnTableBegin(string inTableId, IReadOnlyList<Field> inSchema)
    {
        var table = new Util.Table();
        foreach (Field field in inSchema)
        {
            // A type without an arm in AddField, such as NONE, adds no field. That is logged, and
            // the table is still accepted with its other fields.
            int index = AddField(table, field.type);
            if (index >= 0)
            {
                table.SetFieldUserData(index, field.name);
            }
            else
            {
                EngineLog.Info($"ERROR: Field {field.name} type ={field.type} to table {inTableId}!");
            }
        }
        mTableList.Add((inTableId, table));
        return 0;
    }

    protected override int OnRecordBegin()
    {
        if (mTableList.Count == 0)
        {
            return Invalid.INDEX;
        }
        mTableList[^1].Table.AddRecord();
        return 0;
    }

    protected override int OnFieldValue(Field inField, string inValue)
    {
        Util.Table? table = mTableList.LastOrDefault().Table;
        // Fields of type NONE were not added to the table, so their values are skipped. The record
        // is the last one, which OnRecordBegin has just added.
        int field = inField.type == DataType.NONE ? Invalid.INDEX : table?.GetFieldIndex(inField.name) ?? Invalid.INDEX;
        int record = table?.GetRecordCount() - 1 ?? Invalid.INDEX;
        if (field < 0 || record < 0)
        {
            return Invalid.INDEX;
        }
        // Without the array flag, "int" and "[int]" share a case, and SetValue decides between
        // setting and appending. The number style lets "1,000" pass as 1000, while "2.5" for an
        // integer raises an OverflowException and ends the load.
        switch (inField.type & ~DataType.ARRAY)
        {
            case DataType.ULONG:
                SetValue(table!, inField, field, record, uint.Parse(inValue, NumberStyles.Number, CultureInfo.InvariantCulture));
                break;
            case DataType.SLONG:
                SetValue(table!, inField, field, record, int.Parse(inValue, NumberStyles.Number, CultureInfo.InvariantCulture));
                break;
            case DataType.FLOAT:
                SetValue(table!, inField, field, record, ParseFloat(inValue));
                break;
            case DataType.VECTOR3D:
                SetValue(table!, inField, field, record, ParseVector3(inValue));
                break;
            default:
                SetValue(table!, inField, field, record, inValue);
                break;
        }
        return 0;
    }

    private static float ParseFloat(string inText) => float.Parse(inText, NumberStyles.Number, CultureInfo.InvariantCulture);

    /// <summary>
    /// IDSTRING and KEYSTRING are stored as plain strings. The type argument must match what
    /// OnFieldValue passes to SetValue, so a new data type that is not text needs an arm in both.
    /// </summary>
    private static int AddField(Util.Table inTable, DataType inType) => inType switch
    {
        DataType.ULONG => inTable.AddField<uint>(),
        DataType.SLONG => inTable.AddField<int>(),
        DataType.FLOAT => inTable.AddField<float>(),
        DataType.VECTOR3D => inTable.AddField<Vector3>(),
        DataType.STRING or DataType.IDSTRING or DataType.KEYSTRING => inTable.AddField<string>(),
        DataType.ULONG_ARRAY => inTable.AddArrayField<uint>(),
        DataType.SLONG_ARRAY => inTable.AddArrayField<int>(),
        DataType.FLOAT_ARRAY => inTable.AddArrayField<float>(),
        DataType.VECTOR3D_ARRAY => inTable.AddArrayField<Vector3>(),
        DataType.STRING_ARRAY or DataType.IDSTRING_ARRAY or DataType.KEYSTRING_ARRAY => inTable.AddArrayField<string>(),
        _ => Invalid.INDEX,
    };

    /// <summary>Sets a field, or appends the value if the field holds an array.</summary>
    private static void SetValue<T>(Util.Table inTable, Field inField, int inFieldIdx, int inRecordIdx, T inValue)
    {
        if (inField.isArray)
        {
            inTable.AddArrayElement(inFieldIdx, inRecordIdx, inValue);
        }
        else
        {
            inTable.SetValue(inFieldIdx, inRecordIdx, inValue);
        }
    }
}
