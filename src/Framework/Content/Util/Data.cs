/*
 * Stores a node's plain values under the keys of their names and its records in a table whose
 * fields are listed in a schema. ReadFromResource replaces the whole content, and Resolve binds
 * the table's fields to names or keys, on which lookups by key name rely. HasKey and GetKeyType
 * look at the node's own entries first and then at its table. Outcomes are kept in the last
 * status, which the methods share.
 */
namespace Veltrix.Content.Util;

/// <summary>A tree of values and records, as described by <see cref="IData"/>. Nested nodes have this type too.</summary>
public partial class Data : Container, IData
{
    public const string CONTAINER_DELIMITER = ":";
    public const string SCHEMA_KEY = "__schema";
    public const string STRINGS_KEY = "__strings";

    private const string ROOT_NAME = "Root";

    /// <summary>
    /// Leads to a dictionary from a field's key to its position in the table; mStrings leads to one
    /// from the same key to the field's name.
    /// </summary>
    private static readonly uint mSchema = Key.Get(SCHEMA_KEY);
    private static readonly uint mStrings = Key.Get(STRINGS_KEY);

    /// <summary>
    /// Belongs to this object alone: a nested Data has its own flag.
    /// </summary>
    private bool mReadOnly;

    /// <summary>Whether the table's fields are identified by their names; otherwise by the keys of the names.</summary>
    private bool mUseStringTable;

    private Status mLastStatus;

    public Data()
    {
    }

    /// <summary>Creates an empty tree: copying is not supported.</summary>
    public Data(Data data) => EngineLog.Info("ERROR: Copy constructor not implemented!!");

    public Data(byte[] resourceData, bool readOnly) => mLastStatus = ReadFromResource(resourceData, readOnly);

    /// <summary>
    /// Has to be read with care after a successful GetValue, which does not reset the error of an
    /// earlier call.
    /// </summary>
    public Status pLastStatus => mLastStatus;

    /// <summary>
    /// Hides the inherited method: a call through a Container or Dict reference removes the entries
    /// but leaves these flags unchanged. It also works on a read-only tree and makes it writable
    /// again.
    /// </summary>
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
        // An entry of the node wins over a table field of the same name.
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

    /// <summary>
    /// The cast unboxes, so T must match the stored type: an int read as long throws. An entry
    /// holding null gives the default and leaves the status alone; only a missing entry sets
    /// ERROR_NOT_FOUND.
    /// </summary>
    public T? GetValue<T>(Container? inContainer, string inKeyName) =>
        ResolveContainer(inContainer).TryGetValue(Key.Get(inKeyName), out object? value)
            ? IsNullOrDestroyed(value) ? default : (T)value
            : Fail<T?>(Status.ERROR_NOT_FOUND, default);

    public Status ReadFromResource(byte[] inResource, bool inReadOnly)
    {
        Clear();
        mLastStatus = DataIO.DataResAssign(inResource, this);
        // Has to follow Clear, which resets the flag. It is applied even if reading returned an
        // error status.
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

    /// <summary>Links the table's fields to the names, or to the keys of the names, in the schema.</summary>
    public Status Resolve()
    {
        // A node without a table counts as resolved at once. A missing schema returns before
        // pResolved is set, so a later call tries again.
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
        // Only logs: an unresolved node is still returned and used.
        if (!container.pResolved)
        {
            EngineLog.Info($"ERROR: Container {container.pName} - NOT RESOLVED!");
        }
        return container;
    }

    internal int ResolveKeyNameToField(Table inTable, string inKeyName) =>
        inTable.GetFieldIndex(mUseStringTable ? inKeyName : Key.Get(inKeyName));

    /// <summary>
    /// Fields from a file are identified by their keys, which stay right even if an earlier field could not be read. Other fields are
    /// identified by their position.
    /// </summary>
    private void BindFields(Table inTable, Dict inSchema, Dict? inStrings)
    {
        List<object?> names = [.. inTable.pDataList];
        foreach (Dict.Entry entry in inSchema)
        {
            // Suppose the schema lists A, B and C at 0, 1 and 2, but A could not be read, so the
            // table holds B and C at 0 and 1. B and C are found by key. A is not, and position 0
            // carries B's key, which is in the schema, so A is skipped instead of taking B's
            // column.
            int field = inTable.GetFieldIndex(entry.Key);
            if (field < 0 && entry.Value is int position && position >= 0 && position < names.Count)
            {
                bool isOtherField = inTable.GetFieldUserData(position) is uint key && inSchema.ContainsKey(key);
                field = isOtherField ? Invalid.INDEX : position;
            }
            if (field >= 0)
            {
                names[field] = mUseStringTable ? inStrings?[entry.Key] : entry.Key;
            }
        }
        // Written back only after the loop, because the lookups above compare with the keys the
        // fields had before; a name set earlier would hide a key.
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
