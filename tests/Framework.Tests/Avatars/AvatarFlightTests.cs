/*
 * Simulates gliding and riding a flying pet on a FlightStage, which moves time forward in Wait and
 * holds down the given keys meanwhile. Most tests lift the figure with Drop, start a glide or
 * mount a pet, and then check speed, position and state within ranges. A ride needs a fixed order:
 * AddPet registers the current pet, SetMounted puts the figure on it, and the substate FLYING
 * starts the flight. During a glide the figure's main root hangs under a temporary GlideRoot, and
 * several tests check that it is put back.
 */
using Framework.Tests.Pets;
using Veltrix.Inputs;
using Veltrix.Pet;

namespace Framework.Tests.Avatars;

public sealed class AvatarFlightTests : IDisposable
{
    private readonly FlightStage stage = new();
    private readonly AvatarController figure;

    public AvatarFlightTests() => figure = stage.Figure;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_figure_glides_from_a_height_down_to_the_ground()
    {
        stage.Drop();
        figure.InitiateGliding();
        // The repeated call must not disturb the running glide. A second GlideRoot left behind
        // would be found by the check after landing.
        figure.InitiateGliding();
        float start = stage.FigurePosition.Y;
        stage.Wait(0.1f);
        Assert.True(stage.FigurePosition.Y > start - 0.3f, "The figure still falls.");
        stage.Wait(3f, KeyCode.S);
        Assert.Equal((AvatarSubState.GLIDING, AvatarState.MOVING, "GlideRoot"), (figure.pSubState, figure.pState, figure._MainRoot!.Parent!.Name));
        Assert.InRange(figure.pFlightSpeed, 5f, 16f);
        Assert.True(stage.FigurePosition.Z > 5f);
        // Up.Y is the cosine of the angle to the vertical, so a value below 0.5 means a tilt of
        // more than 60 degrees.
        Assert.True(figure._MainRoot.Up.Y < 0.5f, "The figure stands upright in the air.");
        Assert.False(VlxInput.pInstance.GetInputTypeState("WingFlap", InputType.BUTTONS));

        stage.WaitUntil(() => figure.pSubState != AvatarSubState.GLIDING);
        stage.Wait(0.1f);
        Assert.Equal((AvatarState.IDLE, false, true), (figure.pState, figure.pIsPlayerGliding, figure.OnGround()));
        // The root has to return to the figure with a zero offset and no rotation. Otherwise the
        // figure would walk on in its flying pose or beside its own position.
        Assert.Equal(
            (figure.Transform, Vector3.Zero, Quaternion.Identity), (figure._MainRoot.Parent, figure._MainRoot.LocalPosition, figure._MainRoot.LocalRotation));
        Assert.Null(figure.Transform.Find("GlideRoot"));
        Assert.True(VlxInput.pInstance.GetInputTypeState("WingFlap", InputType.BUTTONS));
    }

    [Theory]
    [InlineData(KeyCode.D, 1)]
    [InlineData(KeyCode.A, -1)]
    public void The_figure_leans_into_its_turns(KeyCode key, int side)
    {
        stage.Drop();
        figure.InitiateGliding();
        stage.Wait(2f, key);
        // The roll is stored as a fraction of a full turn: 40 * 0.7 = 28 degrees, and 28 / 360 is
        // about 0.078. Its sign is opposite to the side, so D gives -0.078 and A gives 0.078.
        Assert.Equal(-side * 40f * 0.7f / 360f, figure.pFlyingRoll, 3);
        Assert.Equal(side, MathF.Sign(figure.Transform.Forward.X));
        stage.Wait(2f);
        Assert.Equal(0f, figure.pFlyingRoll, 3);
    }

    [Fact]
    public void A_glide_over_water_ends_with_swimming()
    {
        // The pond's box is 10 high and its centre is lowered by 5, which puts the surface at 10.
        // A swimming figure is expected at most 1.5 below it.
        BoxCollider pond = PetStage.AddGround("Pond", new Vector3(0f, 10f, 0f), new Vector3(400f, 10f, 400f), PetStage.WATER);
        (pond.Center, pond.IsTrigger, pond.Owner.Tag) = (new Vector3(0f, -5f, 0f), true, "Water");
        stage.Drop(20f);
        figure.InitiateGliding();
        stage.WaitUntil(() => figure.pSubState != AvatarSubState.GLIDING);
        Assert.Equal((AvatarSubState.SWIMMING, figure.Transform), (figure.pSubState, figure._MainRoot!.Parent));
        Assert.InRange(stage.FigurePosition.Y, 8.5f, 10f);

        // A figure that is moved out of the water must not go on swimming in the air.
        AvAvatar.SetPosition(new Vector3(0f, 20f, 0f));
        stage.Wait(0.5f);
        Assert.Equal((AvatarState.FALLING, AvatarSubState.NORMAL), (figure.pState, figure.pSubState));
        stage.Wait(2f);
        Assert.Equal(AvatarSubState.SWIMMING, figure.pSubState);
    }

    /// <summary>The figure must not stay in its lying pose, however the glide ends.</summary>
    [Fact]
    public void An_interrupted_glide_resets_the_figure()
    {
        var effect = new SceneObject("Trail");
        figure._GlidingFxData = [new() { _Fx = effect, _Bone = figure._FlyingBone }];
        stage.Drop();
        figure.InitiateGliding();
        stage.Wait(0.2f);
        Assert.Equal(1, figure._FlyingBone!.ChildCount);
        // Ends the glide from outside, without a landing. One step of 0.02 seconds must be enough
        // to remove the effect from the bone and put the root back.
        AvAvatar.pSubState = AvatarSubState.NORMAL;
        stage.Wait(0.02f);
        Assert.Equal((0, false), (figure._FlyingBone.ChildCount, figure.pIsPlayerGliding));
        Assert.Equal(figure.Transform, figure._MainRoot!.Parent);
    }

    [Fact]
    public void A_ridden_pet_hovers_and_keeps_to_its_top_speed()
    {
        List<FlyingState> states = [];
        SanctuaryPet pet = AddPet();
        figure.OnPetFlyingStateChanged += states.Add;
        stage.Drop();
        figure.SetMounted(true);
        AvAvatar.pSubState = AvatarSubState.FLYING;
        figure.SetFlyingState(FlyingState.TakeOff);
        stage.Wait(1f);
        // Without a key the pet passes from take-off through normal flight to hovering within a
        // second. The list holds each change once and in order.
        Assert.Equal([FlyingState.TakeOff, FlyingState.Normal, FlyingState.Hover], states);
        Assert.Equal((0f, true), (figure.pFlightSpeed, figure.IsFlyingHover()));

        stage.Wait(3f, KeyCode.F);
        Assert.Equal(FlyingState.Normal, states[^1]);
        Assert.InRange(figure.pFlightSpeed, 15f, 16.5f);
        // The boost raises the top speed from about 15 to between 18 and 20 while its timer runs.
        figure.pFlyingBoostTimer = 10f;
        stage.Wait(2f, KeyCode.F);
        Assert.InRange(figure.pFlightSpeed, 18f, 20f);

        // The first argument is the share of speed taken away, the second the duration in seconds:
        // of a speed near 20, 0.9 leaves about 2. A second later the pet is fast again.
        figure.OnEffectSlow(0.9f, 1f);
        stage.Wait(0.02f);
        Assert.InRange(figure.pVelocity.Length(), 1f, 3f);
        stage.Wait(1f);
        Assert.InRange(figure.pVelocity.Length(), 10f, 20f);
        stage.Wait(4f, KeyCode.B);
        Assert.True(figure.IsFlyingHover());
        // pIsFlying stays false while the pet carries its rider. It becomes true when the rider
        // glides off its back, as the next test shows.
        Assert.False(pet.pIsFlying);
    }

    [Fact]
    public void A_glide_from_a_pets_back_begins_upwards()
    {
        SanctuaryPet pet = AddPet();
        stage.Drop();
        figure.SetMounted(true);
        AvAvatar.pSubState = AvatarSubState.FLYING;
        stage.Wait(0.02f);
        float start = stage.FigurePosition.Y;
        figure.InitiateGliding();
        Assert.True(pet.pIsFlying);
        stage.Wait(0.4f);
        // A rise of 5 to 9 within 0.4 seconds can only come from an upward push, as an ordinary
        // glide loses height.
        Assert.InRange(stage.FigurePosition.Y, start + 5f, start + 9f);
    }

    /// <summary>
    /// The wall is 2 wide. With offset 0 it stands straight ahead and leaves at most 3 of the speed
    /// of 10; with offset 4 it covers 3 to 5 at the side and leaves 5 to 8.
    /// </summary>
    [Theory]
    [InlineData(0f, 0f)]
    [InlineData(4f, 5f)]
    public void A_frontal_collision_slows_the_flight_more_than_a_grazing_one(float sideOffset, float minSpeed)
    {
        BoxCollider petCollider = AddPet().Owner.Add<BoxCollider>();
        petCollider.Owner.Layer = PetStage.IGNORE_GROUND_RAY;
        petCollider.Transform.Position = stage.FigurePosition + new Vector3(0f, 1f, 0f);
        BoxCollider wall = PetStage.AddGround("Wall", new Vector3(sideOffset, 5f, 5f), new Vector3(2f, 10f, 1f));
        figure.pFlightSpeed = 10f;
        // Before a flying state is set, the collision is ignored and the same call returns false.
        Assert.False(figure.CheckCollision(petCollider, wall));
        figure.SetFlyingState(FlyingState.Normal);
        Assert.True(figure.CheckCollision(petCollider, wall));
        Assert.InRange(figure.pFlightSpeed, minSpeed, minSpeed + 3f);
    }

    [Fact]
    public void A_ridden_pet_stops_at_a_wall_and_returns_from_below_the_world()
    {
        AddPet();
        Vector3 ground = stage.FigurePosition;
        stage.Drop();
        figure.SetMounted(true);
        AvAvatar.pSubState = AvatarSubState.FLYING;
        figure.SetFlyingState(FlyingState.TakeOff);
        // The wall measures 200 by 200, so the pet can fly neither over nor around it.
        PetStage.AddGround("Wall", stage.FigurePosition + new Vector3(0f, 0f, 10f), new Vector3(200f, 200f, 1f));
        stage.Wait(3f, KeyCode.F);
        stage.Wait(2f, KeyCode.B, KeyCode.F);
        stage.Wait(2f, KeyCode.B);
        Assert.True(figure.IsFlyingHover(), $"The pet still flies at {figure.pFlightSpeed}.");

        // Far below the ground, the figure must be brought back within 1.5 seconds, to at most 5
        // above the height where it stood at the start.
        figure.Transform.Position = new Vector3(0f, -50f, 0f);
        stage.Wait(1.5f);
        Assert.InRange(stage.FigurePosition.Y, ground.Y, ground.Y + 5f);
    }

    [Fact]
    public void Gliding_allocates_no_memory()
    {
        // The height keeps the figure gliding during the whole measurement, and the first second
        // leaves the start of the glide out of it. The lowest of the measured values counts, so a
        // single stray allocation doesn't fail the test.
        stage.Drop(1000f);
        figure.InitiateGliding();
        stage.Wait(1f);
        Assert.Equal(0, Allocations.LeastOf(_ => stage.Process.Advance(0.02f)));
    }

    /// <summary>
    /// Call this before SetMounted: the figure isn't given the pet but finds it through
    /// SanctuaryManager.
    /// </summary>
    private static SanctuaryPet AddPet()
    {
        SanctuaryPet pet = new SceneObject("Pet").Add<SanctuaryPet>();
        pet.pAge = RaisedPetData.GetAgeIndex(RaisedPetStage.ADULT);
        SanctuaryManager.pCurPetInstance = pet;
        return pet;
    }
}
