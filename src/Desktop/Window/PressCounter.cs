using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// Counts the presses of the mouse buttons as the system reports them. The window library only reports whether a button is held at
/// the end of a frame, and so misses short clicks.
/// </summary>
internal abstract partial class PressCounter : IDisposable
{
    /// <summary>Returns the counter for this system, or null if there is none.</summary>
    public static PressCounter? Open() =>
        OperatingSystem.IsLinux() ? X11PressCounter.Open()
        : OperatingSystem.IsWindows() ? new WindowsCounter()
        : OperatingSystem.IsMacOS() ? new MacCounter()
        : null;

    /// <summary>
    /// Writes how often the primary, the secondary and the middle button were pressed since the last call, anywhere on the screen.
    /// Where the system reports it, also writes the notches of the wheel (up, down, left and right), and adds each press and release of
    /// the primary button.
    /// </summary>
    public abstract void ReadPresses(Span<int> presses, Queue<ButtonChange> primaryChanges);

    public virtual void Dispose()
    {
    }

    private sealed partial class WindowsCounter : PressCounter
    {
        private const int ButtonsSwappedMetric = 23;

        /// <summary>The key codes of the physical left, right and middle button.</summary>
        private static readonly int[] Keys = [0x01, 0x02, 0x04];

        public override void ReadPresses(Span<int> presses, Queue<ButtonChange> primaryChanges)
        {
            for (int i = 0; i < Keys.Length; i++)
            {
                // The lowest bit is set if the button was pressed since the last call.
                presses[i] = GetAsyncKeyState(Keys[i]) & 1;
            }
            if (GetSystemMetrics(ButtonsSwappedMetric) != 0)
            {
                (presses[0], presses[1]) = (presses[1], presses[0]);
            }
        }

        [LibraryImport("user32.dll")]
        private static partial short GetAsyncKeyState(int key);

        [LibraryImport("user32.dll")]
        private static partial int GetSystemMetrics(int metric);
    }

    private sealed partial class MacCounter : PressCounter
    {
        /// <summary>The event types of pressed buttons: left, right, and any other.</summary>
        private static readonly uint[] Events = [1, 3, 25];

        private readonly uint[] lastCounts = new uint[3];

        public MacCounter() => ReadPresses(stackalloc int[3], []);

        public override void ReadPresses(Span<int> presses, Queue<ButtonChange> primaryChanges)
        {
            for (int i = 0; i < Events.Length; i++)
            {
                uint count = CGEventSourceCounterForEventType(0, Events[i]);
                presses[i] = (int)(count - lastCounts[i]);
                lastCounts[i] = count;
            }
        }

        [LibraryImport("/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics")]
        private static partial uint CGEventSourceCounterForEventType(int source, uint kind);
    }
}

/// <summary>A press or release of a mouse button, and where the mouse was at that moment, in pixels of the screen.</summary>
internal readonly record struct ButtonChange(bool IsPress, Vector2 Position);
