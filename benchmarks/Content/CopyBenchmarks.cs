/*
 * Instantiates a prepared board of 50 tiles in batches, and destroys each batch between iterations
 * so that the copies don't pile up in the stage.
 */
using Benchmarks.Frames;

namespace Benchmarks.Content;

/// <summary>Measures copying a board with 50 letter tiles: 200 objects, whose hooks run.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class CopyBenchmarks
{
    /// <summary>
    /// Because of the iteration cleanup, BenchmarkDotNet by default calls the benchmark once per
    /// iteration. Several copies per call make that one call long enough to time, and the result is
    /// divided by this number.
    /// </summary>
    private const int Copies = 20;

    private readonly Stage stage = new();
    private readonly List<SceneObject> made = [];
    private SceneObject board = null!;

    [GlobalSetup]
    public void Fill()
    {
        board = SceneObject.NewElement("Board", null);
        for (int i = 0; i < 50; i++)
        {
            EngineObject.Instantiate(stage.Template("PfTile"), board.Transform);
        }
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    [IterationCleanup]
    public void Clear()
    {
        made.ForEach(copy => EngineObject.Destroy(copy));
        made.Clear();
        stage.Frame();
    }

    [Benchmark(OperationsPerInvoke = Copies)]
    public void Instantiate200Objects()
    {
        for (int i = 0; i < Copies; i++)
        {
            made.Add(EngineObject.Instantiate(board));
        }
    }
}
