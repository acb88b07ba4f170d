using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;

namespace Engine;

/// <summary>The MD5 hash of a file, which distinguishes its versions. The default value means that the hash is unknown.</summary>
public readonly record struct ContentHash(UInt128 Value)
{
    public bool IsKnown => Value != UInt128.Zero;

    public static ContentHash Compute(ReadOnlySpan<byte> bytes) => new(BinaryPrimitives.ReadUInt128BigEndian(MD5.HashData(bytes)));

    /// <summary>Reads 32 hexadecimal digits; returns the unknown hash for anything else.</summary>
    public static ContentHash Parse(string? digits) =>
        digits?.Length == 32 && UInt128.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out UInt128 value)
            ? new ContentHash(value)
            : default;

    /// <summary>Returns the hash as 32 lower-case hexadecimal digits.</summary>
    public override string ToString() => Value.ToString("x32", CultureInfo.InvariantCulture);
}
