namespace Desktop.Tests;

public sealed class OverlayTests
{
    [Fact]
    public void AnOverlayIsSeenAndItsButtonTakesTheClickFromTheGame()
    {
        using var window = new TestWindow(400, 600);
        var mouse = new SimulatedInput();
        var devices = new WithOverlays(mouse, new OverlayInput(window.Display.Overlays, window.Window));
        using var game = new Runtime(new RuntimeOptions { CanvasSize = TestWindow.Canvas, Display = window.Display, Input = devices });
        game.DebugGui = window.Display.Overlays;
        Panel panel = new SceneObject("Panel").Add<Panel>();

        mouse.Move(new Vector2(60f, 530f));
        mouse.Wait(0.1f);
        Assert.NotEqual(window.At(200, 300), window.At(60, 70));

        mouse.Press(new Vector2(60f, 530f));
        Assert.Equal(0, game.Input.Current.MouseButtons);
        mouse.Release();
        Assert.Equal(1, panel.Presses);

        mouse.Press(new Vector2(300f, 100f));
        Assert.Equal(1, game.Input.Current.MouseButtons);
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

    private sealed class WithOverlays(IInputDevices devices, OverlayInput overlays) : IInputDevices
    {
        public void Read(InputSample sample)
        {
            devices.Read(sample);
            overlays.Take(sample);
        }
    }
}
