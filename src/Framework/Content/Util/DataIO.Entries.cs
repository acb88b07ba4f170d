/*
 * Fills a Dict or a Data from a stream of entries, taken from a byte array or a file. Both loops
 * hand each entry to ReadEntry, whose inTree argument decides what a nested dictionary becomes:
 * with null it is a plain Dict, with a tree usually a child node made by ReadNode. Containers that
 * are kept are stored in their parent before they are filled, so what was read before an exception
 * stays reachable.
 */
namespace Veltrix.Content.Util;

// Reads dictionaries and data trees.
public static partial class DataIO
{
    public static Status DictResAssign(byte[] inBytes, Dict outDict) =>
        ReadResource(inBytes, "Dict", (stream, count) => DictResAssignValues(stream, count, outDict));

    public static Status DictFileRead(string inPath, Dict outDict) =>
        ReadFile(inPath, "Dict", (stream, count) => DictResAssignValues(stream, count, outDict));

    public static Status DataResAssign(byte[] inBytes, Data outData) =>
        ReadResource(inBytes, "Data", (stream, count) => DataResAssignValues(stream, count, outData));

    public static Status DataFileRead(string inPath, Data outData) =>
        ReadFile(inPath, "Data", (stream, count) => DataResAssignValues(stream, count, outData));

    public static void DictResAssignValues(ResourceReadStream inStream, uint inEntryCount, Dict outDict)
    {
        inStream.pDepth = IncreaseDepth(inStream.pDepth);
        for (uint i = 0; i < inEntryCount; i++)
        {
            ReadEntry(inStream, outDict, null);
        }
        inStream.pDepth--;
    }

    /// <summary>Reads the entries of a tree. Nested dictionaries become nodes too, except those that describe a table.</summary>
    public static void DataResAssignValues(ResourceReadStream inStream, uint inEntryCount, Data outData)
    {
        inStream.pDepth = IncreaseDepth(inStream.pDepth);
        try
        {
            for (uint i = 0; i < inEntryCount; i++)
            {
                ReadEntry(inStream, outData, outData);
            }
        }
        finally
        {
            // Runs also when reading fails, so a partly read tree is resolved too. A child node is
            // resolved before the node that holds it, and before its own parent link is set.
            outData.Resolve();
        }
        inStream.pDepth--;
    }

    /// <summary>
    /// inTree is the node that is being filled, or null while a plain Dict is read.
    /// </summary>
    private static void ReadEntry(ResourceReadStream inStream, Dict outDict, Data? inTree)
    {
        DictResEntry entry = DictResEntryAssign(inStream);
        (uint key, uint length) = (entry.mKey, entry.mLength);
        switch (entry.mType)
        {
            // These two cases must stay ahead of those for single types, or a ULONG under mNameKey
            // would be stored like any other number. The value is skipped by its length, so that
            // the next header is found.
            case not DataType.STRING when inTree is not null && key == mNameKey:
            case not DataType.UTTABLE when inTree is not null && key == mTableKey:
                // A node's pName and pTable are cast to these types.
                EngineLog.Error("ERROR: The name or the table of a Data has the wrong type " + entry.mType);
                inStream.pReader.Advance(length);
                break;
            case DataType.ULONG:
                CheckLength(entry, sizeof(uint));
                outDict[key] = inStream.ReadUInt32();
                break;
            case DataType.SLONG:
                CheckLength(entry, sizeof(int));
                outDict[key] = inStream.ReadInt32();
                break;
            case DataType.FLOAT:
                CheckLength(entry, sizeof(float));
                outDict[key] = inStream.ReadSingle();
                break;
            case DataType.STRING:
                outDict[key] = inStream.ReadDictString(length, entry.mTypeFlags);
                break;
            case DataType.VECTOR3D:
                // Four values of four bytes, 16 in all: the component count, then X, Y and Z.
                CheckLength(entry, 4 * sizeof(float));
                uint componentCount = inStream.ReadUInt32();
                if (componentCount != 3)
                {
                    EngineLog.Error("ERROR: Incorrect VECTOR3D resource element count: " + componentCount);
                }
                outDict[key] = inStream.ReadVector3();
                break;
            // The schema and the strings of a node stay plain dictionaries. Their entries are read
            // with inTree null, so a UTDICT directly inside them is plain too.
            case DataType.UTDICT when inTree is null || key == mSchemaKey || key == mStringsKey:
                var dict = new Dict();
                outDict[key] = dict;
                DictResAssignValues(inStream, inStream.ReadUInt32(), dict);
                break;
            // A UTDATA becomes a node even inside a plain Dict, where inTree is null; a UTDICT
            // gets here only inside a tree.
            case DataType.UTDICT or DataType.UTDATA:
                ReadNode(inStream, key, outDict, inTree);
                break;
            case DataType.UTTABLE:
                var table = new Table();
                outDict[key] = table;
                TableResAssignValues(inStream, inStream.ReadUInt32(), table);
                break;
            case DataType.VOIDPTR:
                outDict[key] = inStream.ReadBytes(length);
                break;
            default:
                EngineLog.Error("ERROR: Unknown resource type: " + entry.mType);
                // The stated length is the only way past a value whose layout is not known.
                inStream.pReader.Advance(length);
                break;
        }
    }

    private static void ReadNode(ResourceReadStream inStream, uint inKey, Dict outDict, Data? inTree)
    {
        // The node is read even if it is not stored, since its bytes must be consumed to reach the
        // next entry.
        var node = new Data();
        // A node's parent is given by its position in the tree. A different one in the file could create a cycle.
        if (inTree is null || inKey != mParentKey)
        {
            outDict[inKey] = node;
        }
        try
        {
            DataResAssignValues(inStream, inStream.ReadUInt32(), node);
        }
        finally
        {
            if (inTree is not null)
            {
                // Set last, so that it replaces whatever the node's own entries stored under
                // mParentKey, such as a number.
                node[mParentKey] = inTree;
            }
        }
    }

    /// <summary>
    /// A mismatch is only logged. The caller then reads the fixed size of the type, not the stated
    /// length.
    /// </summary>
    private static void CheckLength(DictResEntry inEntry, uint inExpected)
    {
        if (inEntry.mLength != inExpected)
        {
            EngineLog.Error($"ERROR: Incorrect {inEntry.mType} resource length: {inEntry.mLength}");
        }
    }
}
