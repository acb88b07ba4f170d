/*
 * Checks the joysticks and buttons that are drawn on the screen and feed named inputs. AddJoystick
 * builds a joystick on the stage and registers it with VlxInput, NamedInputTests.Define then ties
 * an input to it, and the simulated hand drags it. The button tests do the same with a UIButtons
 * screen that the input finds by name or by reference. Results are read both from the widgets and
 * from VlxInput, since the two must agree.
 */
using Framework.Tests.Ui;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Framework.Tests.Ui.Inputs;

public sealed class OnScreenControlTests
{
    /// <summary>
    /// The center of the pad, which covers 100 to 300 on both axes. A press here starts the drag
    /// without an offset.
    /// </summary>
    private static readonly Vector2 RestPosition = new(200f, 200f);

    [Theory]
    [InlineData(40f, 0f, 0.297f, 0f)]
    [InlineData(0f, -80f, 0f, -1f)]
    [InlineData(200f, 10f, 1f, 0.026f)]
    [InlineData(5f, 5f, 0f, 0f)]
    public void A_joystick_follows_the_drag_and_returns_to_the_center(float x, float y, float valueX, float valueY)
    {
        using var stage = new UiStage();
        UIJoystick joystick = AddJoystick(stage, JoystickPosition.BOTTOM_LEFT);
        NamedInputTests.Define(new VlxInputInfo
        {
            _Name = "Horizontal",
            _Axis = Axis.HORIZONTAL,
            _Joystick = new JoystickConfig { _Position = JoystickPosition.BOTTOM_LEFT, _Values = new Values { _Min = -1f } },
        });
        stage.Hand.Press(RestPosition);
        stage.Hand.Move(RestPosition + new Vector2(x, y));
        // The movement (5, 5) falls within the dead zone and gives 0, while 80 downwards already
        // gives the full -1. At (200, 10) the finger is far outside, so X stops at 1 and Y keeps a
        // small share.
        Assert.Equal(valueX, joystick._Position.X, 0.001f);
        Assert.Equal(valueY, joystick._Position.Y, 0.001f);
        // However far the finger goes, the stick is drawn within the view radius. The 0.01 allows
        // for rounding.
        Assert.True(Vector3.Distance(joystick._Stick.pPosition, new Vector3(RestPosition, 0f)) <= joystick._ViewRadius + 0.01f);
        // The joystick has its value right after the move, but the axis is read after further
        // frames.
        stage.Hand.Wait(0.1f);
        Assert.Equal(valueX, VlxInput.GetAxis("Horizontal"), 0.001f);

        stage.Hand.Release();
        stage.Hand.Wait(0.1f);
        Assert.False(joystick.pIsPressed);
        Assert.Equal(0f, VlxInput.GetAxis("Horizontal"));
        // The stick must return exactly, or the next drag would start from a shifted center.
        Assert.Equal(new Vector3(RestPosition, 0f), joystick._Stick.pPosition);
    }

    [Fact]
    public void A_free_joystick_appears_under_a_resting_finger_and_hides_on_a_second_touch()
    {
        using var stage = new UiStage();
        UIJoystick joystick = AddJoystick(stage, JoystickPosition.FREE);
        stage.Hand.UsesFinger = true;
        var touchPosition = new Vector2(400f, 100f);
        // A hold of 0.8 seconds is too short to bring up the joystick, and the 1.1 seconds below
        // are enough.
        stage.Hand.Hold(touchPosition, 0.8f);
        Assert.False(joystick._Stick.pVisible);

        stage.Hand.Press(touchPosition);
        stage.Hand.Wait(1.1f);
        Assert.True(joystick._Stick.pVisible);
        // It appears at the finger, not at the rest position it was built with.
        Assert.Equal(new Vector3(touchPosition, 0f), joystick._Stick.pPosition);
        stage.Hand.Move(touchPosition + new Vector2(0f, 80f));
        Assert.Equal(new Vector2(0f, 1f), VlxInput.GetJoystickVal(JoystickPosition.FREE));

        // The first finger stays down and deflected, so the second touch alone must hide the stick
        // and reset its value.
        stage.Hand.Touches.Add(new TouchPoint(1, new Vector2(900f, 900f)));
        stage.Hand.Wait(0.1f);
        Assert.False(joystick._Stick.pVisible);
        Assert.Equal(Vector2.Zero, joystick._Position);
    }

    [Fact]
    public void A_device_with_a_mouse_gets_no_joystick_and_waits_for_none()
    {
        using var stage = new UiStage();
        // The mode of the device counts again here, which AddJoystick switches off for the other
        // tests. No finger has touched the screen, so this is a device with a mouse.
        AddJoystick(stage, JoystickPosition.BOTTOM_LEFT, joystick => joystick._IgnoreInputMode = false);
        stage.Hand.Wait(0.1f);
        Assert.Null(Finder.ByName("Joystick"));
        NamedInputTests.Define(new VlxInputInfo { _Name = "Horizontal", _Joystick = new JoystickConfig { _Position = JoystickPosition.BOTTOM_LEFT } });
        // The input must drop its joystick part. If it kept waiting for a joystick that never
        // comes, pIsReady would stay false.
        Assert.Empty(VlxInput.pInstance.GetInputForString("Horizontal")!.pModifiers);
        Assert.True(VlxInput.pInstance.pIsReady);
    }

    [Fact]
    public void Input_is_ready_even_if_a_joystick_cannot_be_created()
    {
        using var stage = new UiStage();
        // An object with the requested name but without a UIJoystick component, so no joystick can
        // come of it.
        new SceneObject("NoJoystick");
        VlxInput.pInstance.CreateJoystick(JoystickPosition.TOP_LEFT, "RS_SHARED/Controls", "NoJoystick");
        // A failed creation must count as finished, or whatever waits for the input would wait
        // forever.
        Assert.True(VlxInput.pInstance.pIsReady);
        Assert.False(VlxInput.pInstance.IsJoystickPresent(JoystickPosition.TOP_LEFT));
    }

    [Fact]
    public void A_button_on_the_screen_drives_an_input_until_the_pointer_is_lifted()
    {
        using var stage = new UiStage();
        UIButtons screen = stage.AddScreen<UIButtons>("Controls", s => stage.AddWidget<UIButton>("BtnJump", new Rect(0f, 0f, 90f, 90f), s.Transform));
        NamedInputTests.Define(
            new VlxInputInfo { _Name = "Jump", _UIButton = [new UIButtonConfig { _InterfaceName = "Controls", _ButtonName = ["BtnJump"] }] });
        stage.Game.Step(0.1f);

        stage.Hand.Press(new Vector2(40f, 40f));
        Assert.True(VlxInput.GetButtonDown("Jump"));
        stage.Hand.Wait(0.5f);
        // The press counts as new in its first frame only, while the button remains held.
        Assert.True(VlxInput.GetButton("Jump") && !VlxInput.GetButtonDown("Jump"));
        // The value grows with the time held, here to 0.5 after half a second. The tolerance
        // covers the frame of the press.
        Assert.Equal(0.5f, VlxInput.GetValue("Jump"), 0.05f);
        stage.Hand.Release();
        Assert.True(VlxInput.GetButtonUp("Jump") && !VlxInput.GetButton("Jump"));
        stage.Hand.Wait(0.1f);
        // The release, too, is reported for a short moment and must be gone after 0.1 seconds.
        Assert.False(VlxInput.GetButtonUp("Jump"));

        stage.Hand.Press(new Vector2(40f, 40f));
        // Hides the button in the middle of a press. The release then happens over an invisible
        // button, and the input must not stay held because of it.
        VlxInput.pInstance.ShowInputs(false);
        Assert.False(screen.pVisible);
        stage.Hand.Release();
        Assert.False(VlxInput.GetButton("Jump"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_button_is_hidden_while_its_input_is_disabled(bool usesReference)
    {
        using var stage = new UiStage();
        UIButtons screen = stage.AddScreen<UIButtons>("Controls", s => stage.AddWidget<UIButton>("BtnJump", new Rect(0f, 0f, 90f, 90f), s.Transform));
        UIButtonConfig config = usesReference ? new UIButtonConfig { _Interface = screen } : new UIButtonConfig { _InterfaceName = "Controls" };
        config._ButtonName = ["BtnJump"];
        NamedInputTests.Define(new VlxInputInfo { _Name = "Jump", _UIButton = [config] });
        VlxInput.pInstance.EnableInputType("Jump", InputType.BUTTONS, false);
        // Visibility follows the input at once, without a frame in between.
        Assert.False(screen.FindWidget("BtnJump")!.pVisible);
        VlxInput.pInstance.EnableInputType("Jump", InputType.BUTTONS, true);
        Assert.True(screen.FindWidget("BtnJump")!.pVisible);
    }

    private static UIJoystick AddJoystick(UiStage stage, JoystickPosition position, Action<UIJoystick>? configure = null)
    {
        UIJoystick joystick = stage.AddScreen<UIJoystick>("Joystick", screen =>
        {
            screen._Dpad = stage.AddWidget<UIWidget>("Dpad", new Rect(100f, 100f, 200f, 200f), screen.Transform);
            screen._Stick = stage.AddWidget<UIWidget>("Stick", new Rect(150f, 150f, 100f, 100f), screen.Transform, stick =>
            {
                var rect = (ElementRect)stick.Transform;
                // With the pivot in the middle, the position of the stick is its center. It must
                // then be placed again, because 150 from the rectangle above was the position of
                // its corner.
                rect.Pivot = new Vector2(0.5f);
                rect.AnchoredPosition = RestPosition;
            });
            screen.pPos = position;
            screen._DeadZone = 0.1f;
            screen._AutoHide = position == JoystickPosition.FREE;
            screen._IgnoreInputMode = true;
            // Runs last, so a test can override each setting above.
            configure?.Invoke(screen);
        });
        // Set before the joystick is registered, so that registering doesn't hide it. The name
        // passed next must match that of the screen.
        VlxInput.pInstance.pHideJoystickOnCreation = false;
        VlxInput.pInstance.JoystickPresentInScene("Joystick");
        return joystick;
    }
}
