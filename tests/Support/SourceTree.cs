using System.IO;
using System.Runtime.CompilerServices;

namespace Support;

/// <summary>Finds the repository's folder, wherever the compiled tests are.</summary>
public static class SourceTree
{
    public static string Root { get; } = Path.GetFullPath(Path.Combine(ThisFile(), "../../.."));

    private static string ThisFile([CallerFilePath] string path = "") => path;
}
