using static Veltrix.Avatars.AvatarCamera;

namespace Framework.Tests.Avatars;

public sealed class AvatarControllerTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);

    public void Dispose() => process.Dispose();

    [Fact]
    public void Each_sub_state_gives_the_figure_a_record_of_its_own()
    {
        VlxDebug._Level = 100;
        AvatarController figure = Make();
        figure.pSubState = AvatarSubState.SWIMMING;
        Assert.Equal(-1f, figure.pGravity);
        figure.pGravity = 5f;
        figure.pSubState = AvatarSubState.SKATING;
        Assert.Equal((AvatarSubState.SKATING, 5f), (figure.pSubState, figure.pGravity));
        figure.pSubState = AvatarSubState.SWIMMING;
        Assert.Equal((-1f, -1f), (figure.pGravity, figure._StateData[1]._Gravity));
        Assert.DoesNotContain(process.Log, static entry => entry.Text.Contains("Missing avatar substate", StringComparison.Ordinal));

        AvAvatar.pObject = figure.Owner;
        figure.pSubState = AvatarSubState.SKATING;
        Assert.Contains(process.Log, static entry => entry.Text.Contains("Missing avatar substate SKATING", StringComparison.Ordinal));
    }

    [Fact]
    public void The_players_figure_and_its_holder_agree()
    {
        AvatarController figure = Make();
        AvAvatar.pObject = figure.Owner;
        int changes = 0;
        figure.OnAvatarStateChange += () => changes++;
        figure.pState = AvatarState.MOVING;
        AvAvatar.pState = AvatarState.SPIN;
        Assert.Equal((AvatarState.MOVING, AvatarState.SPIN, 2), (AvAvatar.pPrevState, figure.pState, changes));

        figure.pVelocity = Vector3.One;
        figure.pState = AvatarState.SPIN;
        Assert.Equal(new Vector3(1f, 0f, 1f), figure.pVelocity);
        figure.pFidgetTime = 0f;
        figure.pState = AvatarState.IDLE;
        Assert.Equal(12f, figure.pFidgetTime);
    }

    /// <summary>A change of scene, or water, may end a glide as well as the ground.</summary>
    [Fact]
    public void Whoever_leaves_a_glide_leaves_it_for_good()
    {
        AvatarController figure = Make();
        AvAvatar.pObject = figure.Owner;
        AvatarCamera camera = new SceneObject("Camera").Add<AvatarCamera>();
        process.Advance(0.02f);
        figure.pSubState = AvatarSubState.GLIDING;
        figure.pIsPlayerGliding = true;
        camera.SetLayer(CameraLayer.LAYER_FLYING, 0f);
        camera.SetDistance(-9f);
        figure.pSubState = AvatarSubState.NORMAL;
        Assert.False(figure.pIsPlayerGliding);
        Assert.Equal(-4f, camera.GetOffset().Z);
    }

    [Fact]
    public void A_rider_is_met_higher_up()
    {
        AvatarController figure = Make();
        SphereCollider target = figure.Owner.GetBelow<SphereCollider>()!;
        Assert.Equal((0.5f, 1f, true), (target.Center.Y, target.Radius, target.IsTrigger));
        figure.SetMounted(true);
        Assert.Equal((1.5f, 1.5f, 1f), (target.Center.Y, target.Radius, figure.Owner.GetBelow<CapsuleCollider>()!.Height));
        figure.SoftReset();
        Assert.Equal((0.5f, false, AvatarState.NONE), (target.Center.Y, figure.pPlayerMounted, figure.pState));
    }

    [Fact]
    public void Off_a_zip_line_the_figure_stands_upright_and_the_line_is_gone()
    {
        AvatarController figure = Make();
        var carrier = new SceneObject("Carrier");
        carrier.Transform.Rotation = Rotations.FromEuler(20f, 90f, 0f);
        figure.pState = AvatarState.ZIPLINE;
        figure.Transform.SetParent(carrier.Transform, keepWorldPlacement: false);
        figure.pState = AvatarState.IDLE;
        process.Advance(0.02f);
        Assert.True(carrier == null);
        Assert.True(Vector3.Distance(new Vector3(0f, 90f, 0f), figure.Transform.EulerAngles) < 0.01f);
    }

    /// <summary>However often the figure rides and glides: else it would become faster each time.</summary>
    [Fact]
    public void Clothes_change_how_the_figure_moves_once()
    {
        VlxDebug._Level = 100;
        AvatarController figure = Make();
        figure._FlyingData = new AvatarFlyingData();
        AvAvatar.pObject = figure.Owner;
        AvatarController.AddModifier("Light", nameof(AvatarStateData._MaxForwardSpeed));
        AvatarController.AddModifier("Swift", nameof(AvatarFlyingData._Speed));
        AvatarController.AddModifier("Odd", nameof(AvatarStateData._State));
        AvatarData.pInstanceInfo.mInstance = new AvatarData
        {
            Part = [Worn("Feet", "Light", "0.1"), Worn("Torso", "Light", "0.2"), Worn("DEFAULT_Hat", "Light", "5"), Worn("Hat", "Light", "NaN"), Worn("Wing", "Swift", "-0.5"), Worn("Back", "Odd", "1")],
        };
        figure.OnUpdateAvatar();
        figure.OnUpdateAvatar();
        figure.pSubState = AvatarSubState.NORMAL;
        Assert.True(AvatarController.GetStatValue("Light", out float speed));
        Assert.Equal((7.8f, 6f), (speed, figure._StateData[0]._MaxForwardSpeed));
        Assert.Contains(process.Log, static entry => entry.Text.Contains("Couldn't parse modifier value: Light", StringComparison.Ordinal));
        for (int i = 0; i < 3; i++)
        {
            figure.SetMounted(false);
            process.Advance(0.02f);
        }
        Assert.Equal((2f, 8f, 4f), (figure.pFlyingData!._Speed.Min, figure.pFlyingData._Speed.Max, figure._FlyingData._Speed.Min));

        static AvatarDataPart Worn(string type, string key, string value) => new(type) { Attributes = [new() { Key = key, Value = value }] };
    }

    [Fact]
    public void Who_has_no_health_left_begins_anew_elsewhere()
    {
        AvatarController figure = Make();
        figure._Stats = new AvatarStats { _CurrentHealth = 3f, _MaxHealth = 4f };
        new SceneObject("Gate") { Tag = "Respawn" }.Transform.Position = new Vector3(50f, 0f, 0f);
        figure.TakeHit(1f, null);
        AvAvatar.pObject = figure.Owner;
        figure.TakeHit(1f, null);
        Assert.Equal(3f, figure._Stats._CurrentHealth);

        figure.pState = AvatarState.IDLE;
        List<float> heard = [];
        figure.OnAvatarHealth += heard.Add;
        figure.OnTakeDamage += static (_, ref damage) => damage *= 2f;
        figure.TakeHit(1f, null);
        figure.TakeHit(1f, null);
        Assert.True(figure.pImmune);
        process.Advance(0.1f, 11);
        Assert.False(figure.pImmune);
        figure.TakeHit(1f, null);
        Assert.Equal([1f, 0f], heard);
        Assert.Equal(50f, figure.Transform.Position.X);

        figure.pCanRegenHealth = true;
        process.Advance(0.1f, 100);
        Assert.Equal(4f, figure._Stats._CurrentHealth);
    }

    [Fact]
    public void A_figure_that_blinks_is_seen_again_afterwards()
    {
        AvatarController figure = Make();
        AvAvatar.pObject = figure.Owner;
        figure._MainRoot = new SceneObject("Root", figure.Transform).Transform;
        MeshRenderer body = new SceneObject("Body", figure._MainRoot).Add<MeshRenderer>();
        MeshRenderer hidden = new SceneObject("Hidden", figure._MainRoot).Add<MeshRenderer>();
        hidden.Enabled = false;
        figure.StartFlashing(0.1f);
        process.Advance(0.11f);
        Assert.False(body.Enabled);
        process.Advance(0.11f);
        Assert.True(body.Enabled);
        process.Advance(0.11f);
        figure.StopFlashing();
        Assert.Equal((true, false), (body.Enabled, hidden.Enabled));
    }

    private static AvatarController Make()
    {
        var figure = new SceneObject("Figure") { IsActive = false };
        AvatarController controller = figure.Add<AvatarController>();
        controller._StateData = [new() { _JumpValues = new() { _MinJumpHeight = 1f } }, new() { _State = AvatarSubState.SWIMMING, _Gravity = -1f }, new() { _State = AvatarSubState.GLIDING }];
        figure.IsActive = true;
        return controller;
    }
}
