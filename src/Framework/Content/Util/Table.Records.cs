namespace Veltrix.Content.Util;

// Whole records, and values of plain fields. A column from a damaged file may be too short; its missing values read as the default.
public partial class Table
{
    public int AddRecord()
    {
        foreach (IArrayUntyped field in mFieldList)
        {
            GrowArray(field, mRecordCount + 1);
        }
        return mRecordCount++;
    }

    /// <summary>Appends a copy of a record and returns its index; -1 if the record doesn't exist.</summary>
    public int AddRecord(Record inRecord)
    {
        int index = mRecordCount;
        return CopyRecord(inRecord, index) == Status.NO_ERROR ? index : Invalid.INDEX;
    }

    /// <summary>Copies a record's fields by their index; fields whose types differ keep their values.</summary>
    public Status CopyRecord(Record inRecord, int inRecordIdx)
    {
        if (!inRecord.Exists() || inRecordIdx < 0)
        {
            return Status.ERROR_OUT_OF_RANGE;
        }
        GrowTo(inRecordIdx);
        for (int field = 0; field < Math.Min(GetFieldCount(), inRecord.pTable.GetFieldCount()); field++)
        {
            CopyElement(inRecord.pTable, field, inRecord.pIndex, field, inRecordIdx);
        }
        return Status.NO_ERROR;
    }

    public Status RemoveRecord(int inRecordIdx)
    {
        if (!HasRecord(inRecordIdx))
        {
            return Status.ERROR_OUT_OF_RANGE;
        }
        foreach (IArrayUntyped field in mFieldList)
        {
            if (inRecordIdx < field.SizeOf())
            {
                field.RemoveElementAt(inRecordIdx);
            }
        }
        mRecordCount--;
        return Status.NO_ERROR;
    }

    public Status ClearRecords()
    {
        mFieldList.ForEach(static field => field.Clear());
        mRecordCount = 0;
        return Status.NO_ERROR;
    }

    /// <summary>Returns the first record, from the start index on, whose field has this value; -1 if there is none.</summary>
    public int FindRecord<T>(int inStartRecIdx, int inFieldIdx, T inMatchValue)
    {
        if (!HasField(inFieldIdx))
        {
            return Invalid.INDEX;
        }
        var column = (TypedArray<T>)mFieldList[inFieldIdx];
        return HasRecord(inStartRecIdx) && inStartRecIdx < column.Count ? column.IndexOf(inMatchValue, inStartRecIdx) : Invalid.INDEX;
    }

    public T? GetValue<T>(int inFieldIdx, int inRecordIdx)
    {
        if (!HasField(inFieldIdx) || !HasRecord(inRecordIdx))
        {
            return default;
        }
        var column = (TypedArray<T>)mFieldList[inFieldIdx];
        return inRecordIdx < column.Count ? column[inRecordIdx] : column.pDefault;
    }

    /// <summary>Sets a value; the table grows if necessary.</summary>
    public Status SetValue<T>(int inFieldIdx, int inRecordIdx, T? inValue)
    {
        if (!HasField(inFieldIdx) || inRecordIdx < 0)
        {
            return Status.ERROR_OUT_OF_RANGE;
        }
        GrowTo(inRecordIdx);
        var column = (TypedArray<T>)mFieldList[inFieldIdx];
        GrowArray(column, inRecordIdx + 1);
        column[inRecordIdx] = inValue;
        return Status.NO_ERROR;
    }

    internal void GrowTo(int inRecordIdx)
    {
        while (mRecordCount <= inRecordIdx)
        {
            AddRecord();
        }
    }

    /// <summary>Copies one value from another table if both fields have exactly the same type.</summary>
    internal void CopyElement(Table inSource, int inSrcFieldIdx, int inSrcRecordIdx, int inFieldIdx, int inRecordIdx)
    {
        IArrayUntyped source = inSource.mFieldList[inSrcFieldIdx];
        if (inSrcRecordIdx < source.SizeOf())
        {
            GrowArray(mFieldList[inFieldIdx], inRecordIdx + 1);
            mFieldList[inFieldIdx].CopyElement(source, inSrcRecordIdx, inRecordIdx);
        }
    }
}
