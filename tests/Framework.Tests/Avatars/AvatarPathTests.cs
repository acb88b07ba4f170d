using Framework.Tests.Pets;
using Veltrix.Scenery;

namespace Framework.Tests.Avatars;

/// <summary>Walks to what was clicked, and what the figure has in its hands.</summary>
public sealed class AvatarPathTests : IDisposable
{
    private readonly FlightStage stage = new();
    private readonly AvatarController figure;

    public AvatarPathTests()
    {
        figure = stage.Figure;
        figure._ControlMode = AvatarControlMode.BOTH;
        Camera camera = stage.Camera;
        camera.Transform.Position = new Vector3(0f, 8f, -10f);
        camera.Transform.LookAt(new Vector3(0f, 0f, 3f));
        AvAvatar.pAvatarCam = camera.Owner;
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void It_walks_to_a_place_that_is_clicked_and_keys_stop_it()
    {
        List<AvatarState> states = [];
        figure.OnAvatarStateChange += () => states.Add(figure.pState);
        Click(new Vector3(3f, 0f, 6f));
        stage.Play(0.5f);
        Assert.Equal(AvatarState.MOVING, figure.pState);
        stage.Play(3f);
        Assert.True(Vector3.Distance(new Vector3(3f, 0f, 6f), stage.At) < 0.3f, stage.At.ToString());
        Assert.Equal(AvatarState.IDLE, figure.pState);
        Assert.DoesNotContain(AvatarState.FALLING, states);

        Click(new Vector3(3f, 0f, 2f));
        stage.Play(0.5f);
        Assert.True(Vector3.Distance(new Vector3(3f, 0f, 6f), stage.At) < 0.3f, "The place lies before the figure on the screen.");

        Click(new Vector3(0f, 0f, 14f));
        stage.Play(0.3f);
        stage.Play(0.1f, KeyCode.S);
        stage.Play(2f);
        Assert.InRange(stage.At.Z, 5f, 10f);
    }

    [Fact]
    public void It_goes_to_what_is_clicked_from_afar_and_switches_it_on()
    {
        figure.Owner.Add<AvatarProperties>();
        Chest chest = new SceneObject("Chest").Add<Chest>();
        chest.Transform.Position = new Vector3(0f, 0f, 8f);
        ObjectClickable clickable = chest.Owner.Add<ObjectClickable>();
        clickable._Offset = new Vector3(0f, 0f, -2f);
        figure.OnClick(chest.Owner);
        stage.Play(2f);
        Assert.Equal((0, 0f), (chest.Opened, MathF.Round(stage.At.Z)));

        clickable._Range = 1f;
        figure.OnClick(chest.Owner);
        stage.Play(0.5f);
        Assert.Equal(0, chest.Opened);
        stage.Play(3f);
        Assert.Equal((1, 6f), (chest.Opened, MathF.Round(stage.At.Z)));
        figure.OnClick(chest.Owner);
        Assert.Equal(2, chest.Opened);
    }

    /// <summary>Who was held up by something doesn't shoot past it.</summary>
    [Fact]
    public void It_goes_no_faster_for_what_was_in_its_way()
    {
        PetStage.AddGround("Wall", new Vector3(0f, 1f, 3f), new Vector3(4f, 2f, 0.5f));
        figure.FindPath(stage.At, new Vector3(0f, 0f, 12f));
        float fastest = 0f;
        for (int i = 0; i < 200; i++)
        {
            stage.Play(0.02f);
            fastest = Math.Max(fastest, (figure.pVelocity with { Y = 0f }).Length());
        }
        Assert.InRange(fastest, 5f, 12.1f);
        Assert.True(stage.At.Z < 3f);
    }

    [Fact]
    public void It_takes_its_flute_in_the_hand_and_away_again()
    {
        AvatarProperties properties = figure.Owner.Add<AvatarProperties>();
        Player player = new SceneObject("Avatar", figure.Transform).Add<Player>();
        var flute = new SceneObject("Flute");
        properties._PropStates.Add(new() { _Name = "Music", _AnimState = "Flute", _FreezePlayer = true, _Objects = [new() { _Object = flute, _Bone = "Bone", _Offset = Vector3.UnitY }] });
        var second = new SceneObject("Second") { IsActive = false };
        second.Add<AvatarProperties>()._PropStates = properties._PropStates;
        AvatarController other = second.Add<AvatarController>();
        other._FlyingBone = new SceneObject("Bone", second.Transform).Transform;
        second.IsActive = true;
        AvAvatar.pObject = second;
        new SceneObject("Body", second.Transform).Add<Player>();
        AvAvatar.UseProp("Music");
        Assert.True(other.UsingProp("Music"));
        Transform held = other._FlyingBone.ChildAt(0);
        Assert.Equal((Vector3.UnitY, second.Layer), (held.LocalPosition, held.Owner.Layer));
        Assert.Equal("Flute False False True", second.GetBelow<Player>()!.Played);
        other.OnCannedAnimEnd("Other");
        Assert.True(other.UsingProp("Music"));
        AvAvatar.UseProp("Nothing");
        stage.Play(0.02f);
        Assert.Equal((false, 0), (other.UsingProp("Music"), other._FlyingBone.ChildCount));
        Assert.Equal("", player.Played);
    }

    [Fact]
    public void It_drops_what_it_carries_and_keeps_to_what_it_drags()
    {
        Chest chest = new SceneObject("Chest").Add<Chest>();
        figure.mCarriedObject = new(chest.Owner, false);
        figure.pPlayerCarrying = true;
        figure.SetMounted(true);
        Assert.Equal((1, false), (chest.Dropped, figure.pPlayerCarrying));
        Assert.Null(figure.pCarriedObject);
        figure.SetMounted(false);
        figure.mCarriedObject = new(chest.Owner, true);
        SceneObject copy = figure.pCarriedObject!;
        figure.RemoveCarriedObject(false);
        stage.Play(0.02f);
        Assert.True(copy == null && chest != null);

        chest!.Transform.Position = new Vector3(0f, 0f, 1f);
        (figure.mDragObject, figure.pPlayerDragging) = (chest.Owner, true);
        stage.Play(3f, KeyCode.D);
        Assert.InRange(figure.Transform.EulerAngles.Y, 45f, 51f);
        figure.StopDrag(false);
        stage.Play(0.5f, KeyCode.D);
        Assert.InRange(figure.Transform.EulerAngles.Y, 80f, 120f);
    }

    private void Click(Vector3 place)
    {
        Vector3 point = stage.Camera.WorldToScreen(place);
        stage.Hand.MousePosition = new Vector2(point.X, point.Y);
        stage.Hand.MouseButtons = 1;
        stage.Play(0.04f);
        stage.Hand.MouseButtons = 0;
        stage.Play(0.02f);
    }

    private sealed class Chest : Component
    {
        public int Opened { get; private set; }

        public int Dropped { get; private set; }

        public void OnActivate() => Opened++;

        public void DropObject() => Dropped++;
    }

    private sealed class Player : Component, ICannedAnimator
    {
        public string Played { get; private set; } = "";

        public void PlayCannedAnim(string animName, bool bQuitOnMovement, bool bQuitOnEnd, bool bFreezePlayer) =>
            Played = $"{animName} {bQuitOnMovement} {bQuitOnEnd} {bFreezePlayer}";

        public void EndCannedAnim(bool bUseCallback) => Played = "";
    }
}
