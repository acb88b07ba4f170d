using Benchmarks.Space;
using Veltrix.Accounts;
using Veltrix.Pet;

namespace Benchmarks.Services;

/// <summary>Measures how long it takes to load a sanctuary pet from the backend, and what 20 pets cost in a frame while they follow a figure.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class PetBenchmarks
{
    private const int FOX = 11, GRYPH = 12;

    private ServedGame game = null!;
    private Listener listener = null!;
    private Transform leader = null!;
    private float angle;

    [GlobalSetup]
    public void Begin()
    {
        game = new ServedGame();
        PathSearchBenchmarks.Place("Yard", new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f));
        SanctuaryManager sanctuary = new SceneObject("Sanctuary").Add<SanctuaryManager>();
        (sanctuary._PoolingEnabled, sanctuary._CreateInstance) = (true, false);
        game.StepUntil(static () => SanctuaryData.pInstance != null);
        listener = new SceneObject("Listener").Add<Listener>();
        leader = new SceneObject("Leader").Transform;
        for (int i = 0; i < 20; i++)
        {
            SanctuaryPet pet = Make(i % 2 == 0 ? FOX : GRYPH);
            pet.SetAvatar(leader, spawnTeleportEffect: false, teleportPet: true);
            pet.SetFollowAvatar(true);
            pet.pMeterPaused = true;
        }
        for (int i = 0; i < 1200; i++)
        {
            Follow();
        }
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void Follow()
    {
        angle += 4f / 60f / 14f;
        leader.Position = 14f * new Vector3(MathF.Sin(angle), 0f, MathF.Cos(angle));
        game.Frame();
    }

    /// <summary>Includes a frame of the other pets.</summary>
    [Benchmark]
    public void LoadPet() => EngineObject.DestroyNow(Make(FOX).gameObject);

    private SanctuaryPet Make(int petType)
    {
        var record = RaisedPetData.CreateCustomizedPetData(petType, RaisedPetStage.ADULT, null, Gender.Male, null, noColorMap: true);
        record.pNoSave = true;
        listener.Ready = null;
        SanctuaryManager.CreatePet(record, Vector3.Zero, Quaternion.Identity, listener.Owner, "");
        game.StepUntil(() => listener.Ready != null);
        return listener.Ready!;
    }

    private sealed class Listener : Component
    {
        public SanctuaryPet? Ready { get; set; }

        public void OnPetReady(SanctuaryPet pet) => Ready = pet;
    }
}
