using System.IO;
using System.Runtime.InteropServices;

namespace Veltrix.Content.Util;

public static partial class DataIO
{
    /// <summary>Reads numbers and bytes. What the resource doesn't hold any more throws before memory is taken for it.</summary>
    public sealed class BinaryResourceReader(byte[] inBytes)
    {
        private int mPosition;

        /// <summary>The version that the header states.</summary>
        public byte mVersion { get; set; }

        /// <summary>The flags that the header states.</summary>
        public byte mAttributes { get; set; }

        /// <summary>How many bytes are still to be read.</summary>
        public int pLeft => inBytes.Length - mPosition;

        public short ReadInt16() => Read<short>();

        public short ReadInt16(Endian inEndian)
        {
            short value = Read<short>();
            inEndian.Swap(ref value);
            return value;
        }

        public ushort ReadUInt16() => Read<ushort>();

        public ushort ReadUInt16(Endian inEndian)
        {
            ushort value = Read<ushort>();
            inEndian.Swap(ref value);
            return value;
        }

        public int ReadInt32() => Read<int>();

        public int ReadInt32(Endian inEndian)
        {
            int value = Read<int>();
            inEndian.Swap(ref value);
            return value;
        }

        public uint ReadUInt32() => Read<uint>();

        public uint ReadUInt32(Endian inEndian)
        {
            uint value = Read<uint>();
            inEndian.Swap(ref value);
            return value;
        }

        public float ReadSingle() => Read<float>();

        public float ReadSingle(Endian inEndian) => BitConverter.UInt32BitsToSingle(ReadUInt32(inEndian));

        public byte ReadByte() => Take(1)[0];

        public byte[] ReadBytes(uint inCount) => Take(inCount).ToArray();

        public void Advance(long inCount) => Take(inCount);

        /// <summary>The next bytes where they lie.</summary>
        internal ReadOnlySpan<byte> Take(long inCount)
        {
            if (inCount < 0 || inCount > pLeft)
            {
                throw new EndOfStreamException($"{inCount} more bytes are needed, {pLeft} are left.");
            }
            mPosition += (int)inCount;
            return inBytes.AsSpan(mPosition - (int)inCount, (int)inCount);
        }

        private unsafe T Read<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(sizeof(T)));
    }
}
