using System.IO;
using System.Runtime.CompilerServices;

namespace Support;

/// <summary>The repository; the program itself may lie anywhere.</summary>
public static class SourceTree
{
    public static string Root { get; } = Path.GetFullPath(Path.Combine(ThisFile(), "../../.."));

    private static string ThisFile([CallerFilePath] string path = "") => path;
}
