namespace Benchmarks.Content;

/// <summary>Reads and builds everything under content/, pictures and sounds included, with nothing at hand before.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
[WarmupCount(15)]
public class LoadBenchmarks
{
    private GameProcess process = null!;

    [IterationSetup]
    public void Begin() => process = GameProcess.Begin(new RuntimeOptions { BuiltInContent = AllContent.BuiltIn }, AllContent.GameTypes);

    [IterationCleanup]
    public void End() => process.Dispose();

    [Benchmark]
    public int LoadAllContent() => AllContent.Load(process.Game).Count();
}
