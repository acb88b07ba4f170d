using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Configures the native memory allocator that the libraries for pictures and drawing use.</summary>
internal static partial class SystemAllocator
{
    private const int TrimThreshold = -1;
    private const int MaxPooledSize = -3;

    /// <summary>
    /// Makes the allocator return large blocks to the system when they are freed; by default it begins to keep them. Smaller blocks,
    /// which frames need again and again, stay pooled.
    /// </summary>
    public static void ReleaseLargeBlocks()
    {
        if (OperatingSystem.IsLinux())
        {
            _ = SetOption(MaxPooledSize, 4 << 20);
            _ = SetOption(TrimThreshold, 32 << 20);
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
