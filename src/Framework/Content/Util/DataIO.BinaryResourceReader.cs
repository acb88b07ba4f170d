using System.IO;
using System.Runtime.InteropServices;

namespace Veltrix.Content.Util;

public static partial class DataIO
{
    /// <summary>Reads numbers and bytes. Throws if the resource has fewer bytes than requested, before any memory is allocated for them.</summary>
    public sealed class BinaryResourceReader(byte[] inBytes)
    {
        private int mPosition;

        /// <summary>The version given in the header.</summary>
        public byte mVersion { get; set; }

        /// <summary>The flags given in the header.</summary>
        public byte mAttributes { get; set; }

        /// <summary>Number of bytes that are left to read.</summary>
        public int pRemainingBytes => inBytes.Length - mPosition;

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

        public byte ReadByte() => ReadSpan(1)[0];

        public byte[] ReadBytes(uint inCount) => ReadSpan(inCount).ToArray();

        public void Advance(long inCount) => ReadSpan(inCount);

        /// <summary>Returns the next bytes without copying them.</summary>
        internal ReadOnlySpan<byte> ReadSpan(long inCount)
        {
            if (inCount < 0 || inCount > pRemainingBytes)
            {
                throw new EndOfStreamException($"Unexpected end of data: {inCount} bytes expected, {pRemainingBytes} left.");
            }
            mPosition += (int)inCount;
            return inBytes.AsSpan(mPosition - (int)inCount, (int)inCount);
        }

        private unsafe T Read<T>() where T : unmanaged => MemoryMarshal.Read<T>(ReadSpan(sizeof(T)));
    }
}
