/*
 * Checks how a figure is moved by something other than the player: along a taxi path and by a
 * navigation agent. The tests build a small scene in the game process, set positions by hand and
 * step time with Advance in frames of 0.02 seconds, so results depend on the number of steps and
 * not on the clock. xUnit makes a new instance of the class for each test case, so a case starts
 * with its own process, which Dispose ends.
 */
namespace Framework.Tests.Avatars;

public sealed class GuidedWalkTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);

    public void Dispose() => process.Dispose();

    [Theory]
    [InlineData(-3f, 0f, false)]
    [InlineData(4f, 4f, false)]
    [InlineData(10f, 10f, false)]
    [InlineData(12f, 10f, true)]
    public void The_nearest_position_on_a_path_is_limited_by_its_end(float position, float clamped, bool isPast)
    {
        // The path runs along z from 0 to 10 at height 1. The point's x of 5 and y of 7 must
        // vanish from the result, so that z = 12 gives z = 10 when limited and 12 when not.
        var path = new AvatarTaxiController.TaxiPath(new Vector3(0f, 1f, 0f), new Vector3(0f, 1f, 10f));
        var point = new Vector3(5f, 7f, position);
        Assert.Equal(new Vector3(0f, 1f, clamped), path.GetNearestPos(point, true));
        Assert.Equal(new Vector3(0f, 1f, position), path.GetNearestPos(point, false));
        Assert.Equal(isPast, path.ReachedEnd(point));
    }

    [Fact]
    public void A_passenger_stays_close_to_the_path()
    {
        AvatarController figure = Create<AvatarController>(Vector3.Zero);
        figure.Enabled = false;
        AvAvatar.pObject = figure.Owner;
        AvatarTaxiController taxi = Create<AvatarTaxiController>(Vector3.Zero);
        taxi._TargetObject = new SceneObject("Gate");
        taxi._TargetObject.Transform.Position = new Vector3(0f, 0f, 20f);
        // The cases are limited in a later frame, so this first one lets the new components start
        // with the target in place.
        process.Advance(0.02f);
        (float Offset, float Angle, float LimitedOffset, float LimitedAngle)[] cases = [(4f, 44f, 4f, 44f), (-8f, 46f, -5f, 41.4f)];
        // Offsets beyond 5 to the side are cut to 5, and an angle of 44 degrees from the path is
        // left alone while 46 is turned back to 41.4 in one frame.
        foreach ((float offset, float angle, float limitedOffset, float limitedAngle) in cases)
        {
            taxi.Transform.Position = new Vector3(0f, 0f, 10f);
            taxi.Transform.EulerAngles = new Vector3(0f, angle, 0f);
            figure.transform.Position = new Vector3(offset, 0f, 10f);
            process.Advance(0.02f);
            Assert.Equal((limitedOffset, limitedAngle), (figure.transform.Position.X, MathF.Round(taxi.Transform.EulerAngles.Y, 1)));
        }

        // The figure may already stand at its target.
        taxi._TargetObject.Transform.Position = figure.transform.Position;
        // Start and target coincide here, so the path has no length and no direction. The figure
        // must keep its x of -5 and not get an invalid position.
        taxi.StartTaxi();
        process.Advance(0.02f);
        Assert.Equal(-5f, figure.transform.Position.X);
    }

    [Theory]
    [InlineData(8f, 0f, 2f)]
    [InlineData(8f, 30f, 0f)]
    [InlineData(0f, 0f, 0f)]
    public void A_guided_figure_arrives_and_can_be_controlled_again(float x, float y, float seconds)
    {
        // The box is 1 high and centred at -0.5, so its top lies at y = 0, and it reaches 20 to
        // each side, past both targets.
        var floor = new SceneObject("Floor");
        floor.Transform.Position = new Vector3(0f, -0.5f, 0f);
        floor.Add<BoxCollider>().Size = new Vector3(40f, 1f, 40f);
        AvatarController figure = Create<AvatarController>(Vector3.Zero);
        // While the owner is inactive, the agent can be added and disabled before it runs without
        // a target.
        figure.Owner.IsActive = false;
        AvatarNavMeshAgent guide = figure.Owner.Add<AvatarNavMeshAgent>();
        guide.Enabled = false;
        figure.Owner.IsActive = true;
        Gate gate = new SceneObject("Gate").Add<Gate>();
        guide.pMessageObject = gate.Owner;
        guide.pTargetPos = new Vector3(0f, 0f, -9f);
        guide.Enabled = true;
        process.Advance(0.02f);
        // The target changes while the figure is on its way.
        guide.pTargetPos = new Vector3(x, y, 0f);
        Assert.False(figure.Enabled);
        int frames = 0;
        // The limit of 1000 frames, or 20 seconds, turns a figure that never arrives into a failed
        // assertion instead of an endless loop.
        while (gate.ArrivedObject == null && frames < 1000)
        {
            process.Advance(0.02f);
            frames++;
        }
        Assert.Equal(figure.Owner, gate.ArrivedObject);
        // Covering 8 units must take at least 2 seconds, so a jump straight to the target fails.
        // The target 30 units up has no lower limit but must still end the walk.
        Assert.True(frames * 0.02f >= seconds);
        Assert.Equal((true, false, false), (figure.Enabled, guide.Enabled, figure.Owner.Get<NavAgent>()!.Enabled));
        Assert.Equal(x, figure.transform.Position.X, 0.3f);
    }

    private static T Create<T>(Vector3 position) where T : Component
    {
        var created = new SceneObject(typeof(T).Name);
        created.Transform.Position = position;
        return created.Add<T>();
    }

    private sealed class Gate : Component
    {
        public SceneObject? ArrivedObject { get; private set; }

        /// <summary>
        /// The agent is given the gate's owner as its message object, and the test's loop ends once
        /// this call has stored the figure.
        /// </summary>
        public void OnPathEndReached(SceneObject arrivedObject) => ArrivedObject = arrivedObject;
    }
}
