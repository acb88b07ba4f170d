using Veltrix.Splines;

namespace Benchmarks.Frames;

/// <summary>Measures a frame in which an invisible figure walks along a closed path over hilly ground.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class PathBenchmarks
{
    private readonly Stage stage = new();

    [GlobalSetup]
    public void Begin()
    {
        SceneObject world = EngineObject.Instantiate(stage.Template("PfWorkbenchPathWorld"));
        world.GetBelow<SplineControlModifier>()!.Enabled = false;
        Array.ForEach(world.GetAllBelow<MeshRenderer>(), static renderer => renderer.Enabled = false);
        stage.Frame();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [Benchmark]
    public void Walking() => stage.Frame();
}
