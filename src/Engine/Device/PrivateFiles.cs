using System.IO;
using System.Runtime.InteropServices;
using System.Threading;

namespace Engine;

/// <summary>Writes and reads files that only the current user can read.</summary>
public static partial class PrivateFiles
{
    /// <summary>Creates a folder, and its missing parents, that only the current user can open.</summary>
    public static void CreateFolder(string path)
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

    /// <summary>Returns the content of a file.</summary>
    public static byte[] Read(string path)
    {
        byte[] bytes = [];
        Retry(() => bytes = File.ReadAllBytes(path));
        return bytes;
    }

    /// <summary>Writes a whole file. Anyone who reads it, even after a crash or a power cut, finds either the old or the new content, never a part.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes) => Write(path, bytes, isDurable: true);

    /// <summary>Writes a whole file that can be created again: faster, but a power cut may damage it.</summary>
    public static void WriteReplaceable(string path, ReadOnlySpan<byte> bytes) => Write(path, bytes, isDurable: false);

    /// <summary>Creates an empty file if there is none yet, for a library that opens it by its path.</summary>
    public static void Touch(string path) => Open(path, FileMode.OpenOrCreate).Dispose();

    /// <summary>Opens a file exclusively: no other program can open it in this way until it is closed.</summary>
    public static FileStream OpenExclusively(string path) => Open(path, FileMode.OpenOrCreate, FileShare.None);

    private static void Write(string path, ReadOnlySpan<byte> bytes, bool isDurable)
    {
        string folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        CreateFolder(folder);
        string temporaryPath = path + ".new";
        using (FileStream file = Open(temporaryPath, FileMode.Create))
        {
            file.Write(bytes);
            // Flush before renaming: after a power cut, some file systems have the new name but not the content.
            file.Flush(flushToDisk: isDurable);
        }
        Retry(() => File.Move(temporaryPath, path, overwrite: true));
        if (isDurable && !OperatingSystem.IsWindows())
        {
            FlushFolder(folder);
        }
    }

    /// <summary>
    /// Repeats an action for a moment if it fails. On Windows it fails while another program, such as a virus scanner, has the file
    /// open.
    /// </summary>
    private static void Retry(Action action)
    {
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                action();
                return;
            }
            catch (Exception failure) when (OperatingSystem.IsWindows() && attempt < 10 && failure is IOException or UnauthorizedAccessException)
            {
                Thread.Sleep(20);
            }
        }
    }

    /// <summary>Flushes the file names in a folder to the disk. Errors are ignored: file systems that can't do this don't need it.</summary>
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
