using Brindlemoor.Workbench;

namespace Benchmarks.Frames;

/// <summary>Measures a frame of a battlefield with four heroes and three enemies in their idle animation.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class BattlefieldBenchmarks
{
    private const int Second = 60;

    private readonly Stage stage = new();
    private FightersPage page = null!;

    [GlobalSetup]
    public void Open()
    {
        page = EngineObject.Instantiate(stage.Template("PfWorkbenchFighters")).Get<FightersPage>()!;
        Play(3 * Second);
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    /// <summary>A frame in which only the idle animations play.</summary>
    [Benchmark]
    public void Waiting() => stage.Frame();

    /// <summary>One second in which a word is celebrated, everyone attacks, and everything that is displayed at the fighters changes.</summary>
    [Benchmark(OperationsPerInvoke = Second)]
    public void Fighting()
    {
        page.Show("Word");
        page.Show("All");
        page.Show("Critical");
        page.Show("Affect");
        page.Show("Heal");
        Play(Second);
    }

    private void Play(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            stage.Frame();
        }
    }
}
