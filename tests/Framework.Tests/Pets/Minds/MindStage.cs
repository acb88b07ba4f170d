/*
 * Sets up a small game in which the tests of minds run, and offers helpers that build creatures,
 * pets, nodes and boxes in it. The constructor writes the configuration into a temporary folder,
 * starts the game from it and lays a floor. The static helpers create objects in that game, so a
 * stage must exist before they are called. After that, time passes only through Wait, and Dispose
 * ends the game and removes the folder. Leader and ScriptedNode stand in for the followed figure
 * and for behaviours with known results.
 */
using System.IO;
using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

/// <summary>A creature on a wide floor, with a mind that each test puts together.</summary>
internal sealed class MindStage : IDisposable
{
    public const float FRAME = 1f / 60f;
    /// <summary>
    /// Must match the number given for Water in CONFIG.
    /// </summary>
    public const int WATER = 4;

    private const string CONFIG = """
        <GameConfig>
          <_KeyValues>
            <Item _Key="Layers" _Values="Figures:3, Water:4"/>
            <Item _Key="GroundCheckIgnoreLayers" _Values="Figures"/>
          </_KeyValues>
        </GameConfig>
        """;

    /// <summary>
    /// A new folder for each stage keeps tests that run at the same time apart.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("minds").FullName;
    private readonly GameProcess process;

    public MindStage(params (string Name, string Text)[] content)
    {
        // The configuration is written last, so it replaces a file of the same name that a test
        // passes in.
        foreach ((string name, string text) in content.Append(("GameConfig.asset.xml", CONFIG)))
        {
            File.WriteAllText(Path.Combine(folder, name), text);
        }
        process = GameProcess.Begin(new RuntimeOptions { Seed = 7, BuiltInContentFolder = folder }, typeof(AIActor).Assembly);
        // The box is 1 high and centred at -0.5, so its top lies at height 0. It reaches from -80
        // to 80 both ways; a test that needs a place without ground goes beyond that.
        AddBox("Floor", new Vector3(0f, -0.5f, 0f), new Vector3(160f, 1f, 160f));
    }

    public Runtime Game => process.Game;

    /// <summary>
    /// Includes warnings, since only Info is left out. The log is read when the result is
    /// enumerated, so later entries count too.
    /// </summary>
    public IEnumerable<string> Errors => process.Log.Where(static entry => entry.Kind != LogKind.Info).Select(static entry => entry.Text);

    public void Dispose()
    {
        // The game ends first, so that it no longer uses the folder when that is deleted.
        process.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Advances whole frames: 0.5 seconds are 30 and 1.1 seconds are 66. Less than half a frame
    /// rounds to none.
    /// </summary>
    public void Wait(float seconds = FRAME) => process.Advance(FRAME, (int)MathF.Round(seconds / FRAME));

    public static SceneObject AddBox(string name, Vector3 position, Vector3 size, int layer = 0)
    {
        var box = new SceneObject(name) { Layer = layer };
        box.Transform.Position = position;
        box.Add<BoxCollider>().Size = size;
        return box;
    }

    /// <summary>Adds a creature whose mind is a single node; each clip lasts a second.</summary>
    public static (AIActor Actor, T Mind) AddCreature<T>(Vector3 position = default, params string[] clips) where T : AIBehavior
    {
        AIActor actor = AddObject<AIActor>("Creature", position);
        AddClips(actor.Owner, clips);
        // The mind is an object of its own, not a child of the creature; _BehaviorsRoot is what
        // ties the two together.
        T mind = AddNode<T>("Mind");
        actor._BehaviorsRoot = mind;
        return (actor, mind);
    }

    /// <summary>Adds a pet that follows a figure.</summary>
    public static (AIActor_Pet Actor, T Mind, Leader Leader) AddPet<T>(Vector3 position = default, params string[] clips) where T : AIBehavior
    {
        SanctuaryPet pet = AddObject<SanctuaryPet>("Pet", position);
        AddClips(pet.Owner, clips);
        // The leader begins at the origin whatever position the pet gets, so tests move it
        // themselves.
        Leader leader = AddObject<Leader>("Leader", default);
        pet.mAvatar = leader.Transform;
        AIActor_Pet actor = pet.Owner.Add<AIActor_Pet>();
        T mind = AddNode<T>("Mind");
        actor._BehaviorsRoot = mind;
        return (actor, mind, leader);
    }

    public static T AddObject<T>(string name, Vector3 position) where T : Component
    {
        // Layer 3 is Figures in CONFIG, which the ground check ignores, so that figures don't
        // count as ground.
        var created = new SceneObject(name) { Layer = 3 };
        created.Transform.Position = position;
        return created.Add<T>();
    }

    public static T AddNode<T>(string name, Component? parent = null) where T : Component =>
        new SceneObject(name, parent == null ? null : parent.Transform).Add<T>();

    private static void AddClips(SceneObject owner, string[] names)
    {
        // Without names the object gets no ClipPlayer at all.
        if (names.Length > 0)
        {
            ClipPlayer player = owner.Add<ClipPlayer>();
            Array.ForEach(names, name => player.Add(new MotionClip { Name = name, Length = 1f }, name));
        }
    }
}

/// <summary>The figure that a pet follows.</summary>
internal sealed class Leader : Component, IAvatarMotion
{
    public Vector3 pVelocity { get; set; }

    public bool pIsPlayerGliding { get; set; }

    public bool IsFlyingOrGliding() => pIsPlayerGliding;
}

/// <summary>A node with scripted results, one letter for each Think call: (a)ctive, (f)ailed or (c)ompleted. The last letter repeats.</summary>
internal sealed class ScriptedNode : AIBehavior
{
    /// <summary>
    /// Must not be empty, because the index would then be -1 and Think would throw.
    /// </summary>
    public string Script = "a";
    /// <summary>
    /// Each node has a list of its own until a test assigns a shared one.
    /// </summary>
    public List<string> Log = [];
    private int nextIndex;

    /// <summary>
    /// "aac" gives active, active, then completed from the third call on, as the index is held at
    /// the last letter. Letters other than f and c count as active.
    /// </summary>
    public override AIBehaviorState Think(AIActor Actor) => SetState(Script[Math.Min(nextIndex++, Script.Length - 1)] switch
    {
        'f' => AIBehaviorState.FAILED,
        'c' => AIBehaviorState.COMPLETED,
        _ => AIBehaviorState.ACTIVE,
    });

    public override void OnStart(AIActor Actor)
    {
        // A node that is started again plays its script from the first letter.
        nextIndex = 0;
        Log.Add("+" + Name);
        base.OnStart(Actor);
    }

    public override void OnTerminate(AIActor Actor)
    {
        Log.Add("-" + Name);
        base.OnTerminate(Actor);
    }
}
