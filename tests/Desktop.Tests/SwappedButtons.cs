/*
 * Changes the pointer mapping of the X server through a connection of its own. The constructor
 * reads the mapping and exchanges the entries of the first and third button; Dispose puts the old
 * mapping back before it closes the connection. The mapping holds for the whole display and
 * outlasts the process, so an instance has to be disposed.
 */
using System.Runtime.InteropServices;

namespace Desktop.Tests;

/// <summary>Swaps the mouse buttons in the system's settings, as for left-handers, until it is disposed.</summary>
internal sealed partial class SwappedButtons : IDisposable
{
    /// <summary>
    /// A null name makes the library use the DISPLAY variable.
    /// </summary>
    private readonly nint display = XOpenDisplay(0);
    private readonly byte[] originalMapping = new byte[256];
    private readonly int count;

    public SwappedButtons()
    {
        count = XGetPointerMapping(display, originalMapping, originalMapping.Length);
        byte[] swapped = [.. originalMapping];
        (swapped[0], swapped[2]) = (swapped[2], swapped[0]);
        Set(swapped);
    }

    public void Dispose()
    {
        Set(originalMapping);
        _ = XCloseDisplay(display);
    }

    /// <summary>
    /// The server accepts just the number of entries it reported, hence count and not 256. It
    /// answers 0 for success, and refuses while a button that would change is down.
    /// </summary>
    private void Set(byte[] mapping) => Assert.Equal(0, XSetPointerMapping(display, mapping, count));

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetPointerMapping(nint display, byte[] mapping, int length);

    [LibraryImport("libX11.so.6")]
    private static partial int XSetPointerMapping(nint display, byte[] mapping, int count);
}
