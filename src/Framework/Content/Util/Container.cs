namespace Veltrix.Content.Util;

/// <summary>A dictionary that is a node of a tree: it may have a name, a parent and a table.</summary>
public class Container : Dict
{
    public const string NAME_KEY = "__name";
    public const string PARENT_KEY = "__parent";
    public const string TABLE_KEY = "__table";

    protected static readonly uint mParent = Key.Get(PARENT_KEY);
    protected static readonly uint mName = Key.Get(NAME_KEY);
    protected static readonly uint mTable = Key.Get(TABLE_KEY);

    private bool mResolved;

    public string? pName => (string?)this[mName];

    public Table? pTable => (Table?)this[mTable];

    public Data? pParent => this[mParent] as Data;

    /// <summary>Whether the table's fields are linked to their names.</summary>
    public bool pResolved
    {
        get => mResolved;
        set => mResolved = value;
    }

    public Data? this[string inName] => this[Key.Get(inName)] as Data;
}
