/*
 * Converts numbers to the byte order of a resource before they reach the BinaryResourceWriter, and
 * puts the counts and lengths that the reader needs in front of texts, dictionaries and tables.
 * The generic Write picks an overload by the runtime type of a value. Dictionaries and tables go
 * to DictResFill and TableResFill, which write back into this stream, so nested values recurse and
 * share its pDepth.
 */
namespace Veltrix.Content.Util;

public static partial class DataIO
{
    /// <summary>Writes values in the byte order of a resource.</summary>
    public sealed class ResourceWriteStream(BinaryResourceWriter inWriter, Endian inEndian)
    {
        public BinaryResourceWriter pWriter => inWriter;

        /// <summary>Nesting depth of the entries that are being written.</summary>
        internal int pDepth { get; set; }

        /// <summary>
        /// The int, float and Vector3 overloads end up here too, so the byte order of numbers is
        /// handled in one place.
        /// </summary>
        public void Write(uint inValue)
        {
            inEndian.Swap(ref inValue);
            inWriter.Write(inValue);
        }

        /// <summary>
        /// The cast keeps the bits: -1 becomes 0xFFFFFFFF.
        /// </summary>
        public void Write(int inValue) => Write((uint)inValue);

        public void Write(float inValue) => Write(BitConverter.SingleToUInt32Bits(inValue));

        public void Write(Vector3 inValue)
        {
            Write(inValue.X);
            Write(inValue.Y);
            Write(inValue.Z);
        }

        public void Write(byte inValue) => inWriter.Write(inValue);

        /// <summary>
        /// The bytes are neither swapped nor given a length. For a byte array in a dictionary, the
        /// entry's header states it.
        /// </summary>
        public void Write(byte[] inBytes) => inWriter.Write(inBytes);

        /// <summary>Writes a text with its length and encoding. Null is read back as null.</summary>
        public void Write(string? inText)
        {
            if (inText is null)
            {
                EngineLog.Info("NOTE: NULL STRING WRITTEN AS EMPTY WITH INVALID ENCODING.");
            }
            byte[] bytes = Encode(inText ?? "");
            // Counts what follows: the text, its padding and the two numbers for length and
            // encoding. For "ab" that is 4 + 8 plus the padding. ReadString reads this number but
            // does not use it.
            Write((uint)(bytes.Length + GetPadding((uint)bytes.Length) + (2 * sizeof(uint))));
            Write((uint)bytes.Length);
            // ReadString tells null from an empty text by this encoding alone.
            Write(inText is null ? StringEncoding.INVALID : StringEncoding.UTF16);
            WritePadded(bytes);
        }

        public void Write(Dict inDict)
        {
            Write(DictGetResEntryCount(inDict));
            DictResFill(inDict, this);
        }

        public void Write(Table inTable)
        {
            Write((uint)TableGetResFieldCount(inTable));
            TableResFill(inTable, this);
        }

        /// <summary>Writes one element of a column. A dictionary or table that is null is written as an empty one.</summary>
        public void Write<T>(T? inValue)
        {
            // Each call below binds to the overload for its exact type. If such an overload were
            // removed, the call would bind to this generic method and recurse without end.
            switch (inValue)
            {
                case uint number:
                    Write(number);
                    break;
                case int number:
                    Write(number);
                    break;
                case float number:
                    Write(number);
                    break;
                case Vector3 vector:
                    Write(vector);
                    break;
                // Must stay ahead of the general null case: ReadString expects three numbers, not
                // the single 0 written there.
                case null when typeof(T) == typeof(string):
                    Write((string?)null);
                    break;
                case string text:
                    Write(text);
                    break;
                case null:
                    // A count of 0, which ReadDict, ReadData and ReadTable turn into an empty
                    // object.
                    Write(0u);
                    break;
                case Table table:
                    Write(table);
                    break;
                case Dict dict:
                    Write(dict);
                    break;
                case byte[] bytes:
                    Write(bytes);
                    break;
                default:
                    EngineLog.Error("ERROR: DataIO::ResourceWriteStream --> unsupported data type: " + typeof(T).Name);
                    break;
            }
        }

        /// <summary>Writes the text of a dictionary entry, whose encoding is given in the entry's header.</summary>
        internal void WriteDictString(byte[] inText)
        {
            // The length excludes the padding. ReadDictString finds the padding as the entry's
            // length minus this number minus 4.
            Write((uint)inText.Length);
            WritePadded(inText);
        }

        /// <summary>
        /// The encoding already follows the byte order of the resource, so the bytes are written
        /// without a swap.
        /// </summary>
        internal byte[] Encode(string inText) => StringEncoding.Get(StringEncoding.UTF16, inEndian)!.GetBytes(inText);

        private void WritePadded(byte[] inBytes)
        {
            Write(inBytes);
            Write(new byte[GetPadding((uint)inBytes.Length)]);
        }
    }
}
