/*
 * Builds a small world from box colliders and walks an avatar through it with simulated keys,
 * without a screen page. The constructor prepares the floor and the figure, lets it settle and
 * empties the list of states; a test then adds its own boxes, calls Wait with the keys to hold,
 * and checks position, speed and state. Time passes only in Wait, in steps of 0.02 seconds. The
 * list of states keeps changes that are over again by the time a test looks.
 */
namespace Game.Tests.World;

/// <summary>Tests a figure on its feet, in the water and on a wall. The floor ends at z = 10; each test adds what is beyond.</summary>
public sealed class FigureTests : IDisposable
{
    private readonly SimulatedInput hand = new();
    private readonly GameProcess process;
    private readonly AvatarController figure;
    private readonly List<AvatarState> states = [];

    public FigureTests()
    {
        process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, Input = hand }, AllContent.GameTypes);
        // Boxes are placed by their centre: half of the height of 1 above -0.5 puts the surface at
        // y = 0, and half of the depth of 20 puts the edge at z = 10.
        AddBox("Floor", new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 20f));
        // The body stays inactive until its components, bones and state data are complete, so that
        // the controller doesn't start with half of its fields.
        var body = new SceneObject("PfAvatar") { IsActive = false, Layer = Utilities.GetLayer("Avatar") };
        // With a height of 1.6 and the centre at 0.8, the capsule's lower end is at the origin of
        // the body, so Position is the position of the feet.
        CapsuleMover mover = body.Add<CapsuleMover>();
        (mover.Height, mover.Radius, mover.Center) = (1.6f, 0.4f, new Vector3(0f, 0.8f, 0f));
        figure = body.Add<AvatarController>();
        figure._Height = 1f;
        figure._SwimParticleBone = new SceneObject("Bone", body.Transform).Transform;
        figure._MainRoot = new SceneObject("Root", body.Transform).Transform;
        figure._WallClimbParams = new AvatarWallClimbParams { _AttachAngle = 30f, _AttachOffset = 0.5f, _RaycastDistance = 1.5f, _PullUpForwardDistance = 1f };
        // One entry for each way of moving; the first leaves _State at its default. Gravity is 0
        // in the water and on the wall, so that the figure doesn't sink or slide down there.
        figure._StateData =
        [
            new() { _PushPower = 2f, _JumpValues = new() { _JumpAnim = "Jump", _MinJumpHeight = 1.5f } },
            new() { _State = AvatarSubState.SWIMMING, _Gravity = 0f, _Height = 0.9f },
            new() { _State = AvatarSubState.WALLCLIMB, _Gravity = 0f, _MaxForwardSpeed = 2f },
        ];
        AvAvatar.pObject = body;
        body.IsActive = true;
        AvAvatar.SetOnlyAvatarActive(true);
        AvAvatar.pState = AvatarState.IDLE;
        figure.OnAvatarStateChange += () => states.Add(figure.pState);
        Wait(0.5f);
        // What happens while the figure settles on the floor must not count as a fall in the
        // tests.
        states.Clear();
    }

    private Vector3 Position => figure.Transform.Position;

    public void Dispose() => process.Dispose();

    [Fact]
    public void A_figure_runs_and_stops()
    {
        Wait(1f, KeyCode.W);
        Assert.Equal((AvatarState.MOVING, true), (figure.pState, figure.OnGround()));
        Assert.InRange(figure.pVelocity.Z, 5.4f, 6f);
        Wait(1f);
        Assert.Equal(AvatarState.IDLE, figure.pState);
        Assert.DoesNotContain(AvatarState.FALLING, states);
        // Backwards the figure is slower, 2 to 2.5 instead of nearly 6, and the speed is negative
        // because it moves towards smaller z.
        Wait(0.5f, KeyCode.S);
        Assert.InRange(figure.pVelocity.Z, -2.5f, -2f);
    }

    [Fact]
    public void A_figure_jumps_to_its_full_height_and_only_from_the_ground()
    {
        float highest = 0f;
        for (int i = 0; i < 60; i++)
        {
            // Space goes down and up ten times in the first 0.4 seconds, while the figure is
            // already in the air. Neither the height nor the single fall may show a second jump.
            Wait(0.02f, i % 2 == 0 && i < 20 ? [KeyCode.Space] : []);
            highest = Math.Max(highest, Position.Y);
        }
        Assert.InRange(highest, 1.3f, 1.6f);
        Assert.Equal((AvatarState.IDLE, 1), (figure.pState, states.Count(static state => state == AvatarState.FALLING)));
    }

    [Theory]
    [InlineData(-0.5f, false)]
    [InlineData(-2f, true)]
    public void A_figure_steps_down_and_falls_only_where_it_is_deep(float floor, bool isFall)
    {
        // The lower floor joins on at z = 10, with its surface exactly at the given height. A step
        // of 0.5 down is walked without falling; one of 2 is a fall.
        AddBox("Below", new Vector3(0f, floor - 0.5f, 20f), new Vector3(40f, 1f, 20f));
        Wait(3f, KeyCode.W);
        Assert.Equal(isFall, states.Contains(AvatarState.FALLING));
        Assert.Equal(floor, Position.Y, 1);
    }

    [Fact]
    public void A_figure_that_falls_out_of_the_world_is_put_back()
    {
        Wait(3f, KeyCode.W);
        Wait(4f);
        Assert.Equal(0f, Position.Y, 1);
        // The figure returns close to the edge it left at z = 10 and not to its starting place at
        // z = 0.
        Assert.InRange(Position.Z, 5f, 10.5f);
    }

    /// <summary>The water's surface is not ground: a figure can't walk on the pond.</summary>
    [Fact]
    public void A_figure_wades_into_the_pond_swims_and_comes_out_again()
    {
        SceneObject slope = AddBox("Slope", new Vector3(0f, -3.4f, 19f), new Vector3(40f, 1f, 20f));
        // Tilted by 17 degrees, the near upper edge of the slope comes to y = 0 at about z = 9.6,
        // so it joins the floor without a step.
        slope.Transform.Rotation = Rotations.FromEuler(17f, 0f, 0f);
        SceneObject pond = AddBox("Pond", new Vector3(0f, -0.5f, 25f), new Vector3(40f, 10f, 30f));
        // The centre is lowered by 5, so the water reaches from y = -10.5 up to -0.5 and from z =
        // 10 to 40. It is a trigger, which lets the figure sink in. Swimming, its feet hang at
        // about -1.4, which is the surface less the _Height of 0.9.
        BoxCollider water = pond.Get<BoxCollider>()!;
        (water.Center, water.IsTrigger, pond.Layer, pond.Tag) = (new Vector3(0f, -5f, 0f), true, Utilities.GetLayer("Water"), "Water");
        Wait(4f, KeyCode.W);
        Assert.Equal(AvatarSubState.SWIMMING, figure.pSubState);
        Assert.InRange(Position.Y, -1.6f, -1.3f);
        Wait(8f, KeyCode.S);
        Assert.Equal((AvatarSubState.NORMAL, true), (figure.pSubState, figure.OnGround()));
    }

    [Fact]
    public void A_figure_pushes_loose_objects_and_moves_with_a_platform()
    {
        SceneObject box = AddBox("Box", new Vector3(0f, 0.5f, 3f), Vector3.One);
        box.Add<Body>();
        Wait(1.5f, KeyCode.W);
        // The box must have moved by at least half a unit and still be on the floor, which ends at
        // 10.
        Assert.InRange(box.Transform.Position.Z, 3.5f, 9f);

        SceneObject platform = AddBox("Platform", new Vector3(10f, 1f, 0f), new Vector3(3f, 1f, 3f));
        platform.Tag = "Platform";
        AvAvatar.SetPosition(new Vector3(10f, 1.6f, 0f));
        Wait(0.5f);
        platform.Transform.Position += new Vector3(5f, 0f, 0f);
        Wait(0.1f);
        Assert.Equal(15f, Position.X, 1);
        // At its edge, the figure also stands on the quay, which doesn't move.
        AddBox("Quay", new Vector3(15f, 1f, 3f), new Vector3(9f, 1f, 3f));
        // The platform ends at z = 1.5, where the quay begins. With its radius of 0.4 the figure
        // at 1.4 touches both, and it must still go along with the platform.
        AvAvatar.SetPosition(new Vector3(15f, 1.6f, 1.4f));
        Wait(0.5f);
        platform.Transform.Position += new Vector3(1f, 0f, 0f);
        Wait(0.1f);
        Assert.Equal(16f, Position.X, 1);
        AvAvatar.SetPosition(new Vector3(0f, 0.1f, 0f));
        Wait(0.5f);
        // Once it stands on the floor again, the figure must no longer be attached to anything, or
        // it would go on moving with the platform.
        Assert.Null(figure.Transform.Parent);
    }

    [Fact]
    public void A_figure_climbs_a_wall_and_stands_on_its_top()
    {
        AddBox("Wall", new Vector3(0f, 2f, 6f), new Vector3(10f, 4f, 2f)).Layer = Utilities.GetLayer("Wall");
        // The hold is a thin trigger from z = 4.6 to 5, right in front of the wall's face. The
        // figure can enter it and finds the wall behind it.
        SceneObject hold = AddBox("Hold", new Vector3(0f, 2f, 4.8f), new Vector3(10f, 4f, 0.4f));
        (hold.Tag, hold.Layer, hold.Get<BoxCollider>()!.IsTrigger) = ("WallClimb", Utilities.GetLayer("IgnoreGroundRay"), true);
        Wait(1.5f, KeyCode.W);
        Assert.Equal(AvatarSubState.WALLCLIMB, figure.pSubState);
        Wait(5f, KeyCode.W);
        // After the climb over the edge the player must have control again, so the input is
        // checked together with the state.
        Assert.Equal((AvatarSubState.NORMAL, true), (figure.pSubState, AvAvatar.pInputEnabled));
        Assert.Contains(states, static state => state == AvatarState.IDLE);
    }

    private static SceneObject AddBox(string name, Vector3 position, Vector3 size)
    {
        var box = new SceneObject(name);
        box.Transform.Position = position;
        box.Add<BoxCollider>().Size = size;
        return box;
    }

    /// <summary>
    /// Holds exactly these keys for the given time; keys of an earlier call are released first, and
    /// a call without keys lets go of everything.
    /// </summary>
    private void Wait(float seconds, params ReadOnlySpan<KeyCode> keys)
    {
        hand.HeldKeys.Clear();
        foreach (KeyCode key in keys)
        {
            hand.HeldKeys.Add(key);
        }
        // Rounding keeps a quotient that falls just short of a whole number from losing a step:
        // 1.5 seconds are 75 steps.
        process.Advance(0.02f, (int)MathF.Round(seconds / 0.02f));
    }
}
