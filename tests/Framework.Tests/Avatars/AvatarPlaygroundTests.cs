/*
 * Sends the player's figure over a path, through a pause, onto a mushroom and into thorns on a
 * simulated meadow, and checks its state, position and health. xUnit creates a new instance of the
 * class for each test case, so each case has its own stage, which Dispose ends. A test places its
 * objects first and then lets game time pass with the stage's methods, since the figure moves only
 * while they advance the game.
 */
using Framework.Tests.Pets;
using Veltrix.Splines;

namespace Framework.Tests.Avatars;

/// <summary>Tests objects that act on a figure that comes to them.</summary>
public sealed class AvatarPlaygroundTests : IDisposable
{
    private readonly FlightStage stage = new();
    private readonly AvatarController figure;

    public AvatarPlaygroundTests() => figure = stage.Figure;

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(AvatarState.SLIDING, 0f)]
    [InlineData(AvatarState.ZIPLINE, -2f)]
    public void A_slide_or_zip_line_carries_the_figure_to_its_end(AvatarState rideState, float heightOffset)
    {
        // The nodes are created in the order 1, 3, 2, but the figure has to end at X = 10, where
        // node 3 is. The test passes only if the path follows the names and not the order of the
        // children.
        var path = new SceneObject("Path");
        (string, Vector3)[] nodes = [("1", new(0f, 10f, 3f)), ("3", new(10f, 3f, 13f)), ("2", new(0f, 6f, 8f))];
        foreach ((string name, Vector3 position) in nodes)
        {
            new SceneObject(name, path.Transform).Transform.Position = position;
        }
        // The gate covers Z from 2.5 to 3.5. As a trigger it doesn't block the figure, so walking
        // forwards into it starts the ride.
        BoxCollider gate = PetStage.AddGround("Gate", new Vector3(0f, 1f, 3f), new Vector3(2f, 2f, 1f), PetStage.IGNORE_GROUND_RAY);
        gate.IsTrigger = true;
        AvatarRide ride = gate.Owner.Add<AvatarRide>();
        (ride._Way, ride._State) = (path.Transform, rideState);
        stage.Wait(0.8f, KeyCode.W);
        Assert.Equal((rideState, false), (figure.pState, AvAvatar.pInputEnabled));
        // The figure must still be high on the path, below its first node at 10. On a zip line it
        // hangs 2 lower, which gives 5 to 8.1.
        Assert.InRange(stage.FigurePosition.Y, 7f + heightOffset, 10.1f + heightOffset);
        stage.WaitUntil(() => figure.pState != rideState, seconds: 10f);
        // Node 3 is 3 above the ground, so the figure needs time to fall and land after the ride.
        stage.Wait(2f);
        Assert.Equal((AvatarState.IDLE, true, true), (figure.pState, AvAvatar.pInputEnabled, figure.OnGround()));
        Assert.Equal(10f, stage.FigurePosition.X, 0);
        Assert.Equal(1f, figure.Transform.Up.Y, 3);
        Assert.Null(figure.Transform.Parent);
        Assert.Null(Finder.ByName("Carrier"));
    }

    /// <summary>A dialog pauses the figure and then restores its previous state.</summary>
    [Fact]
    public void A_paused_ride_does_not_continue()
    {
        AvAvatar.pState = AvatarState.SLIDING;
        // At 5 units per second, the three seconds of this test cover about half the way to Z =
        // 30. A figure that is idle on the ground at the end must have dropped the ride.
        figure.SetSpline(new Spline([stage.FigurePosition, new Vector3(0f, 9f, 30f)], [], [0f, 0f], looping: false, constSpeed: true, alignTangent: true));
        figure.Speed = 5f;
        stage.Wait(0.5f);
        AvAvatar.pState = AvatarState.PAUSED;
        stage.Wait(0.5f);
        AvAvatar.pState = AvatarState.SLIDING;
        stage.Wait(2f);
        Assert.Equal((AvatarState.IDLE, true), (figure.pState, figure.OnGround()));
    }

    [Fact]
    public void The_figure_bounces_on_a_mushroom_lower_each_time()
    {
        var carrier = new SceneObject("Carrier");
        carrier.Add<AvatarBounceBody>();
        figure._AvatarBounceParams = new() { _BouncingAreas = [ResourceManager.pCurrentLevel], _BouncingObject = carrier, _BouncingFactor = 2f };
        // The top of the mushroom is at Y = 1, so 1 is subtracted from each peak below.
        PetStage.AddGround("Mushroom", new Vector3(0f, 0.5f, 0f), new Vector3(6f, 1f, 6f)).Owner.Tag = "Bounceable";
        stage.Drop(3f);
        List<float> peaks = [];
        float previousHeight = stage.FigurePosition.Y;
        bool isRising = false;
        for (int i = 0; i < 600; i++)
        {
            stage.Wait(0.02f);
            Assert.True(figure.pState == AvatarState.FALLING || stage.FigurePosition.Y < 1.1f, "The figure stands in the air.");
            // A peak is the last height before the figure sinks after rising. The initial drop
            // isn't counted because isRising starts as false.
            if (isRising && stage.FigurePosition.Y < previousHeight)
            {
                peaks.Add(previousHeight - 1f);
            }
            isRising = stage.FigurePosition.Y > previousHeight;
            previousHeight = stage.FigurePosition.Y;
        }
        // The fall starts only 2 above the mushroom, so the first bounce goes higher than the drop
        // and the second one lower than the first.
        Assert.InRange(peaks[0], 5f, 6.5f);
        Assert.InRange(peaks[1], 2f, 3.5f);
        Assert.Equal((AvatarState.IDLE, 1f), (figure.pState, MathF.Round(stage.FigurePosition.Y, 1)));
        stage.Wait(2f, KeyCode.W);
        Assert.True(stage.FigurePosition.Z > 5f);

        stage.Drop(3f);
        stage.Wait(1f);
        figure.InitiateGliding();
        stage.Wait(1.5f);
        Assert.True(stage.FigurePosition.Z > 1f, "The figure still bounces on the mushroom.");
    }

    [Fact]
    public void The_figure_stops_when_its_input_is_disabled()
    {
        stage.Wait(1f, KeyCode.W, KeyCode.D);
        AvAvatar.pInputEnabled = false;
        // The same keys stay held, so the figure can stop only because its input is disabled.
        stage.Wait(1f, KeyCode.W, KeyCode.D);
        Assert.Equal((AvatarState.IDLE, 0f), (figure.pState, MathF.Round(figure.pVelocity.Length(), 2)));
    }

    [Fact]
    public void Thorns_hurt_at_most_once_per_interval()
    {
        figure._Stats = new AvatarStats { _CurrentHealth = 10f, _MaxHealth = 10f };
        // The hedge is centred on the figure, so contact begins without a step. It reaches 4 units
        // to each side, more than the push needs to be noticed.
        BoxCollider hedge = PetStage.AddGround("Hedge", stage.FigurePosition, new Vector3(8f, 4f, 8f), PetStage.IGNORE_GROUND_RAY);
        hedge.IsTrigger = true;
        hedge.Owner.Add<AvatarThorns>();
        stage.Wait(0.5f);
        Assert.Equal(9f, figure._Stats._CurrentHealth);
        Assert.True(stage.FigurePosition.Z < -0.5f, "The figure isn't pushed back.");
        stage.Wait(1f);
        // One more second costs exactly one more point of health, although many frames pass in it.
        Assert.Equal(8f, figure._Stats._CurrentHealth);
    }
}
