namespace Veltrix.Content.Util;

/// <summary>A typed array for whom its elements' type doesn't matter.</summary>
public interface IArrayUntyped : ICloneable
{
    int SizeOf();

    DataType ElementType();

    /// <summary>Appends a copy of the default and returns its index.</summary>
    int AddElement();

    /// <summary>Copies an element of another array; does nothing when that array is of another type.</summary>
    void CopyElement(IArrayUntyped inArray, int inSrcIdx, int inDestIdx);

    object? GetElementAt(int inIdx);

    void RemoveElementAt(int inIdx);

    /// <summary>An array without elements, of the same type and with the same default.</summary>
    IArrayUntyped CloneEmpty();

    void Clear();
}
