/*
 * Turns a container and a key name into a column of the container's table, then works on one
 * record in it. SetValue and SetArrayElementValue go through PrepareTable, which creates a missing
 * table, and add a missing field; value reads go through FindField, which adds nothing and fails
 * with ERROR_NOT_FOUND. The naming mode and read-only flag are those of the object the method is
 * called on, whichever container is passed.
 */
namespace Veltrix.Content.Util;

// Reads and writes the records of a container's table.
public partial class Data
{
    public Status SetValue<T>(Container? inContainer, string inKeyName, T? inValue, int inRecordIdx)
    {
        // Invalid.INDEX means the container itself instead of a record. Other negative indexes are
        // rejected by PrepareTable.
        if (inRecordIdx == Invalid.INDEX)
        {
            return SetValue(inContainer, inKeyName, inValue);
        }
        Status status = PrepareTable(inContainer, inRecordIdx, out Container container, out Table table);
        if (status != Status.NO_ERROR)
        {
            return mLastStatus = status;
        }
        int field = ResolveKeyNameToField(table, inKeyName);
        // The type argument of the first write becomes the element type of the new column.
        field = field >= 0 ? field : AddFieldToTable<T>(container, inKeyName, Key.Get(inKeyName));
        return mLastStatus = table.SetValue(field, inRecordIdx, inValue);
    }

    public Status SetArrayElementValue<T>(Container? inContainer, string inKeyName, T? inValue, int inRecordIdx, int inArrayIdx)
    {
        // The lower index is enough to check that neither is negative.
        Status status = PrepareTable(inContainer, Math.Min(inRecordIdx, inArrayIdx), out Container container, out Table table);
        if (status != Status.NO_ERROR)
        {
            return mLastStatus = status;
        }
        int field = ResolveKeyNameToField(table, inKeyName);
        // A missing field becomes a column of arrays, so that each record can hold an array of T.
        field = field >= 0
            ? field
            : AddColumnToTable(container, new Table.TypedArray<Table.TypedArray<T>>(new Table.TypedArray<T>()), inKeyName, Key.Get(inKeyName));
        return mLastStatus = table.SetArrayElementValue(field, inRecordIdx, inArrayIdx, inValue);
    }

    public T? GetValue<T>(Container? inContainer, string inKeyName, int inRecordIdx)
    {
        if (inRecordIdx == Invalid.INDEX)
        {
            return GetValue<T>(inContainer, inKeyName);
        }
        return FindField(inContainer, inKeyName, inRecordIdx, out Table table, out int field) ? table.GetValue<T>(field, inRecordIdx) : default;
    }

    /// <summary>Returns a record's value, whatever its type.</summary>
    public object? GetValue(Container? inContainer, string inKeyName, int inRecordIdx)
    {
        if (inRecordIdx == Invalid.INDEX)
        {
            return Fail<object?>(Status.ERROR_OUT_OF_RANGE, null);
        }
        return FindField(inContainer, inKeyName, inRecordIdx, out Table table, out int field) ? table.pFieldList[field].GetElementAt(inRecordIdx) : null;
    }

    public T? GetArrayElementValue<T>(Container? inContainer, string inKeyName, int inRecordIdx, int inArrayIdx) =>
        FindField(inContainer, inKeyName, inRecordIdx, out Table table, out int field)
            ? table.GetArrayElementValue<T>(field, inRecordIdx, inArrayIdx)
            : default;

    /// <summary>
    /// Returns 0 with ERROR_NOT_FOUND for a missing field or record, and also 0 when the table
    /// reports a negative size.
    /// </summary>
    public int GetArrayElementCount(Container? inContainer, string inKeyName, int recordIdx) =>
        FindField(inContainer, inKeyName, recordIdx, out Table table, out int field) ? Math.Max(table.GetArraySize(field, recordIdx), 0) : 0;

    public int GetRecordCount(Container? inContainer) => ResolveContainer(inContainer).pTable?.GetRecordCount() ?? Fail(Status.ERROR_NOT_FOUND, 0);

    /// <summary>
    /// Needs an existing table: unlike SetValue, it does not create one, and returns Invalid.INDEX
    /// instead.
    /// </summary>
    public int AddRecord(Container? inContainer)
    {
        if (mReadOnly)
        {
            return Fail(Status.ERROR_INVALID_OPERATION, Invalid.INDEX);
        }
        return ResolveContainer(inContainer).pTable?.AddRecord() ?? Fail(Status.ERROR_NOT_FOUND, Invalid.INDEX);
    }

    /// <summary>
    /// The start must be an existing record. With 3 records, a start of 3 fails in FindField and
    /// gives Invalid.INDEX, so a search resumed at the last match plus one ends without a check by
    /// the caller.
    /// </summary>
    public int FindRecord<T>(Container? inContainer, int inStartRecIdx, string inKeyName, T inMatchValue)
    {
        int record = FindField(inContainer, inKeyName, inStartRecIdx, out Table table, out int field)
            ? table.FindRecord(inStartRecIdx, field, inMatchValue)
            : Invalid.INDEX;
        mLastStatus = record >= 0 ? Status.NO_ERROR : Status.ERROR_NOT_FOUND;
        return record;
    }

    public Status RemoveRecord(Container? inContainer, int inRecordIdx)
    {
        if (mReadOnly)
        {
            return mLastStatus = Status.ERROR_INVALID_OPERATION;
        }
        // The fallback applies only when there is no table; otherwise the table's own status is
        // passed on.
        return mLastStatus = ResolveContainer(inContainer).pTable?.RemoveRecord(inRecordIdx) ?? Status.ERROR_NOT_FOUND;
    }

    internal int AddFieldToTable<T>(Container inContainer, string inKeyName, uint inKey) =>
        AddColumnToTable(inContainer, new Table.TypedArray<T>(), inKeyName, inKey);

    /// <summary>
    /// A null name makes AddColumn identify the field by its key, which is what
    /// ResolveKeyNameToField looks for in the same mode.
    /// </summary>
    private int AddColumnToTable(Container inContainer, IArrayUntyped inColumn, string inKeyName, uint inKey) =>
        AddColumn(inContainer, inColumn, inKey, mUseStringTable ? inKeyName : null);

    /// <summary>Adds a field by its name, or by its key if the container's fields have no names.</summary>
    private static int AddColumn(Container inContainer, IArrayUntyped inColumn, uint inKey, string? inName)
    {
        // The table must exist already. The column's user data, the schema and, for named fields,
        // the strings have to agree, because BindFields derives the user data from the other two.
        int field = inContainer.pTable!.AddColumn(inColumn, inName is null ? inKey : inName);
        GetOrAddDict(inContainer, mSchema)[inKey] = field;
        if (inName is not null)
        {
            GetOrAddDict(inContainer, mStrings)[inKey] = inName;
        }
        return field;
    }

    private static Dict GetOrAddDict(Container inContainer, uint inKey)
    {
        // An entry that is not a Dict is replaced as well, not just a missing one.
        if (inContainer[inKey] is not Dict dict)
        {
            inContainer[inKey] = dict = new Dict();
        }
        return dict;
    }

    /// <summary>Gets the table to write into, and creates it if necessary.</summary>
    private Status PrepareTable(Container? inContainer, int inIndex, out Container outContainer, out Table outTable)
    {
        outContainer = inContainer ?? this;
        outTable = null!;
        // Read-only takes precedence over a negative index. The table stays null on failure, so
        // callers have to check the status before they use it.
        if (mReadOnly || inIndex < 0)
        {
            return mReadOnly ? Status.ERROR_INVALID_OPERATION : Status.ERROR_OUT_OF_RANGE;
        }
        outTable = GetOrAddTable(ResolveContainer(inContainer));
        return Status.NO_ERROR;
    }

    private static Table GetOrAddTable(Container inContainer)
    {
        if (inContainer.pTable is null)
        {
            // Passing no parent keeps the node's link to its place in the tree. The schema is
            // emptied too, which fits the new table without fields.
            InitContainer(null, inContainer, inContainer.pName ?? ROOT_NAME);
        }
        return inContainer.pTable!;
    }

    private bool FindField(Container? inContainer, string inKeyName, int inRecordIdx, out Table outTable, out int outField)
    {
        // The table may be null when the result is false, so the out values count only on true.
        // With 2 records, indexes 0 and 1 pass. Success leaves the last status as it was.
        outTable = ResolveContainer(inContainer).pTable!;
        outField = outTable is null ? Invalid.INDEX : ResolveKeyNameToField(outTable, inKeyName);
        return (outField >= 0 && inRecordIdx >= 0 && inRecordIdx < outTable!.GetRecordCount()) || Fail(Status.ERROR_NOT_FOUND, false);
    }
}
