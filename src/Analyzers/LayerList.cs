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

/// <summary>So many references from a folder to a type that lies higher are put up with.</summary>
internal sealed class LayerException(string folder, string type, int count, Location line)
{
    public string Folder { get; } = folder;

    public string Type { get; } = type;

    public int Count { get; } = count;

    public Location Line { get; } = line;
}

/// <summary>
/// The folders beside a file named Layers.txt. Each line names one, then perhaps a star for an open one, then anything.
/// A line such as "Low -> Thing 3" is an exception.
/// </summary>
internal sealed class LayerList
{
    private readonly Dictionary<string, Layer> layers = [];
    private readonly List<LayerException> exceptions = [];
    private readonly string root;

    public LayerList(string path, SourceText text)
    {
        root = path.Substring(0, path.Length - Path.GetFileName(path).Length);
        foreach (TextLine line in text.Lines)
        {
            string[] words = line.ToString().Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 4 && words[1] == "->" && int.TryParse(words[3], out int count))
            {
                exceptions.Add(new LayerException(words[0], words[2], count, Location.Create(path, line.Span, text.Lines.GetLinePositionSpan(line.Span))));
            }
            else if (words.Length > 0 && words[0][0] != '#')
            {
                layers[words[0]] = new Layer(words[0], layers.Count, words.Length > 1 && words[1] == "*");
            }
        }
    }

    public IReadOnlyList<LayerException> Exceptions => exceptions;

    public static bool IsList(string path) => Path.GetFileName(path) == "Layers.txt";

    /// <summary>The folder beside the list in which a file lies, at whatever depth; none for files elsewhere.</summary>
    public string? FolderOf(SyntaxTree tree)
    {
        if (!tree.FilePath.StartsWith(root, StringComparison.Ordinal))
        {
            return null;
        }
        int end = tree.FilePath.IndexOfAny([Path.DirectorySeparatorChar, Path.AltDirectorySeparatorChar], root.Length);
        string? folder = end < 0 ? null : tree.FilePath.Substring(root.Length, end - root.Length);
        // A file of another project that is compiled here as well.
        return folder == ".." ? null : folder;
    }

    public LayerException? FindException(string folder, string type) => exceptions.Find(one => one.Folder == folder && one.Type == type);

    public Layer? Find(string? folder) => folder is not null && layers.TryGetValue(folder, out Layer? layer) ? layer : null;
}
