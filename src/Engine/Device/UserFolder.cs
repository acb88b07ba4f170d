using System.IO;

namespace Engine;

/// <summary>The folder where the game keeps its files on this device. The paths are empty if it stores nothing.</summary>
public sealed class UserFolder(string root)
{
    /// <summary>The folder for files that must be kept.</summary>
    public string Root { get; } = root;

    /// <summary>The folder for files that can be created or downloaded again; the game may empty it.</summary>
    public string Cache { get; } = root.Length == 0 ? "" : Path.Combine(root, "cache");

    /// <summary>Returns the usual folder for a program's data on this system.</summary>
    public static string GetDefaultPath(string program)
    {
        string data = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(data.Length > 0 ? data : AppContext.BaseDirectory, program);
    }

    /// <summary>Returns the path of a file below the folder; throws if the name leads out of the folder.</summary>
    public string GetPath(string name)
    {
        string path = Path.GetFullPath(Path.Combine(Root, name));
        // The root may end with a separator; that of a whole drive always does.
        if (Root.Length == 0
            || !path.StartsWith(Path.GetFullPath(Root).TrimEnd(Path.DirectorySeparatorChar) + Path.DirectorySeparatorChar, StringComparison.Ordinal))
        {
            throw new ArgumentException($"\"{name}\" is no file below the user folder \"{Root}\".");
        }
        return path;
    }
}
