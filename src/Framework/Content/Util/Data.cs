namespace Veltrix.Content.Util;

/// <summary>A tree of values and records, as <see cref="IData"/> describes it, and each of its nested nodes.</summary>
public partial class Data : Container, IData
{
    public const string CONTAINER_DELIMITER = ":";
    public const string SCHEMA_KEY = "__schema";
    public const string STRINGS_KEY = "__strings";

    private const string ROOT_NAME = "Root";

    private static readonly uint mSchema = Key.Get(SCHEMA_KEY);
    private static readonly uint mStrings = Key.Get(STRINGS_KEY);

    private bool mReadOnly;

    /// <summary>Whether the table's fields bear their names; otherwise they bear the keys of these.</summary>
    private bool mUseStringTable;

    private Status mLastStatus;

    public Data()
    {
    }

    /// <summary>Trees are not copied: this makes an empty one.</summary>
    public Data(Data data) => EngineLog.Info("ERROR: Copy constructor not implemented!!");

    public Data(byte[] resourceData, bool readOnly) => mLastStatus = ReadFromResource(resourceData, readOnly);

    public Status pLastStatus => mLastStatus;

    public new Status Clear()
    {
        base.Clear();
        mUseStringTable = false;
        pResolved = false;
        mReadOnly = false;
        return mLastStatus = Status.NO_ERROR;
    }

    public bool HasKey(Container? inContainer, string inKeyName)
    {
        mLastStatus = Status.NO_ERROR;
        Container container = ResolveContainer(inContainer);
        return container.ContainsKey(Key.Get(inKeyName)) || (container.pTable is { } table && ResolveKeyNameToField(table, inKeyName) >= 0);
    }

    public DataType GetKeyType(Container? inContainer, string inKeyName)
    {
        Container container = ResolveContainer(inContainer);
        if (container.TryGetValue(Key.Get(inKeyName), out object? value))
        {
            return TypeConvert.GetTypeOf(value);
        }
        int field = container.pTable is { } table ? ResolveKeyNameToField(table, inKeyName) : Invalid.INDEX;
        return field >= 0 ? container.pTable!.GetFieldType(field) : Fail(Status.ERROR_NOT_FOUND, DataType.NONE);
    }

    public Status SetValue<T>(Container? inContainer, string inKeyName, T? inValue)
    {
        if (mReadOnly)
        {
            return mLastStatus = Status.ERROR_INVALID_OPERATION;
        }
        ResolveContainer(inContainer)[Key.Get(inKeyName)] = inValue;
        return mLastStatus = Status.NO_ERROR;
    }

    public T? GetValue<T>(Container? inContainer, string inKeyName) =>
        ResolveContainer(inContainer).TryGetValue(Key.Get(inKeyName), out object? value)
            ? IsGone(value) ? default : (T)value
            : Fail<T?>(Status.ERROR_NOT_FOUND, default);

    public Status ReadFromResource(byte[] inResource, bool inReadOnly)
    {
        Clear();
        mLastStatus = DataIO.DataResAssign(inResource, this);
        mReadOnly = inReadOnly;
        return mLastStatus;
    }

    public Status WriteToResource(out byte[]? outResource)
    {
        try
        {
            outResource = DataIO.DictResCreate(this, Endian.Get(Endian.BIG)!);
            return mLastStatus = Status.NO_ERROR;
        }
        catch (System.IO.InvalidDataException failure)
        {
            EngineLog.Error($"ERROR: Data {pName} can't be written: {failure.Message}");
            outResource = null;
            return mLastStatus = Status.ERROR_UNKNOWN;
        }
    }

    /// <summary>Binds the table's fields to the names, or their keys, that the schema lists.</summary>
    public Status Resolve()
    {
        if (!pResolved && pTable is { } table)
        {
            if (this[mSchema] is not Dict schema)
            {
                EngineLog.Info($"ERROR: Data {pName} has no schema!!");
                return mLastStatus = Status.ERROR_NOT_FOUND;
            }
            var strings = this[mStrings] as Dict;
            mUseStringTable |= strings is not null;
            BindFields(table, schema, strings);
        }
        pResolved = true;
        return mLastStatus = Status.NO_ERROR;
    }

    internal Container ResolveContainer(Container? inContainer)
    {
        Container container = inContainer ?? this;
        if (!container.pResolved)
        {
            EngineLog.Info($"ERROR: Container {container.pName} - NOT RESOLVED!");
        }
        return container;
    }

    internal int ResolveKeyNameToField(Table inTable, string inKeyName) =>
        inTable.GetFieldIndex(mUseStringTable ? inKeyName : Key.Get(inKeyName));

    /// <summary>Fields read from a file bear their keys, which hold also where a field before them could not be read. Others go by their place.</summary>
    private void BindFields(Table inTable, Dict inSchema, Dict? inStrings)
    {
        List<object?> names = [.. inTable.pDataList];
        foreach (Dict.Entry entry in inSchema)
        {
            int field = inTable.GetFieldIndex(entry.Key);
            if (field < 0 && entry.Value is int place && place >= 0 && place < names.Count)
            {
                bool isAnothers = inTable.GetFieldUserData(place) is uint key && inSchema.ContainsKey(key);
                field = isAnothers ? Invalid.INDEX : place;
            }
            if (field >= 0)
            {
                names[field] = mUseStringTable ? inStrings?[entry.Key] : entry.Key;
            }
        }
        for (int field = 0; field < names.Count; field++)
        {
            inTable.SetFieldUserData(field, names[field]);
        }
    }

    private T Fail<T>(Status inStatus, T inResult)
    {
        mLastStatus = inStatus;
        return inResult;
    }
}
