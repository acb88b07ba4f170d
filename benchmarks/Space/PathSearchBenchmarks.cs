namespace Benchmarks.Space;

/// <summary>Measures path searches over a yard of 60 x 60 m with blocks almost everywhere.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class PathSearchBenchmarks
{
    private readonly Runtime game = new(new RuntimeOptions { Seed = 1 });
    private NavAgent agent = null!;
    private bool isGoingBack;

    [GlobalSetup]
    public void Build()
    {
        Place("Yard", new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f));
        var random = new Random(1);
        for (int i = 0; i < 150; i++)
        {
            Place(
                "Block",
                new Vector3((60f * random.NextSingle()) - 30f, 1f, (56f * random.NextSingle()) - 28f),
                new Vector3(1f + (4f * random.NextSingle()), 2f, 1f));
        }
        agent = new SceneObject("Agent").Add<NavAgent>();
        agent.Transform.Position = new Vector3(-29f, 0f, -29.5f);
        FindPath();
        if (agent.Status != PathStatus.Complete)
        {
            throw new InvalidOperationException("No way leads across the yard.");
        }
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    /// <summary>Searches a path from one corner to the opposite one, alternating between two destinations.</summary>
    [Benchmark]
    public void FindPath()
    {
        isGoingBack = !isGoingBack;
        agent.Destination = new Vector3(isGoingBack ? 29f : 28f, 0f, 29.5f);
    }

    internal static void Place(string name, Vector3 position, Vector3 size)
    {
        BoxCollider box = new SceneObject(name).Add<BoxCollider>();
        box.Transform.Position = position;
        box.Size = size;
    }
}
