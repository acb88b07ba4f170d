/*
 * Sets up a scene in which pets choose between following a leader and idling, then times single
 * frames of it. Build places the ground, a ring of blocks, the leader and the pets, in that order,
 * and every measured Frame moves the leader a little and advances the process once. The pets start
 * at radius 4, the blocks stand at radius 9 and the leader walks at radius 14, so the ring lies
 * between followers and target.
 */
using Veltrix.Pet;

namespace Benchmarks.Space;

/// <summary>Measures 20 pets that follow a figure walking in circles, on paths around blocks.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class PetAiBenchmarks
{
    private const float FrameSeconds = 1f / 60f;

    /// <summary>
    /// The field initializer runs before Build, so the process has already begun when Build creates
    /// the scene objects.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, Seed = 1 }, AllContent.GameTypes);
    private Transform leader = null!;
    private float angle;

    [GlobalSetup]
    public void Build()
    {
        PathSearchBenchmarks.Place("Yard", new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f));
        for (int i = 0; i < 12; i++)
        {
            PathSearchBenchmarks.Place("Block", Circle(i * MathF.Tau / 12f, 9f) + Vector3.UnitY, new Vector3(2f, 2f, 2f));
        }
        // The leader must exist before the loop, because AddPet hands this field to each pet.
        leader = new SceneObject("Leader").Transform;
        for (int i = 0; i < 20; i++)
        {
            AddPet(Circle(i * MathF.Tau / 20f, 4f));
        }
        process.Advance(FrameSeconds, 120);
    }

    [GlobalCleanup]
    public void End() => process.Dispose();

    [Benchmark]
    public void Frame()
    {
        // Dividing the distance of a frame by the radius gives the angle: 4 / 60 / 14 is about
        // 0.0048 radians, so the leader covers 4 units a second and a full circle takes about 22
        // seconds.
        angle += 4f * FrameSeconds / 14f;
        leader.Position = Circle(angle, 14f);
        process.Advance(FrameSeconds);
    }

    private static Vector3 Circle(float angle, float radius) => new(radius * MathF.Sin(angle), 0f, radius * MathF.Cos(angle));

    private void AddPet(Vector3 position)
    {
        SceneObject pet = new("Pet") { Layer = 3 };
        pet.Transform.Position = position;
        ClipPlayer clips = pet.Add<ClipPlayer>();
        foreach (string name in new[] { "IdleStand", "Walk", "Run" })
        {
            clips.Add(new MotionClip { Name = name, Length = 1f }, name);
        }
        pet.Add<SanctuaryPet>().mAvatar = leader;
        AIActor_Pet actor = pet.Add<AIActor_Pet>();
        AIBehavior_Arbiter mind = new SceneObject("Mind", pet.Transform).Add<AIBehavior_Arbiter>();
        SceneObject follow = new("Follow", mind.Transform);
        AIEvaluator_PetShouldFollowTarget evaluator = follow.Add<AIEvaluator_PetShouldFollowTarget>();
        evaluator._FollowType = AIEvaluator_PetShouldFollowTarget.FollowType.Distance;
        evaluator._Target.TargetType = TargetTypes.AVATAR;
        follow.Add<AIBehavior_PetPathTo>()._Target.TargetType = TargetTypes.AVATAR;
        SceneObject idle = new("Idle", mind.Transform);
        idle.Add<AIEvaluator>()._Priority = 0.5f;
        idle.Add<AIBehavior_PetIdle>();
        actor._BehaviorsRoot = mind;
    }
}
