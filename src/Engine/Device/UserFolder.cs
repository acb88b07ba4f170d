using System.IO;

namespace Engine;

/// <summary>Where the game keeps files on this device. The paths are empty when it keeps nothing.</summary>
public sealed class UserFolder(string root)
{
    /// <summary>The folder for what must last.</summary>
    public string Root { get; } = root;

    /// <summary>The game's own folder for what can be made or fetched again; the game may empty it.</summary>
    public string Cache { get; } = root.Length == 0 ? "" : Path.Combine(root, "cache");

    /// <summary>The usual place for a program's data on this machine.</summary>
    public static string DefaultFor(string program)
    {
        string data = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(data.Length > 0 ? data : AppContext.BaseDirectory, program);
    }

    /// <summary>The path of a file below the folder. Parts that lead out of it are refused.</summary>
    public string PathOf(string name)
    {
        string path = Path.GetFullPath(Path.Combine(Root, name));
        if (Root.Length == 0 || !path.StartsWith(Path.GetFullPath(Root) + Path.DirectorySeparatorChar, StringComparison.Ordinal))
        {
            throw new ArgumentException($"\"{name}\" is no file below the user folder \"{Root}\".");
        }
        return path;
    }
}
