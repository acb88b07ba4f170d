/*
 * Builds a table once for each byte order, turns it into bytes, and times only reading those bytes
 * into a new table.
 */
using Veltrix.Content.Util;

namespace Benchmarks.Content;

/// <summary>Measures reading a large table of strings, integers, floats and vectors from its binary form.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class TableBenchmarks
{
    private const int Records = 100_000;

    private byte[] bytes = [];

    [Params(Endian.BIG, Endian.LITTLE)]
    public byte Order { get; set; }

    [GlobalSetup]
    public void Write()
    {
        var table = new Table();
        for (int i = 0; i < 3; i++)
        {
            // Every call of Fill adds a field of its own, so three rounds of three and the vectors
            // below make 10 fields, or 1,000,000 values.
            Fill(table, record => "Leaf " + record);
            Fill(table, record => record);
            Fill(table, record => record / 7f);
        }
        Fill(table, record => new Vector3(record));
        bytes = DataIO.TableResCreate(table, Endian.Get(Order)!);
    }

    [Benchmark]
    public int ReadTable()
    {
        var table = new Table();
        DataIO.TableResAssign(bytes, table);
        return table.GetRecordCount();
    }

    private static void Fill<T>(Table table, Func<int, T> value)
    {
        int field = table.AddField<T>();
        for (int record = 0; record < Records; record++)
        {
            /// <summary>
            /// The field number comes from AddField, so the type of the field and that of its
            /// values are both T.
            /// </summary>
            table.SetValue(field, record, value(record));
        }
    }
}
