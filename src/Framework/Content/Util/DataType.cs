namespace Veltrix.Content.Util;

/// <summary>The type of a value, in memory and in files. An odd number is an array of the type one below it.</summary>
public enum DataType
{
    NONE = 0,
    ARRAY = 1,
    ULONG = 2,
    ULONG_ARRAY = 3,
    SLONG = 4,
    SLONG_ARRAY = 5,
    FLOAT = 6,
    FLOAT_ARRAY = 7,
    STRING = 8,
    STRING_ARRAY = 9,
    VECTOR3D = 10,
    VECTOR3D_ARRAY = 11,
    UTDICT = 12,
    UTDICT_ARRAY = 13,
    UTTABLE = 14,
    UTTABLE_ARRAY = 15,
    UTDATA = 16,
    UTDATA_ARRAY = 17,
    VOIDPTR = 18,
    VOIDPTR_ARRAY = 19,

    /// <summary>An identifier in a file; a STRING in memory.</summary>
    IDSTRING = 20,
    IDSTRING_ARRAY = 21,

    /// <summary>The name of a key in a file; a STRING in memory.</summary>
    KEYSTRING = 22,
    KEYSTRING_ARRAY = 23,
}
