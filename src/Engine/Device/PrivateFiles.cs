using System.IO;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Files that only the user can read.</summary>
public static partial class PrivateFiles
{
    /// <summary>Makes a folder, with those above it, that only the user can enter.</summary>
    public static void MakeFolder(string path)
    {
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(path);
        }
        else
        {
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }
    }

    /// <summary>
    /// Writes a whole file. Whoever reads it, or starts after a crash or a power cut, finds the old content or the new, never
    /// a part.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes) => Write(path, bytes, isLasting: true);

    /// <summary>Writes a whole file that can be made again: quicker, but a power cut may damage it.</summary>
    public static void WriteReplaceable(string path, ReadOnlySpan<byte> bytes) => Write(path, bytes, isLasting: false);

    /// <summary>Makes an empty file if there is none yet, for a library that opens it by its path.</summary>
    public static void Touch(string path) => Open(path, FileMode.OpenOrCreate).Dispose();

    /// <summary>Opens a file that no other program can open in this way as long as it stays open.</summary>
    public static FileStream OpenAlone(string path) => Open(path, FileMode.OpenOrCreate, FileShare.None);

    private static void Write(string path, ReadOnlySpan<byte> bytes, bool isLasting)
    {
        string folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        MakeFolder(folder);
        string unfinished = path + ".new";
        using (FileStream file = Open(unfinished, FileMode.Create))
        {
            file.Write(bytes);
            // Before the renaming: some file systems keep the name on disk first and lose the content.
            file.Flush(flushToDisk: isLasting);
        }
        File.Move(unfinished, path, overwrite: true);
        if (isLasting && !OperatingSystem.IsWindows())
        {
            FlushFolder(folder);
        }
    }

    /// <summary>Brings the names in a folder to the disk. A file system that can't do it has no such need.</summary>
    private static void FlushFolder(string path)
    {
        int folder = OpenForReading(path, 0);
        if (folder >= 0)
        {
            _ = FlushToDisk(folder);
            _ = Close(folder);
        }
    }

    private static FileStream Open(string path, FileMode mode, FileShare share = FileShare.Read)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = share };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        return new FileStream(path, options);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int OpenForReading(string path, int flags);

    [LibraryImport("libc", EntryPoint = "fsync")]
    private static partial int FlushToDisk(int file);

    [LibraryImport("libc", EntryPoint = "close")]
    private static partial int Close(int file);
}
