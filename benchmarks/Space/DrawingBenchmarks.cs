namespace Benchmarks.Space;

/// <summary>Measures whole frames of a 3D world: the processor's work before the graphics card draws the meshes.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class DrawingBenchmarks
{
    private readonly Runtime game = new(new RuntimeOptions { Seed = 1 });

    [GlobalCleanup]
    public void End() => game.Dispose();

    /// <summary>Places 400,000 triangles that don't move.</summary>
    [GlobalSetup(Target = nameof(StillWorld))]
    public void PlaceMeshes()
    {
        AddCamera();
        SolidMesh rock = SolidMesh.MakeSphere(20);
        for (int i = 0; i < 500; i++)
        {
            MeshRenderer renderer = new SceneObject("Rock").Add<MeshRenderer>();
            renderer.Mesh = rock;
            renderer.Materials = [new Material()];
            renderer.Transform.Position = PositionOf(i, 25);
        }
        Check(500);
    }

    /// <summary>Places 20 figures of 40 bones, each fading from one clip to another.</summary>
    [GlobalSetup(Target = nameof(Figures))]
    public void PlaceFigures()
    {
        AddCamera();
        var files = new AssetSet(new MemorySource(("Figure.glb", ModelWriter.Column(bones: 40, ringsPerBone: 2, columns: 20))), game.Assets);
        for (int i = 0; i < 20; i++)
        {
            SceneObject figure = EngineObject.Instantiate(files.Load<SceneObject>("Figure")!);
            figure.Transform.Position = PositionOf(i, 5);
            ClipPlayer player = figure.Get<ClipPlayer>()!;
            player.Add(player.Clips[0], "Other");
            player.States[0].Wrap = player.States[1].Wrap = ClipWrap.PingPong;
            player.States[1].Speed = 0.7f;
            player.Play();
            player.CrossFade("Other", 1e6f);
        }
        Check(20);
    }

    [Benchmark]
    public void StillWorld() => game.Step(1f / 60f);

    [Benchmark]
    public void Figures() => game.Step(1f / 60f);

    private void Check(int meshes)
    {
        game.Step(0.1f);
        if (((NoDisplay)game.Options.Display).Frame[0].Calls.Count != meshes)
        {
            throw new InvalidOperationException("The camera misses some of them.");
        }
    }

    private static Vector3 PositionOf(int number, int columns) => new((number % columns) - (columns / 2), 0f, 5f + (number / columns));

    private static void AddCamera()
    {
        Camera camera = new SceneObject("View").Add<Camera>();
        camera.IsOrthographic = false;
        camera.Transform.Position = new Vector3(0f, 5f, -40f);
    }
}
