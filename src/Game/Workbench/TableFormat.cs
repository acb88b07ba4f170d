/*
 * Pairs each table format with its file name, reader and writer, so that the page can treat all
 * formats alike. The content is passed as a plain object, and each writer casts it to the type
 * that its own reader returns: a dictionary of tables for sheets and collections, otherwise a
 * Table, Dict or Data. Content must therefore go only to a writer that expects its type. Readers
 * report failure by status and still return a content object, never null.
 */
using System.IO;
using System.Linq;
using Veltrix.Content.Util;

namespace Brindlemoor.Workbench;

/// <summary>A file format for tables, with the functions that read and write it. Sheets can't be written: their tables are saved as a collection.</summary>
internal sealed record TableFormat(string FileName, Func<string, (Status Status, object Content)> Read, Func<object, Endian, byte[]> Write)
{
    public static readonly TableFormat Sheet = new("Forest.xml", ReadSheet, WriteTables);

    public static readonly TableFormat Table = new(
        "Forest.table.bin",
        static path => ReadInto(new Table(), table => DataIO.TableFileRead(path, table)),
        static (content, endian) => DataIO.TableResCreate((Table)content, endian));

    public static readonly TableFormat Collection = new(
        "Forest.tables.bin",
        static path => ReadInto(new Dictionary<string, Table>(), tables => DataIO.TableCollectionFileRead(path, tables)),
        WriteTables);

    public static readonly TableFormat Dictionary = new(
        "Forest.dict.bin",
        static path => ReadInto(new Dict(), dict => DataIO.DictFileRead(path, dict)),
        static (content, endian) => DataIO.DictResCreate((Dict)content, endian));

    public static readonly TableFormat Tree = new(
        "Forest.tree.bin",
        static path => ReadInto(new Data(), data => DataIO.DataFileRead(path, data)),
        static (content, endian) => DataIO.DictResCreate((Data)content, endian));

    /// <summary>
    /// Has to stay below the formats, because static fields are initialized in the order of the
    /// text and the array would otherwise hold nulls. TablesPage picks a format by the index of its
    /// tab, so the order must match the tabs.
    /// </summary>
    public static readonly TableFormat[] All = [Sheet, Table, Collection, Dictionary, Tree];

    /// <summary>Writes a sample file of each format to a folder, all based on the same sheet.</summary>
    public static void WriteSamples(string folder, string sheet)
    {
        File.WriteAllText(Path.Combine(folder, Sheet.FileName), sheet);
        // Reads back the file that was just written, so the sheet has to be saved first. The other
        // samples are built from its tables, and it needs at least one, or First throws.
        var tables = (IDictionary<string, Table>)Sheet.Read(Path.Combine(folder, Sheet.FileName)).Content;
        Table first = tables.Values.First();

        // Has one entry of each kind of value: unsigned, signed, float, vector, text and a nested
        // table.
        var dict = new Dict
        {
            [Key.Get("trees")] = 40_000u,
            [Key.Get("depth")] = -3,
            [Key.Get("light")] = 0.75f,
            [Key.Get("wind")] = new Vector3(1f, 0f, -2.5f),
            [Key.Get("greeting")] = "Mind the roots!",
            [Key.Get("creatures")] = first,
        };
        var tree = new Data();
        tree.SetValue(null, Container.NAME_KEY, "forest");
        tree.SetValue(null, "greeting", "Mind the roots!");
        var den = new Data();
        den.SetValue(null, Container.NAME_KEY, "den");
        den.Resolve();
        den.SetValue(null, "sleeper", "Fox", 0);
        den.SetValue(null, "hours", 9, 0);
        // Index 1 gives "sleeper" a second value beside "Fox" at index 0, while "hours" has only
        // one.
        den.SetValue(null, "sleeper", "Badger", 1);
        tree.AppendContainer(null, den);

        (TableFormat Format, object Content)[] samples = [(Table, first), (Collection, tables), (Dictionary, dict), (Tree, tree)];
        foreach ((TableFormat format, object content) in samples)
        {
            File.WriteAllBytes(Path.Combine(folder, format.FileName), format.Write(content, Endian.Get(Endian.BIG)!));
        }
    }

    private static byte[] WriteTables(object content, Endian endian) =>
        DataIO.TableCollectionResCreate([.. ((IDictionary<string, Table>)content).Select(static entry => (entry.Key, entry.Value))], endian);

    /// <summary>
    /// The reader fills the object it is given, and the same object is returned whatever the
    /// status, so after a failure it may be empty or partly filled.
    /// </summary>
    private static (Status Status, object Content) ReadInto<T>(T content, Func<T, Status> read) where T : class => (read(content), content);

    private static (Status Status, object Content) ReadSheet(string path)
    {
        var tables = new Dictionary<string, Table>();
        string text;
        try
        {
            text = File.ReadAllText(path);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // An empty path ends here too, since ReadAllText throws an ArgumentException for it.
            return (Status.ERROR_NOT_FOUND, tables);
        }
        var reader = new TableXMLReader();
        bool isRead = reader.TryLoadString(text);
        // Runs even if the text couldn't be loaded, so tables that the reader does have are still
        // shown beside the error status.
        foreach ((string name, Table table) in reader)
        {
            // If two tables have the same name, the first is kept and the later one is ignored,
            // where Add would throw.
            tables.TryAdd(name, table);
        }
        return (isRead ? Status.NO_ERROR : Status.ERROR_UNKNOWN, tables);
    }
}
