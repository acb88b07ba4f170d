namespace Veltrix.Content.Util;

/// <summary>Converts .NET types to data types and back.</summary>
public static class TypeConvert
{
    /// <summary>Returns the data type of exactly this .NET type, or NONE.</summary>
    public static DataType GetType(Type? inKind)
    {
        if (inKind is { IsGenericType: true } && inKind.GetGenericTypeDefinition() == typeof(Table.TypedArray<>))
        {
            DataType element = GetElementType(inKind.GetGenericArguments()[0]);
            return element == DataType.NONE ? DataType.NONE : element | DataType.ARRAY;
        }
        return GetElementType(inKind);
    }

    /// <summary>Returns the data type of a value; NONE if it is null.</summary>
    internal static DataType GetTypeOf(object? inValue) => IsNullOrDestroyed(inValue) ? DataType.NONE : GetType(inValue.GetType());

    /// <summary>Returns the .NET type of a data type; null for those that only occur in files.</summary>
    public static Type? GetType(DataType inType) => inType switch
    {
        DataType.ULONG => typeof(uint),
        DataType.SLONG => typeof(int),
        DataType.FLOAT => typeof(float),
        DataType.STRING => typeof(string),
        DataType.VECTOR3D => typeof(Vector3),
        DataType.UTDICT => typeof(Dict),
        DataType.UTTABLE => typeof(Table),
        DataType.UTDATA => typeof(Data),
        DataType.VOIDPTR => typeof(byte[]),
        DataType.ULONG_ARRAY => typeof(Table.TypedArray<uint>),
        DataType.SLONG_ARRAY => typeof(Table.TypedArray<int>),
        DataType.FLOAT_ARRAY => typeof(Table.TypedArray<float>),
        DataType.STRING_ARRAY => typeof(Table.TypedArray<string>),
        DataType.VECTOR3D_ARRAY => typeof(Table.TypedArray<Vector3>),
        DataType.UTDICT_ARRAY => typeof(Table.TypedArray<Dict>),
        DataType.UTTABLE_ARRAY => typeof(Table.TypedArray<Table>),
        DataType.UTDATA_ARRAY => typeof(Table.TypedArray<Data>),
        DataType.VOIDPTR_ARRAY => typeof(Table.TypedArray<byte[]>),
        _ => null,
    };

    private static DataType GetElementType(Type? inKind)
    {
        for (DataType type = DataType.ULONG; inKind is not null && type <= DataType.VOIDPTR; type += 2)
        {
            if (GetType(type) == inKind)
            {
                return type;
            }
        }
        return DataType.NONE;
    }
}
