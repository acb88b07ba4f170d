using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Hears of the mouse on a connection of its own to the display, where presses wait until they are counted.</summary>
internal sealed unsafe partial class X11PressCounter : PressCounter
{
    private const int AllMasterDevices = 1;
    private const int RawButtonPress = 15;
    private const int GenericEvent = 35;
    private const int MostButtons = 256;

    // An event is read by the places of its parts in memory, in bytes.
    private const int EventSize = 192;
    private const int KindPlace = 36;
    private const int DataPlace = 48;
    private const int ButtonPlace = 56;

    private readonly nint display;

    private X11PressCounter(nint display) => this.display = display;

    public static new X11PressCounter? Open()
    {
        nint display = NativeLibrary.TryLoad("libXi.so.6", out _) ? XOpenDisplay(0) : 0;
        if (display == 0)
        {
            return null;
        }
        // From this version on, presses are also told while the window has the mouse to itself.
        int major = 2;
        int minor = 2;
        if (XQueryExtension(display, "XInputExtension", out _, out _, out _) == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
        {
            _ = XCloseDisplay(display);
            return null;
        }
        byte* wanted = stackalloc byte[4];
        wanted[RawButtonPress / 8] = 1 << (RawButtonPress % 8);
        var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = wanted };
        _ = XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
        _ = XFlush(display);
        return new X11PressCounter(display);
    }

    public override void Take(Span<int> presses)
    {
        presses.Clear();
        byte* told = stackalloc byte[EventSize];
        while (XPending(display) > 0)
        {
            _ = XNextEvent(display, told);
            if (*(int*)told != GenericEvent || XGetEventData(display, told) == 0)
            {
                continue;
            }
            if (*(int*)(told + KindPlace) == RawButtonPress)
            {
                switch (MeaningOf(*(int*)(*(byte**)(told + DataPlace) + ButtonPlace)))
                {
                    case 1: presses[0]++; break;
                    case 2: presses[2]++; break;
                    case 3: presses[1]++; break;
                }
            }
            XFreeEventData(display, told);
        }
    }

    public override void Dispose() => _ = XCloseDisplay(display);

    /// <summary>Presses are told by the mouse's own numbers of its buttons; whoever is left-handed may have given them others.</summary>
    private int MeaningOf(int button)
    {
        byte* meanings = stackalloc byte[MostButtons];
        int count = XGetPointerMapping(display, meanings, MostButtons);
        return button > 0 && button <= count ? meanings[button - 1] : button;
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
    private static partial int XGetPointerMapping(nint display, byte* meanings, int room);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, byte* told);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, byte* told);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, byte* told);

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
