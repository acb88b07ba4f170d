using Veltrix.Avatars;

namespace Benchmarks.Space;

/// <summary>Measures the player's figure while it runs in circles: its controller, camera and animation.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class FigureBenchmarks
{
    private const float FrameSeconds = 1f / 60f;

    private GameProcess process = null!;

    [GlobalSetup]
    public void Build()
    {
        process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, Input = new Runner(), Seed = 1 }, AllContent.GameTypes);
        PathSearchBenchmarks.Place("Yard", new Vector3(0f, -0.5f, 0f), new Vector3(200f, 1f, 200f));
        AvAvatar.pObject = EngineObject.Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>(AvAvatar.GetAvatarPrefabName())!);
        AvAvatar.SetOnlyAvatarActive(true);
        AvAvatar.pState = AvatarState.IDLE;
        SceneObject view = new("View");
        view.Add<Camera>().IsOrthographic = false;
        view.Add<AvatarCamera>();
        process.Advance(FrameSeconds, 120);
        if (AvAvatar.pState != AvatarState.MOVING)
        {
            throw new InvalidOperationException("It does not run.");
        }
    }

    [GlobalCleanup]
    public void End() => process.Dispose();

    [Benchmark]
    public void Frame() => process.Advance(FrameSeconds);

    /// <summary>Holds the keys for forward and right.</summary>
    private sealed class Runner : IInputDevices
    {
        public void Read(InputSample sample)
        {
            sample.HeldKeys.Add(KeyCode.W);
            sample.HeldKeys.Add(KeyCode.D);
        }
    }
}
