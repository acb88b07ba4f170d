using System.IO;

namespace Desktop;

/// <summary>Finds the folder "content": beside the program, in a folder above it, or in or above the current folder.</summary>
internal static class ContentFolder
{
    public static string Find()
    {
        foreach (string start in (ReadOnlySpan<string>)[AppContext.BaseDirectory, Directory.GetCurrentDirectory()])
        {
            for (DirectoryInfo? folder = new(start); folder is not null; folder = folder.Parent)
            {
                string content = Path.Combine(folder.FullName, "content");
                if (Directory.Exists(Path.Combine(content, "builtin")))
                {
                    return content;
                }
            }
        }
        throw new DesktopException(
            $"The game's content was not found: the folder \"content\" must lie in \"{AppContext.BaseDirectory}\" or in a folder above it.");
    }
}
