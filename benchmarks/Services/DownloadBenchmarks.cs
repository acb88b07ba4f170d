using Veltrix.Resources;
using Veltrix.Web;

namespace Benchmarks.Services;

/// <summary>Measures the queue that all downloads go through, with 200 entries.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class DownloadBenchmarks
{
    private const int Downloads = 200;

    private ServedGame game = null!;

    [GlobalSetup(Target = nameof(Download200Files))]
    public void Begin() => game = new ServedGame();

    [GlobalSetup(Target = nameof(FrameWith200Waiting))]
    public void Fill()
    {
        game = new ServedGame();
        WWWAsync.SuspendLoad(true);
        for (int i = 0; i < Downloads; i++)
        {
            WWWAsync.LoadBundle($"RS_DATA/waiting{i}", default, null, false, false, true);
        }
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void FrameWith200Waiting() => game.Frame();

    /// <summary>Requests 200 files at once and steps frames until all are loaded.</summary>
    [Benchmark]
    public void Download200Files()
    {
        int loadedCount = 0;
        for (int i = 0; i < Downloads; i++)
        {
            WWWAsync.Load("RS_DATA/Credits.xml", ResourceType.XML, (asyncEvent, _) => loadedCount += asyncEvent == WWWAsyncEvent.COMPLETE ? 1 : 0);
        }
        game.StepUntil(() => loadedCount == Downloads);
    }
}
