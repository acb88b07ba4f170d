namespace Benchmarks.Content;

/// <summary>Measures loading everything under content/, including pictures and sounds, with empty caches.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
[WarmupCount(15)]
public class LoadBenchmarks
{
    private GameProcess process = null!;

    [IterationSetup]
    public void Begin() => process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);

    [IterationCleanup]
    public void End() => process.Dispose();

    [Benchmark]
    public int LoadAllContent() => AllContent.Load(process.Game).Count();
}
