/*
 * Runs xdotool against an open window to check that WindowInput delivers buttons, keys, text,
 * wheel and touches completely, in order and in canvas units. The input tests create a
 * FocusedWindow, send events with RunXdotool, which returns only when the tool has ended, and then
 * call ReadUntil. Events thus pile up before they are read, as in a long frame, and the conditions
 * collect what each reading brings. The tests of the clipboard and the keyboard layout do without
 * a FocusedWindow.
 */
using System.Diagnostics;
using System.Globalization;
using Raylib_cs;
using Color = Engine.Color;

namespace Desktop.Tests;

public sealed class WindowInputTests
{
    [Fact]
    public void Mouse_and_keys_arrive_in_canvas_units()
    {
        using var window = new FocusedWindow();

        RunXdotool("mousedown 1");
        InputSample sample = window.ReadUntil(static s => s.MouseButtons == 1);
        // The constructor left the mouse at 150, 225 of the window, which is this point of the
        // canvas.
        Assert.Equal(new Vector2(100f, 150f), sample.MousePosition);

        // Button 4 is one notch of the wheel upwards, and the capital Q makes xdotool hold the
        // shift key too.
        RunXdotool("mouseup 1 click 4 keydown Q");
        List<char> typed = [];
        List<KeyCode> pressedKeys = [];
        float wheel = 0f;
        // Text, pressed keys and wheel turns may be spread over several readings, and each reading
        // starts from a cleared sample.
        sample = window.ReadUntil(s =>
        {
            typed.AddRange(s.TypedText);
            pressedKeys.AddRange(s.PressedKeys);
            wheel += s.Wheel.Y;
            return s.HeldKeys.Contains(KeyCode.Q) && typed.Count > 0;
        });
        RunXdotool("keyup Q");
        Assert.Equal(0, sample.MouseButtons);
        Assert.Equal(1f, wheel);
        Assert.Equal('Q', typed[0]);
        Assert.Contains(KeyCode.Q, pressedKeys);
    }

    /// <summary>Button 7 of a mouse is a turn of the wheel, or a movement of two fingers, to the right.</summary>
    [Fact]
    public void The_wheel_scrolls_to_the_right_with_positive_values()
    {
        using var window = new FocusedWindow();

        RunXdotool("click 7");
        Assert.Equal(new Vector2(1f, 0f), window.ReadUntil(static s => s.Wheel != Vector2.Zero).Wheel);
    }

    /// <summary>On a slow machine, a quick turn of the wheel takes only one frame.</summary>
    [Theory]
    [InlineData("click --repeat 5 --delay 0 5", 0f, -5f)]
    [InlineData("click --repeat 2 --delay 0 7 click 4", 2f, 1f)]
    [InlineData("click --repeat 3 --delay 0 4 click 5", 0f, 2f)]
    public void All_notches_of_the_wheel_count(string turns, float right, float up)
    {
        using var window = new FocusedWindow();

        // The key is sent after all turns, so once it has been read, no notch can still be on its
        // way.
        RunXdotool(turns + " key Q");
        Vector2 wheel = default;
        window.ReadUntil(s =>
        {
            wheel += s.Wheel;
            return s.PressedKeys.Contains(KeyCode.Q);
        });
        // Buttons 4 and 5 turn the wheel up and down. Three notches up and one down, for example,
        // add up to (0, 2).
        Assert.Equal(new Vector2(right, up), wheel);
    }

    /// <summary>Doesn't depend on timing: however many keys arrive at once, each field gets its own text.</summary>
    [Theory]
    [InlineData("a b Tab c d", "ab>cd")]
    [InlineData("a Tab c Tab e", "a>c>e")]
    [InlineData("A b Tab C d", "Ab>Cd")]
    [InlineData("a shift+Tab shift+Tab C", "a<<C")]
    public void What_is_typed_after_the_tab_key_comes_after_it(string keys, string expected)
    {
        using var window = new FocusedWindow();

        // The window library ignores a key that is pressed twice within a millisecond.
        RunXdotool("key --delay 2 " + keys);
        string typed = "";
        bool wasTabHeld = false;
        window.ReadUntil(s =>
        {
            // Text goes in before the mark for Tab. If one reading brought both the Tab and the c
            // after it, "ab>cd" would begin with "abc>" and the test would fail.
            typed += string.Concat(s.TypedText);
            bool isTabHeld = s.HeldKeys.Contains(KeyCode.Tab);
            // Marks a Tab only when it goes down, however long it is held. Two in a row, as in
            // "a<<C", therefore need a reading between them in which the key is up.
            if (isTabHeld && !wasTabHeld)
            {
                typed += s.HeldKeys.Contains(KeyCode.LeftShift) ? '<' : '>';
            }
            wasTabHeld = isTabHeld;
            return typed.Length >= expected.Length;
        });
        Assert.Equal(expected, typed);
    }

    /// <summary>Doesn't depend on timing: all clicks between two reads are delivered, however long a frame takes.</summary>
    [Fact]
    public void Clicks_between_two_frames_all_arrive()
    {
        using var window = new FocusedWindow();

        RunXdotool("click --repeat 5 --delay 0 1");
        List<int> seenButtons = [0];
        window.ReadUntil(s =>
        {
            // Notes only changes, so it doesn't matter how many readings show the same state.
            if (s.MouseButtons != seenButtons[^1])
            {
                seenButtons.Add(s.MouseButtons);
            }
            // That is the 0 at the start and two changes for each of the five clicks.
            return seenButtons.Count == 11;
        });
        Assert.Equal([0, 1, 0, 1, 0, 1, 0, 1, 0, 1, 0], seenButtons);
    }

    /// <summary>In a long frame, the mouse may have moved on before the click is read.</summary>
    [Fact]
    public void Clicks_and_drags_arrive_where_they_were_made()
    {
        using var window = new FocusedWindow();

        // A click in another window comes first. The pauses leave time to notice where the mouse is, also on a busy machine.
        RunXdotool($"mousemove --window {window.Id} 600 600 sleep 0.1 click 1 sleep 0.1");
        // With no button held, a mouse outside the window is reported at a negative position,
        // although 600 would be (600 - 100) / 0.5 = 1000 on the canvas.
        window.ReadUntil(static s => s.MousePosition.X < 0f);
        string MoveTo(int x, int y) => $"mousemove --window {window.Id} {x} {y} sleep 0.1";
        // On the canvas, the mouse is pressed at 100, 150 and released at 200, 150, then clicks at
        // 150, 300 and ends at 300, 450. All of this is over before the first reading.
        RunXdotool($"{MoveTo(150, 225)} mousedown 1 sleep 0.1 {MoveTo(200, 225)} mouseup 1 sleep 0.1 {MoveTo(175, 150)} click 1 sleep 0.1 {MoveTo(250, 75)}");
        List<(int Buttons, Vector2 Position)> seen = [];
        window.ReadUntil(s =>
        {
            seen.Add((s.MouseButtons, s.MousePosition));
            return s.MouseButtons == 0 && s.MousePosition.X == 300f;
        });
        // The list has to match exactly: each press and release has its own reading at its own
        // place, the move between the drag and the click has none, and the click outside the
        // window left no trace.
        Assert.Equal(
            [(1, new Vector2(100f, 150f)), (0, new Vector2(200f, 150f)), (1, new Vector2(150f, 300f)), (0, new Vector2(150f, 300f)), (0, new Vector2(300f, 450f))],
            seen);
    }

    /// <summary>The game hides the system's cursor inside the window.</summary>
    [Fact]
    public void A_drag_can_end_outside_the_window()
    {
        using var window = new FocusedWindow();
        // The size is that of the window, so applying the settings doesn't resize it.
        var screen = new ScreenState(new Vector2(400f, 300f)) { IsCursorVisible = false };

        window.Window.ApplySettings(screen);
        RunXdotool("mousedown 1");
        window.ReadUntil(static s => s.MouseButtons == 1);
        RunXdotool($"mousemove --window {window.Id} 650 650");
        // While a button is held, positions go on past the edge: (650 - 100) / 0.5 = 1100.
        window.ReadUntil(static s => s.MousePosition.X > 400f);
        // Applies the settings once more while the mouse is outside with its button down; the
        // release must still arrive afterwards.
        window.Window.ApplySettings(screen);
        RunXdotool("mouseup 1");
        window.ReadUntil(static s => s.MouseButtons == 0);
    }

    [Fact]
    public void The_control_key_turns_the_mouse_into_two_touches()
    {
        using var window = new FocusedWindow();

        RunXdotool("keydown ctrl");
        // The key has to be read before the mouse moves, because the first touch stays at the
        // place where the mouse is now.
        window.ReadUntil(static s => s.HeldKeys.Contains(KeyCode.LeftControl));
        RunXdotool($"mousemove --window {window.Id} 200 225 mousedown 1");
        InputSample sample = window.ReadUntil(static s => s.Touches.Count == 2 && s.MousePosition.X == 200f);
        // The press has become touches, so it must not count as a mouse button as well.
        Assert.Equal(0, sample.MouseButtons);
        Assert.Equal([new TouchPoint(0, new Vector2(100f, 150f)), new TouchPoint(1, new Vector2(200f, 150f))], sample.Touches);

        RunXdotool($"keyup ctrl mousemove --window {window.Id} 175 225");
        sample = window.ReadUntil(static s => s.MousePosition.X == 150f);
        // Letting go of the key doesn't end the touches; the second still follows the mouse, now
        // at (175 - 100) / 0.5 = 150.
        Assert.Equal([new TouchPoint(0, new Vector2(100f, 150f)), new TouchPoint(1, new Vector2(150f, 150f))], sample.Touches);
        RunXdotool("mouseup 1");
        window.ReadUntil(static s => s.Touches.Count == 0);

        // A press that began without the control key stays a mouse press.
        RunXdotool("mousedown 1");
        // The press has to be read before the key is sent, or the two could be taken for a touch.
        window.ReadUntil(static s => s.MouseButtons == 1);
        RunXdotool("keydown ctrl");
        window.ReadUntil(static s => s.MouseButtons == 1 && s.HeldKeys.Contains(KeyCode.LeftControl));
        RunXdotool("mouseup 1 keyup ctrl");
    }

    /// <summary>If the primary button is the right one, only that button taps.</summary>
    [Fact]
    public void The_primary_button_taps_even_if_the_buttons_are_swapped()
    {
        using var window = new FocusedWindow();
        // Declared after the window and so disposed before it, which restores the buttons first.
        using var _ = new SwappedButtons();

        // xdotool's button numbers go through the swapped mapping, so 1 arrives as the right
        // button with the value 2, and 3 as the primary one with the value 1.
        Assert.Equal(2, Click(1));
        Assert.Equal(1, Click(3));

        int Click(int button)
        {
            RunXdotool($"click {button}");
            int seenButtons = 0;
            window.ReadUntil(s =>
            {
                seenButtons |= s.MouseButtons;
                // Waits for the release too, so that the next click starts with no button down.
                return seenButtons != 0 && s.MouseButtons == 0;
            });
            return seenButtons;
        }
    }

    /// <summary>The window library reports an empty clipboard with an error that also occurs when no window can be opened.</summary>
    [Fact]
    public void A_clipboard_without_text_is_read_as_empty()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The clipboard is the user's own.");
        using var window = new TestWindow();

        Assert.Equal("", new WindowClipboard().Text);
    }

    /// <summary>The last layout has no Latin letters.</summary>
    [Fact]
    public void Finds_the_keys_of_shortcuts_after_each_change_of_the_keyboard_layout()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The keyboard layout is the user's own.");
        // Key codes name places on a US keyboard. The French A is where the US layout has Q, and
        // the Dvorak V where it has the period. For the Russian layout, the US places are
        // expected.
        foreach ((string layout, KeyCode[] keys) in new (string, KeyCode[])[]
        {
            ("us", [KeyCode.A, KeyCode.V]), ("fr", [KeyCode.Q, KeyCode.V]), ("us(dvorak)", [KeyCode.A, KeyCode.Period]), ("ru", [KeyCode.A, KeyCode.V]),
        })
        {
            Run("setxkbmap", layout);
            // An answer kept from the layout before would fail here: A moves to Q with the second
            // layout and back with the third.
            Assert.Equal(keys, [LetterKeys.Find('A'), LetterKeys.Find('V')]);
        }
        // The layout belongs to the whole display, so the tests that follow get back the one this
        // test began with.
        Run("setxkbmap", "us");
    }

    private static string RunXdotool(string arguments) => Run("xdotool", arguments);

    private static string Run(string program, string arguments)
    {
        using Process tool = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true })!;
        // The output has to be read before the wait, since a program blocks when the pipe is full.
        string output = tool.StandardOutput.ReadToEnd();
        Assert.True(tool.WaitForExit(10_000), $"{program} did not end");
        return output;
    }

    /// <summary>A window with the keyboard focus, and the mouse at 100, 150 of its canvas.</summary>
    private sealed class FocusedWindow : IDisposable
    {
        private readonly TestWindow window = new(400, 300);
        private readonly WindowInput input;

        public FocusedWindow()
        {
            window.Draw(static frame => frame.AddPass(Color.Black));
            input = new WindowInput(window.Window, new OverlayInput(window.Display.Overlays, window.Window));
            // Finds the window by its title, which has to be the same as in TestWindow.
            Id = RunXdotool("search --name \"Quillhaven test\"").Trim();
            try
            {
                // The canvas fills the middle 200 of the window's 400 pixels at half size, so
                // window x becomes (x - 100) / 0.5 and window y becomes (300 - y) / 0.5.
                RunXdotool($"windowfocus --sync {Id} mousemove --window {Id} 150 225");
                ReadUntil(static s => s.MousePosition.X == 100f);
            }
            catch
            {
                // Only one window can be open at a time.
                Dispose();
                // The caller never gets this object when the constructor fails, so nobody else
                // could close the window.
                throw;
            }
        }

        public GameWindow Window => window.Window;

        /// <summary>The window's ID for xdotool.</summary>
        public string Id { get; }

        /// <summary>
        /// Each call makes its own sample, so a result stays unchanged while later calls read on.
        /// The condition sees each reading once, and the wait ends with an exception after 3000
        /// attempts, at least 30 seconds.
        /// </summary>
        public InputSample ReadUntil(Predicate<InputSample> isExpected)
        {
            var sample = new InputSample();
            for (int attempt = 0; attempt < 3000; attempt++)
            {
                // No frames are drawn in this loop, so the events have to be fetched from the
                // system explicitly.
                Raylib.PollInputEvents();
                sample.Clear();
                input.Read(sample);
                if (isExpected(sample))
                {
                    return sample;
                }
                System.Threading.Thread.Sleep(10);
            }
            throw new TimeoutException(string.Create(
                CultureInfo.InvariantCulture, $"The input did not arrive; the mouse is at {sample.MousePosition}, buttons {sample.MouseButtons}."));
        }

        public void Dispose()
        {
            // The input was built on the window, so it is disposed first.
            input.Dispose();
            window.Dispose();
        }
    }
}
