/*
 * Checks how named inputs get their values from keys, the mouse, touches and configuration. Most
 * tests start a UiStage, pass definitions to Define, hold keys on the simulated hand, let time
 * pass and then query VlxInput. The template test instead starts its own Runtime on a temporary
 * folder, because there the definitions come from an XML file. Step advances the game once and is
 * used where a press or release must be seen in its first frame, while Wait is used for values
 * that change over time.
 */
using System.IO;
using Framework.Tests.Ui;
using Veltrix.Inputs;

namespace Framework.Tests.Ui.Inputs;

public sealed class NamedInputTests
{
    /// <summary>
    /// A step of 2 changes the value by 2 per second. The upper end isn't set here, and the tests
    /// rely on its default being 1.
    /// </summary>
    private static readonly Values FullRange = new() { _Min = -1f, _Step = 2f };

    [Fact]
    public void Held_keys_move_an_axis_gradually_and_release_resets_it()
    {
        using var stage = new UiStage();
        Define(new VlxInputInfo
        {
            _Name = "Horizontal",
            _Keys =
            [
                new KeyConfig { _Key = KeyCode.Left, _KeyName = "a", _Values = new Values { _Min = -1f, _Step = -2f } },
                new KeyConfig { _Key = KeyCode.Right, _Values = FullRange },
            ],
        });
        Assert.True(VlxInput.pInstance.pIsReady);

        stage.Hand.HeldKeys.Add(KeyCode.Right);
        stage.Hand.Wait(0.25f);
        // A quarter of a second at 2 per second gives 0.5. The name is written in lower case here
        // to show that case doesn't matter.
        Assert.Equal(0.5f, VlxInput.GetAxis("horizontal"), 0.001f);
        stage.Hand.Wait(1f);
        Assert.Equal(1f, VlxInput.GetAxis("Horizontal"));

        // A belongs to the first key entry through its _KeyName, next to Left. Right is still
        // held, so this also shows that A prevails over it.
        stage.Hand.HeldKeys.Add(KeyCode.A);
        stage.Hand.Wait(2f);
        Assert.Equal(-1f, VlxInput.GetAxis("Horizontal"));

        stage.Hand.HeldKeys.Clear();
        // A single step, so that the release is still new when GetKeyUp asks for it.
        stage.Game.Step(0.1f);
        Assert.True(VlxInput.GetKeyUp("Horizontal"));
        // The value drops to 0 at once. At 2 per second, 0.1 seconds would have brought it from -1
        // to no more than -0.8.
        Assert.Equal(0f, VlxInput.GetAxis("Horizontal"));
    }

    [Fact]
    public void Typing_in_a_text_field_moves_no_axis()
    {
        using var stage = new UiStage();
        Define(new VlxInputInfo { _Name = "Horizontal", _Keys = [new KeyConfig { _KeyName = "d", _Values = FullRange }] });
        InputField field = UiStage.AddElement("Name", new Rect(0f, 0f, 300f, 90f), stage.AddScreen<RecordingScreen>("Screen").Transform).Add<InputField>();
        // The focus must be set before the key goes down, so that the press itself is already
        // taken by the field.
        field.Focus();
        stage.Hand.HeldKeys.Add(KeyCode.D);
        stage.Game.Step(0.1f);
        Assert.False(VlxInput.GetKeyDown("Horizontal") || VlxInput.IsPressed("Horizontal"));
        stage.Hand.Wait(0.5f);
        Assert.Equal(0f, VlxInput.GetAxis("Horizontal"));
        // D is still held, so the axis must start to move without a new press.
        field.Unfocus();
        stage.Hand.Wait(0.5f);
        Assert.True(VlxInput.GetAxis("Horizontal") > 0f);
    }

    [Fact]
    public void An_undefined_input_name_means_the_key_or_button_of_that_name()
    {
        using var stage = new UiStage();
        // With no definitions at all, the names below can only be resolved by the fallback.
        Define();
        stage.Hand.HeldKeys.Add(KeyCode.Space);
        stage.Hand.HeldKeys.Add(KeyCode.Digit1);
        stage.Game.Step(0.1f);
        // Space is held for both "space" and "Jump", as no other key but 1 is down. GetKeyDown
        // needs the first frame after the press, hence the single step.
        Assert.True(VlxInput.GetKey("space") && VlxInput.GetKeyDown("1") && VlxInput.GetButton("Jump"));
        // An unknown name gives false and doesn't throw. IsPressed and GetAxis, unlike GetKey,
        // don't fall back to a key of that name.
        Assert.False(VlxInput.GetKey("no such key") || VlxInput.IsPressed("space"));
        Assert.Equal(0f, VlxInput.GetAxis("space"));
    }

    [Fact]
    public void A_half_axis_returns_to_zero_when_the_mouse_stops()
    {
        using var stage = new UiStage();
        Define(new VlxInputInfo
        {
            _Name = "Right",
            _Axis = Axis.HORIZONTAL_POSITIVE,
            _MouseAccelerometer = [new MouseAccelerometerConfig { _Name = "Mouse X", _Type = InputType.MOUSE, _Values = FullRange }],
        });
        stage.Hand.Move(new Vector2(1f, 0f));
        Assert.Equal(1f, VlxInput.GetValue("Right"));
        stage.Hand.Wait(0.1f);
        // The value must neither stay at the last movement nor fall to the minimum of -1.
        Assert.Equal(0f, VlxInput.GetValue("Right"));
    }

    [Theory]
    [InlineData(GroupType.EXCLUDE, GroupType.EXCLUDE, Platform.PlatformType.iOS, true)]
    [InlineData(GroupType.INCLUDE, GroupType.EXCLUDE, Platform.PlatformType.iOS, false)]
    [InlineData(GroupType.EXCLUDE, GroupType.EXCLUDE, Platform.PlatformType.Android, false)]
    [InlineData(GroupType.EXCLUDE, GroupType.INCLUDE, Platform.PlatformType.Android, true)]
    [InlineData(GroupType.EXCLUDE, GroupType.INCLUDE, Platform.PlatformType.iOS, false)]
    public void Scenes_and_platforms_switch_an_input_off(GroupType scenes, GroupType platforms, Platform.PlatformType platform, bool isActive)
    {
        using var stage = new UiStage();
        Define(new VlxInputInfo
        {
            _Name = "Jump",
            _Keys = [new KeyConfig { _KeyName = "space" }],
            _Scenes = new SceneConfig { _GroupType = scenes, _Scenes = ["Elsewhere"] },
            _Platforms = new PlatformConfig
            {
                _GroupType = platforms,
                _InputTypePlatformMap = [new InputTypePlatformMap { _InputType = InputType.KEYBOARD, _Platforms = [platform] }],
            },
        });
        stage.Hand.HeldKeys.Add(KeyCode.Space);
        stage.Game.Step(0.1f);
        // The current scene isn't "Elsewhere", so excluding that scene keeps the input and
        // including it switches the input off. The platform is Android here, so excluding Android
        // or including just iOS switches the keyboard off. Both conditions must be met.
        Assert.Equal(isActive, VlxInput.IsPressed("Jump"));
        VlxInput.pInstance.EnableInputType("Jump", InputType.KEYBOARD, enable: true);
        // Enabling the type can't override the scene and platform rules.
        Assert.Equal(isActive, VlxInput.IsPressed("Jump"));
        // Disabling takes effect at once, without another frame, even though Space is still held.
        VlxInput.pInstance.EnableInputType("Jump", InputType.KEYBOARD, enable: false);
        Assert.False(VlxInput.IsPressed("Jump"));
    }

    [Fact]
    public void Fingers_and_mouse_decide_the_input_mode()
    {
        using var stage = new UiStage();
        Assert.Equal(InputMode.MOUSE, VlxInput.pInstance.pInputMode);
        stage.Hand.Touches.Add(new TouchPoint(0, new Vector2(50f, 50f)));
        stage.Game.Step(0.1f);
        Assert.Equal(InputMode.TOUCH, VlxInput.pInstance.pInputMode);
        Assert.Equal(new Vector3(50f, 50f, 0f), VlxInput.GetFingerOrMousePos(0));
        // No finger has the id 3, which gives null and not a zero position.
        Assert.Null(VlxInput.GetFingerOrMousePos(3));
        stage.Hand.Touches.Clear();
        stage.Hand.Wait(0.1f);
        // Lifting the finger isn't enough to leave touch mode. The mouse has to move first.
        Assert.Equal(InputMode.TOUCH, VlxInput.pInstance.pInputMode);
        stage.Hand.Move(new Vector2(10f, 10f));
        Assert.Equal(InputMode.MOUSE, VlxInput.pInstance.pInputMode);
    }

    [Fact]
    public void Inputs_are_defined_by_the_template()
    {
        string folder = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(Path.Combine(folder, "PfInputManager.template.xml"), """
            <Object>
              <InputManager>
                <_Input>
                  <Item _Name="Vertical" _Axis="VERTICAL">
                    <_Scenes _GroupType="EXCLUDE" _Scenes="Login, Startup"/>
                    <_Platforms>
                      <_InputTypePlatformMap><Item _InputType="MOUSE, TOUCH" _Platforms="iOS, WSA"/></_InputTypePlatformMap>
                    </_Platforms>
                    <_Keys>
                      <Item _Key="Up" _AltKey="W"><_Values _Min="-1" _Max="1" _Step="2"/></Item>
                      <Item _KeyName="down" _AltKeyName="s"><_Values _Min="-1" _Max="1" _Step="-2"/></Item>
                    </_Keys>
                    <_Touches><Item _Touches="SWIPE_UP, SWIPE_DOWN"/></_Touches>
                    <_Joystick _Position="BOTTOM_LEFT" _ResourcesPath="RS_SHARED/PfUiJoystick" _TemplateName="PfUiJoystick"/>
                  </Item>
                </_Input>
              </InputManager>
            </Object>
            """);
        try
        {
            var hand = new SimulatedInput();
            using var game = new Runtime(new RuntimeOptions { Input = hand, BuiltInContentFolder = folder });
            // The template refers to InputManager by name, so its assembly must be registered
            // before Init loads the template.
            game.Assets.Types.Add(typeof(InputManager).Assembly);
            VlxInput.Init();
            Assert.True(VlxInput.pInstance.pIsReady);
            // The number follows from the template above and must change with it.
            Assert.Equal(5, VlxInput.pInstance.GetInputForString("Vertical")!.pModifiers.Count);
            // S is the alternative key of the "down" entry, whose step is negative.
            hand.HeldKeys.Add(KeyCode.S);
            hand.Wait(1f);
            Assert.Equal(-1f, VlxInput.GetAxis("Vertical"));

            VlxInput.pInstance.ShowTweak(true);
            var window = (SimulatedDebugGui)game.DebugGui;
            window.Press("Vertical");
            // Each action in the window needs a frame to take effect before the next one can rely
            // on it.
            hand.Wait(0.02f);
            // Replaces a field that shows 1 with 3, which raises the maximum once Update is
            // pressed.
            window.Type("1", "3");
            hand.Wait(0.02f);
            window.Press("Update");
            hand.HeldKeys.Add(KeyCode.W);
            hand.Wait(2f);
            // S is still held, so W must prevail over it, and 3 can be reached only with the new
            // maximum.
            Assert.Equal(3f, VlxInput.GetAxis("Vertical"));
            Assert.Contains("KeyConf : Up | W", window.Texts);
            window.Press("X");
            hand.Wait(0.02f);
            // The manager is still found, so closing the window disables it but doesn't destroy
            // it.
            Assert.False(Finder.OfType<InputManager>()!.Enabled);
        }
        finally
        {
            // The game is declared inside the try block, so it is disposed before its content
            // folder is deleted, even when an assertion fails.
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>
    /// Creates an InputManager with these definitions, also for OnScreenControlTests. A Runtime
    /// must already be running. UpdateInputs has to follow the assignment so that the definitions
    /// are applied, and a call without arguments gives an empty array, not null.
    /// </summary>
    internal static void Define(params VlxInputInfo[] inputs)
    {
        InputManager manager = new SceneObject("Inputs").Add<InputManager>();
        manager._Input = inputs;
        manager.UpdateInputs();
    }
}
