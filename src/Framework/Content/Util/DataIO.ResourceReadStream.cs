using System.Buffers.Binary;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;

namespace Veltrix.Content.Util;

public static partial class DataIO
{
    /// <summary>Reads values in the byte order of a resource.</summary>
    public sealed class ResourceReadStream(BinaryResourceReader inReader, Endian inEndian)
    {
        public BinaryResourceReader pReader => inReader;

        /// <summary>Nesting depth of the entries that are being read.</summary>
        internal int pDepth { get; set; }

        public uint ReadUInt32() => inReader.ReadUInt32(inEndian);

        public int ReadInt32() => inReader.ReadInt32(inEndian);

        public float ReadSingle() => inReader.ReadSingle(inEndian);

        public Vector3 ReadVector3() => new(ReadSingle(), ReadSingle(), ReadSingle());

        public byte[] ReadBytes(uint inCount) => inReader.ReadBytes(inCount);

        /// <summary>Reads the text of a dictionary entry. Its length and encoding are given in the entry's header.</summary>
        public string ReadDictString(uint inLength, uint inEncoding)
        {
            uint count = ReadUInt32();
            string text = ReadText(count, inEncoding);
            inReader.Advance((long)inLength - count - sizeof(uint));
            return text;
        }

        /// <summary>Reads a text that is stored with its length and encoding; it can be null.</summary>
        public string? ReadString()
        {
            ReadUInt32();
            uint count = ReadUInt32();
            uint encoding = ReadUInt32();
            if (encoding != StringEncoding.INVALID)
            {
                string text = ReadText(count, encoding);
                inReader.Advance(GetPadding(count));
                return text;
            }
            if (count != 0)
            {
                EngineLog.Error("ERROR: Null string entry is not empty!!");
                inReader.Advance((long)count + GetPadding(count));
            }
            return null;
        }

        public Dict ReadDict()
        {
            var dict = new Dict();
            DictResAssignValues(this, ReadUInt32(), dict);
            return dict;
        }

        public Data ReadData()
        {
            var data = new Data();
            DataResAssignValues(this, ReadUInt32(), data);
            return data;
        }

        public Table ReadTable()
        {
            var table = new Table();
            TableResAssignValues(this, ReadUInt32(), table);
            return table;
        }

        /// <summary>Reads one element of a column with this type.</summary>
        public T? Read<T>()
        {
            // For number types, the compiler keeps only the matching branch and avoids boxing.
            if (typeof(T) == typeof(uint))
            {
                return (T)(object)ReadUInt32();
            }
            if (typeof(T) == typeof(int))
            {
                return (T)(object)ReadInt32();
            }
            if (typeof(T) == typeof(float))
            {
                return (T)(object)ReadSingle();
            }
            if (typeof(T) == typeof(Vector3))
            {
                return (T)(object)ReadVector3();
            }
            if (typeof(T) == typeof(string))
            {
                return (T?)(object?)ReadString();
            }
            if (typeof(T) == typeof(Table))
            {
                return (T)(object)ReadTable();
            }
            if (typeof(T) == typeof(Dict))
            {
                return (T)(object)ReadDict();
            }
            if (typeof(T) == typeof(Data))
            {
                return (T)(object)ReadData();
            }
            EngineLog.Error("ERROR: DataIO::ResourceReadStream --> unsupported data type: " + typeof(T).Name);
            return default;
        }

        private string ReadText(uint inCount, uint inEncoding)
        {
            ReadOnlySpan<byte> bytes = inReader.ReadSpan(inCount);
            if (inEncoding == StringEncoding.UTF16)
            {
                return ReadUtf16(MemoryMarshal.Cast<byte, ushort>(bytes));
            }
            Encoding encoding = StringEncoding.Get(inEncoding, inEndian) ?? throw new InvalidDataException($"A text has the unknown encoding {inEncoding}.");
            return encoding.GetString(bytes);
        }

        /// <summary>Copies the characters directly. Nearly all texts are UTF-16, and this is several times faster than decoding them.</summary>
        private string ReadUtf16(ReadOnlySpan<ushort> inUnits) => inEndian.pSwap
            ? string.Create(inUnits.Length, inUnits, static (text, units) => BinaryPrimitives.ReverseEndianness(units, MemoryMarshal.Cast<char, ushort>(text)))
            : new string(MemoryMarshal.Cast<ushort, char>(inUnits));
    }
}
