/*
 * Tests how TableXMLReader turns the rows of a spreadsheet in XML form into tables. Write converts
 * a compact notation, one line per row with cells split by bars, into such a workbook, and Read
 * loads it and expects success. The first cell of a row holds a keyword or is empty for a record;
 * field names and types come before the Table ID and Records rows that use them. Tests of bad
 * input call LoadString, which throws, or TryLoadString, which returns false.
 */
using System.Globalization;
using System.Xml;
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

public sealed class SpreadsheetTests
{
    /// <summary>
    /// The row whose first cell starts with two slashes is a comment and adds no record, so Thanks
    /// is the only one and rows appended by the tests become record 1. There is no EndRecords here,
    /// and the reader does not need it.
    /// </summary>
    private const string CREDITS = """
        Schema ID | credits
        Field ID | tfString | tfBold | tfUnderLine
        Field Type | string | int | int
        Table ID | tnCredits
        Records
        | Thanks | 1 | 0
        // note | Ignored | 9 | 9
        """;

    [Fact]
    public void A_worksheet_is_a_table()
    {
        TableXMLReader reader = Read(CREDITS + "\nEndRecords");
        Table table = reader["tnCredits"]!;
        Assert.Equal("Schema:[tfString:STRING,tfBold:SLONG,tfUnderLine:SLONG]", table.ToString());
        Assert.Equal("rec:0[Thanks,1,0]", Assert.Single(table.Cast<Table.Record>().Select(record => record.ToString())));
        Assert.Equal("XML contains {[tnCredits],}", reader.ToString());
        Assert.Null(reader["other"]);
    }

    /// <summary>
    /// A cell that starts with two slashes ends its row, so the 5 in the second case is ignored and
    /// the fields left over keep 0. In the third case the index 4 skips column 3: column 1 is the
    /// keyword, which makes 4 tfUnderLine. Thousands separators and a zero fraction are accepted in
    /// int fields.
    /// </summary>
    [Theory]
    [InlineData("| Leaf | 1 | // and more", "[Leaf,1,0]")]
    [InlineData("| Leaf | // 1 | 5", "[Leaf,0,0]")]
    [InlineData("| Leaf | @4 3", "[Leaf,0,3]")]
    [InlineData("| Leaf | 1,000 | -5.0 ", "[Leaf,1000,-5]")]
    public void Cells_are_assigned_to_their_columns(string row, string expected) =>
        Assert.Equal("rec:1" + expected, Read($"{CREDITS}\n{row}")["tnCredits"]![1].ToString());

    [Fact]
    public void Every_type_is_read_in_any_culture()
    {
        CultureInfo previousCulture = CultureInfo.CurrentCulture;
        // German writes decimals with a comma and groups digits with a point, so reading 1.5 by
        // the current culture would give a wrong value.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        try
        {
            // The array ints spans columns 8 to 11, up to where texts starts at 12. Its cells 9
            // and 10 are skipped and add no elements, so 1 and 3 become a two-element array. The
            // upper-case type INT is not recognised, which drops the field "no" and makes ints
            // field 5. The vector's missing third component becomes 0.
            Table table = Read("""
                Field ID | u | f | v | id | k | no | ints | @12 texts
                Field Type | uint | float | vector | idstring | key | INT | [int] | @12 [string]
                Table ID | tn
                //-Prop | colour | green
                Records
                | 4000000000 | 1.5 | [1,2.5] | me | you | x | 1 | @11 3 | a | b | c
                """)["tn"]!;
            Assert.Equal("Schema:[u:ULONG,f:FLOAT,v:VECTOR3D,id:STRING,k:STRING,ints:SLONG_ARRAY,texts:STRING_ARRAY]", table.ToString());
            Assert.Equal(
                (4_000_000_000u, 1.5f, new Vector3(1f, 2.5f, 0f)), (table.GetValue<uint>(0, 0), table.GetValue<float>(1, 0), table.GetValue<Vector3>(2, 0)));
            Assert.Equal([1, 3], table.GetArray<int>(5, 0)!);
            Assert.Equal("a b c", string.Join(' ', table.GetArray<string>(6, 0)!));
        }
        finally
        {
            CultureInfo.CurrentCulture = previousCulture;
        }
    }

    [Fact]
    public void Several_tables_share_a_schema()
    {
        // The later tables have no field rows of their own and take over the earlier ones. Both
        // tables named tnCredits are listed, but a lookup by name returns the first.
        TableXMLReader reader = Read(CREDITS + "\nTable ID | tnMore\nRecords\n| More | 0 | 0\nEndRecords\nTable ID | tnCredits\nRecords\n| Late | 0 | 0");
        Assert.Equal(["tnCredits", "tnMore", "tnCredits"], reader.Select(entry => entry.Name));
        Assert.Equal("Thanks", reader["tnCredits"]!.GetValue<string>(0, 0));
        Assert.Equal("More", reader["tnMore"]!.GetValue<string>(0, 0));
    }

    /// <summary>
    /// The causes are, in order: text in an int field, an empty cell in an int field, a number
    /// above the int range, an impossible column number and malformed XML. The last one shows that
    /// rows are stored while the XML is still being read, since Thanks is there before the parser
    /// reaches the error.
    /// </summary>
    [Theory]
    [InlineData("| Leaf | ? | 0", typeof(FormatException))]
    [InlineData("| Leaf | @4 ", typeof(FormatException))]
    [InlineData("| Leaf | 5000000000 | 0", typeof(OverflowException))]
    [InlineData("| @99999 Leaf", typeof(FormatException))]
    [InlineData("| <", typeof(XmlException))]
    public void Rows_before_an_invalid_row_are_kept(string row, Type exceptionType)
    {
        var reader = new TableXMLReader();
        Assert.Throws(exceptionType, () => reader.LoadString(Write($"{CREDITS}\n{row}\n| Never | 1 | 1")));
        Assert.Equal("Thanks", reader["tnCredits"]!.GetValue<string>(0, 0));
        Assert.False(new TableXMLReader().TryLoadString(Write($"{CREDITS}\n{row}")));
    }

    /// <summary>
    /// With "no type" the second field is dropped for its unknown type, so no name occurs twice and
    /// reading succeeds. With two valid types the load reports false, yet the value 5 of the first
    /// field can still be read.
    /// </summary>
    [Theory]
    [InlineData("int | no type", true)]
    [InlineData("int | string", false)]
    public void A_duplicate_field_name_throws_no_exception(string types, bool isRead)
    {
        var reader = new TableXMLReader();
        Assert.Equal(isRead, reader.TryLoadString(Write($"Field ID | a | a\nField Type | {types}\nTable ID | tn\nRecords\n| 5 | x")));
        Assert.Equal(5, reader["tn"]!.GetValue<int>(0, 0));
    }

    [Fact]
    public void External_entities_are_not_read()
    {
        // The temporary file exists, so the exception cannot come from a missing file.
        string path = System.IO.Path.GetTempFileName();
        string xml = $"<!DOCTYPE Workbook [<!ENTITY secret SYSTEM \"{new Uri(path)}\">]>" + Write(CREDITS + "\n| &secret; | 0 | 0");
        Assert.Throws<XmlException>(() => new TableXMLReader().LoadString(xml));
        System.IO.File.Delete(path);
    }

    private static TableXMLReader Read(string rows)
    {
        var reader = new TableXMLReader();
        Assert.True(reader.LoadString(Write(rows)));
        return reader;
    }

    /// <summary>Writes a spreadsheet with these rows. A cell may begin with its column number: "@4 text".</summary>
    private static string Write(string rows)
    {
        IEnumerable<string> Cells(string row) => row.Split('|').Select(cell => cell.Trim(' ')).Select(cell =>
            cell.Length == 0 ? "<Cell/>"
            : cell[0] == '@' ? $"<Cell ss:Index=\"{cell[1..].Split(' ')[0]}\"><Data>{string.Join(' ', cell.Split(' ').Skip(1))}</Data></Cell>"
            : $"<Cell><Data>{cell}</Data></Cell>");
        // The style and column elements hold no rows; the reader has to pass over them.
        return "<Workbook xmlns:ss=\"urn:ss\"><Styles><Style>x</Style></Styles><Worksheet><Table><Column/>"
            + string.Concat(rows.Split('\n').Select(row => $"<Row>{string.Concat(Cells(row))}</Row>")) + "</Table></Worksheet></Workbook>";
    }
}
