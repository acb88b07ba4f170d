namespace Veltrix.Content.Util;

// Values of array fields.
public partial class Table
{
    /// <summary>Appends the default value to a record's array and returns its index; -1 if there is no such field.</summary>
    public int AddArrayElement(int inFieldIdx, int inRecordIdx)
    {
        if (!HasField(inFieldIdx) || inRecordIdx < 0)
        {
            return Invalid.INDEX;
        }
        GrowTo(inRecordIdx);
        return GetOrAddArray(inFieldIdx, inRecordIdx).AddElement();
    }

    public int AddArrayElement<T>(int inFieldIdx, int inRecordIdx, T? inValue)
    {
        int index = Math.Max(GetArraySize(inFieldIdx, inRecordIdx), 0);
        return SetArrayElementValue(inFieldIdx, inRecordIdx, index, inValue) == Status.NO_ERROR ? index : Invalid.INDEX;
    }

    public Status RemoveArrayElement(int inFieldIdx, int inRecordIdx, int inArrayIdx)
    {
        IArrayUntyped? array = FindArray(inFieldIdx, inRecordIdx);
        if (array is null || inArrayIdx < 0 || inArrayIdx >= array.SizeOf())
        {
            return Status.ERROR_OUT_OF_RANGE;
        }
        array.RemoveElementAt(inArrayIdx);
        return Status.NO_ERROR;
    }

    public Status ClearArray(int inFieldIdx, int inRecordIdx)
    {
        if (FindArray(inFieldIdx, inRecordIdx) is not { } array)
        {
            return Status.ERROR_OUT_OF_RANGE;
        }
        array.Clear();
        return Status.NO_ERROR;
    }

    /// <summary>Returns the number of elements in a record's array; -1 if there is no such field or record.</summary>
    public int GetArraySize(int inFieldIdx, int inRecordIdx) => FindArray(inFieldIdx, inRecordIdx)?.SizeOf() ?? Invalid.INDEX;

    public T?[]? GetArray<T>(int inFieldIdx, int inRecordIdx) => ((TypedArray<T>?)FindArray(inFieldIdx, inRecordIdx))?.ToArray();

    public T? GetArrayElementValue<T>(int inFieldIdx, int inRecordIdx, int inArrayIdx)
    {
        var array = (TypedArray<T>?)FindArray(inFieldIdx, inRecordIdx);
        return array is not null && inArrayIdx >= 0 && inArrayIdx < array.Count ? array[inArrayIdx] : default;
    }

    /// <summary>Sets an element; the table and the record's array grow if necessary.</summary>
    public Status SetArrayElementValue<T>(int inFieldIdx, int inRecordIdx, int inArrayIdx, T? inValue)
    {
        if (!HasField(inFieldIdx) || inRecordIdx < 0 || inArrayIdx < 0)
        {
            return Status.ERROR_OUT_OF_RANGE;
        }
        GrowTo(inRecordIdx);
        var array = (TypedArray<T>)GetOrAddArray(inFieldIdx, inRecordIdx);
        GrowArray(array, inArrayIdx + 1);
        array[inArrayIdx] = inValue;
        return Status.NO_ERROR;
    }

    private IArrayUntyped? FindArray(int inFieldIdx, int inRecordIdx) =>
        HasField(inFieldIdx) && HasRecord(inRecordIdx) ? (IArrayUntyped?)mFieldList[inFieldIdx].GetElementAt(inRecordIdx) : null;

    private IArrayUntyped GetOrAddArray(int inFieldIdx, int inRecordIdx)
    {
        GrowArray(mFieldList[inFieldIdx], inRecordIdx + 1);
        return (IArrayUntyped)mFieldList[inFieldIdx].GetElementAt(inRecordIdx)!;
    }
}
