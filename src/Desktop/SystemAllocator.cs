using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The allocator beneath the libraries that decode and draw pictures.</summary>
internal static partial class SystemAllocator
{
    private const int RoomKeptFree = -1;
    private const int LargestPooled = -3;

    /// <summary>
    /// Lets large blocks go back to the system when they are freed; left alone, the allocator learns from the first ones to
    /// keep them. What a frame needs again and again stays pooled.
    /// </summary>
    public static void GiveBackLargeBlocks()
    {
        if (OperatingSystem.IsLinux())
        {
            _ = SetOption(LargestPooled, 4 << 20);
            _ = SetOption(RoomKeptFree, 32 << 20);
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
