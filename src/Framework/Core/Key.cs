using System.IO.Hashing;
using System.Text;

namespace Veltrix.Util;

/// <summary>Converts names to numeric keys (their CRC-32), and back for names that were converted in this run.</summary>
public static class Key
{
    private static Dictionary<uint, string> mValueTable = [];

    public static uint Get(string keyName)
    {
        uint key = Crc32.HashToUInt32(Encoding.UTF8.GetBytes(keyName));
        mValueTable[key] = keyName;
        return key;
    }

    /// <summary>Returns the name that was last converted to this key, or null.</summary>
    public static string? Name(uint key) => mValueTable.GetValueOrDefault(key);
}
