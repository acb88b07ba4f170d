/*
 * Pins down the binary format of texts, dictionaries and tables, first as exact bytes and then by
 * writing values and reading them back in the three byte orders. The exact tests compare groups of
 * four bytes in hexadecimal, which in big-endian order read as plain numbers. The round trips
 * start from CreateTable and compare by Describe, which turns a table into text including its
 * nested tables. Both helpers are also used by the tests of damaged files, so a change to the
 * sample table affects those as well.
 */
using System.IO;
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

/// <summary>Tests the binary files of tables: their exact bytes, and reading them back.</summary>
public sealed class BinaryTests
{
    private static readonly Endian Big = Endian.Get(Endian.BIG)!;

    public static TheoryData<byte> ByteOrders => [Endian.NATIVE, Endian.BIG, Endian.LITTLE];

    [Fact]
    public void A_text_is_stored_as_length_encoding_and_padded_characters()
    {
        // The first word, 0x10, counts the 16 bytes after it: the length of the characters (6
        // bytes), the encoding (3), then "abc" in two bytes per character and two bytes of padding
        // that complete the last word.
        Assert.Equal("00000010 00000006 00000003 00610062 00630000", WriteToHex(stream => stream.Write("abc")));
        // A null text differs from an empty one by its encoding of FFFFFFFF. It has no characters,
        // so 8 bytes follow the size.
        Assert.Equal("00000008 00000000 FFFFFFFF", WriteToHex(stream => stream.Write((string?)null)));
    }

    [Fact]
    public void A_dictionary_is_stored_as_a_header_and_its_entries()
    {
        var dict = new Dict { [Key.Get("abc")] = 5 };
        // Three header words start with the number of entries. The entry follows as key, type 4
        // for an int, a zero word, the size of 4 bytes and the value 5.
        Assert.Equal("00000001 00000000 01000000 352441C2 00000004 00000000 00000004 00000005", Hex(DataIO.DictResCreate(dict, Big)));
        // Little-endian output holds the same words with the bytes of each one reversed, the
        // header included.
        Assert.Equal("01000000 00000000 02000000 C2412435 04000000 00000000 04000000 05000000", Hex(DataIO.DictResCreate(dict, Endian.Get(Endian.LITTLE)!)));
        Assert.Equal("00000000 00000000 01000000", Hex(DataIO.DictResCreate(new Dict(), Big)));
    }

    [Fact]
    public void A_table_is_stored_as_a_header_and_its_columns()
    {
        var table = new Table();
        table.SetFieldUserData(table.AddField<int>(), "hp");
        table.SetValue(0, 0, 10);
        table.SetValue(0, 1, 20);
        // After the header comes the column: a 1 because a default value is stored, type 4, a size
        // of 12 bytes, 2 records, the default 0 and the values 10 and 20. The size covers the
        // default and the values but not the record count. The field's name "hp" ends the column,
        // stored like any text.
        Assert.Equal(
            "00000001 00000000 01000200 00000001 00000004 0000000C 00000002 00000000 0000000A 00000014 0000000C 00000004 00000003 00680070",
            Hex(DataIO.TableResCreate(table, Big)));
        Assert.Equal("00000000 00000000 01000200", Hex(DataIO.TableResCreate(new Table(), Big)));

        var loaded = new Dict();
        // Within a dictionary a field is identified by the key of its name, so the text "hp" comes
        // back as Key.Get("hp").
        Assert.Equal(Status.NO_ERROR, DataIO.DictResAssign(DataIO.DictResCreate(new Dict { [1] = table }, Big), loaded));
        Assert.Equal(Key.Get("hp"), ((Table)loaded[1]!).GetFieldUserData(0));
    }

    [Theory]
    [MemberData(nameof(ByteOrders))]
    public void Every_type_of_value_can_be_written_and_read(byte order)
    {
        Table table = CreateTable();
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
        // An array can't be stored as a value of a container. It is left out without an error,
        // which is why the key is missing after loading although both calls succeed.
        tree.SetValue(null, "array", new Table.TypedArray<int> { 1 });
        var child = new Data();
        child.SetValue(null, Container.NAME_KEY, "child");
        // The record index 0 puts this value into the child's table, whereas the calls without an
        // index set values of the container itself.
        child.SetValue(null, "hp", 3, 0);
        tree.AppendContainer(null, child);

        var loaded = new Data();
        Assert.Equal(Status.NO_ERROR, DataIO.DataResAssign(DataIO.DictResCreate(tree, Endian.Get(order)!), loaded));
        Assert.Equal(4_000_000_000u, loaded.GetValue<uint>(null, "uint"));
        Assert.Equal(-5, loaded.GetValue<int>(null, "int"));
        Assert.Equal(1.5f, loaded.GetValue<float>(null, "float"));
        Assert.Equal("Füchse 🦊", loaded.GetValue<string>(null, "text"));
        Assert.Equal(new string('é', 300), loaded.GetValue<string>(null, "long text"));
        Assert.Equal(new Vector3(1f, -2f, 3f), loaded.GetValue<Vector3>(null, "vector"));
        Assert.Equal([1, 2, 3], loaded.GetValue<byte[]>(null, "bytes")!);
        Assert.False(loaded.HasKey(null, "array"));
        Assert.Equal(Describe(table), Describe(loaded.GetValue<Table>(null, "table")!));
        Assert.Equal("one", loaded["dict"]![1]);
        // Loading into a Data must also link nested dictionaries and containers to their parent,
        // because paths are found by following those links.
        Assert.Same(loaded, loaded["dict"]!.pParent);
        Assert.Equal(3, loaded.GetValue<int>(loaded.GetContainer("child"), "hp", 0));
        Assert.Same(loaded, loaded["child"]!.pParent);

        // Reading into a plain dictionary creates plain dictionaries, and its trees have no parent.
        var dict = new Dict();
        DataIO.DictResAssign(DataIO.DictResCreate(tree, Endian.Get(order)!), dict);
        Assert.IsType<Dict>(dict[Key.Get("dict")]);
        Assert.Null(((Data)dict[Key.Get("child")]!).pParent);
    }

    [Theory]
    [MemberData(nameof(ByteOrders))]
    public void Tables_can_be_written_and_read_alone_and_in_collections(byte order)
    {
        Table table = CreateTable();
        var loaded = new Table();
        // The field that exists beforehand must be gone after loading, which shows that the table
        // is replaced and not extended.
        loaded.AddField("old");
        Assert.Equal(Status.NO_ERROR, DataIO.TableResAssign(DataIO.TableResCreate(table, Endian.Get(order)!), loaded));
        Assert.Equal(table.ToString(), loaded.ToString());
        Assert.Equal(Describe(table), Describe(loaded));
        // Adding a record after loading proves that the default of 9 was stored too, and not just
        // the values of the two existing records.
        Assert.Equal(9, loaded.GetValue<int>(1, loaded.AddRecord()));

        Dictionary<string, Table> tables = [];
        // Entries that lack a name or a table are dropped when writing, while an empty table is
        // kept, so two of the four remain.
        byte[] bytes = DataIO.TableCollectionResCreate([("one", table), ("none", null), (null, table), ("two", new Table())], Endian.Get(order)!);
        Assert.Equal(Status.NO_ERROR, DataIO.TableCollectionResAssign(bytes, tables));
        Assert.Equal(["one", "two"], tables.Keys);
        Assert.Equal(Describe(table), Describe(tables["one"]));
    }

    [Fact]
    public void Fields_after_one_that_cant_be_written_are_still_found_by_their_names()
    {
        var data = new Data();
        // The bytes take column 0 but can't be written, so "hp" and "mp" move from columns 1 and 2
        // to 0 and 1. Looking them up by their old positions would return the wrong values.
        data.SetValue(null, "picture", new byte[] { 1 }, 0);
        data.SetValue(null, "hp", 5, 0);
        data.SetValue(null, "mp", 6, 0);
        data.WriteToResource(out byte[]? bytes);
        var loaded = new Data(bytes!, readOnly: false);
        Assert.Equal((5, 6), (loaded.GetValue<int>(null, "hp", 0), loaded.GetValue<int>(null, "mp", 0)));
    }

    [Fact]
    public void Files_are_read_like_bytes()
    {
        string folder = Directory.CreateTempSubdirectory("quillhaven-tables-").FullName;
        string path = Path.Combine(folder, "tables.bin");
        Assert.Equal(Status.ERROR_NOT_FOUND, DataIO.DictFileRead(path, new Dict()));
        File.WriteAllBytes(path, DataIO.TableCollectionResCreate([("one", CreateTable())], Big));
        Dictionary<string, Table> tables = [];
        Assert.Equal(Status.NO_ERROR, DataIO.TableCollectionFileRead(path, tables));
        Assert.Equal(Describe(CreateTable()), Describe(tables["one"]));
        // A file in another format, such as XML, is told apart from a damaged one by its status.
        Assert.Equal(Status.ERROR_PARAMS, DataIO.TableCollectionResAssign("<?xml version=\"1.0\"?><Workbook/>"u8.ToArray(), tables));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Builds two records with eight fields, where most values are set in just one record so that
    /// the other shows the default. For example, "hp" is 9 in record 0 and -4 in record 1. The
    /// names are looked up by field index, so their order has to match the order in which the
    /// fields are added.
    /// </summary>
    internal static Table CreateTable()
    {
        var inner = new Table();
        inner.SetFieldUserData(inner.AddField<string>(), "inner");
        inner.SetValue(0, 0, "deep");
        var table = new Table();
        string[] names = ["name", "hp", "speed", "place", "id", "scores", "words", "inner"];
        int[] fields =
        [
            table.AddField<string>(),
            table.AddField(9),
            table.AddField<float>(),
            table.AddField<Vector3>(),
            table.AddField<uint>(),
            table.AddArrayField<int>(),
            table.AddArrayField<string>(),
            table.AddField<Table>(),
        ];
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

    /// <summary>Returns all values of a table as text. The names of fields are left out, since they become keys within dictionaries.</summary>
    internal static string Describe(Table table) => string.Join("\n", table.Cast<Table.Record>().Select(record =>
        string.Join(", ", Enumerable.Range(0, record.GetFieldCount()).Select(field => record[field] is Table inner ? Describe(inner) : $"{record[field]}"))));

    private static string WriteToHex(Action<DataIO.ResourceWriteStream> write)
    {
        using var buffer = new MemoryStream();
        using var writer = new DataIO.BinaryResourceWriter(buffer);
        // Big-endian is fixed here so that the expected text can be read as numbers.
        write(new DataIO.ResourceWriteStream(writer, Big));
        return Hex(buffer.ToArray());
    }

    /// <summary>
    /// Four bytes become one group of eight digits, matching the 32-bit words of the format.
    /// </summary>
    private static string Hex(byte[] bytes) => string.Join(" ", bytes.Chunk(4).Select(Convert.ToHexString));
}
