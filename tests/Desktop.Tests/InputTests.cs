/*
 * Sends real mouse and key events with xdotool to an open window and checks what WindowInput makes
 * of them. The input tests open a Desk, which focuses the window and puts the mouse in a known
 * place, then alternate between Tool, which sends events, and ReadUntil, which polls and reads
 * until a condition holds. Buttons and keys belong to the whole display, so the tests let go of
 * what they press.
 */
using System.Diagnostics;
using System.Globalization;
using Raylib_cs;
using Color = Engine.Color;

namespace Desktop.Tests;

public sealed class InputTests
{
    [Fact]
    public void Mouse_and_keys_arrive_in_canvas_units()
    {
        using var desk = new Desk();

        Tool("mousedown 1");
        InputSample sample = desk.ReadUntil(static s => s.MouseButtons == 1);
        Assert.Equal(new Vector2(100f, 150f), sample.MousePosition);

        Tool("mouseup 1 click 4 keydown Q");
        List<char> typed = [];
        List<KeyCode> struck = [];
        float wheel = 0f;
        // The sample is cleared before each reading, so text, keys and wheel turns have to be
        // added up here.
        sample = desk.ReadUntil(s =>
        {
            typed.AddRange(s.TypedText);
            struck.AddRange(s.StruckKeys);
            wheel += s.Wheel.Y;
            return s.HeldKeys.Contains(KeyCode.Q) && typed.Count > 0;
        });
        // Lets go of the key before the checks, so that a failed one doesn't leave it down.
        Tool("keyup Q");
        Assert.Equal(0, sample.MouseButtons);
        Assert.Equal(1f, wheel);
        Assert.Equal('Q', typed[0]);
        Assert.Contains(KeyCode.Q, struck);
    }

    /// <summary>No clock is in it: however long a frame takes, all clicks between two readings are made up for.</summary>
    [Fact]
    public void Clicks_between_two_frames_all_arrive()
    {
        using var desk = new Desk();

        Tool("click --repeat 5 --delay 0 1");
        List<int> seen = [];
        desk.ReadUntil(s =>
        {
            seen.Add(s.MouseButtons);
            return seen.Count(static buttons => buttons == 1) == 5 && s.MouseButtons == 0;
        });
        // Five presses and five releases make ten readings in turn. Those before the first press
        // are skipped, because their number depends on timing.
        Assert.Equal([1, 0, 1, 0, 1, 0, 1, 0, 1, 0], seen.SkipWhile(static buttons => buttons == 0));
    }

    [Fact]
    public void With_the_control_key_the_mouse_has_two_fingers()
    {
        using var desk = new Desk();

        Tool("keydown ctrl");
        desk.ReadUntil(static s => s.HeldKeys.Contains(KeyCode.LeftControl));
        Tool($"mousemove --window {desk.Id} 200 225 mousedown 1");
        // The move and the press may come in different readings, so the condition waits for both.
        InputSample sample = desk.ReadUntil(static s => s.Touches.Count == 2 && s.MousePosition.X == 200f);
        Assert.Equal(0, sample.MouseButtons);
        // The first finger stays where the mouse was when the control key went down; the second
        // goes with the mouse.
        Assert.Equal([new TouchPoint(0, new Vector2(100f, 150f)), new TouchPoint(1, new Vector2(200f, 150f))], sample.Touches);

        Tool($"keyup ctrl mousemove --window {desk.Id} 175 225");
        sample = desk.ReadUntil(static s => s.MousePosition.X == 150f);
        // Without the key, the touches last as long as the button is held. Only the second one has
        // moved.
        Assert.Equal([new TouchPoint(0, new Vector2(100f, 150f)), new TouchPoint(1, new Vector2(150f, 150f))], sample.Touches);
        Tool("mouseup 1");
        desk.ReadUntil(static s => s.Touches.Count == 0);

        // A press that has begun stays the mouse's.
        Tool("mousedown 1");
        desk.ReadUntil(static s => s.MouseButtons == 1);
        Tool("keydown ctrl");
        desk.ReadUntil(static s => s.MouseButtons == 1 && s.HeldKeys.Contains(KeyCode.LeftControl));
        Tool("mouseup 1 keyup ctrl");
    }

    /// <summary>Whoever has the primary button on the right taps with that one only.</summary>
    [Fact]
    public void Swapped_buttons_keep_their_meaning()
    {
        using var desk = new Desk();
        using var _ = new SwappedButtons();

        // The swapped mapping turns xdotool's button 1 into the right one, bit 2, and its button 3
        // into the left one, bit 1.
        Assert.Equal(2, Click(1));
        Assert.Equal(1, Click(3));

        int Click(int button)
        {
            Tool($"click {button}");
            int seen = 0;
            desk.ReadUntil(s =>
            {
                // Gathers the bits of all readings, so a click that also tapped with the other
                // button would give 3.
                seen |= s.MouseButtons;
                return seen != 0 && s.MouseButtons == 0;
            });
            return seen;
        }
    }

    /// <summary>The window's library reports it with an error that also comes when no window can be opened.</summary>
    [Fact]
    public void A_clipboard_without_text_is_pasted_as_nothing()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The clipboard is the user's own.");
        using var window = new TestWindow();

        Assert.Equal("", new WindowClipboard().Text);
    }

    private static string Tool(string arguments)
    {
        using Process tool = Process.Start(new ProcessStartInfo("xdotool", arguments) { RedirectStandardOutput = true })!;
        // Reads before waiting, because a tool that fills the pipe would otherwise never end.
        string output = tool.StandardOutput.ReadToEnd();
        Assert.True(tool.WaitForExit(10_000), "xdotool did not end");
        return output;
    }

    /// <summary>A window that has the keyboard, with the mouse at 100, 150 of its canvas.</summary>
    private sealed class Desk : IDisposable
    {
        private readonly TestWindow window = new(400, 300);
        private readonly WindowInput input;

        public Desk()
        {
            window.Draw(static frame => frame.AddPass(Color.Black));
            input = new WindowInput(window.Window, new OverlayInput(window.Display.Overlays, window.Window));
            Id = Tool("search --name \"Quillhaven test\"").Trim();
            try
            {
                // The 400 x 600 canvas is shown at half size in the middle of the 400 x 300
                // window, so it starts at x = 100. The point 150, 225 is then (150 - 100) / 0.5 =
                // 100 and, with y up, (300 - 225) / 0.5 = 150.
                Tool($"windowfocus --sync {Id} mousemove --window {Id} 150 225");
                ReadUntil(static s => s.MousePosition.X == 100f);
            }
            catch
            {
                // There can be only one window at a time.
                Dispose();
                // A using statement can't dispose an object whose constructor throws, so the
                // window is closed here.
                throw;
            }
        }

        /// <summary>The window's number for xdotool.</summary>
        public string Id { get; }

        /// <summary>
        /// Passes each reading to the condition once and in order, so a condition may collect
        /// things on the way. Gives up after 3000 attempts with pauses of 10 ms, which is at least
        /// 30 seconds.
        /// </summary>
        public InputSample ReadUntil(Predicate<InputSample> isThere)
        {
            var sample = new InputSample();
            for (int attempt = 0; attempt < 3000; attempt++)
            {
                Raylib.PollInputEvents();
                sample.Clear();
                input.Read(sample);
                if (isThere(sample))
                {
                    return sample;
                }
                System.Threading.Thread.Sleep(10);
            }
            throw new TimeoutException(string.Create(CultureInfo.InvariantCulture, $"The input did not arrive; the mouse is at {sample.MousePosition}, buttons {sample.MouseButtons}."));
        }

        public void Dispose()
        {
            input.Dispose();
            window.Dispose();
        }
    }
}
