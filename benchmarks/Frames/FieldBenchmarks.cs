using Brindlemoor.Workbench;

namespace Benchmarks.Frames;

/// <summary>A frame of a battle's field with four heroes and three enemies that breathe.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class FieldBenchmarks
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

    /// <summary>Nothing happens.</summary>
    [Benchmark]
    public void Waiting() => stage.Frame();

    /// <summary>A word is celebrated, everyone strikes, and all that hangs on fighters changes: once a second.</summary>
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
