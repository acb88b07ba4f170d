using System;
using System.Collections.Generic;
using System.IO;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Analyzers;

/// <summary>A folder and its place in the list. An open one can be used from everywhere.</summary>
internal sealed class Layer(string name, int height, bool isOpen)
{
    public string Name { get; } = name;

    public int Height { get; } = height;

    public bool IsOpen { get; } = isOpen;
}

/// <summary>The folders beside a file named Layers.txt. Each line names one, then perhaps a star for an open one, then anything.</summary>
internal sealed class LayerList
{
    private readonly Dictionary<string, Layer> layers = [];
    private readonly string root;

    public LayerList(string path, SourceText text)
    {
        root = path.Substring(0, path.Length - Path.GetFileName(path).Length);
        foreach (TextLine line in text.Lines)
        {
            string[] words = line.ToString().Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length > 0 && words[0][0] != '#')
            {
                layers[words[0]] = new Layer(words[0], layers.Count, words.Length > 1 && words[1] == "*");
            }
        }
    }

    public static bool IsList(string path) => Path.GetFileName(path) == "Layers.txt";

    /// <summary>The folder beside the list in which a file lies, at whatever depth; none for files elsewhere.</summary>
    public string? FolderOf(SyntaxTree tree)
    {
        if (!tree.FilePath.StartsWith(root, StringComparison.Ordinal))
        {
            return null;
        }
        int end = tree.FilePath.IndexOfAny([Path.DirectorySeparatorChar, Path.AltDirectorySeparatorChar], root.Length);
        return end < 0 ? null : tree.FilePath.Substring(root.Length, end - root.Length);
    }

    public Layer? Find(string? folder) => folder is not null && layers.TryGetValue(folder, out Layer? layer) ? layer : null;
}
