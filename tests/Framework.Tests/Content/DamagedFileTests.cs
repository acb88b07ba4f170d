/*
 * Feeds the readers of dictionaries, trees and tables with cut, altered and handmade bytes, and
 * checks that they report a status, keep what was readable and stay usable. Some tests damage the
 * output of the real writers, while others spell out a file word by word with Bytes. In those, a
 * dictionary entry is a key, a type, a further word, a size in bytes and the content. ReadAll then
 * visits a loaded table completely, since a wrong structure may show up only on access.
 */
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

/// <summary>Tests that damaged files are read as far as possible, and that the game goes on.</summary>
public sealed class DamagedFileTests
{
    /// <summary>
    /// Third header word of the tables written here, whose columns end with the field's name. PLAIN
    /// is its counterpart for dictionaries.
    /// </summary>
    private const uint NAMED = 0x01000200;
    private const uint PLAIN = 0x01000000;

    private static readonly Endian Big = Endian.Get(Endian.BIG)!;

    [Fact]
    public void Damaged_bytes_throw_no_exception()
    {
        var tree = new Data();
        tree.SetValue(null, "text", "leaf");
        tree.SetValue(null, "table", BinaryTests.CreateTable());
        tree.SetValue(null, "hp", 5, 1);
        var child = new Data();
        child.SetValue(null, Container.NAME_KEY, "child");
        tree.AppendContainer(null, child);
        byte[] treeBytes = DataIO.DictResCreate(tree, Big);
        byte[] tableBytes = DataIO.TableResCreate(BinaryTests.CreateTable(), Big);
        // Cutting the file at any length, including zero, must be noticed, because the counts and
        // sizes promise more than is left.
        for (int length = 0; length < treeBytes.Length; length++)
        {
            Assert.Equal(Status.ERROR_UNKNOWN, DataIO.DataResAssign(treeBytes[..length], new Data()));
        }
        // The values cover a cleared byte, a small number, the largest positive byte and all bits
        // set. Placed in the top byte of a size, 0x7F gives a huge positive number and 0xFF a
        // negative one if read as signed.
        foreach (byte damage in new byte[] { 0, 1, 0x7F, 0xFF })
        {
            for (int index = 0; index < treeBytes.Length; index++)
            {
                var loaded = new Data();
                // The status isn't checked, since a changed byte within a value may still form a
                // valid file. What matters is that neither loading nor reading throws.
                DataIO.DataResAssign(Damage(treeBytes, index, damage), loaded);
                loaded.GetContainerPath(loaded["child"]);
            }
            for (int index = 0; index < tableBytes.Length; index++)
            {
                var loaded = new Table();
                DataIO.TableResAssign(Damage(tableBytes, index, damage), loaded);
                ReadAll(loaded);
            }
        }
    }

    [Fact]
    public void Entries_before_an_early_end_of_the_file_are_kept()
    {
        var loaded = new Dict();
        // The header announces two entries, but the data ends after the first, key 7 with the
        // value 5.
        Assert.Equal(Status.ERROR_UNKNOWN, DataIO.DictResAssign(Bytes(2, 0, PLAIN, 7, 4, 0, 4, 5), loaded));
        Assert.Equal(5, loaded[7]);
        Assert.Equal(Status.ERROR_UNKNOWN, DataIO.DictResAssign(Bytes(0, 0, 0x03000000), loaded));
    }

    [Fact]
    public void A_column_that_ends_early_reads_as_defaults()
    {
        byte[] bytes = DataIO.TableResCreate(BinaryTests.CreateTable(), Big);
        var table = new Table();
        // Starts one byte after the 12-byte header and lengthens the file until the third column
        // first appears, which is then the one that is cut off. The same table is loaded again and
        // again, so its columns are replaced at each step.
        for (int length = 13; table.GetFieldCount() < 3; length++)
        {
            Assert.Equal(Status.ERROR_UNKNOWN, DataIO.TableResAssign(bytes[..length], table));
            ReadAll(table);
        }
        // The two complete columns keep their values. The speed of record 0 was stored as 0.1 but
        // was cut off, so it reads as 0.
        Assert.Equal((2, "Ann", -4, 0f), (table.GetRecordCount(), table.GetValue<string>(0, 0), table.GetValue<int>(1, 1), table.GetValue<float>(2, 0)));
        table.AddRecord();
        // Record 2 was just added. Writing to it shows that the shortened column can still grow to
        // the table's record count.
        Assert.Equal(Status.NO_ERROR, table.SetValue(2, 2, 7f));
        Assert.Equal(7f, table.GetValue<float>(2, 2));
    }

    [Fact]
    public void A_null_text_that_has_a_length_is_skipped()
    {
        // Two records: first such a text, then "ab". The name of the field, "x", follows.
        var loaded = new Table();
        // The first text has a size of 16 and the encoding of null, but also a length of 5 and
        // filler bytes. The reader has to step over all 16 bytes, or it would take the filler for
        // the start of "ab".
        Assert.Equal(Status.NO_ERROR, DataIO.TableResAssign(
            Bytes(1, 0, NAMED, 0, 8, 0, 2, 16, 5, 0xFFFFFFFF, 0x11111111, 0x11000000, 12, 4, 3, 0x00610062, 12, 2, 3, 0x00780000), loaded));
        Assert.Null(loaded.GetValue<string>(0, 0));
        Assert.Equal("ab", loaded.GetValue<string>(0, 1));
        Assert.Equal("x", loaded.GetFieldUserData(0));
    }

    [Fact]
    public void Entries_and_columns_of_unknown_types_are_skipped()
    {
        var dict = new Dict();
        // Type 99 is unknown, so the reader must use the size of 8 to pass over the two words of
        // content and reach key 8.
        Assert.Equal(Status.NO_ERROR, DataIO.DictResAssign(Bytes(2, 0, PLAIN, 7, 99, 0, 8, 1, 1, 8, 4, 0, 4, 5), dict));
        Assert.Equal((false, 5), (dict.ContainsKey(7), dict[8]));

        var table = new Table();
        // The unknown column of type 20 is passed over by its size of 8 bytes, and its name "x"
        // must be passed over as well. The column "y" then becomes field 0.
        Assert.Equal(Status.NO_ERROR, DataIO.TableResAssign(
            Bytes(2, 0, NAMED, 0, 20, 8, 2, 1, 1, 12, 2, 3, 0x00780000, 0, 4, 4, 1, 5, 12, 2, 3, 0x00790000), table));
        Assert.Equal("Schema:[y:SLONG]", table.ToString());
        Assert.Equal(5, table.GetValue<int>(0, 0));
    }

    [Theory]
    [InlineData(Container.NAME_KEY)]
    [InlineData(Container.TABLE_KEY)]
    public void A_name_or_table_of_the_wrong_type_is_ignored(string name)
    {
        var data = new Data();
        // The special key holds the int 5 where a text or table is expected. It is dropped without
        // an error, and the entry after it, key 8, still loads.
        Assert.Equal(Status.NO_ERROR, DataIO.DataResAssign(Bytes(2, 0, PLAIN, Key.Get(name), 4, 0, 4, 5, 8, 4, 0, 4, 6), data));
        Assert.Equal((null, null, 6), (data.pName, data.pTable, data[8]));
    }

    [Fact]
    public void The_elements_of_a_default_array_are_not_added_to_loaded_records()
    {
        var table = new Table();
        int field = table.AddField(new Table.TypedArray<int> { 1, 2 });
        table.AddRecord();
        // A new record starts with the default elements 1 and 2, so they are cleared to leave 9
        // alone. A reader that appended to a fresh record would return 1, 2, 9.
        table.ClearArray(field, 0);
        table.AddArrayElement(field, 0, 9);
        var loaded = new Table();
        DataIO.TableResAssign(DataIO.TableResCreate(table, Big), loaded);
        Assert.Equal([9], loaded.GetArray<int>(0, 0)!);
        Assert.Equal([1, 2], loaded.GetArray<int>(0, loaded.AddRecord())!);
    }

    [Fact]
    public void Entries_that_are_nested_too_deeply_are_refused()
    {
        // Nested gives each inner dictionary five words: key 7, type 12, two zeros and a count,
        // which is 1 except at the innermost level. The limit of 64 levels lets a file nested
        // 100,000 deep end with a status instead of a stack overflow, which .NET can't catch.
        Assert.Equal(Status.NO_ERROR, DataIO.DictResAssign(Nested(64), new Dict()));
        Assert.Equal(Status.ERROR_UNKNOWN, DataIO.DictResAssign(Nested(65), new Dict()));
        Assert.Equal(Status.ERROR_UNKNOWN, DataIO.DataResAssign(Nested(100_000), new Data()));
        var circle = new Data();
        // A tree that contains itself has no end, so the writer has to stop as well, and it hands
        // out null rather than partial bytes.
        circle.SetValue(null, "circle", circle);
        Assert.Equal(Status.ERROR_UNKNOWN, circle.WriteToResource(out byte[]? bytes));
        Assert.Null(bytes);
    }

    [Fact]
    public void A_wrong_count_allocates_no_memory()
    {
        // The column claims 0xFFFFFFFF records, but three words follow. Memory must be reserved
        // according to the data that is present, not the announced count.
        byte[] bytes = Bytes(1, 0, NAMED, 0, 4, 0xFFFFFFFF, 0xFFFFFFFF, 1, 2, 3);
        // The counter covers the current thread, so the measurement holds as long as loading stays
        // on it. The limit of a million bytes includes the small inputs built below.
        long allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        Assert.Equal(Status.ERROR_UNKNOWN, DataIO.TableResAssign(bytes, new Table()));
        Assert.Equal(Status.ERROR_UNKNOWN, DataIO.DictResAssign(Bytes(1, 0, PLAIN, 7, 18, 0, 0x7FFFFFFF), new Dict()));
        Assert.Equal(Status.ERROR_UNKNOWN, DataIO.DictResAssign(Bytes(1, 0, PLAIN, 7, 8, 3, 8, 0xFFFFFFFF, 0), new Dict()));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocatedBefore, 0, 1_000_000);
    }

    /// <summary>Nests an empty dictionary in others, up to the given depth.</summary>
    private static byte[] Nested(int depth) =>
        Bytes([depth > 1 ? 1u : 0, 0, PLAIN, .. Enumerable.Range(2, depth - 1).SelectMany(level => new[] { 7u, 12u, 0u, 0u, level < depth ? 1u : 0 })]);

    /// <summary>
    /// On a little-endian machine BitConverter puts the lowest byte first, so reversing gives
    /// big-endian words: 5 becomes 00 00 00 05.
    /// </summary>
    private static byte[] Bytes(params uint[] words) => [.. words.SelectMany(word => BitConverter.GetBytes(word).Reverse())];

    private static byte[] Damage(byte[] bytes, int index, byte damage)
    {
        // Works on a copy, so damage from one position doesn't carry over to the next.
        byte[] copy = [.. bytes];
        copy[index] = damage;
        return copy;
    }

    private static void ReadAll(Table table)
    {
        BinaryTests.Describe(table);
        // The list of fields and the list of their data belong together by index, and no column
        // may hold more entries than the table has records, even after damage.
        Assert.Equal(table.pFieldList.Count, table.pDataList.Count);
        Assert.All(table.pFieldList, field => Assert.InRange(field.SizeOf(), 0, table.GetRecordCount()));
    }
}
