/*
 * Writes a table as a sequence of columns, each followed by the user data of its field.
 * TableResFill walks the fields, TableArrayResFill writes one column with its header, and
 * FillElements chooses the plain or the nested variant by the array's runtime type. In an array
 * column, the array of each record goes through TableArrayResFill again and gets a header of its
 * own. Elements that are tables or dictionaries recurse through the stream.
 */
using System.Globalization;
using System.Linq;

namespace Veltrix.Content.Util;

// Writes tables.
public static partial class DataIO
{
    public static byte[] TableResCreate(Table inTable, Endian inEndian) =>
        Create((uint)TableGetResFieldCount(inTable), EntryListHeader.FLAG_USERDATA_AS_STRING, inEndian, stream => TableResFill(inTable, stream));

    public static byte[] TableCollectionResCreate((string? Name, Table? Table)[] inTables, Endian inEndian)
    {
        // The pairs are filtered before anything is written, because the count passed to Create
        // has to match the tables that follow.
        List<(string Name, Table Table)> tables = [];
        foreach ((string? name, Table? table) in inTables)
        {
            if (name is not null && table is not null)
            {
                tables.Add((name, table));
            }
            else
            {
                EngineLog.Error($"ERROR: TableCollectionResCreate --> {(name is null ? "Name" : "Table")} entry is null!");
            }
        }
        return Create((uint)tables.Count, EntryListHeader.FLAG_USERDATA_AS_STRING, inEndian, stream =>
        {
            foreach ((string name, Table table) in tables)
            {
                // ReadCollection expects this order: the name, the field count, then the columns.
                stream.Write(name);
                stream.Write(table);
            }
        });
    }

    /// <summary>Returns how many fields are written: only those before the first field of an unknown type.</summary>
    public static int TableGetResFieldCount(Table inTable) => inTable.pFieldList.TakeWhile(field => field.ElementType() != DataType.NONE).Count();

    public static void TableResFill(Table inTable, ResourceWriteStream inStream)
    {
        inStream.pDepth = IncreaseDepth(inStream.pDepth);
        // The written fields are the first ones of pFieldList, so the index also fits
        // GetFieldUserData. With the types ULONG, NONE and FLOAT, only the first field is written.
        for (int field = 0; field < TableGetResFieldCount(inTable); field++)
        {
            TableArrayResFill(inTable.pFieldList[field], inStream);
            object? userData = inTable.GetFieldUserData(field);
            // TableResAssignValues makes the same test on the reader's attributes, so both sides
            // agree on the form.
            if (HasTextUserData(inStream.pWriter.mAttributes))
            {
                // A number is stored as text, so 5 is read back as the text "5". User data of
                // other types becomes an empty text.
                inStream.Write(userData is uint or int or string ? Convert.ToString(userData, CultureInfo.InvariantCulture)! : "");
            }
            else
            {
                // A name is reduced to its key, and user data of other types becomes 0.
                inStream.Write(userData switch { uint key => key, int key => (uint)key, string name => Key.Get(name), _ => 0u });
            }
        }
        inStream.pDepth--;
    }

    /// <summary>Writes a column, or one record's array in an array column.</summary>
    public static void TableArrayResFill(IArrayUntyped inArray, ResourceWriteStream inStream)
    {
        // The default flag is set in advance, and the fill methods clear it if the array has no
        // default. The length stays 0 until the elements are written.
        var header = new TableArrayResEntry(TableArrayResEntry.FLAG_TABLE_ARRAY_DEFAULT, inArray.ElementType(), 0, (uint)inArray.SizeOf());
        long start = inStream.pWriter.pPosition;
        TableArrayResEntryWrite(header, inStream);
        // With the ARRAY bit masked out, a column of uint and a column of uint arrays share a
        // case. header.mType keeps the bit, which tells the reader which of the two follows.
        switch (header.mType & ~DataType.ARRAY)
        {
            case DataType.ULONG:
                FillElements<uint>(inArray, ref header, inStream);
                break;
            case DataType.SLONG:
                FillElements<int>(inArray, ref header, inStream);
                break;
            case DataType.FLOAT:
                FillElements<float>(inArray, ref header, inStream);
                break;
            case DataType.STRING:
                FillElements<string>(inArray, ref header, inStream);
                break;
            case DataType.VECTOR3D:
                FillElements<Vector3>(inArray, ref header, inStream);
                break;
            case DataType.UTDICT:
                FillElements<Dict>(inArray, ref header, inStream);
                break;
            case DataType.UTTABLE:
                FillElements<Table>(inArray, ref header, inStream);
                break;
            case DataType.UTDATA:
                FillElements<Data>(inArray, ref header, inStream);
                break;
            default:
                EngineLog.Info("ERROR: TableArrayResFill - Unknown type " + header.mType);
                break;
        }
        // Covers the default value and the elements: three uint elements with a default give 4 + 3
        // * 4 = 16.
        header.mLength = (uint)(inStream.pWriter.pPosition - start - HEADER_SIZE);
        inStream.pWriter.Seek(start);
        TableArrayResEntryWrite(header, inStream);
        // The next value must follow the elements, not overwrite them.
        inStream.pWriter.SeekToEnd();
    }

    /// <summary>
    /// Changes only the flags of ioEntry, which reach the stream when TableArrayResFill writes the
    /// header again. For value types such as uint the default cannot be null, so one is always
    /// written.
    /// </summary>
    public static void TableArrayResFillElements<T>(Table.TypedArray<T> inArray, ref TableArrayResEntry ioEntry, ResourceWriteStream inStream)
    {
        if (inArray.pDefault is null)
        {
            ioEntry.mFlags = TableArrayResEntry.FLAG_TABLE_ARRAY_NONE;
        }
        else
        {
            inStream.Write<T>(inArray.pDefault);
        }
        foreach (T? element in inArray)
        {
            inStream.Write<T>(element);
        }
    }

    public static void TableNArrayResFillElements<T>(
        Table.TypedArray<Table.TypedArray<T>> inArray, ref TableArrayResEntry ioEntry, ResourceWriteStream inStream)
    {
        if (inArray.pDefault is null)
        {
            ioEntry.mFlags = TableArrayResEntry.FLAG_TABLE_ARRAY_NONE;
        }
        else
        {
            // The default of an array column is itself an array, with its own header and elements.
            TableArrayResFill(inArray.pDefault, inStream);
        }
        foreach (Table.TypedArray<T>? elements in inArray)
        {
            // A null array is written as an empty one, so the number of nested arrays still
            // matches mElementCount.
            TableArrayResFill(elements ?? [], inStream);
        }
    }

    private static void FillElements<T>(IArrayUntyped inArray, ref TableArrayResEntry ioEntry, ResourceWriteStream inStream)
    {
        if (inArray is Table.TypedArray<T> elements)
        {
            TableArrayResFillElements(elements, ref ioEntry, inStream);
        }
        else
        {
            // An array that has neither form for T fails here with an InvalidCastException.
            TableNArrayResFillElements((Table.TypedArray<Table.TypedArray<T>>)inArray, ref ioEntry, inStream);
        }
    }
}
