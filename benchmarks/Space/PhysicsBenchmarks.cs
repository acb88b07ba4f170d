namespace Benchmarks.Space;

/// <summary>Measures the physics that the figures of a scene need in a frame.</summary>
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

    /// <summary>Moves 20 figures up and down the slope, each pressed to the ground.</summary>
    [Benchmark]
    public void Movers20()
    {
        frame++;
        var step = new Vector3(frame / 120 % 2 == 0 ? 0.06f : -0.06f, -0.06f, 0f);
        foreach (CapsuleMover mover in movers)
        {
            mover.Move(step);
        }
    }

    /// <summary>Builds the navigation data of the valley's 100 x 100 m, as the first path search in a scene does.</summary>
    [Benchmark]
    public int BuildNavigation()
    {
        NavGround.Refresh();
        return NavGround.GetAreaIndex("Walkable");
    }
}
