/*
 * Places creatures among walls, islands, links and roofs and checks how the path behaviors bring
 * them to a target: on foot, over a link, by flying, by teleporting or by stepping back. Each test
 * sets a target and advances the stage until the mind ends or a time has passed, then compares the
 * mind's state and the creature's position with values that follow from the geometry of the boxes.
 */
using Veltrix.Pet;
using NavigationState = Veltrix.Pet.AIBehavior_NavigateTo.NavigateToBehaviorState;

namespace Framework.Tests.Pets.Minds;

public sealed class PetPathTests : IDisposable
{
    private readonly MindStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_creature_goes_around_a_wall()
    {
        // The wall stands halfway to the target and reaches from Z = -5 to 5, so the way around it
        // has to swing out by at least 5.
        MindStage.AddBox("Wall", new Vector3(5f, 1f, 0f), new Vector3(0.4f, 2f, 10f));
        (AIActor actor, AIBehavior_PathTo mind) = MindStage.AddCreature<AIBehavior_PathTo>(default, "Walk", "Run", "IdleStand");
        mind._Target = new AITarget(new Vector3(10f, 0f, 0f));
        mind.OnStart(actor);
        float maxOffset = 0f;
        int frames = 0;
        for (; mind.State == AIBehaviorState.ACTIVE && frames < 1000; frames++)
        {
            stage.Wait();
            maxOffset = Math.Max(maxOffset, Math.Abs(actor.transform.Position.Z));
        }
        Assert.Equal(AIBehaviorState.COMPLETED, mind.State);
        Assert.Equal(10f, actor.transform.Position.X, 0.1f);
        Assert.InRange(maxOffset, 5f, 7f);
        // The creature runs at first, then walks.
        Assert.InRange(frames * MindStage.FRAME, 14.1f / 5f, 14.1f / 3f);
        mind.OnTerminate(actor);
        Assert.False(actor.Get<NavAgent>()!.Enabled);
    }

    /// <summary>The target is in the air, on an island, or too far away.</summary>
    [Theory]
    [InlineData(70f, 20f)]
    [InlineData(95f, 0f)]
    [InlineData(35f, 0f)]
    public void A_failed_walk_continues_when_the_target_is_reachable_again(float x, float y)
    {
        // The island reaches from X = 85 to 105 with its top at height 0, and no link leads to it.
        // The creature starts at 70, so the three targets are 20 above it, across the gap, and 35
        // away.
        MindStage.AddBox("Island", new Vector3(95f, -0.5f, 0f), new Vector3(20f, 1f, 20f));
        (AIActor actor, AIBehavior_PathTo mind) = MindStage.AddCreature<AIBehavior_PathTo>(new Vector3(70f, 0f, 0f));
        mind._Target = new AITarget(new Vector3(x, y, 0f));
        mind.OnStart(actor);
        stage.Wait(0.5f);
        Assert.Equal(AIBehaviorState.FAILED, mind.State);
        // The target is changed in place and OnStart isn't called again, so the failed mind has to
        // retry by itself.
        mind._Target._Offset = actor.transform.Position + new Vector3(3f, 0f, 0f);
        stage.Wait(1.5f);
        Assert.Equal((AIBehaviorState.COMPLETED, 0f), (mind.State, MathF.Round(mind._Target._Offset.X - actor.transform.Position.X)));
    }

    [Fact]
    public void The_creature_leaps_over_a_gap()
    {
        MindStage.AddBox("Bank", new Vector3(95f, -0.5f, 0f), new Vector3(20f, 1f, 20f));
        // The link leads from X = 79 to 87, and the far bank begins at 85, so its end lies on
        // solid ground.
        NavLink link = MindStage.AddObject<NavLink>("Stones", new Vector3(79f, 0f, 0f));
        link.End = new Vector3(8f, 0f, 0f);
        (AIActor actor, AIBehavior_PathTo mind) = MindStage.AddCreature<AIBehavior_PathTo>(new Vector3(75f, 0f, 0f));
        mind._Target = new AITarget(new Vector3(95f, 0f, 0f));
        mind.OnStart(actor);
        stage.Wait(8f);
        Assert.Equal((AIBehaviorState.COMPLETED, 95f), (mind.State, MathF.Round(actor.transform.Position.X)));
    }

    /// <summary>If there is no path on foot the creature flies, and where it can't fly it teleports.</summary>
    [Theory]
    [InlineData(0.02f, false, NavigationState.MOVING_BACKWARDS, 1f)]
    [InlineData(8f, false, NavigationState.FOLLOWING_PATH, 8f)]
    [InlineData(40f, false, NavigationState.FLYING_TO, 40f)]
    [InlineData(40f, true, NavigationState.TELEPORTING, 40f)]
    public void The_distance_decides_how_the_creature_moves(float distance, bool isCovered, NavigationState movement, float expectedDistance)
    {
        if (isCovered)
        {
            // The roof hangs over the target itself, so the creature can't come down on it from
            // the air.
            MindStage.AddBox("Roof", new Vector3(distance, 6f, 0f), new Vector3(4f, 0.2f, 4f));
        }
        (AIActor actor, AIBehavior_NavigateTo mind) = MindStage.AddCreature<AIBehavior_NavigateTo>();
        mind._Target = new AITarget(new Vector3(distance, 0f, 0f));
        stage.Wait();
        mind.OnStart(actor);
        // The state is read after two frames, while the movement is still going on. Flying is the
        // one movement here that forces its execution.
        stage.Wait(2f * MindStage.FRAME);
        Assert.Equal((movement, movement == NavigationState.FLYING_TO), (mind.mNavigationState, mind.IsForcingExecution()));
        for (int i = 0; i < 60 && mind.State == AIBehaviorState.ACTIVE; i++)
        {
            stage.Wait(0.5f);
        }
        Assert.Equal(AIBehaviorState.COMPLETED, mind.State);
        // A creature that steps back is measured from the target and has to end 1 away from it.
        // The others are measured from their start at 0 and have to cover the whole distance.
        Assert.Equal(expectedDistance, Math.Abs(actor.transform.Position.X - (movement == NavigationState.MOVING_BACKWARDS ? distance : 0f)), 0.1f);
        // Some movements may never need an agent, so a missing one is as good as a disabled one.
        Assert.False(actor.TryGet(out NavAgent? agent) && agent.Enabled);
    }

    [Fact]
    public void A_pet_flies_beside_its_figure_until_both_land()
    {
        (AIActor_Pet actor, AIBehavior_PetPathTo mind, Leader leader) = MindStage.AddPet<AIBehavior_PetPathTo>(default, "FlyForward", "FlyIdle", "Walk", "Run");
        mind._Target.TargetType = TargetTypes.AVATAR;
        leader.pIsPlayerGliding = true;
        leader.Transform.Position = new Vector3(10f, 20f, 10f);
        stage.Wait(0.5f);
        Assert.True(actor.IsPlaying("FlyForward"));
        Assert.InRange(actor.transform.Position.Y, 15f, 20f);
        stage.Wait(3f);
        // In the air the pet keeps one unit beside the figure, hence 11 where the figure is at 10.
        Assert.Equal(new Vector3(11f, 20f, 10f), actor.transform.Position, static (a, b) => Vector3.Distance(a, b) < 0.01f);

        leader.pIsPlayerGliding = false;
        leader.Transform.Position = new Vector3(20f, 0f, 10f);
        stage.Wait();
        // One frame after the figure stops gliding the mind is inactive, yet the pet still has to
        // reach the figure on the ground within the next 5 seconds.
        Assert.Equal(AIBehaviorState.INACTIVE, mind.State);
        stage.Wait(5f);
        Assert.Equal(new Vector3(20f, 0f, 10f), actor.transform.Position, static (a, b) => Vector3.Distance(a, b) < 0.1f);
    }
}
