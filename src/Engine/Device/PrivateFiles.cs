using System.IO;

namespace Engine;

/// <summary>Files that only the user can read.</summary>
public static class PrivateFiles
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

    /// <summary>Writes a whole file. Whoever reads it, or starts after a crash, finds the old content or the new, never a part.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        MakeFolder(Path.GetDirectoryName(path)!);
        string unfinished = path + ".new";
        using (FileStream file = Open(unfinished, FileMode.Create))
        {
            file.Write(bytes);
        }
        File.Move(unfinished, path, overwrite: true);
    }

    /// <summary>Makes an empty file if there is none yet, for a library that opens it by its path.</summary>
    public static void Touch(string path) => Open(path, FileMode.OpenOrCreate).Dispose();

    private static FileStream Open(string path, FileMode mode)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        return new FileStream(path, options);
    }
}
