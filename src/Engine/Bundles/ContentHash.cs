using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;

namespace Engine;

/// <summary>The MD5 of a file, by which its versions are told apart. The default value means that no hash is known.</summary>
public readonly record struct ContentHash(UInt128 Value)
{
    public bool IsKnown => Value != UInt128.Zero;

    public static ContentHash Of(ReadOnlySpan<byte> bytes) => new(BinaryPrimitives.ReadUInt128BigEndian(MD5.HashData(bytes)));

    /// <summary>Reads 32 hexadecimal digits; anything else gives the unknown hash.</summary>
    public static ContentHash Parse(string? digits) =>
        digits?.Length == 32 && UInt128.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out UInt128 value)
            ? new ContentHash(value)
            : default;

    /// <summary>The hash as 32 hexadecimal digits in lower case.</summary>
    public override string ToString() => Value.ToString("x32", CultureInfo.InvariantCulture);
}
