using System.IO;

namespace Desktop;

/// <summary>The folder "content", which lies beside the program or in a folder above it or above the current one.</summary>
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
        throw new DesktopException($"The game's content was not found: the folder \"content\" must lie in \"{AppContext.BaseDirectory}\" or in a folder above it.");
    }
}
