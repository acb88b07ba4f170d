/*
 * Rebuilds tables column by column from a stream, alone or as a collection of named tables.
 * TableResAssignValues reads each column and then the user data of its field, and finally lets
 * TrimColumns set the record count, even after an exception. Plain columns are filled by
 * TableArrayResAssignElements; in array columns each record is a nested array with its own header,
 * read by ReadNestedArray. Columns join the table before they are filled, so elements read before
 * the data ends are kept.
 */
using System.IO;
using System.Linq;

namespace Veltrix.Content.Util;

// Reads tables.
public static partial class DataIO
{
    private const string XML_DECLARATION = "<?xml version=\"1.0\"?>";

    public static Status TableResAssign(byte[] inBytes, Table outTable) =>
        ReadResource(inBytes, "Table", (stream, count) => TableResAssignValues(stream, count, outTable));

    public static Status TableFileRead(string inPath, Table outTable) =>
        ReadFile(inPath, "Table", (stream, count) => TableResAssignValues(stream, count, outTable));

    /// <summary>Reads named tables into a dictionary, replacing tables of the same name.</summary>
    public static Status TableCollectionResAssign(byte[] inBytes, IDictionary<string, Table> outTables)
    {
        // XML text would otherwise be taken for a binary header. It is refused before outTables is
        // touched.
        if (inBytes.AsSpan().StartsWith(System.Text.Encoding.UTF8.GetBytes(XML_DECLARATION)))
        {
            EngineLog.Error("ERROR: Binary UtTableCollection parse failed! Non-binary XML data format!");
            return Status.ERROR_PARAMS;
        }
        return ReadResource(inBytes, "UtTableCollection", (stream, count) => ReadCollection(stream, count, outTables));
    }

    public static Status TableCollectionFileRead(string inPath, IDictionary<string, Table> outTables) =>
        ReadFile(inPath, "Table", (stream, count) => ReadCollection(stream, count, outTables));

    public static void TableResAssignValues(ResourceReadStream inStream, uint inFieldCount, Table outTable)
    {
        // New columns are appended, and the counts below are compared with the whole table, so old
        // fields have to go first.
        if (outTable.GetFieldCount() > 0)
        {
            outTable.Clear();
        }
        if (inFieldCount == 0)
        {
            return;
        }
        inStream.pDepth = IncreaseDepth(inStream.pDepth);
        try
        {
            for (uint i = 0; i < inFieldCount; i++)
            {
                // Shows below whether ReadColumn added a column or skipped one of an unknown type.
                int previousFieldCount = outTable.GetFieldCount();
                ReadColumn(inStream, outTable);
                // Read even after a skipped column, because these bytes lie before the next
                // column's header.
                object? userData = HasTextUserData(inStream.pReader.mAttributes) ? inStream.ReadString() : inStream.ReadUInt32();
                if (outTable.GetFieldCount() > previousFieldCount)
                {
                    // Added only along with a column, so that a field has the same index in
                    // pDataList and pFieldList.
                    outTable.pDataList.Add(userData);
                }
            }
            // Skipped columns show up here: with three stated fields, one of an unknown type, the
            // table has only two.
            if (outTable.GetFieldCount() != inFieldCount)
            {
                EngineLog.Error("ERROR: Field count mismatch in Table resource!!");
            }
        }
        finally
        {
            TrimColumns(outTable);
        }
        inStream.pDepth--;
    }

    public static void TableArrayResAssignElements<T>(ResourceReadStream inStream, TableArrayResEntry inEntry, Table.TypedArray<T> outArray)
    {
        // The default lies before the elements and is not counted in mElementCount.
        if (HasDefault(inEntry))
        {
            outArray.pDefault = inStream.Read<T>();
        }
        // The stated count may be wrong, but every element takes at least four bytes.
        outArray.EnsureCapacity((int)Math.Min(inEntry.mElementCount, inStream.pReader.pRemainingBytes / sizeof(uint)));
        // The loop follows the stated count; only the reserved room is bounded. With a count of
        // 1,000,000 and 400 bytes left, room for 100 elements is reserved.
        for (uint i = 0; i < inEntry.mElementCount; i++)
        {
            outArray.Add(inStream.Read<T>());
        }
    }

    /// <summary>
    /// outArray must come with a default array, as ReadColumn&lt;T&gt; provides, because the loop
    /// uses pDefault even if the entry has no default.
    /// </summary>
    public static void TableNArrayResAssignElements<T>(ResourceReadStream inStream, TableArrayResEntry inEntry, Table.TypedArray<Table.TypedArray<T>> outArray)
    {
        if (HasDefault(inEntry))
        {
            outArray.pDefault = new Table.TypedArray<T>();
            ReadNestedArray(inStream, outArray.pDefault);
        }
        for (uint i = 0; i < inEntry.mElementCount; i++)
        {
            // Each record's array starts with the default element of the column's default array. A
            // default stored with the array itself replaces it in ReadNestedArray.
            var elements = new Table.TypedArray<T>(outArray.pDefault!.pDefault);
            outArray.Add(elements);
            ReadNestedArray(inStream, elements);
        }
    }

    private static bool HasDefault(TableArrayResEntry inEntry) => (inEntry.mFlags & TableArrayResEntry.FLAG_TABLE_ARRAY_DEFAULT) != 0;

    private static bool HasTextUserData(byte inAttributes) => (inAttributes & EntryListHeader.FLAG_USERDATA_AS_STRING) != 0;

    private static void ReadCollection(ResourceReadStream inStream, uint inCount, IDictionary<string, Table> outTables)
    {
        for (uint i = 0; i < inCount; i++)
        {
            // The name is the key in outTables, so a null name ends the reading. Tables read
            // before it stay in the dictionary.
            string name = inStream.ReadString() ?? throw new InvalidDataException("A table has no name.");
            var table = new Table();
            outTables[name] = table;
            TableResAssignValues(inStream, inStream.ReadUInt32(), table);
        }
    }

    /// <summary>Adds the next column to the table; a column of an unknown type is skipped.</summary>
    private static void ReadColumn(ResourceReadStream inStream, Table outTable)
    {
        TableArrayResEntry entry = TableArrayResEntryAssign(inStream);
        // The ARRAY bit is masked out here because ReadColumn<T> tests it to choose between plain
        // and nested columns.
        switch (entry.mType & ~DataType.ARRAY)
        {
            case DataType.ULONG:
                ReadColumn<uint>(inStream, entry, outTable);
                break;
            case DataType.SLONG:
                ReadColumn<int>(inStream, entry, outTable);
                break;
            case DataType.FLOAT:
                ReadColumn<float>(inStream, entry, outTable);
                break;
            case DataType.STRING:
                ReadColumn<string>(inStream, entry, outTable);
                break;
            case DataType.VECTOR3D:
                ReadColumn<Vector3>(inStream, entry, outTable);
                break;
            case DataType.UTDICT:
                ReadColumn<Dict>(inStream, entry, outTable);
                break;
            case DataType.UTTABLE:
                ReadColumn<Table>(inStream, entry, outTable);
                break;
            case DataType.UTDATA:
                ReadColumn<Data>(inStream, entry, outTable);
                break;
            default:
                EngineLog.Error("ERROR: Unknown resource type: " + entry.mType);
                // mLength covers the default and the elements, so the reader then stands at the
                // user data of the field.
                inStream.pReader.Advance(entry.mLength);
                break;
        }
    }

    private static void ReadColumn<T>(ResourceReadStream inStream, TableArrayResEntry inEntry, Table outTable)
    {
        if ((inEntry.mType & DataType.ARRAY) == 0)
        {
            var column = new Table.TypedArray<T>();
            outTable.pFieldList.Add(column);
            TableArrayResAssignElements(inStream, inEntry, column);
        }
        else
        {
            // The empty array given here is the default that TableNArrayResAssignElements relies
            // on when the entry has none.
            var column = new Table.TypedArray<Table.TypedArray<T>>(new Table.TypedArray<T>());
            outTable.pFieldList.Add(column);
            TableNArrayResAssignElements(inStream, inEntry, column);
        }
    }

    private static void ReadNestedArray<T>(ResourceReadStream inStream, Table.TypedArray<T> outArray)
    {
        TableArrayResEntry entry = TableArrayResEntryAssign(inStream);
        // The column's type has already fixed T, so elements of another type cannot be stored.
        // Deeper nesting fails this test too, since the type would then carry the ARRAY bit.
        if (entry.mType != outArray.ElementType())
        {
            throw new InvalidDataException($"An array of {outArray.ElementType()} has elements of the type {entry.mType}.");
        }
        TableArrayResAssignElements(inStream, entry, outArray);
    }

    /// <summary>Cuts columns that are longer than the first one and sets the record count, also when the file ends early.</summary>
    private static void TrimColumns(Table outTable)
    {
        // If reading stopped between a column and its user data, pDataList is one entry short, and
        // null fills the gap.
        while (outTable.pDataList.Count < outTable.GetFieldCount())
        {
            outTable.pDataList.Add(null);
        }
        // The first column sets the number of records; a table without columns has 0.
        outTable.pRecordCount = outTable.pFieldList.FirstOrDefault()?.SizeOf() ?? 0;
        foreach (IArrayUntyped column in outTable.pFieldList.Where(column => column.SizeOf() != outTable.pRecordCount))
        {
            EngineLog.Error("ERROR: Record count mismatch in Table resource!!");
            // Removing from the end leaves the other elements at their index. With 5 records and a
            // column of 7, the elements at 6 and 5 are removed.
            while (column.SizeOf() > outTable.pRecordCount)
            {
                column.RemoveElementAt(column.SizeOf() - 1);
            }
        }
    }
}
