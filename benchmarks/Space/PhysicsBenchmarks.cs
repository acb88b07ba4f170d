namespace Benchmarks.Space;

/// <summary>What the figures of a scene ask of its ground in a frame.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class PhysicsBenchmarks
{
    private readonly Valley valley = new();
    private readonly List<CapsuleMover> movers = [];
    private int frame;

    [GlobalSetup(Target = nameof(Movers20))]
    public void AddMovers()
    {
        for (int i = 0; i < 20; i++)
        {
            CapsuleMover mover = new SceneObject($"Mover {i}").Add<CapsuleMover>();
            mover.Center = new Vector3(0f, 1f, 0f);
            mover.Transform.Position = new Vector3(0f, Valley.HeightAt(0f, i * 2f) + 1f, i * 2f);
            movers.Add(mover);
        }
    }

    [GlobalCleanup]
    public void End() => valley.Dispose();

    [Benchmark]
    public float Rays1000Down()
    {
        float sum = 0f;
        for (int i = 0; i < 1000; i++)
        {
            valley.Game.Colliders.CastDown(new Vector3((i % 32 * 3f) - 48f, 100f, (i / 32 * 3f) - 48f), out RayHit hit);
            sum += hit.Distance;
        }
        return sum;
    }

    /// <summary>They go up and down the slope, each pressed to the ground.</summary>
    [Benchmark]
    public void Movers20()
    {
        frame++;
        var by = new Vector3(frame / 120 % 2 == 0 ? 0.06f : -0.06f, -0.06f, 0f);
        foreach (CapsuleMover mover in movers)
        {
            mover.Move(by);
        }
    }

    /// <summary>What the valley's 100 x 100 m cost when somebody first asks for a way.</summary>
    [Benchmark]
    public int LookOver()
    {
        NavGround.Refresh();
        return NavGround.AreaOf("Walkable");
    }
}
