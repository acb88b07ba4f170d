using Veltrix.Resources;
using Veltrix.Util;

namespace Benchmarks.Services;

/// <summary>Measures writing a list of file versions as XML and reading it again.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class RecordBenchmarks
{
    private AssetVersionList list = null!;

    [Params(1, 200)]
    public int Records { get; set; }

    [GlobalSetup]
    public void Fill() => list = new AssetVersionList
    {
        AssetVersions = [.. Enumerable.Range(1, Records).Select(i => new AssetVersion
        {
            AssetName = $"RS_DATA/File{i}.xml",
            Variants = [new AssetVersion.Variant { Version = i, FileSize = i * 1.5f }],
        })],
    };

    [Benchmark]
    public AssetVersionList? XmlRoundTrip() => Utilities.DeserializeFromXml<AssetVersionList>(Utilities.SerializeToXml(list));
}
