using System.IO;
using System.Runtime.CompilerServices;

namespace Engine.Tests;

/// <summary>Files of the repository; the program itself may lie anywhere.</summary>
internal static class SourceTree
{
    public static string Root { get; } = Path.GetFullPath(Path.Combine(ThisFile(), "../../.."));

    public static string BuiltInContent { get; } = Path.Combine(Root, "content/builtin");

    private static string ThisFile([CallerFilePath] string path = "") => path;
}
