/*
 * Tests how a PetBase follows its figure, walks, flies, swims and is petted. The constructor links
 * the pup to a figure, for which the pet maintains mAvatarTarget, a spot beside it; tests pass
 * that target or a fixed place to DoMoveTo and advance the stage until the pet has arrived.
 * DoMoveTo returns done if the pet is there at once and repeat if it has to travel. Ground and
 * water are colliders that the tests add to the scene.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets;

public sealed class FollowingTests : IDisposable
{
    private readonly PetStage stage = new();
    private readonly Pup pup = PetStage.AddCreature<Pup>("Pup", "Idle", "Walk", "Run", "Swim");
    private readonly Leader figure = new SceneObject("Figure").Add<Leader>();

    public FollowingTests()
    {
        pup._IdleAnimName = "Idle";
        pup.Initialize(stage.Camera, 1);
        pup.SetAvatar(figure.Transform, false, false);
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Only the first case teleports: the pet is 30 away, the figure can be joined and the pet does
    /// not fly. Each other case changes one of these conditions and must leave the pet on its way.
    /// </summary>
    [Theory]
    [InlineData(30f, true, false, true)]
    [InlineData(30f, false, false, false)]
    [InlineData(30f, true, true, false)]
    [InlineData(15f, true, false, false)]
    public void A_pet_far_behind_teleports_unless_one_of_them_flies(float distance, bool isOnGround, bool isFlying, bool isTeleported)
    {
        figure.pCanBeJoined = isOnGround;
        figure.Transform.Position = new Vector3(0f, 0f, distance);
        pup.UpdateAvatarTargetPosition();
        Character_Action_Result result = pup.DoMoveTo(pup.mAvatarTarget!, true, isFlying);
        Assert.Equal(isTeleported ? Character_Action_Result.done : Character_Action_Result.repeat, result);
        Assert.Equal(isTeleported ? Character_State.idle : Character_State.move, pup.mState);
        stage.Process.Advance(0.1f, 5);
        float remainingDistance = Vector3.Distance(pup.transform.Position, pup.mAvatarTarget!.Position);
        // The target lies beside the figure and not on it, so the upper limit is a little more
        // than the given distance. A pet that travels must still be at least 1 away after half a
        // second.
        Assert.InRange(remainingDistance, isTeleported ? 0f : 1f, isTeleported ? 0.01f : distance + 0.5f);
        if (!isFlying && !isTeleported)
        {
            Assert.True(pup.Speed > 1f, "The pet doesn't move.");
        }
    }

    [Fact]
    public void The_pet_accelerates_and_runs_above_its_run_speed()
    {
        pup._RunSpeed = 5f;
        pup.DoMoveTo(CreateTarget(new Vector3(0f, 0f, 11f)), false, fly: false);
        Assert.Equal("Walk", pup.GetCurrentAnimation());
        stage.Process.Advance(0.1f, 2);
        Assert.InRange(pup.Speed, 0.1f, 5f);
        stage.Process.Advance(0.1f, 10);
        // The clip follows the actual speed: 6 is above the run speed of 5, so the pet runs, and
        // it walks again when it slows down before the target.
        Assert.Equal((6f, "Run"), (pup.Speed, pup.GetCurrentAnimation()));
        stage.WaitUntil(() => pup.Speed is > 0f and < 2.5f);
        Assert.Equal("Walk", pup.GetCurrentAnimation());
        stage.WaitUntil(() => pup.mState == Character_State.idle);
    }

    [Fact]
    public void The_pet_walks_on_the_ground_and_stops_beside_the_figure()
    {
        // The step is 1 high around height 0, so its top is at 0.5, where the figure stands. It
        // begins at z = 5, so the pet is still on the lower ground after the first half second.
        PetStage.AddGround("Step", new Vector3(0f, 0f, 15f), new Vector3(20f, 1f, 20f));
        figure.Transform.Position = new Vector3(0f, 0.5f, 9f);
        stage.Process.Advance(0.25f, 2);
        Assert.Equal(1.5f, Vector3.Distance(figure.Transform.Position, pup.mAvatarTarget!.Position), 0.01f);
        pup.DoMoveTo(pup.mAvatarTarget, true, fly: false);
        stage.Process.Advance(0.05f, 10);
        Assert.Equal(0f, pup.transform.Position.Y, 0.001f);
        stage.WaitUntil(() => pup.mState == Character_State.idle);
        Assert.Equal(0f, Vector3.Distance(pup.mAvatarTarget.Position, pup.transform.Position), 0.001f);
        // Climbing the step must not leave the pet tilted; its forward direction stays level.
        Assert.Equal(0f, pup.transform.Forward.Y, 0.001f);

        // A hidden pet is disabled; when it is shown again it finds its figure.
        pup.HideCurrentPet(true);
        Assert.Null(pup.mAvatarTarget);
        // The figure moves while the pet is hidden. Showing the pet must put it beside the new
        // place at once, as no time passes before the check.
        figure.Transform.Position = new Vector3(-30f, 0f, 0f);
        pup.HideCurrentPet(false);
        Assert.True(pup.Owner.IsActive);
        Assert.Equal(1.5f, Vector3.Distance(figure.Transform.Position, pup.transform.Position), 0.01f);
    }

    /// <summary>
    /// In the first 0.1 seconds the pet sinks by 0.27, 0.15 and 0.1, so it sinks faster the higher
    /// it starts. From 2.1 it stops at exactly 2, the height of the flight, instead of passing
    /// below it.
    /// </summary>
    [Theory]
    [InlineData(10f, 9.73f)]
    [InlineData(5f, 4.85f)]
    [InlineData(2.1f, 2f)]
    public void A_flight_comes_to_its_height_gradually(float startHeight, float nextHeight)
    {
        pup.transform.Position = new Vector3(0f, startHeight, 0f);
        pup.DoMoveTo(CreateTarget(new Vector3(0f, 0f, 12f)), false, fly: true);
        stage.Process.Advance(0.1f);
        Assert.Equal(nextHeight, pup.transform.Position.Y, 0.001f);
        stage.WaitUntil(() => pup.mState == Character_State.idle);
        Assert.Equal(0f, pup.transform.Position.Y, 0.001f);
    }

    [Fact]
    public void The_pet_goes_to_the_figure_itself_if_the_ground_beside_it_is_too_high()
    {
        // The roof spans 4.5 to each side of the origin, so it also covers the spots 1.5 beside
        // the figure. Its top at 3.1 is too high, and the figure's own position remains as the
        // target.
        PetStage.AddGround("Roof", new Vector3(0f, 3f, 0f), new Vector3(9f, 0.2f, 9f));
        pup._AvatarDistanceCheckInterval = 0f;
        pup.UpdateAvatarTargetPosition();
        Assert.Equal(figure.Transform.Position, pup.mAvatarTarget!.Position);
    }

    [Fact]
    public void The_pet_swims_until_it_stands_on_other_ground()
    {
        // The centre is moved down by 0.25, so the water reaches from 0 to 0.5 and its surface is
        // at the object's own height. The pet starts 0.002 above it; CheckSwim alone does not make
        // it swim, FallToGround does.
        BoxCollider pond = PetStage.AddGround("Pond", new Vector3(10f, 0.5f, 0f), new Vector3(8f, 0.5f, 8f), PetStage.WATER);
        (pond.IsTrigger, pond.Center) = (true, new Vector3(0f, -0.25f, 0f));
        BoxCollider gate = PetStage.AddGround("Gate", new Vector3(10f, 0.5f, 0f), Vector3.One, PetStage.IGNORE_GROUND_RAY);
        gate.IsTrigger = true;
        pup.transform.Position = new Vector3(10f, 0.502f, 0f);
        pup.CheckSwim(pond);
        Assert.Null(pup.pWaterObject);
        pup.FallToGround();
        Assert.Equal((pond.Owner, "Swim"), (pup.pWaterObject, pup.GetCurrentAnimation()));
        // The gate is a trigger at the same place but on another layer, and entering it must not
        // end the swimming.
        pup.OnTriggerEntered(gate);
        Assert.Equal(pond.Owner, pup.pWaterObject);

        // The pond is destroyed with its scene.
        EngineObject.Destroy(pond.Owner);
        pup.transform.Position = Vector3.Zero;
        pup.FallToGround();
        Assert.Equal((null, "Idle"), (pup.pWaterObject, pup.GetCurrentAnimation()));
    }

    [Fact]
    public void The_pet_is_petted_while_the_pointer_is_held_on_it()
    {
        var head = new SceneObject("Head_J", pup.transform);
        head.Transform.Position = new Vector3(0f, 1f, 0f);
        pup.SetPettingBone("Head_J", "PetHead", Vector3.Zero, 0.4f);
        pup.SetCanBePetted(true);
        Vector3 target = stage.Camera.WorldToScreen(head.Transform.Position);
        stage.Hand.MousePosition = new Vector2(target.X, target.Y);
        stage.Process.Advance(0.1f, 2);
        Assert.False(pup.pIsPetting);
        stage.Hand.MouseButtons = 1;
        stage.Process.Advance(0.1f, 3);
        Assert.Equal((true, Character_State.petting), (pup.pIsPetting, pup.mState));
        // The petting ends by itself after a while, which records the part. The button is still
        // held, so petting must have begun again 0.2 seconds later.
        stage.WaitUntil(() => pup.PettedPart == "PetHead", 4.2f);
        stage.Process.Advance(0.1f, 2);
        Assert.True(pup.pIsPetting, "Petting doesn't start again.");
        stage.Hand.MouseButtons = 0;
        stage.Process.Advance(0.1f, 2);
        Assert.Equal((false, Character_State.idle), (pup.pIsPetting, pup.mState));

        // A pet that is called away is no longer petted.
        stage.Hand.MouseButtons = 1;
        stage.Process.Advance(0.1f, 3);
        // The button stays down here, so it is the new movement that ends the petting.
        pup.DoMoveTo(CreateTarget(new Vector3(0f, 0f, 5f)), false, fly: false);
        Assert.Equal((false, Character_State.move), (pup.pIsPetting, pup.mState));
    }

    private static Transform CreateTarget(Vector3 position)
    {
        Transform target = new SceneObject("Place").Transform;
        target.Position = position;
        return target;
    }
}

internal sealed class Pup : PetBase
{
    /// <summary>The body part that was petted until the pet had enough.</summary>
    public string PettedPart { get; private set; } = "";

    public override void ProcessPettingEnded(string part)
    {
        // The part is kept until another one is recorded, so a second wait for the same part on
        // this pup would end at once.
        PettedPart = part;
        base.ProcessPettingEnded(part);
    }
}
