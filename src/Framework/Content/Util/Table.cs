using System.Globalization;
using System.Linq;

namespace Veltrix.Content.Util;

/// <summary>
/// Records with typed fields, stored column by column. Fields are found by their user data, usually their name. An index out of range
/// changes nothing and is reported in the result; a wrong value type throws.
/// </summary>
public partial class Table : ICloneable, IEnumerable
{
    private readonly List<object?> mDataList = [];
    private readonly List<IArrayUntyped> mFieldList = [];
    private int mRecordCount;

    public Table()
    {
    }

    public Table(Table inTable)
    {
        mDataList.AddRange(inTable.mDataList);
        mFieldList.AddRange(inTable.mFieldList.Select(field => (IArrayUntyped)field.Clone()));
        mRecordCount = inTable.mRecordCount;
    }

    public List<object?> pDataList => mDataList;

    public List<IArrayUntyped> pFieldList => mFieldList;

    public int pRecordCount
    {
        get => mRecordCount;
        set => mRecordCount = value;
    }

    public Record this[int inRecIdx]
    {
        get => GetRecord(inRecIdx);
        set => CopyRecord(value, inRecIdx);
    }

    public virtual object Clone() => new Table(this);

    /// <summary>Not supported: does nothing and returns null.</summary>
    public Table? Assign(Table inTable) => null;

    /// <summary>Removes the fields but keeps the number of records: fields that are added later get as many values.</summary>
    public Status Clear()
    {
        mDataList.Clear();
        mFieldList.Clear();
        return Status.NO_ERROR;
    }

    public int GetFieldCount() => mFieldList.Count;

    public DataType GetFieldType(int inFieldIdx) => mFieldList[inFieldIdx].ElementType();

    public bool GetFieldTypeMatch(Table inTable, int inFieldIdx) => mFieldList[inFieldIdx].GetType() == inTable.mFieldList[inFieldIdx].GetType();

    public bool GetRecordTypeMatch(Table inTable) =>
        GetFieldCount() == inTable.GetFieldCount() && Enumerable.Range(0, GetFieldCount()).All(field => GetFieldTypeMatch(inTable, field));

    /// <summary>Returns the first field with this user data; -1 if there is none.</summary>
    public int GetFieldIndex(object? inFieldUserData) => mDataList.IndexOf(inFieldUserData);

    public object? GetFieldUserData(int inFieldIdx) => mDataList[inFieldIdx];

    public Status SetFieldUserData(int inFieldIdx, object? inUserData)
    {
        mDataList[inFieldIdx] = inUserData;
        return Status.NO_ERROR;
    }

    /// <summary>Sets the default value for records that are added later.</summary>
    public Status SetFieldDefaultValue<T>(int inFieldIdx, T? inDefault)
    {
        ((TypedArray<T>)mFieldList[inFieldIdx]).pDefault = inDefault;
        return Status.NO_ERROR;
    }

    public int AddField<T>() => AddField<T>(default);

    public int AddField<T>(T? inDefault) => AddColumn(new TypedArray<T>(inDefault), null);

    /// <summary>Adds a field that holds an array for each record.</summary>
    public int AddArrayField<T>() => AddField(new TypedArray<T>());

    /// <summary>Adds the other table's fields whose user data this table doesn't have yet, without their values.</summary>
    public void AppendFields(Table inTable)
    {
        for (int field = 0; field < inTable.GetFieldCount(); field++)
        {
            if (GetFieldIndex(inTable.mDataList[field]) == Invalid.INDEX)
            {
                AddColumn(inTable.mFieldList[field].CloneEmpty(), inTable.mDataList[field]);
            }
        }
    }

    public int GetRecordCount() => mRecordCount;

    public Record GetRecord(int inRecIdx) => new(this, inRecIdx);

    public virtual IEnumerator GetEnumerator() => new Enumerator(this);

    public override string ToString() =>
        $"Schema:[{string.Join(",", mFieldList.Select((field, index) => $"{FormatValue(mDataList[index])}:{field.ElementType()}"))}]";

    internal int AddColumn(IArrayUntyped inColumn, object? inUserData)
    {
        GrowArray(inColumn, mRecordCount);
        mFieldList.Add(inColumn);
        mDataList.Add(inUserData);
        return mFieldList.Count - 1;
    }

    private static void GrowArray(IArrayUntyped inArray, int inCount)
    {
        while (inArray.SizeOf() < inCount)
        {
            inArray.AddElement();
        }
    }

    private static string FormatValue(object? inValue) => IsNullOrDestroyed(inValue) ? "null" : string.Create(CultureInfo.InvariantCulture, $"{inValue}");

    private bool HasField(int inFieldIdx) => inFieldIdx >= 0 && inFieldIdx < mFieldList.Count;

    private bool HasRecord(int inRecordIdx) => inRecordIdx >= 0 && inRecordIdx < mRecordCount;
}
