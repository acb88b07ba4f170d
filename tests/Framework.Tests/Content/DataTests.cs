/*
 * Describes the behaviour of the content classes in memory: Dict with its order of entries, and
 * Data, a tree of named containers that can each hold values and a table. Most calls return a
 * Status or leave it in pLastStatus, which has to be read before the next call on the same tree. A
 * null container stands for the root. MakeNamed supplies a tree with named fields where a test
 * saves or copies records.
 */
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

public sealed class DataTests
{
    [Fact]
    public void Setting_an_existing_key_keeps_its_position()
    {
        var dict = new Dict { [1] = "a", [2] = "b", [3] = null };
        // Entries run from the newest to the oldest, so this enumerator is set to begin at key 3.
        // Neither replacing a value nor adding key 4 in front may invalidate it or move its start.
        IEnumerator enumerator = dict.GetEnumerator();
        dict[2] = "c";
        Assert.Equal([3u, 2u, 1u], KeysOf(dict));
        Assert.Equal("c", dict[2]);
        // A key with a null value counts as present, so reading null isn't enough to tell that a
        // key is missing.
        Assert.True(dict.ContainsKey(3));
        Assert.False(dict.ContainsKey(4));
        dict[4] = "d";
        Assert.True(enumerator.MoveNext());
        Assert.Equal(3u, ((Dict.Entry)enumerator.Current!).Key);
        Assert.True(dict.Remove(4));
        Assert.True(dict.Remove(2));
        Assert.False(dict.Remove(2));
        Assert.Equal([3u, 1u], KeysOf(dict));
    }

    [Fact]
    public void Setting_the_first_record_creates_the_table()
    {
        var data = new Data();
        // Writing to record 3 of an empty tree creates the table, the field and four records.
        // Records 0 to 2 then read as the default 0.
        Assert.Equal(Status.NO_ERROR, data.SetValue(null, "hp", 5, 3));
        Assert.Equal("Root", data.pName);
        Assert.Equal([0, 0, 0, 5], Enumerable.Range(0, 4).Select(record => data.GetValue<int>(null, "hp", record)));
        Assert.Equal(Status.NO_ERROR, data.SetArrayElementValue(null, "hits", 7f, 0, 2));
        // Setting element 2 extends the array of record 0 to three elements, while the array of
        // record 1 stays empty.
        Assert.Equal((3, 0), (data.GetArrayElementCount(null, "hits", 0), data.GetArrayElementCount(null, "hits", 1)));
        Assert.Equal(7f, data.GetArrayElementValue<float>(null, "hits", 0, 2));
        // The index is checked before the field is created, so a refused call leaves no empty "mp"
        // behind.
        Assert.Equal(Status.ERROR_OUT_OF_RANGE, data.SetValue(null, "mp", 5, -2));
        Assert.False(data.HasKey(null, "mp"));
        Assert.Equal(3, data.FindRecord(null, 0, "hp", 5));
        // The search begins at the given record, and 4 is already past the last one.
        Assert.Equal(-1, data.FindRecord(null, 4, "hp", 5));
        Assert.Equal(Status.ERROR_NOT_FOUND, data.pLastStatus);
    }

    [Fact]
    public void A_record_index_of_minus_one_means_the_containers_value()
    {
        var data = new Data();
        data.SetValue(null, "hp", 5, 0);
        // The name "hp" now stands for a column and for a value of the container. Invalid.INDEX
        // chooses the container's value, which also decides the type of the key.
        data.SetValue(null, "hp", "many", Invalid.INDEX);
        Assert.Equal("many", data.GetValue<string>(null, "hp", Invalid.INDEX));
        Assert.Equal(DataType.STRING, data.GetKeyType(null, "hp"));
        // The untyped overload reads the table alone, so the same index is out of range here.
        Assert.Null(data.GetValue(null, "hp", Invalid.INDEX));
        Assert.Equal(Status.ERROR_OUT_OF_RANGE, data.pLastStatus);
        // A new Record stands before the first record, where it reads the container's own values.
        // Next moves it to record 0 and thus to the column.
        var record = new Data.Record(data, null);
        Assert.Equal("many", record.GetValue<string>("hp"));
        Assert.True(record.Next());
        Assert.Equal(5, record["hp"]);
    }

    [Fact]
    public void Containers_are_found_by_their_path()
    {
        var root = new Data();
        Container forest = root.AddContainer(null, "forest")!;
        var fox = new Data();
        fox.SetValue(null, Container.NAME_KEY, "fox");
        // The container is attached itself and not as a copy, so later changes through the
        // variable fox show in the tree.
        Assert.Same(fox, root.AppendContainer(null, fox));
        var tail = new Data();
        tail.SetValue(null, Container.NAME_KEY, "tail");
        root.AppendContainer(fox, tail);
        root.SetValue(null, Container.NAME_KEY, "root");

        Assert.Same(forest, root.GetContainer("forest"));
        Assert.Same(tail, root.GetContainer("fox:tail"));
        Assert.Same(tail, root.GetContainer(fox, "tail"));
        Assert.Same(root, root.GetContainer(null));
        Assert.Null(root.GetContainer("fox:ear"));
        Assert.Equal(Status.ERROR_NOT_FOUND, root.pLastStatus);
        // The result is the path to the container that holds the tail, without the tail's own
        // name. It starts with the root's name, whereas paths given to GetContainer begin below
        // the root.
        Assert.Equal("root:fox", root.GetContainerPath(tail));
        Assert.Equal("", root.GetContainerPath(null));
        Assert.Equal(Status.NO_ERROR, root.DeleteContainer(null, "forest"));
        Assert.Equal(Status.ERROR_NOT_FOUND, root.DeleteContainer(null, "forest"));
    }

    [Fact]
    public void A_read_only_tree_cannot_be_changed()
    {
        Data source = MakeNamed();
        Assert.Equal(Status.NO_ERROR, source.WriteToResource(out byte[]? bytes));
        var data = new Data(bytes!, readOnly: true);
        // Each kind of change is refused with the same status. Copying is refused in both
        // directions, even where the read-only tree would merely be the source.
        Assert.All(
            [
                data.SetValue(null, "hp", 1, 0),
                data.SetValue(null, "new", 1),
                data.SetArrayElementValue(null, "hp", 1, 0, 0),
                data.RemoveRecord(null, 0),
                data.DeleteContainer(null, Container.TABLE_KEY),
                data.CopyRecord(null, 0, new Data(), null, 0),
                source.CopyRecord(null, 0, data, null, 0),
            ],
            status => Assert.Equal(Status.ERROR_INVALID_OPERATION, status));
        // These methods return an object or an index instead of a status, so they signal the
        // refusal by null or -1.
        Assert.Null(data.AddContainer(null, "x"));
        Assert.Null(data.AppendContainer(null, source));
        Assert.Equal(-1, data.AddRecord(null));
        Assert.Equal((2, 10), (data.GetRecordCount(null), data.GetValue<int>(null, "hp", 0)));
    }

    [Fact]
    public void Copied_records_and_their_new_fields_are_saved()
    {
        Data source = MakeNamed();
        var target = new Data();
        target.SetValue(null, "mp", 3, 0);
        // Copies record 1, with "hp" 20, to record 2 of a tree that has one record and no such
        // field. The target gains the field and the missing records, which read as 0.
        Assert.Equal(Status.NO_ERROR, source.CopyRecord(null, 1, target, null, 2));
        target.WriteToResource(out byte[]? bytes);
        var loaded = new Data(bytes!, readOnly: false);
        Assert.Equal(2, loaded.pTable!.GetFieldCount());
        Assert.Equal([0, 0, 20], Enumerable.Range(0, 3).Select(record => loaded.GetValue<int>(null, "hp", record)));
        Assert.Equal([3, 0, 0], Enumerable.Range(0, 3).Select(record => loaded.GetValue<int>(null, "mp", record)));
        Assert.Equal(Status.ERROR_PARAMS, target.CopyRecord(null, 0, source, null, 0));
        // The source has the records 0 and 1, so 2 is the first index that doesn't exist.
        Assert.Equal(Status.ERROR_OUT_OF_RANGE, source.CopyRecord(null, 2, target, null, 0));
    }

    [Fact]
    public void A_table_without_a_schema_stays_unresolved()
    {
        var data = new Data();
        data.SetValue(null, Container.TABLE_KEY, new Table());
        // A table without fields makes resolving fail, while a tree with no table at all has
        // nothing to resolve and succeeds.
        Assert.Equal(Status.ERROR_NOT_FOUND, data.Resolve());
        Assert.False(data.pResolved);
        Assert.Equal(Status.NO_ERROR, new Data().Resolve());
    }

    /// <summary>Makes a tree whose fields have names, with 10 and 20 under "hp".</summary>
    internal static Data MakeNamed()
    {
        var data = new Data();
        data.SetValue(null, "hp", 10, 0);
        data.SetValue(null, "hp", 20, 1);
        // Maps the key of the field to its text. It has to be in place before Resolve is called.
        data.SetValue(null, Data.STRINGS_KEY, new Dict { [Key.Get("hp")] = "hp" });
        data.Resolve();
        return data;
    }

    /// <summary>
    /// Keeps the order of enumeration, so comparing the result checks the positions as well as the
    /// keys.
    /// </summary>
    private static IEnumerable<uint> KeysOf(Dict dict) => dict.Cast<Dict.Entry>().Select(entry => entry.Key);
}
