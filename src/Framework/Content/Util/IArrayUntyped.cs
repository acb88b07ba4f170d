namespace Veltrix.Content.Util;

/// <summary>A typed array that can be used without knowing its element type.</summary>
public interface IArrayUntyped : ICloneable
{
    int SizeOf();

    DataType ElementType();

    /// <summary>Appends a copy of the default value and returns its index.</summary>
    int AddElement();

    /// <summary>Copies an element from another array; does nothing if that array has another type.</summary>
    void CopyElement(IArrayUntyped inArray, int inSrcIdx, int inDestIdx);

    object? GetElementAt(int inIdx);

    void RemoveElementAt(int inIdx);

    /// <summary>Returns an array without elements, of the same type and with the same default value.</summary>
    IArrayUntyped CloneEmpty();

    void Clear();
}
