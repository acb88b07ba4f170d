/*
 * Lets the figure walk to clicked points and objects, use props, and carry or drag things. The
 * constructor places a camera behind and above the figure, since Click turns a world position into
 * a screen point for the mouse and the game turns it back into a target. Chest and
 * AnimationRecorder stand in for game objects and record the calls they get. Each walk needs
 * stage.Wait before its result can be checked.
 */
using Framework.Tests.Pets;
using Veltrix.Scenery;

namespace Framework.Tests.Avatars;

/// <summary>Tests walks to clicked positions, and what the figure holds in its hands.</summary>
public sealed class AvatarPathTests : IDisposable
{
    private readonly FlightStage stage = new();
    private readonly AvatarController figure;

    public AvatarPathTests()
    {
        figure = stage.Figure;
        // The figure must obey both mouse and keys, because one test interrupts a clicked walk
        // with a key.
        figure._ControlMode = AvatarControlMode.BOTH;
        Camera camera = stage.Camera;
        camera.Transform.Position = new Vector3(0f, 8f, -10f);
        camera.Transform.LookAt(new Vector3(0f, 0f, 3f));
        AvAvatar.pAvatarCam = camera.Owner;
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_figure_walks_to_a_clicked_position_until_a_key_is_pressed()
    {
        List<AvatarState> states = [];
        figure.OnAvatarStateChange += () => states.Add(figure.pState);
        Click(new Vector3(3f, 0f, 6f));
        stage.Wait(0.5f);
        Assert.Equal(AvatarState.MOVING, figure.pState);
        stage.Wait(3f);
        Assert.True(Vector3.Distance(new Vector3(3f, 0f, 6f), stage.FigurePosition) < 0.3f, stage.FigurePosition.ToString());
        Assert.Equal(AvatarState.IDLE, figure.pState);
        // The list holds the state at each change, so even a short fall on level ground would be
        // noticed.
        Assert.DoesNotContain(AvatarState.FALLING, states);

        Click(new Vector3(3f, 0f, 2f));
        stage.Wait(0.5f);
        Assert.True(Vector3.Distance(new Vector3(3f, 0f, 6f), stage.FigurePosition) < 0.3f, "A click below the figure on the screen must have no effect.");

        // The figure starts near z = 6 and would reach 14. Pressing S after 0.3 seconds cancels
        // the walk for good: it stays between 5 and 10 during the 2 seconds without keys.
        Click(new Vector3(0f, 0f, 14f));
        stage.Wait(0.3f);
        stage.Wait(0.1f, KeyCode.S);
        stage.Wait(2f);
        Assert.InRange(stage.FigurePosition.Z, 5f, 10f);
    }

    [Fact]
    public void The_figure_walks_to_a_clicked_object_and_activates_it()
    {
        figure.Owner.Add<AvatarProperties>();
        Chest chest = new SceneObject("Chest").Add<Chest>();
        chest.Transform.Position = new Vector3(0f, 0f, 8f);
        ObjectClickable clickable = chest.Owner.Add<ObjectClickable>();
        // The offset moves the target in front of the chest, from z = 8 to 6. As _Range isn't set
        // yet, the first click only leads there and doesn't open the chest.
        clickable._Offset = new Vector3(0f, 0f, -2f);
        figure.OnClick(chest.Owner);
        stage.Wait(2f);
        Assert.Equal((0, 0f), (chest.OpenCount, MathF.Round(stage.FigurePosition.Z)));

        clickable._Range = 1f;
        figure.OnClick(chest.Owner);
        stage.Wait(0.5f);
        Assert.Equal(0, chest.OpenCount);
        stage.Wait(3f);
        Assert.Equal((1, 6f), (chest.OpenCount, MathF.Round(stage.FigurePosition.Z)));
        // The figure already stands at the chest, so the click opens it at once, without any time
        // passing.
        figure.OnClick(chest.Owner);
        Assert.Equal(2, chest.OpenCount);
    }

    /// <summary>A figure that was held up by an obstacle must not rush past it afterwards.</summary>
    [Fact]
    public void An_obstacle_does_not_make_the_figure_faster()
    {
        // The wall, from z = 2.75 to 3.25, blocks the straight way to z = 12, and the figure has
        // to stay in front of it.
        PetStage.AddGround("Wall", new Vector3(0f, 1f, 3f), new Vector3(4f, 2f, 0.5f));
        figure.FindPath(stage.FigurePosition, new Vector3(0f, 0f, 12f));
        float fastest = 0f;
        for (int i = 0; i < 200; i++)
        {
            stage.Wait(0.02f);
            // Vertical speed is left out so that only walking counts. The lower limit of 5 proves
            // that the figure moved at all; the upper one catches a burst of speed after being
            // held up.
            fastest = Math.Max(fastest, (figure.pVelocity with { Y = 0f }).Length());
        }
        Assert.InRange(fastest, 5f, 12.1f);
        Assert.True(stage.FigurePosition.Z < 3f);
    }

    [Fact]
    public void A_prop_is_held_in_the_hand_only_while_it_is_used()
    {
        AvatarProperties properties = figure.Owner.Add<AvatarProperties>();
        // Belongs to the first figure, which is not AvAvatar.pObject. The check at the end proves
        // that the prop's animation didn't play here too.
        AnimationRecorder otherAnimator = new SceneObject("Avatar", figure.Transform).Add<AnimationRecorder>();
        var flute = new SceneObject("Flute");
        properties._PropStates.Add(new()
        {
            _Name = "Music",
            _AnimState = "Flute",
            _FreezePlayer = true,
            _Objects = [new() { _Object = flute, _Bone = "Bone", _Offset = Vector3.UnitY }],
        });
        // Created inactive, so that the prop states and the bone are in place before the
        // controller starts. The prop is attached to the child with the name given in _Bone.
        var second = new SceneObject("Second") { IsActive = false };
        second.Add<AvatarProperties>()._PropStates = properties._PropStates;
        AvatarController secondFigure = second.Add<AvatarController>();
        secondFigure._FlyingBone = new SceneObject("Bone", second.Transform).Transform;
        second.IsActive = true;
        AvAvatar.pObject = second;
        new SceneObject("Body", second.Transform).Add<AnimationRecorder>();
        AvAvatar.UseProp("Music");
        Assert.True(secondFigure.UsingProp("Music"));
        Transform heldProp = secondFigure._FlyingBone.ChildAt(0);
        Assert.Equal((Vector3.UnitY, second.Layer), (heldProp.LocalPosition, heldProp.Owner.Layer));
        // The recorder joins the arguments in order: name, quit on movement, quit on end, freeze.
        // The last one is True because of _FreezePlayer.
        Assert.Equal("Flute False False True", second.GetBelow<AnimationRecorder>()!.PlayedAnimation);
        // Only the end of the prop's own animation may put it away, so another name is ignored.
        secondFigure.OnCannedAnimEnd("Other");
        Assert.True(secondFigure.UsingProp("Music"));
        // An unknown name still puts down the current prop. The step that follows is needed
        // because a destroyed object leaves its parent only later.
        AvAvatar.UseProp("Nothing");
        stage.Wait(0.02f);
        Assert.Equal((false, 0), (secondFigure.UsingProp("Music"), secondFigure._FlyingBone.ChildCount));
        Assert.Equal("", otherAnimator.PlayedAnimation);
    }

    [Fact]
    public void Mounting_drops_a_carried_object_and_dragging_limits_turns()
    {
        Chest chest = new SceneObject("Chest").Add<Chest>();
        figure.mCarriedObject = new(chest.Owner, false);
        figure.pPlayerCarrying = true;
        figure.SetMounted(true);
        Assert.Equal((1, false), (chest.DropCount, figure.pPlayerCarrying));
        Assert.Null(figure.pCarriedObject);
        figure.SetMounted(false);
        // With true, the figure carries a copy of the chest. Removing it must destroy the copy and
        // spare the chest; a destroyed object compares equal to null after the next step.
        figure.mCarriedObject = new(chest.Owner, true);
        SceneObject copy = figure.pCarriedObject!;
        figure.RemoveCarriedObject(false);
        stage.Wait(0.02f);
        Assert.True(copy == null && chest != null);

        chest!.Transform.Position = new Vector3(0f, 0f, 1f);
        (figure.mDragObject, figure.pPlayerDragging) = (chest.Owner, true);
        // Three seconds would be enough for far more than a quarter turn, but dragging holds the
        // figure near 45 degrees. Once the drag ends, half a second takes it past 80.
        stage.Wait(3f, KeyCode.D);
        Assert.InRange(figure.Transform.EulerAngles.Y, 45f, 51f);
        figure.StopDrag(false);
        stage.Wait(0.5f, KeyCode.D);
        Assert.InRange(figure.Transform.EulerAngles.Y, 80f, 120f);
    }

    /// <summary>
    /// Presses and releases the button in separate steps, because the game reads the mouse once per
    /// step and would miss a click that began and ended between two of them.
    /// </summary>
    private void Click(Vector3 position)
    {
        Vector3 point = stage.Camera.WorldToScreen(position);
        stage.Hand.MousePosition = new Vector2(point.X, point.Y);
        stage.Hand.MouseButtons = 1;
        stage.Wait(0.04f);
        stage.Hand.MouseButtons = 0;
        stage.Wait(0.02f);
    }

    /// <summary>
    /// The figure knows nothing of this type and reaches OnActivate and DropObject by name, so
    /// renaming either would leave its counter at zero.
    /// </summary>
    private sealed class Chest : Component
    {
        public int OpenCount { get; private set; }

        public int DropCount { get; private set; }

        public void OnActivate() => OpenCount++;

        public void DropObject() => DropCount++;
    }

    private sealed class AnimationRecorder : Component, ICannedAnimator
    {
        public string PlayedAnimation { get; private set; } = "";

        public void PlayCannedAnim(string animName, bool bQuitOnMovement, bool bQuitOnEnd, bool bFreezePlayer) =>
            PlayedAnimation = $"{animName} {bQuitOnMovement} {bQuitOnEnd} {bFreezePlayer}";

        public void EndCannedAnim(bool bUseCallback) => PlayedAnimation = "";
    }
}
