using System.IO;

namespace Veltrix.Content.Util;

/// <summary>
/// Reads and writes dictionaries, data trees and tables as binary resources, in either byte order. A resource doesn't state which of
/// them it holds, so the caller has to know. If reading fails, what was read until then is kept.
/// </summary>
public static partial class DataIO
{
    /// <summary>Maximum nesting depth. A deeper file is damaged, or the data contains itself.</summary>
    private const int MAX_DEPTH = 64;

    private static readonly uint mNameKey = Key.Get(Container.NAME_KEY);
    private static readonly uint mParentKey = Key.Get(Container.PARENT_KEY);
    private static readonly uint mTableKey = Key.Get(Container.TABLE_KEY);
    private static readonly uint mSchemaKey = Key.Get(Data.SCHEMA_KEY);
    private static readonly uint mStringsKey = Key.Get(Data.STRINGS_KEY);

    /// <summary>Returns the number of bytes up to the next multiple of four.</summary>
    private static uint GetPadding(uint inCount) => (4 - (inCount % 4)) % 4;

    private static byte[] Create(uint inEntryCount, byte inAttributes, Endian inEndian, Action<ResourceWriteStream> inFill)
    {
        using var buffer = new MemoryStream();
        using var writer = new BinaryResourceWriter(buffer) { mAttributes = inAttributes };
        var stream = new ResourceWriteStream(writer, inEndian);
        EntryListHeaderWrite(new EntryListHeader { mEntryCount = inEntryCount, mEndianFlags = inEndian.pByteOrder, mAttributes = inAttributes }, stream);
        inFill(stream);
        return buffer.ToArray();
    }

    private static Status ReadFile(string inPath, string inTypeName, Action<ResourceReadStream, uint> inRead)
    {
        byte[] bytes;
        try
        {
            bytes = File.ReadAllBytes(inPath);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            return Status.ERROR_NOT_FOUND;
        }
        return ReadResource(bytes, inTypeName, inRead);
    }

    private static Status ReadResource(byte[] inBytes, string inTypeName, Action<ResourceReadStream, uint> inRead)
    {
        try
        {
            var reader = new BinaryResourceReader(inBytes);
            Endian endian = EntryListHeaderAssign(reader, out EntryListHeader header);
            inRead(new ResourceReadStream(reader, endian), header.mEntryCount);
            return Status.NO_ERROR;
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or InvalidCastException)
        {
            EngineLog.Error($"ERROR: Binary {inTypeName} parse failed!, exception: {failure.Message}");
            return Status.ERROR_UNKNOWN;
        }
    }

    private static int IncreaseDepth(int inDepth) =>
        inDepth < MAX_DEPTH ? inDepth + 1 : throw new InvalidDataException($"Entries are nested more than {MAX_DEPTH} levels deep.");
}
