/*
 * Checks AvatarController: its settings for each sub state, the state it shares with AvAvatar,
 * riding, zip lines, modifiers from clothes, health and flashing. CreateFigure returns a
 * controller with settings for three sub states that is not yet AvAvatar's figure. A test makes it
 * so by assigning AvAvatar.pObject, and several rules, such as taking damage, hold only from then
 * on. Effects that need time are checked after advancing the process.
 */
using static Veltrix.Avatars.AvatarCamera;

namespace Framework.Tests.Avatars;

public sealed class AvatarControllerTests : IDisposable
{
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);

    public void Dispose() => process.Dispose();

    [Fact]
    public void Each_sub_state_uses_its_own_copy_of_the_settings()
    {
        VlxDebug._Level = 100;
        AvatarController figure = CreateFigure();
        figure.pSubState = AvatarSubState.SWIMMING;
        Assert.Equal(-1f, figure.pGravity);
        // Changes the copy in use. The SKATING sub state has no settings in CreateFigure, so the
        // copy with 5 stays in force there, and returning to SWIMMING brings back -1 from the
        // unchanged original.
        figure.pGravity = 5f;
        figure.pSubState = AvatarSubState.SKATING;
        Assert.Equal((AvatarSubState.SKATING, 5f), (figure.pSubState, figure.pGravity));
        figure.pSubState = AvatarSubState.SWIMMING;
        Assert.Equal((-1f, -1f), (figure.pGravity, figure._StateData[1]._Gravity));
        // Missing settings are reported only for AvAvatar's figure. Hence the same change is
        // silent here and logged after the assignment below.
        Assert.DoesNotContain(process.Log, static entry => entry.Text.Contains("Missing avatar substate", StringComparison.Ordinal));

        AvAvatar.pObject = figure.Owner;
        figure.pSubState = AvatarSubState.SKATING;
        Assert.Contains(process.Log, static entry => entry.Text.Contains("Missing avatar substate SKATING", StringComparison.Ordinal));
    }

    [Fact]
    public void AvAvatar_and_its_controller_have_the_same_state()
    {
        AvatarController figure = CreateFigure();
        AvAvatar.pObject = figure.Owner;
        int changes = 0;
        figure.OnAvatarStateChange += () => changes++;
        figure.pState = AvatarState.MOVING;
        AvAvatar.pState = AvatarState.SPIN;
        // Each assignment raises the event once, whichever side it comes from. A higher count
        // would mean that the two sides keep notifying each other.
        Assert.Equal((AvatarState.MOVING, AvatarState.SPIN, 2), (AvAvatar.pPrevState, figure.pState, changes));

        figure.pVelocity = Vector3.One;
        // The state is already SPIN, but assigning it again still takes effect and clears the
        // vertical velocity.
        figure.pState = AvatarState.SPIN;
        Assert.Equal(new Vector3(1f, 0f, 1f), figure.pVelocity);
        figure.pFidgetTime = 0f;
        figure.pState = AvatarState.IDLE;
        // Entering IDLE starts the waiting time afresh at 12.
        Assert.Equal(12f, figure.pFidgetTime);
    }

    /// <summary>A glide may also end without reaching the ground, through water or a change of scene.</summary>
    [Fact]
    public void Leaving_a_glide_resets_its_flag_and_the_camera()
    {
        AvatarController figure = CreateFigure();
        AvAvatar.pObject = figure.Owner;
        AvatarCamera camera = new SceneObject("Camera").Add<AvatarCamera>();
        process.Advance(0.02f);
        figure.pSubState = AvatarSubState.GLIDING;
        figure.pIsPlayerGliding = true;
        camera.SetLayer(CameraLayer.LAYER_FLYING, 0f);
        // Gives the flying layer a distance that differs from the usual -4, so the last assertion
        // can tell whether the camera has left that layer.
        camera.SetDistance(-9f);
        figure.pSubState = AvatarSubState.NORMAL;
        Assert.False(figure.pIsPlayerGliding);
        Assert.Equal(-4f, camera.GetOffset().Z);
    }

    [Fact]
    public void The_collider_is_higher_while_the_figure_rides()
    {
        AvatarController figure = CreateFigure();
        SphereCollider target = figure.Owner.GetBelow<SphereCollider>()!;
        Assert.Equal((0.5f, 1f, true), (target.Center.Y, target.Radius, target.IsTrigger));
        figure.SetMounted(true);
        // Mounting raises the centre of the target sphere by 1 and enlarges it by half.
        Assert.Equal((1.5f, 1.5f, 1f), (target.Center.Y, target.Radius, figure.Owner.GetBelow<CapsuleCollider>()!.Height));
        // Also ends the ride and clears the state, so the sphere must come down without a separate
        // call to SetMounted.
        figure.SoftReset();
        Assert.Equal((0.5f, false, AvatarState.NONE), (target.Center.Y, figure.pPlayerMounted, figure.pState));
    }

    [Fact]
    public void A_figure_that_leaves_a_zip_line_stands_upright()
    {
        AvatarController figure = CreateFigure();
        var carrier = new SceneObject("Carrier");
        carrier.Transform.Rotation = Rotations.FromEuler(20f, 90f, 0f);
        figure.pState = AvatarState.ZIPLINE;
        // Without keepWorldPlacement the figure takes over the tilt of 20 degrees and the turn of
        // 90 degrees from its carrier. Leaving the ZIPLINE state must remove the tilt and keep the
        // turn.
        figure.Transform.SetParent(carrier.Transform, keepWorldPlacement: false);
        figure.pState = AvatarState.IDLE;
        process.Advance(0.02f);
        // The figure has to be detached before the carrier is destroyed, or it would go with it.
        Assert.True(carrier == null);
        Assert.True(Vector3.Distance(new Vector3(0f, 90f, 0f), figure.Transform.EulerAngles) < 0.01f);
    }

    /// <summary>Modifiers apply only once, however often the figure rides and glides; otherwise it would become faster each time.</summary>
    [Fact]
    public void Speed_modifiers_of_clothes_apply_only_once()
    {
        VlxDebug._Level = 100;
        AvatarController figure = CreateFigure();
        figure._FlyingData = new AvatarFlyingData();
        AvAvatar.pObject = figure.Owner;
        AvatarController.AddModifier("Light", nameof(AvatarStateData._MaxForwardSpeed));
        AvatarController.AddModifier("Swift", nameof(AvatarFlyingData._Speed));
        // This modifier names a field that holds a sub state and not a number, so applying it must
        // do no harm.
        AvatarController.AddModifier("Odd", nameof(AvatarStateData._State));
        // The shares for one key are added before they are applied: 0.1 + 0.2 turns 6 into 6 x 1.3
        // = 7.8. The part whose type begins with DEFAULT_ does not count, and NaN is rejected with
        // a log entry. Swift has -0.5 and halves the flying speed.
        AvatarData.pInstanceInfo.mInstance = new AvatarData
        {
            Part =
            [
                CreatePart("Feet", "Light", "0.1"),
                CreatePart("Torso", "Light", "0.2"),
                CreatePart("DEFAULT_Hat", "Light", "5"),
                CreatePart("Hat", "Light", "NaN"),
                CreatePart("Wing", "Swift", "-0.5"),
                CreatePart("Back", "Odd", "1"),
            ],
        };
        figure.OnUpdateAvatar();
        // A second update must start again from the unmodified settings. Building on the first
        // result would give 7.8 x 1.3 = 10.14.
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
        // The minimum falls from 4 to 2 once; a second application would make it 1. The figure's
        // original _FlyingData keeps its 4.
        Assert.Equal((2f, 8f, 4f), (figure.pFlyingData!._Speed.Min, figure.pFlyingData._Speed.Max, figure._FlyingData._Speed.Min));

        static AvatarDataPart CreatePart(string type, string key, string value) => new(type) { Attributes = [new() { Key = key, Value = value }] };
    }

    [Fact]
    public void A_figure_without_health_respawns()
    {
        AvatarController figure = CreateFigure();
        figure._Stats = new AvatarStats { _CurrentHealth = 3f, _MaxHealth = 4f };
        new SceneObject("Gate") { Tag = "Respawn" }.Transform.Position = new Vector3(50f, 0f, 0f);
        // The first hit comes before the controller is AvAvatar's figure, the second before its
        // state is IDLE. Neither costs health.
        figure.TakeHit(1f, null);
        AvAvatar.pObject = figure.Owner;
        figure.TakeHit(1f, null);
        Assert.Equal(3f, figure._Stats._CurrentHealth);

        figure.pState = AvatarState.IDLE;
        List<float> healthValues = [];
        figure.OnAvatarHealth += healthValues.Add;
        // Handlers receive the damage by reference and can change it before it is subtracted, so
        // each hit of 1 costs 2.
        figure.OnTakeDamage += static (_, ref damage) => damage *= 2f;
        figure.TakeHit(1f, null);
        // Ignored, because the first hit has made the figure immune. The immunity is over after
        // the 1.1 seconds below.
        figure.TakeHit(1f, null);
        Assert.True(figure.pImmune);
        process.Advance(0.1f, 11);
        Assert.False(figure.pImmune);
        figure.TakeHit(1f, null);
        // 3 - 2 = 1, then 1 - 2 is raised to 0. The ignored hit is not reported.
        Assert.Equal([1f, 0f], healthValues);
        // At zero health the figure is moved to the object tagged "Respawn".
        Assert.Equal(50f, figure.Transform.Position.X);

        figure.pCanRegenHealth = true;
        // Ten seconds are enough to regain all health, which must stop at the maximum of 4.
        process.Advance(0.1f, 100);
        Assert.Equal(4f, figure._Stats._CurrentHealth);
    }

    [Fact]
    public void A_figure_is_visible_again_after_flashing()
    {
        AvatarController figure = CreateFigure();
        AvAvatar.pObject = figure.Owner;
        figure._MainRoot = new SceneObject("Root", figure.Transform).Transform;
        MeshRenderer body = new SceneObject("Body", figure._MainRoot).Add<MeshRenderer>();
        MeshRenderer hidden = new SceneObject("Hidden", figure._MainRoot).Add<MeshRenderer>();
        // A renderer that was off before the flashing must not be switched on by it or by its end.
        hidden.Enabled = false;
        figure.StartFlashing(0.1f);
        // Each step is slightly longer than the interval of 0.1 and so causes one change: off, on,
        // off. The flashing is thus stopped while the body is invisible, the case in which it
        // could stay so.
        process.Advance(0.11f);
        Assert.False(body.Enabled);
        process.Advance(0.11f);
        Assert.True(body.Enabled);
        process.Advance(0.11f);
        figure.StopFlashing();
        Assert.Equal((true, false), (body.Enabled, hidden.Enabled));
    }

    /// <summary>
    /// Creates the figure inactive so that the controller finds its settings when it becomes
    /// active. The caller must assign AvAvatar.pObject itself if the test needs it.
    /// </summary>
    private static AvatarController CreateFigure()
    {
        var figure = new SceneObject("Figure") { IsActive = false };
        AvatarController controller = figure.Add<AvatarController>();
        controller._StateData =
        [
            new() { _JumpValues = new() { _MinJumpHeight = 1f } },
            new() { _State = AvatarSubState.SWIMMING, _Gravity = -1f },
            new() { _State = AvatarSubState.GLIDING },
        ];
        figure.IsActive = true;
        return controller;
    }
}
