using System.Buffers.Binary;

namespace Veltrix.Content.Util;

/// <summary>A byte order, with methods that swap a number's bytes if the order differs from this machine's.</summary>
public sealed class Endian
{
    /// <summary>The machine's own byte order.</summary>
    public const byte NATIVE = 0;

    public const byte BIG = 1;
    public const byte LITTLE = 2;

    private static readonly Endian[] mEndianList = [new(NATIVE), new(BIG), new(LITTLE)];

    private readonly byte mEndian;

    private Endian(byte inTarget) => mEndian = inTarget == pNative ? NATIVE : inTarget;

    /// <summary>The machine's byte order as BIG or LITTLE.</summary>
    public static byte pNative => BitConverter.IsLittleEndian ? LITTLE : BIG;

    public byte pEndian => mEndian;

    public bool pSwap => mEndian != NATIVE;

    internal static Endian Native => mEndianList[NATIVE];

    /// <summary>This byte order as BIG or LITTLE, as files state it.</summary>
    internal byte pByteOrder => pSwap ? mEndian : pNative;

    /// <summary>Returns the shared instance for a byte order, or null for an unknown code.</summary>
    public static Endian? Get(byte inEndian) => inEndian < mEndianList.Length ? mEndianList[inEndian] : null;

    public static void ReverseBytes(byte[] inBuffer, int inCount) => Array.Reverse(inBuffer, 0, inCount);

    public void Swap(ref short ioValue) => ioValue = pSwap ? BinaryPrimitives.ReverseEndianness(ioValue) : ioValue;

    public void Swap(ref ushort ioValue) => ioValue = pSwap ? BinaryPrimitives.ReverseEndianness(ioValue) : ioValue;

    public void Swap(ref int ioValue) => ioValue = pSwap ? BinaryPrimitives.ReverseEndianness(ioValue) : ioValue;

    public void Swap(ref uint ioValue) => ioValue = pSwap ? BinaryPrimitives.ReverseEndianness(ioValue) : ioValue;

    public void Swap(ref float ioValue)
    {
        uint bits = BitConverter.SingleToUInt32Bits(ioValue);
        Swap(ref bits);
        ioValue = BitConverter.UInt32BitsToSingle(bits);
    }

    public void Swap(byte[] ioBuffer, out short outValue) => outValue = BitConverter.ToInt16(ReverseIfNeeded(ioBuffer, sizeof(short)), 0);

    public void Swap(byte[] ioBuffer, out ushort outValue) => outValue = BitConverter.ToUInt16(ReverseIfNeeded(ioBuffer, sizeof(ushort)), 0);

    public void Swap(byte[] ioBuffer, out int outValue) => outValue = BitConverter.ToInt32(ReverseIfNeeded(ioBuffer, sizeof(int)), 0);

    public void Swap(byte[] ioBuffer, out uint outValue) => outValue = BitConverter.ToUInt32(ReverseIfNeeded(ioBuffer, sizeof(uint)), 0);

    public void Swap(byte[] ioBuffer, out float outValue) => outValue = BitConverter.ToSingle(ReverseIfNeeded(ioBuffer, sizeof(float)), 0);

    private byte[] ReverseIfNeeded(byte[] ioBuffer, int inCount)
    {
        if (pSwap)
        {
            ReverseBytes(ioBuffer, inCount);
        }
        return ioBuffer;
    }
}
