namespace Veltrix.Content.Util;

/// <summary>What a value is, in memory and in files. An odd code is an array of the even one below it.</summary>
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

    /// <summary>Identifiers; in memory they are a STRING.</summary>
    IDSTRING = 20,
    IDSTRING_ARRAY = 21,

    /// <summary>Names of keys; in memory they are a STRING.</summary>
    KEYSTRING = 22,
    KEYSTRING_ARRAY = 23,
}
