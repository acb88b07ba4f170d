/*
 * Builds the small world that pet tests run in: it writes a configuration to a temporary folder,
 * starts a GameProcess on that folder, and adds a camera and a wide ground. Tests create the stage
 * first, add objects through the static helpers, and then move time forward with Process.Advance
 * or WaitUntil. Leader stands in for the rider and keeps what pets tell it, so that tests can read
 * it back.
 */
using System.IO;
using System.Runtime.CompilerServices;
using Veltrix.Pet;

namespace Framework.Tests.Pets;

/// <summary>An even meadow with a camera, and creatures whose clips last a second each.</summary>
internal sealed class PetStage : IDisposable
{
    /// <summary>
    /// Must agree with "Water:4" in the configuration text below, just as the next constant must
    /// agree with "IgnoreGroundRay:9".
    /// </summary>
    public const int WATER = 4;

    /// <summary>The layer of objects that are not ground.</summary>
    public const int IGNORE_GROUND_RAY = 9;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-pets-");

    public PetStage()
    {
        // The process is started on this folder, so the file has to be written first.
        File.WriteAllText(Path.Combine(folder.FullName, "GameConfig.asset.xml"), """
            <GameConfig>
              <_KeyData><Item _Key="LoginScene" _Web="Login"/></_KeyData>
              <_KeyValues>
                <Item _Key="Layers" _Values="Water:4, Wall:5, Avatar:6, Ignore Raycast:8, IgnoreGroundRay:9"/>
                <Item _Key="GroundCheckIgnoreLayers" _Values="Avatar, IgnoreGroundRay, Ignore Raycast"/>
              </_KeyValues>
            </GameConfig>
            """);
        // Hand is set by its property initializer, which runs before this body. The second
        // assembly holds the tests' own components, such as Leader.
        Process = GameProcess.Begin(
            new RuntimeOptions { BuiltInContentFolder = folder.FullName, Input = Hand, Seed = 3 }, typeof(PetBase).Assembly, typeof(PetStage).Assembly);
        Camera = new SceneObject("Camera").Add<Camera>();
        (Camera.IsOrthographic, Camera.Transform.Position) = (false, new Vector3(0f, 1f, -10f));
        // Centre -0.5 and height 1 put the top of the meadow at y = 0, the ground height that
        // tests compare with.
        AddGround("Meadow", new Vector3(0f, -0.5f, 0f), new Vector3(200f, 1f, 200f));
    }

    public GameProcess Process { get; }

    public SimulatedInput Hand { get; } = new();

    public Camera Camera { get; }

    public static BoxCollider AddGround(string name, Vector3 center, Vector3 size, int layer = 0)
    {
        BoxCollider ground = new SceneObject(name) { Layer = layer }.Add<BoxCollider>();
        (ground.Transform.Position, ground.Size) = (center, size);
        return ground;
    }

    /// <summary>
    /// The clips are added before the creature component, so they are in place when T is added.
    /// </summary>
    public static T AddCreature<T>(string name, params ReadOnlySpan<string> clips) where T : Character
    {
        var owner = new SceneObject(name);
        ClipPlayer player = owner.Add<ClipPlayer>();
        foreach (string clip in clips)
        {
            player.Add(new MotionClip { Length = 1f }, clip);
        }
        return owner.Add<T>();
    }

    /// <summary>Plays frames until a condition is true. Fails after the given number of seconds.</summary>
    public void WaitUntil(Func<bool> condition, float seconds = 20f, [CallerArgumentExpression(nameof(condition))] string conditionCode = "")
    {
        // The condition is tested before the first step, so one that already holds plays no
        // frames. The compiler fills conditionCode with the source text of the condition for the
        // failure message.
        for (float elapsed = 0f; !condition(); elapsed += 0.05f)
        {
            Assert.True(elapsed < seconds, $"Not true after {seconds} seconds: {conditionCode}");
            Process.Advance(0.05f);
        }
    }

    public void Dispose()
    {
        // The process works on the folder's content, so it ends before the folder is deleted.
        Process.Dispose();
        folder.Delete(recursive: true);
    }
}

/// <summary>The figure that pets follow.</summary>
internal sealed class Leader : Component, IPetLeader
{
    public float pTopSpeed { get; set; } = 6f;

    public bool pCanBeJoined { get; set; } = true;

    public PsPet? Pet { get; private set; }

    public string Collisions { get; private set; } = "";

    public void SetPet(PsPet? pet) => Pet = pet;

    public bool CheckCollision(Collider my, Collider other)
    {
        // Appends instead of replacing, so repeated contacts stay visible: one gives "FlyCollider
        // Tree ", two give that text twice.
        Collisions += $"{my.Name} {other.Name} ";
        return true;
    }
}
