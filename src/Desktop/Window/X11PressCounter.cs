using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Counts mouse presses on a separate connection to the X11 display, where they wait until they are read.</summary>
internal sealed unsafe partial class X11PressCounter : PressCounter
{
    private const int AllMasterDevices = 1;
    private const int RawButtonPress = 15;
    private const int GenericEvent = 35;
    private const int MaxButtons = 256;

    // An event's fields are read by their offsets in memory, in bytes.
    private const int EventSize = 192;
    private const int KindOffset = 36;
    private const int DataOffset = 48;
    private const int ButtonOffset = 56;

    private readonly nint display;

    private X11PressCounter(nint display) => this.display = display;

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
        var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = eventBits };
        _ = XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
        _ = XFlush(display);
        return new X11PressCounter(display);
    }

    public override void ReadPresses(Span<int> presses)
    {
        presses.Clear();
        byte* eventData = stackalloc byte[EventSize];
        while (XPending(display) > 0)
        {
            _ = XNextEvent(display, eventData);
            if (*(int*)eventData != GenericEvent || XGetEventData(display, eventData) == 0)
            {
                continue;
            }
            if (*(int*)(eventData + KindOffset) == RawButtonPress)
            {
                switch (GetLogicalButton(*(int*)(*(byte**)(eventData + DataOffset) + ButtonOffset)))
                {
                    case 1: presses[0]++; break;
                    case 2: presses[2]++; break;
                    case 3: presses[1]++; break;
                }
            }
            XFreeEventData(display, eventData);
        }
    }

    public override void Dispose() => _ = XCloseDisplay(display);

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

    private struct EventMask
    {
        public int Device;
        public int Length;
        public byte* Bits;
    }
}
