using System.Runtime.InteropServices;

namespace Desktop.Tests;

/// <summary>A mouse for left-handers, as the system's settings make one.</summary>
internal sealed partial class SwappedButtons : IDisposable
{
    private readonly nint display = XOpenDisplay(0);
    private readonly byte[] before = new byte[256];
    private readonly int count;

    public SwappedButtons()
    {
        count = XGetPointerMapping(display, before, before.Length);
        byte[] swapped = [.. before];
        (swapped[0], swapped[2]) = (swapped[2], swapped[0]);
        Set(swapped);
    }

    public void Dispose()
    {
        Set(before);
        _ = XCloseDisplay(display);
    }

    private void Set(byte[] meanings) => Assert.Equal(0, XSetPointerMapping(display, meanings, count));

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetPointerMapping(nint display, byte[] meanings, int room);

    [LibraryImport("libX11.so.6")]
    private static partial int XSetPointerMapping(nint display, byte[] meanings, int count);
}
