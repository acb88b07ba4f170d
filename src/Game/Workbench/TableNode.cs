using System.Globalization;
using System.Linq;
using Veltrix.Content.Util;

namespace Brindlemoor.Workbench;

/// <summary>A named node in the tree that shows the content of tables and dictionaries.</summary>
internal sealed record TableNode(string Name, object? Value, DataType Type, Action<object>? Set)
{
    /// <summary>Whether the node is a single value that can be edited.</summary>
    public bool CanBeChanged => Set is not null && Type is DataType.ULONG or DataType.SLONG or DataType.FLOAT or DataType.STRING or DataType.VECTOR3D;

    public string Text => Value switch
    {
        byte[] bytes => Convert.ToHexString(bytes),
        Table or Dict or IArrayUntyped => "empty",
        Vector3 vector => string.Create(CultureInfo.InvariantCulture, $"[{vector.X},{vector.Y},{vector.Z}]"),
        _ => Convert.ToString(Value, CultureInfo.InvariantCulture) ?? "",
    };

    public static IEnumerable<TableNode> GetNodes(object? value) => value switch
    {
        IDictionary<string, Table> tables => tables.Select(static entry => new TableNode(entry.Key, entry.Value, DataType.UTTABLE, null)),
        Table table => Enumerable.Range(0, table.GetRecordCount()).Select(record => new TableNode($"Record {record}", table[record], DataType.NONE, null)),
        Table.Record record => record.pTable.pFieldList.Select((field, index) =>
            FromElement(GetName(record.pTable.GetFieldUserData(index), $"Field {index}"), field, record.pIndex)),
        IArrayUntyped array => Enumerable.Range(0, array.SizeOf()).Select(index => FromElement($"{index}", array, index)),
        Dict dict => dict.Cast<Dict.Entry>().Where(static entry => entry.Key != Key.Get(Container.PARENT_KEY)).Select(FromEntry),
        _ => [],
    };

    /// <summary>Sets the value from a typed text. Returns false if the text doesn't fit the type.</summary>
    public bool TrySetValue(string text)
    {
        try
        {
            Set!(Type switch
            {
                DataType.ULONG => uint.Parse(text, CultureInfo.InvariantCulture),
                DataType.SLONG => int.Parse(text, CultureInfo.InvariantCulture),
                DataType.FLOAT => float.Parse(text, CultureInfo.InvariantCulture),
                DataType.VECTOR3D => TableXMLReader.ParseVector3(text),
                _ => text,
            });
            return true;
        }
        catch (Exception failure) when (failure is FormatException or OverflowException)
        {
            return false;
        }
    }

    private static TableNode FromEntry(Dict.Entry entry)
    {
        DataType type = IsNullOrDestroyed(entry.Value) ? DataType.NONE : TypeConvert.GetType(entry.Value.GetType());
        return new TableNode(GetName(entry.Key, ""), entry.Value, type, changed => entry.Value = changed);
    }

    private static TableNode FromElement(string name, IArrayUntyped array, int index) =>
        new(name, array.GetElementAt(index), array.ElementType(), changed => ((IList)array)[index] = changed);

    /// <summary>Returns the name for a key. Files contain only the keys of most names; a name is known as soon as the game has used it.</summary>
    private static string GetName(object? userData, string unnamed) => userData is uint key ? Key.Name(key) ?? $"{key:X8}" : userData as string ?? unnamed;
}
