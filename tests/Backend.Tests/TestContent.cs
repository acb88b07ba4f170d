/*
 * Puts both folders under one uniquely named temporary directory, so tests do not collide and one
 * recursive delete clears up.
 */
using System.IO;

namespace Backend.Tests;

/// <summary>A content folder and a user folder that are deleted after the test.</summary>
internal sealed class TestContent : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("quillhaven-test-").FullName;

    /// <summary>
    /// Only a path: the folder appears once Add writes a file into it.
    /// </summary>
    public string ContentFolder => Path.Combine(root, "content");

    public string UserFolder => Path.Combine(root, "user");

    public TestContent Add(string path, string text)
    {
        string full = Path.Combine(ContentFolder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
        return this;
    }

    public void Dispose() => Directory.Delete(root, recursive: true);
}
