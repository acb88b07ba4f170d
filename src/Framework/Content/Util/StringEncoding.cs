using System.Text;

namespace Veltrix.Content.Util;

/// <summary>The codes with which files state the encoding of a text.</summary>
public static class StringEncoding
{
    public const uint ASCII = 0;
    public const uint NATIVE = 1;
    public const uint UTF8 = 2;
    public const uint UTF16 = 3;
    public const uint UNICODE = 3;
    public const uint UTF32 = 4;

    /// <summary>Marks a null text.</summary>
    public const uint INVALID = 0xFFFFFFFF;

    /// <summary>Returns the encoding for a code, or null if it is not supported.</summary>
    public static Encoding? Get(uint inEncoding, Endian inEndian)
    {
        switch (inEncoding)
        {
            case ASCII:
                return Encoding.ASCII;
            case UTF8:
                return Encoding.UTF8;
            case UTF16:
                return inEndian.pByteOrder == Endian.BIG ? Encoding.BigEndianUnicode : Encoding.Unicode;
            default:
                EngineLog.Error("ERROR: Unsupported encoding!! " + inEncoding);
                return null;
        }
    }
}
