/*
 * Defines the fixed layouts that precede resources, dictionary entries and columns, with a write
 * and a read method for each. Both sides must keep the same field order, since nothing in the data
 * names a field. The resource header is read first and settles the byte order; the headers of
 * entries and columns then go through streams that already know it.
 */
namespace Veltrix.Content.Util;

// Headers of resources, entries and columns.
public static partial class DataIO
{
    /// <summary>The first 12 bytes of every resource.</summary>
    public struct EntryListHeader
    {
        public const byte FLAG_KEYS_AS_STRINGS = 1;

        /// <summary>The fields of tables are identified by text; otherwise by keys.</summary>
        public const byte FLAG_USERDATA_AS_STRING = 2;

        public uint mEntryCount;
        public uint mRuntimeFlags;
        /// <summary>
        /// A single byte, so it can be read before the byte order is known.
        /// </summary>
        public byte mEndianFlags;
        public byte mVersion;
        /// <summary>
        /// Flags that are tested by mask; HasTextUserData looks for FLAG_USERDATA_AS_STRING.
        /// </summary>
        public byte mAttributes;
        public byte mReserved3;
    }

    /// <summary>The 16 bytes before the value of a dictionary entry.</summary>
    public record struct DictResEntry(uint mKey, DataType mType, uint mTypeFlags, uint mLength);

    /// <summary>The 16 bytes before the default value and the elements of a column or an array.</summary>
    public record struct TableArrayResEntry(uint mFlags, DataType mType, uint mLength, uint mElementCount)
    {
        /// <summary>
        /// No default value is stored, so the elements begin directly after the header.
        /// </summary>
        public const uint FLAG_TABLE_ARRAY_NONE = 0;
        public const uint FLAG_TABLE_ARRAY_DEFAULT = 1;
    }

    /// <summary>
    /// Size in the stream of a DictResEntry or a TableArrayResEntry: four fields of four bytes.
    /// Their mLength does not include it.
    /// </summary>
    private const int HEADER_SIZE = 16;

    public static void EntryListHeaderWrite(EntryListHeader inHeader, ResourceWriteStream inStream)
    {
        inStream.Write(inHeader.mEntryCount);
        inStream.Write(inHeader.mRuntimeFlags);
        inStream.Write(inHeader.mEndianFlags);
        inStream.Write(inHeader.mVersion);
        inStream.Write(inHeader.mAttributes);
        inStream.Write(inHeader.mReserved3);
    }

    /// <summary>Reads the header and returns the byte order of everything after it.</summary>
    public static Endian EntryListHeaderAssign(BinaryResourceReader inReader, out EntryListHeader outHeader)
    {
        // The two numbers are read without regard to byte order, because the byte that names the
        // order comes after them.
        outHeader = new EntryListHeader
        {
            mEntryCount = inReader.ReadUInt32(),
            mRuntimeFlags = inReader.ReadUInt32(),
            mEndianFlags = inReader.ReadByte(),
            mVersion = inReader.ReadByte(),
            mAttributes = inReader.ReadByte(),
            mReserved3 = inReader.ReadByte(),
        };
        Endian endian = Endian.Get(outHeader.mEndianFlags)
            ?? throw new System.IO.InvalidDataException($"The header names the unknown byte order {outHeader.mEndianFlags}.");
        // A count of 3 stored in the other byte order arrives as 0x03000000 and is swapped back to
        // 3.
        endian.Swap(ref outHeader.mEntryCount);
        endian.Swap(ref outHeader.mRuntimeFlags);
        // The table code later takes the attributes from the reader to tell text user data from
        // keys.
        inReader.mVersion = outHeader.mVersion;
        inReader.mAttributes = outHeader.mAttributes;
        return endian;
    }

    public static void DictResEntryWrite(DictResEntry inEntry, ResourceWriteStream inStream)
    {
        inStream.Write(inEntry.mKey);
        inStream.Write((uint)inEntry.mType);
        inStream.Write(inEntry.mTypeFlags);
        inStream.Write(inEntry.mLength);
    }

    /// <summary>
    /// C# evaluates arguments from left to right, so the reads follow the order in which
    /// DictResEntryWrite stores the fields.
    /// </summary>
    public static DictResEntry DictResEntryAssign(ResourceReadStream inStream) =>
        new(inStream.ReadUInt32(), (DataType)inStream.ReadUInt32(), inStream.ReadUInt32(), inStream.ReadUInt32());

    public static void TableArrayResEntryWrite(TableArrayResEntry inEntry, ResourceWriteStream inStream)
    {
        inStream.Write(inEntry.mFlags);
        inStream.Write((uint)inEntry.mType);
        inStream.Write(inEntry.mLength);
        inStream.Write(inEntry.mElementCount);
    }

    /// <summary>
    /// Relies on the same evaluation order, so the parameters of the record must stay in the order
    /// of TableArrayResEntryWrite.
    /// </summary>
    public static TableArrayResEntry TableArrayResEntryAssign(ResourceReadStream inStream) =>
        new(inStream.ReadUInt32(), (DataType)inStream.ReadUInt32(), inStream.ReadUInt32(), inStream.ReadUInt32());
}
