/*
 * Exercises the static AvAvatar inside a game process that is started for each test and disposed
 * after it. Most tests call CreateFigure, which makes a new object AvAvatar's figure and puts a
 * Listener on it. The Listener turns the messages it receives into lines of text, so an assertion
 * on its list checks content, order and number at once. Changes that take effect with the next
 * frame need a call to Game.Advance before they can be checked. AvAvatar holds its state in static
 * members, so no other test may use it at the same time.
 */
using System.Globalization;
using Veltrix.Scenery;

namespace Framework.Tests.Avatars;

public sealed class AvAvatarTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so this initializer runs before
    /// every test body and Dispose ends the same process.
    /// </summary>
    private readonly GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);

    public void Dispose() => process.Dispose();

    [Fact]
    public void Without_a_figure_only_the_settings_change()
    {
        AvAvatar.pState = AvatarState.PAUSED;
        AvAvatar.pState = AvatarState.IDLE;
        Assert.Equal((AvatarState.IDLE, AvatarState.PAUSED), (AvAvatar.pState, AvAvatar.pPrevState));
        AvAvatar.SetPosition(Vector3.One);
        AvAvatar.TeleportTo(Vector3.One);
        AvAvatar.UseProp("Flute");
        AvAvatar.PlayAnim("Wave");
        // The calls above asked for Vector3.One, but without a figure there is nothing to move.
        // The getters fall back to zero and identity instead of failing, and forward is zero, not
        // a unit vector.
        Assert.Equal((Vector3.Zero, Quaternion.Identity, Vector3.Zero), (AvAvatar.GetPosition(), AvAvatar.GetRotation(), AvAvatar.forward));
        Assert.False(AvAvatar.TeleportToObject("Nowhere", 0f, false, 0f));

        AvAvatar.SetActive(false);
        Assert.Equal((false, true), (ObjectClickable.pGlobalActive, Veltrix.Inputs.VlxInput.pInstance.pAreInputsHidden));
        AvAvatar.SetActive(true);
        Assert.Equal((true, false), (ObjectClickable.pGlobalActive, Veltrix.Inputs.VlxInput.pInstance.pAreInputsHidden));
        AvAvatar.Destroy();
    }

    [Fact]
    public void The_figure_receives_a_message_for_every_change()
    {
        Listener figure = CreateFigure();
        AvAvatar.pState = AvatarState.IDLE;
        // Assigning the same state again is not filtered out: the expected list contains "state
        // IDLE" twice.
        AvAvatar.pState = AvatarState.IDLE;
        AvAvatar.pSubState = AvatarSubState.FLYING;
        AvAvatar.EnableAllInputs(false);
        AvAvatar.pSubState = AvatarSubState.NORMAL;
        // Assigning the property moves the figure silently, while SetPosition on the next line
        // also sends a message. That is why the list contains one "at" entry, with the second
        // position.
        AvAvatar.position = Vector3.UnitX;
        AvAvatar.SetPosition(Vector3.UnitY);
        AvAvatar.StopUseProp();
        Assert.Equal(
            ["state IDLE", "state IDLE", "left NORMAL", "no flight controls True", "rest", "left FLYING", "at <0, 1, 0>", "prop put away"], figure.Events);
        figure.Events.Clear();

        AvAvatar.SetOnlyAvatarActive(false);
        // Repeating the same value sends nothing more, so three calls leave two entries.
        AvAvatar.SetOnlyAvatarActive(false);
        AvAvatar.SetOnlyAvatarActive(true);
        Assert.Equal(["active False", "active True"], figure.Events);
        Assert.Equal((true, true), (figure.Owner.IsActive, figure.Get<CapsuleMover>()!.Enabled));
    }

    [Fact]
    public void A_clip_is_played_with_all_given_settings()
    {
        Listener figure = CreateFigure();
        // Animation messages are expected on this child called "Avatar", so it gets a Listener of
        // its own, separate from that of the figure.
        var body = new SceneObject("Avatar", figure.Transform).Add<Listener>();
        AvAvatar.PlayAnim("Wave", ClipWrap.Loop);
        // The numbers are offset 1, fade 0 and speed 2, as the expected text shows. The call
        // before it omits them and gets offset 0, fade 0.2 and speed 1.
        AvAvatar.PlayAnimInstant("Sit", 1f, 0f, ClipWrap.Hold, 2f);
        AvAvatar.PlayCannedAnim("Cast");
        Assert.Equal(["Wave Loop 0 0.2 1", "at once: Sit Hold 1 0 2", "canned Cast"], body.Events);
        Assert.Equal(2, figure.Events.Count);
    }

    [Fact]
    public void A_teleport_ends_beside_its_target_and_is_skipped_when_already_close()
    {
        Listener figure = CreateFigure();
        // The figure stands at the origin, 0.5 away from the target and so within the last
        // argument of 1. The teleport is skipped and no message is sent.
        AvAvatar.TeleportTo(new Vector3(0.5f, 0f, 0f), Vector3.Zero, 0f, false, 1f);
        Assert.Empty(figure.Events);

        var goal = new SceneObject("Goal");
        goal.Transform.Position = new Vector3(10f, 0f, 0f);
        // A turn of 90 degrees about Y makes the goal face along X, which is the direction the
        // figure must have after the teleport.
        goal.Transform.Rotation = Rotations.FromEuler(0f, 90f, 0f);
        Assert.True(AvAvatar.TeleportToObject("Goal", 2f, false, 0f));
        Assert.Equal(2f, Vector3.Distance(goal.Transform.Position, AvAvatar.position), 4);
        Assert.True(Vector3.Distance(Vector3.UnitX, AvAvatar.forward) < 0.001f);
    }

    [Fact]
    public void The_camera_is_read_once_a_frame()
    {
        SceneObject camera = AvAvatar.pAvatarCam = new SceneObject("Camera");
        Assert.Equal(Vector3.Zero, AvAvatar.AvatarCamPosition);
        camera.Transform.Position = Vector3.One;
        // The first read has stored the position for this frame, so the move of the camera stays
        // unseen until the process advances.
        Assert.Equal(Vector3.Zero, AvAvatar.AvatarCamPosition);
        process.Game.Advance(0.1f);
        Assert.Equal((Vector3.One, Vector3.UnitZ), (AvAvatar.AvatarCamPosition, AvAvatar.pAvatarCamForward));
        // The setter changes the stored value and the camera itself, so both agree without waiting
        // for a frame.
        AvAvatar.AvatarCamPosition = Vector3.UnitX;
        Assert.Equal((Vector3.UnitX, Vector3.UnitX), (AvAvatar.AvatarCamPosition, camera.Transform.Position));
    }

    [Fact]
    public void User_events_are_joined_into_one_message()
    {
        AvAvatar.AddUserEvent("a");
        AvAvatar.AddUserEvent("b");
        Assert.Equal("2:a:b:::", AvAvatar.GetUserEventMsg(true));
        // Reading the message with true leaves no event waiting.
        Assert.Equal((false, 3), (AvAvatar.HasUserEventMsg(), AvAvatar.UserEventSeqID));
    }

    /// <summary>Otherwise the next player would start with the camera, the look and the pause of the previous one.</summary>
    [Fact]
    public void Signing_out_resets_the_figure_and_its_record()
    {
        Listener figure = CreateFigure();
        AvAvatar.pAvatarCam = new SceneObject("Camera");
        AvAvatar.CreateDefault(new AvatarData { GenderType = Gender.Male });
        Assert.Equal((Gender.Male, figure.Owner), (AvatarData.GetGender(), AvatarData.pInstanceInfo.mAvatar));
        AvAvatar.pState = AvatarState.PAUSED;
        AvAvatar.SetUIActive(false);
        AvAvatar.Reset();
        AvatarData.ClearAll();
        Assert.Equal((AvatarState.NONE, AvatarState.NONE, true), (AvAvatar.pState, AvAvatar.pPrevState, ObjectClickable.pGlobalActive));
        Assert.Null(AvAvatar.pAvatarCam);
        Assert.Equal((Gender.Female, false), (AvatarData.GetGender(), AvatarData.pInitialized));
        // The figure is removed by the next frame. The reference itself is still set, so the
        // comparison relies on the component's own == operator, which treats a destroyed component
        // as null.
        process.Game.Advance(0.1f);
        Assert.True(figure == null);
    }

    private static Listener CreateFigure()
    {
        SceneObject figure = AvAvatar.pObject = new SceneObject("PfAvatar");
        figure.Add<CapsuleMover>();
        return figure.Add<Listener>();
    }

    /// <summary>
    /// Messages find these methods by name, so renaming one or changing its parameters would lose
    /// its entries.
    /// </summary>
    private sealed class Listener : Component
    {
        public List<string> Events { get; } = [];

        /// <summary>
        /// Reads the state back from AvAvatar, so the entry also shows that the new state was
        /// stored before the message was sent.
        /// </summary>
        public void OnSetState() => Events.Add($"state {AvAvatar.pState}");

        public void OnSetSubState(AvatarSubState old) => Events.Add($"left {old}");

        public void OnSetPosition(Vector3 position) => Events.Add(string.Create(CultureInfo.InvariantCulture, $"at {position}"));

        public void OnActive(bool isActive) => Events.Add($"active {isActive}");

        public void DisableFlightControls(bool isDisabled) => Events.Add($"no flight controls {isDisabled}");

        public void ResetVelocity() => Events.Add("rest");

        public void StopUseProp() => Events.Add("prop put away");

        public void PlayCannedAnim(string name) => Events.Add($"canned {name}");

        public void Animate(AvatarAnimation clip) => Events.Add(Text(clip));

        public void ApplyAnim(AvatarAnimation clip) => Events.Add("at once: " + Text(clip));

        /// <summary>
        /// Formats with the invariant culture so that 0.2 has a decimal point on every machine.
        /// </summary>
        private static string Text(AvatarAnimation clip) =>
            FormattableString.Invariant($"{clip.mName} {clip.mWrapMode} {clip.mOffset} {clip.mFadeLength} {clip.mSpeed}");
    }
}
