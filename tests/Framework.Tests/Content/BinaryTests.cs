using System.IO;
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

/// <summary>The binary files of tables, byte by byte and back again.</summary>
public sealed class BinaryTests
{
    private static readonly Endian Big = Endian.Get(Endian.BIG)!;

    public static TheoryData<byte> Orders => [Endian.NATIVE, Endian.BIG, Endian.LITTLE];

    [Fact]
    public void A_text_is_its_length_its_encoding_and_its_padded_letters()
    {
        Assert.Equal("00000010 00000006 00000003 00610062 00630000", Written(stream => stream.Write("abc")));
        Assert.Equal("00000008 00000000 FFFFFFFF", Written(stream => stream.Write((string?)null)));
    }

    [Fact]
    public void A_dictionary_is_a_header_and_its_entries()
    {
        var dict = new Dict { [Key.Get("abc")] = 5 };
        Assert.Equal("00000001 00000000 01000000 352441C2 00000004 00000000 00000004 00000005", Hex(DataIO.DictResCreate(dict, Big)));
        Assert.Equal("01000000 00000000 02000000 C2412435 04000000 00000000 04000000 05000000", Hex(DataIO.DictResCreate(dict, Endian.Get(Endian.LITTLE)!)));
        Assert.Equal("00000000 00000000 01000000", Hex(DataIO.DictResCreate(new Dict(), Big)));
    }

    [Fact]
    public void A_table_is_a_header_and_its_columns()
    {
        var table = new Table();
        table.SetFieldUserData(table.AddField<int>(), "hp");
        table.SetValue(0, 0, 10);
        table.SetValue(0, 1, 20);
        Assert.Equal(
            "00000001 00000000 01000200 00000001 00000004 0000000C 00000002 00000000 0000000A 00000014 0000000C 00000004 00000003 00680070",
            Hex(DataIO.TableResCreate(table, Big)));
        Assert.Equal("00000000 00000000 01000200", Hex(DataIO.TableResCreate(new Table(), Big)));

        var read = new Dict();
        Assert.Equal(Status.NO_ERROR, DataIO.DictResAssign(DataIO.DictResCreate(new Dict { [1] = table }, Big), read));
        Assert.Equal(Key.Get("hp"), ((Table)read[1]!).GetFieldUserData(0));
    }

    [Theory]
    [MemberData(nameof(Orders))]
    public void Every_kind_of_value_reads_back(byte order)
    {
        Table table = MakeTable();
        var tree = new Data();
        tree.SetValue(null, "uint", 4_000_000_000u);
        tree.SetValue(null, "int", -5);
        tree.SetValue(null, "float", 1.5f);
        tree.SetValue(null, "text", "Füchse 🦊");
        tree.SetValue(null, "long text", new string('é', 300));
        tree.SetValue(null, "vector", new Vector3(1f, -2f, 3f));
        tree.SetValue(null, "bytes", new byte[] { 1, 2, 3 });
        tree.SetValue(null, "table", table);
        tree.SetValue(null, "dict", new Dict { [1] = "one" });
        tree.SetValue(null, "array", new Table.TypedArray<int> { 1 });
        var child = new Data();
        child.SetValue(null, Container.NAME_KEY, "child");
        child.SetValue(null, "hp", 3, 0);
        tree.AppendContainer(null, child);

        var read = new Data();
        Assert.Equal(Status.NO_ERROR, DataIO.DataResAssign(DataIO.DictResCreate(tree, Endian.Get(order)!), read));
        Assert.Equal(4_000_000_000u, read.GetValue<uint>(null, "uint"));
        Assert.Equal(-5, read.GetValue<int>(null, "int"));
        Assert.Equal(1.5f, read.GetValue<float>(null, "float"));
        Assert.Equal("Füchse 🦊", read.GetValue<string>(null, "text"));
        Assert.Equal(new string('é', 300), read.GetValue<string>(null, "long text"));
        Assert.Equal(new Vector3(1f, -2f, 3f), read.GetValue<Vector3>(null, "vector"));
        Assert.Equal([1, 2, 3], read.GetValue<byte[]>(null, "bytes")!);
        Assert.False(read.HasKey(null, "array"));
        Assert.Equal(Describe(table), Describe(read.GetValue<Table>(null, "table")!));
        Assert.Equal("one", read["dict"]![1]);
        Assert.Same(read, read["dict"]!.pParent);
        Assert.Equal(3, read.GetValue<int>(read.GetContainer("child"), "hp", 0));
        Assert.Same(read, read["child"]!.pParent);

        // A plain dictionary keeps plain dictionaries, and its trees have no parent.
        var dict = new Dict();
        DataIO.DictResAssign(DataIO.DictResCreate(tree, Endian.Get(order)!), dict);
        Assert.IsType<Dict>(dict[Key.Get("dict")]);
        Assert.Null(((Data)dict[Key.Get("child")]!).pParent);
    }

    [Theory]
    [MemberData(nameof(Orders))]
    public void Tables_read_back_alone_and_in_collections(byte order)
    {
        Table table = MakeTable();
        var read = new Table();
        read.AddField("old");
        Assert.Equal(Status.NO_ERROR, DataIO.TableResAssign(DataIO.TableResCreate(table, Endian.Get(order)!), read));
        Assert.Equal(table.ToString(), read.ToString());
        Assert.Equal(Describe(table), Describe(read));
        Assert.Equal(9, read.GetValue<int>(1, read.AddRecord()));

        Dictionary<string, Table> tables = [];
        byte[] bytes = DataIO.TableCollectionResCreate([("one", table), ("none", null), (null, table), ("two", new Table())], Endian.Get(order)!);
        Assert.Equal(Status.NO_ERROR, DataIO.TableCollectionResAssign(bytes, tables));
        Assert.Equal(["one", "two"], tables.Keys);
        Assert.Equal(Describe(table), Describe(tables["one"]));
    }

    [Fact]
    public void Fields_after_one_that_cant_be_written_are_still_found_by_their_names()
    {
        var data = new Data();
        data.SetValue(null, "picture", new byte[] { 1 }, 0);
        data.SetValue(null, "hp", 5, 0);
        data.SetValue(null, "mp", 6, 0);
        data.WriteToResource(out byte[]? bytes);
        var read = new Data(bytes!, readOnly: false);
        Assert.Equal((5, 6), (read.GetValue<int>(null, "hp", 0), read.GetValue<int>(null, "mp", 0)));
    }

    [Fact]
    public void Files_are_read_like_bytes()
    {
        string folder = Directory.CreateTempSubdirectory("quillhaven-tables-").FullName;
        string path = Path.Combine(folder, "tables.bin");
        Assert.Equal(Status.ERROR_NOT_FOUND, DataIO.DictFileRead(path, new Dict()));
        File.WriteAllBytes(path, DataIO.TableCollectionResCreate([("one", MakeTable())], Big));
        Dictionary<string, Table> tables = [];
        Assert.Equal(Status.NO_ERROR, DataIO.TableCollectionFileRead(path, tables));
        Assert.Equal(Describe(MakeTable()), Describe(tables["one"]));
        Assert.Equal(Status.ERROR_PARAMS, DataIO.TableCollectionResAssign("<?xml version=\"1.0\"?><Workbook/>"u8.ToArray(), tables));
        Directory.Delete(folder, recursive: true);
    }

    internal static Table MakeTable()
    {
        var inner = new Table();
        inner.SetFieldUserData(inner.AddField<string>(), "inner");
        inner.SetValue(0, 0, "deep");
        var table = new Table();
        string[] names = ["name", "hp", "speed", "place", "id", "scores", "words", "inner"];
        int[] fields = [table.AddField<string>(), table.AddField(9), table.AddField<float>(), table.AddField<Vector3>(), table.AddField<uint>(), table.AddArrayField<int>(), table.AddArrayField<string>(), table.AddField<Table>()];
        Array.ForEach(fields, field => table.SetFieldUserData(field, names[field]));
        table.SetValue(0, 0, "Ann");
        table.SetValue(1, 1, -4);
        table.SetValue(2, 0, 0.1f);
        table.SetValue(3, 1, Vector3.UnitY);
        table.SetValue(4, 0, uint.MaxValue);
        table.AddArrayElement(5, 1, 3);
        table.AddArrayElement(5, 1, 4);
        table.AddArrayElement(6, 0, "leaf");
        table.SetValue(7, 0, inner);
        table.SetValue(7, 1, inner);
        return table;
    }

    /// <summary>All values. The names of fields are left out: within dictionaries they become keys.</summary>
    internal static string Describe(Table table) => string.Join("\n", table.Cast<Table.Record>().Select(record =>
        string.Join(", ", Enumerable.Range(0, record.GetFieldCount()).Select(field => record[field] is Table inner ? Describe(inner) : $"{record[field]}"))));

    private static string Written(Action<DataIO.ResourceWriteStream> write)
    {
        using var buffer = new MemoryStream();
        using var writer = new DataIO.BinaryResourceWriter(buffer);
        write(new DataIO.ResourceWriteStream(writer, Big));
        return Hex(buffer.ToArray());
    }

    private static string Hex(byte[] bytes) => string.Join(" ", bytes.Chunk(4).Select(Convert.ToHexString));
}
