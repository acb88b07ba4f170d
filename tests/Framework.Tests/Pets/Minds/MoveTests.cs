/*
 * Tests the nodes that move a creature: walking to a target, stepping back, choosing a gait,
 * turning, settling on the ground and flying. A test places the creature, sets the node's target
 * and speeds, lets frames pass and compares position, heading and state with values worked out
 * from speed and time. The floor's top is at height 0, and boxes add steps, water or a landing
 * place. Several tests check more than once during the same move, so their waits add up.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

public sealed class MoveTests : IDisposable
{
    private readonly MindStage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>The creature moves three units a second.</summary>
    [Theory]
    [InlineData(6f, 0f, 2.1f, AIBehaviorState.COMPLETED)]
    [InlineData(6f, 0.9f, 2.1f, AIBehaviorState.COMPLETED)]
    [InlineData(6f, 1.5f, 2.5f, AIBehaviorState.ACTIVE)]
    [InlineData(6f, 1.5f, 3.2f, AIBehaviorState.FAILED)]
    [InlineData(6f, 0f, 1f, AIBehaviorState.ACTIVE)]
    public void The_creature_goes_straight_to_its_target(float distance, float height, float seconds, AIBehaviorState outcome)
    {
        (AIActor actor, AIBehavior_MoveTo mind) = MindStage.AddCreature<AIBehavior_MoveTo>();
        // At three units a second the creature arrives after 2 seconds. A target 0.9 up still
        // counts as reached from the floor. One 1.5 up doesn't: the node is still trying at 2.5
        // seconds and has failed by 3.2.
        mind._Target = new AITarget(new Vector3(distance, height, 0f));
        mind.OnStart(actor);
        stage.Wait(seconds);
        Assert.Equal(outcome, mind.State);
        Assert.Equal(Math.Min(distance, 3f * seconds), actor.transform.Position.X, 0.1f);
        Assert.Equal(0f, actor.transform.Position.Y, 0.001f);
        // The target lies along +X, which is a heading of 90 degrees from +Z.
        Assert.Equal(90f, actor.transform.EulerAngles.Y, 0.5f);
    }

    [Fact]
    public void The_creature_climbs_at_once_and_descends_gradually()
    {
        // The step reaches from x = 2 to x = 4 and its top is at height 1.
        MindStage.AddBox("Step", new Vector3(3f, 0.5f, 0f), new Vector3(2f, 1f, 4f));
        (AIActor actor, AIBehavior_MoveTo mind) = MindStage.AddCreature<AIBehavior_MoveTo>();
        mind._Target = new AITarget(new Vector3(9f, 0f, 0f));
        mind.OnStart(actor);
        // The creature is at x = 2.25, just past the edge, and already at full height.
        stage.Wait(0.75f);
        Assert.Equal(1f, actor.transform.Position.Y);
        // Now it is at x = 4.5, half a unit beyond the step, and still on its way down. At x = 5.4
        // it has landed.
        stage.Wait(0.75f);
        Assert.InRange(actor.transform.Position.Y, 0.2f, 0.9f);
        stage.Wait(0.3f);
        Assert.Equal(0f, actor.transform.Position.Y, 0.001f);
    }

    [Fact]
    public void The_creature_steps_back_and_keeps_facing_its_target()
    {
        (AIActor actor, AIBehavior_MoveBackwardFrom mind) = MindStage.AddCreature<AIBehavior_MoveBackwardFrom>(new Vector3(0f, 0f, 0.2f), "Walk");
        // No target is set. The creature starts at z = 0.2 and backs away to z = 1 while facing
        // -Z, towards the origin.
        mind.OnStart(actor);
        stage.Wait(1f);
        Assert.Equal(AIBehaviorState.COMPLETED, mind.State);
        Assert.Equal(1f, actor.transform.Position.Z, 0.05f);
        Assert.Equal(-1f, actor.transform.Forward.Z, 0.01f);
        // Walking backwards is the same clip at speed -1. The clip belongs to the creature, so the
        // node must restore the speed when it ends.
        Assert.Equal(-1f, actor.animation!["Walk"]!.Speed);
        mind.OnTerminate(actor);
        Assert.Equal(1f, actor.animation["Walk"]!.Speed);
    }

    /// <summary>The clip that plays half a second after the start, and still plays half a second later.</summary>
    [Theory]
    [InlineData(7f, 10f, "", 8f, "Walk")]
    [InlineData(7f, 10f, "", 8.5f, "Run")]
    [InlineData(7f, 10f, "Walk", 8.5f, "Walk")]
    [InlineData(7f, 10f, "Walk", 9f, "Run")]
    [InlineData(7f, 10f, "Run", 8.5f, "Run")]
    [InlineData(7f, 10f, "Run", 8f, "Walk")]
    [InlineData(7f, 7f, "", 7f, "Walk")]
    [InlineData(7f, 7f, "Walk", 7.1f, "Run")]
    public void The_distance_decides_between_walking_and_running(float walkWhenCloser, float runWhenFarther, string currentClip, float distance, string gait)
    {
        (AIActor actor, AIBehavior_PetMoveTo_OnFloor mind) = MindStage.AddCreature<AIBehavior_PetMoveTo_OnFloor>(default, "Walk", "Run");
        (mind._WalkWhenCloserThan, mind._RunWhenFartherThan, mind._WalkSpeed, mind._RunSpeed) = (walkWhenCloser, runWhenFarther, 0f, 0.001f);
        // The gait already playing affects the choice. In the rows for 7 and 10, a distance of 8.5
        // keeps whichever clip is playing, 9 turns walking into running, and 8 turns running into
        // walking. This keeps the gait from switching back and forth.
        if (currentClip.Length > 0)
        {
            actor.animation!.Play(currentClip);
            actor.animation[currentClip]!.Wrap = ClipWrap.Loop;
        }
        // With speeds of 0 and 0.001 the creature hardly moves, so the distance stays what the row
        // says. The two speeds also reveal which gait was set.
        mind._Target = new AITarget(new Vector3(distance, 0f, 0f));
        for (int i = 0; i < 2; i++)
        {
            stage.Wait(0.5f);
            Assert.Equal([gait], actor.animation!.States.Where(static clip => clip.IsPlaying).Select(static clip => clip.Name));
        }
        Assert.Equal(gait == "Run" ? 0.001f : 0f, mind._Speed);
    }

    [Fact]
    public void A_turn_ignores_very_small_angles()
    {
        (AIActor actor, AIBehavior_RotateToward mind) = MindStage.AddCreature<AIBehavior_RotateToward>();
        mind._SpeedToRotateTowardTarget = 60f;
        // The entries build on each other, so their order matters. At 60 degrees a second, half a
        // second brings the creature to 30 and the next entry covers the remaining 60. The first
        // and last are off by less than a degree and complete without turning.
        foreach ((float angle, float seconds, float facing, AIBehaviorState outcome) in new[]
        {
            (0.8f, 0.1f, 0f, AIBehaviorState.COMPLETED),
            (90f, 0.5f, 30f, AIBehaviorState.ACTIVE),
            (90f, 1.1f, 90f, AIBehaviorState.COMPLETED),
            (90.9f, 0.5f, 90f, AIBehaviorState.COMPLETED),
        })
        {
            mind._Target = new AITarget(Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(0f, angle, 0f)) * 10f);
            stage.Wait(seconds);
            Assert.Equal(outcome, mind.State);
            // One frame turns the creature by 1 degree, so the tolerance during a turn is just
            // above that.
            Assert.Equal(facing, actor.transform.EulerAngles.Y, outcome == AIBehaviorState.ACTIVE ? 1.1f : 0.51f);
        }
    }

    [Fact]
    public void A_pet_is_placed_on_ground_in_water_or_at_the_height_of_its_figure()
    {
        // The water's surface is at height 1. The pet is expected at 0.65, so it floats 0.35 below
        // the surface.
        MindStage.AddBox("Pond", new Vector3(20f, 0.5f, 0f), new Vector3(4f, 1f, 4f), MindStage.WATER);
        (AIActor_Pet actor, AIBehavior_FallToGround mind, Leader leader) = MindStage.AddPet<AIBehavior_FallToGround>(new Vector3(0f, 3f, 0f));
        mind.OnStart(actor);
        stage.Wait();
        // With ground below, the drop from height 3 takes a single frame.
        Assert.Equal(0f, actor.transform.Position.Y);
        actor.transform.Position = new Vector3(20f, 1f, 0f);
        stage.Wait();
        Assert.Equal(0.65f, actor.transform.Position.Y, 0.001f);

        // Without ground the pet approaches the height of its figure, and never jumps up.
        leader.Transform.Position = new Vector3(500f, 100f, 0f);
        actor.transform.Position = new Vector3(500f, 101f, 0f);
        // At x = 500 there is no floor. Three quarters of the one unit down are covered in the
        // first half second and the rest in the second.
        stage.Wait(0.5f);
        Assert.Equal(100.25f, actor.transform.Position.Y, 0.05f);
        stage.Wait(0.5f);
        Assert.Equal(100f, actor.transform.Position.Y, 0.001f);
    }

    [Theory]
    [InlineData(100f, 0f, 52f)]
    [InlineData(20f, 0f, 13f)]
    [InlineData(0f, 30f, 30f)]
    public void A_flight_rises_with_the_distance_to_its_target(float distance, float height, float expectedHeight)
    {
        // Starting at x = -50 keeps even the flight of 100 units above the floor.
        var target = new Vector3(distance - 50f, height, 0f);
        (AIActor actor, AIBehavior_TeleportByFlying mind) = MindStage.AddCreature<AIBehavior_TeleportByFlying>(
            new Vector3(-50f, 0f, 0f), "GainingAltitudeFlap", "FlyForward", "IdleStand");
        // The box is 0.5 high and centred 0.25 below the target, so its top is exactly at the
        // target and gives ground to land on even at height 30.
        MindStage.AddBox("Landing", target - (Vector3.UnitY * 0.25f), new Vector3(1f, 0.5f, 1f));
        mind._Target = new AITarget(target);
        mind.EvaluatorIdle = MindStage.AddNode<AIEvaluator>("Idle");
        mind.OnStart(actor);
        float maxHeight = 0f;
        float previousX = -50f;
        float seconds = 0f;
        // The limit of 60 seconds stops the loop if the flight never ends; the checks after it
        // then fail.
        for (; mind.State == AIBehaviorState.ACTIVE && seconds < 60f; seconds += MindStage.FRAME)
        {
            stage.Wait();
            maxHeight = Math.Max(maxHeight, actor.transform.Position.Y);
            // Along X the creature may not fall back, nor leap more than 2 units in one frame, so
            // a plain teleport over the longer distances would be noticed.
            Assert.InRange(actor.transform.Position.X, previousX - 0.01f, previousX + 2f);
            previousX = actor.transform.Position.X;
        }
        Assert.Equal(expectedHeight, maxHeight, 0.2f);
        Assert.Equal(target, actor.transform.Position);
        Assert.InRange(seconds, 2f, 30f);
        Assert.Equal((AIBehaviorState.COMPLETED, 0f), (mind.State, mind.EvaluatorIdle._Priority));
        Assert.True(actor.IsPlaying("IdleStand"));
    }
}
