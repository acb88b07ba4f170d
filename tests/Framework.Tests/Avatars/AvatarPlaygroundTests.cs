using Framework.Tests.Pets;

namespace Framework.Tests.Avatars;

/// <summary>Things that do something with a figure that comes to them.</summary>
public sealed class AvatarPlaygroundTests : IDisposable
{
    private readonly FlightStage stage = new();
    private readonly AvatarController figure;

    public AvatarPlaygroundTests() => figure = stage.Figure;

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(AvatarState.SLIDING, 0f)]
    [InlineData(AvatarState.ZIPLINE, -2f)]
    public void A_ride_takes_it_along_and_lets_it_go_at_the_end(AvatarState kind, float below)
    {
        var way = new SceneObject("Way");
        foreach ((string name, Vector3 place) in (ReadOnlySpan<(string, Vector3)>)[("1", new(0f, 10f, 3f)), ("3", new(10f, 3f, 13f)), ("2", new(0f, 6f, 8f))])
        {
            new SceneObject(name, way.Transform).Transform.Position = place;
        }
        BoxCollider gate = PetStage.AddGround("Gate", new Vector3(0f, 1f, 3f), new Vector3(2f, 2f, 1f), PetStage.UNSEEN);
        gate.IsTrigger = true;
        AvatarRide ride = gate.Owner.Add<AvatarRide>();
        (ride._Way, ride._State) = (way.Transform, kind);
        stage.Play(0.8f, KeyCode.W);
        Assert.Equal((kind, false), (figure.pState, AvAvatar.pInputEnabled));
        Assert.InRange(stage.At.Y, 7f + below, 10.1f + below);
        float lowest = 10f;
        for (float waited = 0f; figure.pState == kind; waited += 0.1f)
        {
            Assert.True(waited < 10f, "It never ends.");
            stage.Play(0.1f);
            lowest = Math.Min(lowest, stage.At.Y);
        }
        stage.Play(2f);
        Assert.Equal((AvatarState.IDLE, true, true), (figure.pState, AvAvatar.pInputEnabled, figure.OnGround()));
        Assert.Equal(10f, stage.At.X, 0);
        Assert.Null(figure.Transform.Parent);
        Assert.Null(Finder.ByName("Carrier"));
    }

    [Fact]
    public void It_bounces_on_a_mushroom_lower_each_time()
    {
        var carrier = new SceneObject("Carrier");
        carrier.Add<AvatarBounceBody>();
        figure._AvatarBounceParams = new() { _BouncingAreas = [ResourceManager.pCurrentLevel], _BouncingObject = carrier, _BouncingFactor = 2f };
        PetStage.AddGround("Mushroom", new Vector3(0f, 0.5f, 0f), new Vector3(6f, 1f, 6f)).Owner.Tag = "Bounceable";
        stage.Drop(3f);
        List<float> peaks = [];
        float before = stage.At.Y;
        bool isRising = false;
        for (int i = 0; i < 600; i++)
        {
            stage.Play(0.02f);
            if (isRising && stage.At.Y < before)
            {
                peaks.Add(before - 1f);
            }
            isRising = stage.At.Y > before;
            before = stage.At.Y;
        }
        Assert.InRange(peaks[0], 5f, 6.5f);
        Assert.InRange(peaks[1], 2f, 3.5f);
        Assert.Equal((AvatarState.IDLE, 1f), (figure.pState, MathF.Round(stage.At.Y, 1)));
        stage.Play(2f, KeyCode.W);
        Assert.True(stage.At.Z > 5f);
    }

    [Fact]
    public void Thorns_prick_once_in_a_while()
    {
        figure._Stats = new AvatarStats { _CurrentHealth = 10f, _MaxHealth = 10f };
        BoxCollider hedge = PetStage.AddGround("Hedge", stage.At, new Vector3(8f, 4f, 8f), PetStage.UNSEEN);
        hedge.IsTrigger = true;
        hedge.Owner.Add<AvatarThorns>();
        stage.Play(0.5f);
        Assert.Equal(9f, figure._Stats._CurrentHealth);
        Assert.True(stage.At.Z < -0.5f, "It doesn't shrink back.");
        stage.Play(1f);
        Assert.Equal(8f, figure._Stats._CurrentHealth);
    }
}
