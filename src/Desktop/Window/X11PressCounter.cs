using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Threading;

namespace Desktop;

/// <summary>
/// Counts mouse presses on a separate connection to the X11 display. The events don't contain the mouse position, so a thread requests
/// it at once, even during a long frame.
/// </summary>
internal sealed unsafe partial class X11PressCounter : PressCounter
{
    private const int AllMasterDevices = 1;
    private const int RawButtonPress = 15;
    private const int RawButtonRelease = 16;
    private const int GenericEvent = 35;
    private const int MaxButtons = 256;
    private const short DataToRead = 1;

    /// <summary>How long the thread waits for events before it checks whether the counter is closed.</summary>
    private const int WaitMilliseconds = 100;

    /// <summary>How long a frame waits at most for a thread that is behind.</summary>
    private static readonly TimeSpan CatchUpTimeout = TimeSpan.FromSeconds(0.2);

    // An event's fields are read by their offsets in memory, in bytes.
    private const int EventSize = 192;
    private const int KindOffset = 36;
    private const int DataOffset = 48;
    private const int ButtonOffset = 56;

    private readonly nint display;
    private readonly ConcurrentQueue<(int Button, ButtonChange Change)> newChanges = new();
    private readonly Thread thread;
    private readonly Func<bool> isUpToDate;
    private volatile bool isWaiting;
    private volatile bool isClosing;

    private X11PressCounter(nint display)
    {
        this.display = display;
        // Unread data are checked first, because the thread stops waiting before it reads them.
        isUpToDate = () => !WaitForData(0) && isWaiting;
        thread = new Thread(Watch) { Name = "Mouse", IsBackground = true };
        thread.Start();
    }

    public static new X11PressCounter? Open()
    {
        nint display = NativeLibrary.TryLoad("libXi.so.6", out _) ? XOpenDisplay(0) : 0;
        if (display == 0)
        {
            return null;
        }
        // From this version on, presses are also reported while the window has grabbed the mouse.
        int major = 2;
        int minor = 2;
        if (XQueryExtension(display, "XInputExtension", out _, out _, out _) == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
        {
            _ = XCloseDisplay(display);
            return null;
        }
        byte* eventBits = stackalloc byte[4];
        eventBits[RawButtonPress / 8] = 1 << (RawButtonPress % 8);
        eventBits[RawButtonRelease / 8] = 1 << (RawButtonRelease % 8);
        var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = eventBits };
        _ = XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
        _ = XFlush(display);
        return new X11PressCounter(display);
    }

    public override void ReadPresses(Span<int> presses, Queue<ButtonChange> primaryChanges)
    {
        // A press that is counted only after its release would be taken for another click.
        SpinWait.SpinUntil(isUpToDate, CatchUpTimeout);
        presses.Clear();
        while (newChanges.TryDequeue(out (int Button, ButtonChange Change) next))
        {
            presses[next.Button] += next.Change.IsPress ? 1 : 0;
            if (next.Button == 0)
            {
                primaryChanges.Enqueue(next.Change);
            }
        }
    }

    public override void Dispose()
    {
        isClosing = true;
        thread.Join();
        _ = XCloseDisplay(display);
    }

    private void Watch()
    {
        byte* eventData = stackalloc byte[EventSize];
        while (!isClosing)
        {
            if (XPending(display) == 0)
            {
                isWaiting = true;
                WaitForData(WaitMilliseconds);
                isWaiting = false;
                continue;
            }
            _ = XNextEvent(display, eventData);
            if (*(int*)eventData != GenericEvent || XGetEventData(display, eventData) == 0)
            {
                continue;
            }
            int kind = *(int*)(eventData + KindOffset);
            if (kind is RawButtonPress or RawButtonRelease)
            {
                int button = GetLogicalButton(*(int*)(*(byte**)(eventData + DataOffset) + ButtonOffset)) switch
                {
                    1 => 0, 3 => 1, 2 => 2, >= 4 and <= 7 and int wheel => wheel - 1, _ => -1,
                };
                if (button >= 0)
                {
                    _ = XQueryPointer(display, XDefaultRootWindow(display), out _, out _, out int x, out int y, out _, out _, out _);
                    newChanges.Enqueue((button, new ButtonChange(kind == RawButtonPress, new Vector2(x, y))));
                }
            }
            XFreeEventData(display, eventData);
        }
    }

    /// <summary>Returns whether there are unread data from the display.</summary>
    private bool WaitForData(int milliseconds)
    {
        var connection = new PollRequest { File = XConnectionNumber(display), Events = DataToRead };
        return Poll(ref connection, 1, milliseconds) > 0;
    }

    /// <summary>
    /// Returns the logical number of a button. Presses are reported with the mouse's physical numbers, which left-handed users may
    /// have swapped.
    /// </summary>
    private int GetLogicalButton(int button)
    {
        byte* logicalButtons = stackalloc byte[MaxButtons];
        int count = XGetPointerMapping(display, logicalButtons, MaxButtons);
        return button > 0 && button <= count ? logicalButtons[button - 1] : button;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int XQueryExtension(nint display, string name, out int code, out int firstEvent, out int firstError);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetPointerMapping(nint display, byte* logicalButtons, int capacity);

    [LibraryImport("libX11.so.6")]
    private static partial int XConnectionNumber(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XQueryPointer(
        nint display, nint window, out nint root, out nint child, out int x, out int y, out int windowX, out int windowY, out uint state);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, byte* eventData);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, byte* eventData);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, byte* eventData);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nint window, EventMask* masks, int count);

    [LibraryImport("libc", EntryPoint = "poll")]
    private static partial int Poll(ref PollRequest request, nuint count, int milliseconds);

    private struct PollRequest
    {
        public int File;
        public short Events;
        public short ReturnedEvents;
    }

    private struct EventMask
    {
        public int Device;
        public int Length;
        public byte* Bits;
    }
}
