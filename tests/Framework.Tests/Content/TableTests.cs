/*
 * Tests Table, a grid addressed by field index first and record index second, and its cursor
 * Table.Record. Bad indexes are reported by a status, Invalid.INDEX or a default value, while a
 * wrong type throws. Writing past the last record adds records, and reading never does. Most tests
 * start from MakePeople, whose three records and two fields fix the indexes used throughout;
 * Describe turns the records into text to show that nothing changed.
 */
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

public sealed class TableTests
{
    [Fact]
    public void Writing_beyond_the_end_adds_records_but_reading_does_not()
    {
        var table = new Table();
        int name = table.AddField("nobody");
        int age = table.AddField<int>();
        // Writing record 5 of an empty table creates records 0 to 5. Those in between get the
        // default of each field: "nobody", or 0 for the int field added without one.
        Assert.Equal(Status.NO_ERROR, table.SetValue(age, 5, 7));
        Assert.Equal(6, table.GetRecordCount());
        Assert.Equal(("nobody", "nobody"), (table.GetValue<string>(name, 0), table.GetValue<string>(name, 5)));
        Assert.Equal((0, 7), (table.GetValue<int>(age, 4), table.GetValue<int>(age, 5)));
        // Record 6 is one past the end: the result is null, not the field's default "nobody".
        Assert.Null(table.GetValue<string>(name, 6));
        Assert.Equal(6, table.GetRecordCount());
    }

    [Fact]
    public void An_index_out_of_range_changes_nothing()
    {
        Table table = MakePeople();
        string before = Describe(table);
        // A record made without an index stands on no row yet, so it serves as an invalid source
        // for CopyRecord and AddRecord.
        Table.Record none = new(table);
        // The limits follow from MakePeople: fields 0 and 1, records 0 to 2, and elements 0 and 1
        // in the first scores array. Each call goes one step past an end or uses -1.
        Assert.All(
            [
                table.SetValue(2, 0, "x"),
                table.SetValue(-1, 0, "x"),
                table.SetValue(0, -1, "x"),
                table.SetArrayElementValue(1, 0, -1, 5),
                table.SetArrayElementValue(1, -1, 0, 5),
                table.RemoveRecord(3),
                table.RemoveRecord(-1),
                table.RemoveArrayElement(1, 0, 2),
                table.RemoveArrayElement(1, 0, -1),
                table.ClearArray(1, 3),
                table.CopyRecord(none, 0),
                table.CopyRecord(table[0], -1),
            ],
            status => Assert.Equal(Status.ERROR_OUT_OF_RANGE, status));
        // These methods return an index or a size instead of a status, so they signal the error
        // with Invalid.INDEX.
        Assert.All(
            [
                table.AddArrayElement(-1, 0), table.AddArrayElement(1, -1), table.AddArrayElement(2, 0, 5),
                table.GetArraySize(1, 3), table.FindRecord(-1, 0, "Ann"), table.AddRecord(none),
            ],
            index => Assert.Equal(Invalid.INDEX, index));
        Assert.Null(table.GetArray<int>(1, 3));
        Assert.Equal(0, table.GetArrayElementValue<int>(1, 0, 2));
        Assert.Equal(before, Describe(table));
    }

    [Fact]
    public void Accessing_a_field_with_the_wrong_type_throws()
    {
        // Field 0 holds strings and field 1 arrays of int. The indexes are valid, so only the type
        // is at fault.
        Table table = MakePeople();
        Assert.Throws<InvalidCastException>(() => table.GetValue<int>(0, 0));
        Assert.Throws<InvalidCastException>(() => table.SetArrayElementValue(1, 0, 0, "x"));
    }

    [Fact]
    public void Records_are_found_from_any_start()
    {
        Table table = MakePeople();
        // The start record itself is searched too: from 1 the next Ann is record 2, and from 2 it
        // is found at once. Start 3 lies past the end and gives -1.
        Assert.Equal([0, 2, 2, -1], Enumerable.Range(0, 4).Select(start => table.FindRecord(start, 0, "Ann")));
    }

    [Fact]
    public void Each_record_and_each_copy_has_arrays_of_its_own()
    {
        Table table = MakePeople();
        // The result is the index of the new element within its own array. The last call addresses
        // record 4 of a table with three records, so records 3 and 4 are added, the former with an
        // empty array.
        Assert.Equal([0, 1, 0], new[] { table.AddArrayElement(1, 1, 5), table.AddArrayElement(1, 1), table.AddArrayElement(1, 4, 6) });
        Assert.Equal([2, 2, 0, 0, 1], Enumerable.Range(0, 5).Select(record => table.GetArraySize(1, record)));
        // Changing the clone must leave the source alone, including the contents of its arrays, so
        // a clone that shared them would fail below.
        var copy = (Table)table.Clone();
        copy.SetArrayElementValue(1, 0, 0, 99);
        copy.SetValue(0, 0, "Zoe");
        Assert.Equal([10, 20], table.GetArray<int>(1, 0)!);
        Assert.Equal("Ann", table.GetValue<string>(0, 0));
        Assert.Equal([99, 20], copy.GetArray<int>(1, 0)!);
    }

    [Fact]
    public void Fields_of_another_table_are_added_once_and_records_copied_where_the_types_agree()
    {
        var table = new Table();
        table.SetFieldUserData(table.AddField<string>(), "name");
        table.SetFieldUserData(table.AddField<string>(), "scores");
        table.AddRecord();
        Table people = MakePeople();
        people.SetFieldUserData(people.AddField(3), "lives");
        // Fields are matched by their user data. "name" and "scores" exist already and are not
        // added again, even though scores is an array of int in the other table; "lives" is new,
        // and the existing record gets its default 3.
        table.AppendFields(people);
        Assert.Equal("Schema:[name:STRING,scores:STRING,lives:SLONG]", table.ToString());
        Assert.Equal(3, table.GetValue<int>(2, 0));
        table.SetValue(1, 0, "kept");
        Assert.Equal(Status.NO_ERROR, table.CopyRecord(people[1], 0));
        // Name is a string in both tables and is copied. Scores differs in type, so it keeps
        // "kept", and the copy still reports NO_ERROR.
        Assert.Equal("rec:0[Bob,kept,3]", table[0].ToString());
    }

    [Fact]
    public void Without_fields_a_table_keeps_its_record_count()
    {
        Table table = MakePeople();
        // Clear removes the fields but not the three records, so a field added afterwards has its
        // default in each of them. ClearRecords does the reverse.
        table.Clear();
        Assert.Equal((0, 3), (table.GetFieldCount(), table.GetRecordCount()));
        table.AddField(8);
        Assert.Equal(8, table.GetValue<int>(0, 2));
        table.ClearRecords();
        Assert.Equal((1, 0), (table.GetFieldCount(), table.GetRecordCount()));
    }

    [Fact]
    public void A_record_can_move_forwards_and_backwards()
    {
        Table table = MakePeople();
        List<string> names = [];
        foreach (Table.Record person in table)
        {
            names.Add((string)person["name"]!);
        }
        Assert.Equal(["Ann", "Bob", "Ann"], names);
        var record = new Table.Record(table, 2);
        // Next steps off the last record, where reading gives null instead of throwing. One step
        // back stands on record 2 again, so Remove has a row to delete.
        Assert.False(record.Next());
        Assert.Null(record["name"]);
        record--;
        Assert.True(record.Exists());
        Assert.Equal(Status.NO_ERROR, record.Remove());
        Assert.Equal(2, table.GetRecordCount());
        Assert.False(new Table.Record(new Table()).Next());
    }

    /// <summary>
    /// Makes Ann with scores 10 and 20, Bob, and a second Ann, both without scores. Several tests
    /// rely on the repeated name and the empty arrays, and on name being field 0 and scores field
    /// 1.
    /// </summary>
    private static Table MakePeople()
    {
        var table = new Table();
        table.SetFieldUserData(table.AddField<string>(), "name");
        table.SetFieldUserData(table.AddArrayField<int>(), "scores");
        table.SetValue(0, 0, "Ann");
        table.SetValue(0, 1, "Bob");
        table.SetValue(0, 2, "Ann");
        table.AddArrayElement(1, 0, 10);
        table.AddArrayElement(1, 0, 20);
        return table;
    }

    private static string Describe(Table table) => string.Join("\n", Enumerable.Range(0, table.GetRecordCount()).Select(record => table[record].ToString()));
}
