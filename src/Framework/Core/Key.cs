using System.IO.Hashing;
using System.Text;

namespace Veltrix.Util;

/// <summary>Numbers that stand for names: the CRC-32 of a name, and the way back for names met in this run.</summary>
public static class Key
{
    private static Dictionary<uint, string> mValueTable = [];

    public static uint Get(string keyName)
    {
        uint key = Crc32.HashToUInt32(Encoding.UTF8.GetBytes(keyName));
        mValueTable[key] = keyName;
        return key;
    }

    /// <summary>The name last turned into a key, or none.</summary>
    public static string? Name(uint key) => mValueTable.GetValueOrDefault(key);
}
