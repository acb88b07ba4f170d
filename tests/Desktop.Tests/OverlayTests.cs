/*
 * Tests debug overlays in two ways: in a real window, where a button must be visible and keep a
 * click from the game, and with the simulated gui, where a test finds controls by their texts.
 * Settings and Panel draw their controls in OnDebugGui and store what the controls return, so an
 * action shows in their properties only after that method has run again.
 */
namespace Desktop.Tests;

public sealed class OverlayTests
{
    [Fact]
    public void An_overlay_is_drawn_and_its_button_takes_the_click_from_the_game()
    {
        using var window = new TestWindow(400, 600);
        var mouse = new SimulatedInput();
        var devices = new InputWithOverlays(mouse, new OverlayInput(window.Display.Overlays, window.Window));
        using var game = new Runtime(new RuntimeOptions { CanvasSize = TestWindow.Canvas, Display = window.Display, Input = devices });
        game.DebugGui = window.Display.Overlays;
        Panel panel = new SceneObject("Panel").Add<Panel>();

        // The canvas counts y from below and the button from above: 600 - 530 = 70, which is
        // inside the button's range of 50 to 90.
        mouse.Move(new Vector2(60f, 530f));
        mouse.Wait(0.1f);
        Assert.NotEqual(window.At(200, 300), window.At(60, 70));

        mouse.Press(new Vector2(60f, 530f));
        Assert.Equal(0, game.Input.Current.MouseButtons);
        mouse.Release();
        Assert.Equal(1, panel.Presses);

        // From above this is 600 - 100 = 500, well below the button, so the game gets the press.
        mouse.Press(new Vector2(300f, 100f));
        Assert.Equal(1, game.Input.Current.MouseButtons);
    }

    [Fact]
    public void Tests_can_read_and_use_overlays_without_a_window()
    {
        using var game = new Runtime(new RuntimeOptions());
        var gui = (SimulatedDebugGui)game.DebugGui;
        Settings settings = new SceneObject("Settings").Add<Settings>();
        game.Step(0.1f);
        Assert.Equal(["Settings", "Name", "Otter", "Speed", "Loud", "Reset"], gui.Texts);

        // The text field has no name of its own; it is found by the label before it.
        gui.Type("Name", "Fox");
        // 9 is past the end of the slider and has to arrive as 2.
        gui.Slide("Speed", 9f);
        gui.Press("Loud");
        game.Step(0.1f);
        Assert.Equal(("Fox", 2f, true), (settings.Title, settings.Speed, settings.IsLoud));

        gui.Press("Reset");
        game.Step(0.1f);
        // A second step shows that the typed text doesn't come back after the title was cleared.
        game.Step(0.1f);
        Assert.Equal("", settings.Title);
    }

    private sealed class Settings : Component
    {
        private Rect area = new(0f, 0f, 300f, 200f);

        public string Title { get; private set; } = "Otter";

        public float Speed { get; private set; } = 1f;

        public bool IsLoud { get; private set; }

        protected override void OnDebugGui()
        {
            using (DebugGui.Window("Settings", ref area))
            {
                using (DebugGui.Row())
                {
                    DebugGui.Label("Name");
                    Title = DebugGui.TextField(Title);
                }
                Speed = DebugGui.Slider("Speed", Speed, 0f, 2f);
                IsLoud = DebugGui.Toggle("Loud", IsLoud);
                if (DebugGui.Button("Reset"))
                {
                    Title = "";
                }
            }
        }
    }

    private sealed class Panel : Component
    {
        public int Presses { get; private set; }

        protected override void OnDebugGui()
        {
            if (DebugGui.Button(new Rect(20f, 50f, 100f, 40f), "Press me"))
            {
                Presses++;
            }
        }
    }

    private sealed class InputWithOverlays(IInputDevices devices, OverlayInput overlays) : IInputDevices
    {
        public void Read(InputSample sample)
        {
            // The devices have to fill the sample first, because the overlays then take out of it
            // the clicks that are meant for them.
            devices.Read(sample);
            overlays.Process(sample);
        }
    }
}
