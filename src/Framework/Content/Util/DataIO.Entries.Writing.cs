/*
 * Turns a dictionary or data tree into a list of entries, each a 16-byte header followed by its
 * value. DictGetResEntryCount and DictResFill share the test IsWritable, so the count stored ahead
 * of the entries agrees with what follows. Nested dictionaries, nodes and tables recurse through
 * ResourceWriteStream.Write, with pDepth tracking the nesting.
 */
namespace Veltrix.Content.Util;

// Writes dictionaries and data trees.
public static partial class DataIO
{
    public static byte[] DictResCreate(Dict inDict, Endian inEndian) =>
        Create(DictGetResEntryCount(inDict), 0, inEndian, stream => DictResFill(inDict, stream));

    /// <summary>Returns the number of entries that can be written.</summary>
    public static uint DictGetResEntryCount(Dict inDict)
    {
        uint count = 0;
        foreach (Dict.Entry entry in inDict)
        {
            count += IsWritable(entry) ? 1u : 0;
        }
        return count;
    }

    public static void DictResFill(Dict inDict, ResourceWriteStream inStream)
    {
        inStream.pDepth = IncreaseDepth(inStream.pDepth);
        foreach (Dict.Entry entry in inDict)
        {
            if (IsWritable(entry))
            {
                WriteEntry(entry, inStream);
            }
            else if (!IsParentLink(entry))
            {
                EngineLog.Info("WARNING: DictResFill, skipping unsupported type " + (IsNullOrDestroyed(entry.Value) ? "null" : entry.Value.GetType().Name));
            }
        }
        inStream.pDepth--;
    }

    /// <summary>
    /// A node's link to its parent leads back up the tree, and following it would write the same
    /// nodes again and again. ReadNode restores the link from the node's position.
    /// </summary>
    private static bool IsParentLink(Dict.Entry inEntry) => inEntry.Key == mParentKey && inEntry.Value is Data;

    private static bool IsWritable(Dict.Entry inEntry)
    {
        DataType type = TypeConvert.GetTypeOf(inEntry.Value);
        return type != DataType.NONE && (type & DataType.ARRAY) == 0 && !IsParentLink(inEntry);
    }

    private static void WriteEntry(Dict.Entry inEntry, ResourceWriteStream inStream)
    {
        // The length is known only after the value is written, so the header first goes out with
        // length 0 and is overwritten below.
        var header = new DictResEntry(inEntry.Key, TypeConvert.GetTypeOf(inEntry.Value), 0, 0);
        long start = inStream.pWriter.pPosition;
        DictResEntryWrite(header, inStream);
        switch (inEntry.Value)
        {
            case string text:
                header.mTypeFlags = StringEncoding.UTF16;
                inStream.WriteDictString(inStream.Encode(text));
                break;
            // The component count comes first: 4 + 3 * 4 = 16 bytes, the length that ReadEntry
            // expects.
            case Vector3 vector:
                inStream.Write(3u);
                inStream.Write(vector);
                break;
            default:
                inStream.Write(inEntry.Value);
                break;
        }
        // The length leaves out the header: a uint moves the position by 16 + 4, which gives 4.
        header.mLength = (uint)(inStream.pWriter.pPosition - start - HEADER_SIZE);
        inStream.pWriter.Seek(start);
        DictResEntryWrite(header, inStream);
        // Without this, the next entry would overwrite the value just written.
        inStream.pWriter.SeekToEnd();
    }
}
