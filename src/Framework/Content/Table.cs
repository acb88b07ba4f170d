namespace Veltrix.Content;

/// <summary>Records of named fields, as a spreadsheet gives them.</summary>
public class Table(List<string> fieldNames)
{
    private readonly List<string?[]> mRecords = [];

    public int GetRecordCount() => mRecords.Count;

    /// <summary>The index of a field; -1 when there is none of that name.</summary>
    public int GetFieldIndex(string name) => fieldNames.IndexOf(name);

    /// <summary>A value as a text or a number; the type's default beyond the end of the table.</summary>
    public T? GetValue<T>(int field, int record) where T : IParsable<T> =>
        record < mRecords.Count && field < fieldNames.Count && mRecords[record][field] is { Length: > 0 } text
            ? T.Parse(text, System.Globalization.CultureInfo.InvariantCulture)
            : default;

    internal string?[] AddRecord()
    {
        mRecords.Add(new string?[fieldNames.Count]);
        return mRecords[^1];
    }
}
