using System;
using System.Collections.Generic;
using System.IO;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Analyzers;

/// <summary>A folder and its index in Layers.txt, 0 being the lowest. An open folder can be used from every other folder.</summary>
internal sealed class Layer(string name, int height, bool isOpen)
{
    public string Name { get; } = name;

    public int Height { get; } = height;

    public bool IsOpen { get; } = isOpen;
}

/// <summary>An allowed number of references from a folder to a type in a higher folder.</summary>
internal sealed class LayerExemption(string folder, string type, int count, Location line)
{
    public string Folder { get; } = folder;

    public string Type { get; } = type;

    public int Count { get; } = count;

    public Location Line { get; } = line;
}

/// <summary>
/// The folders beside a file named Layers.txt. Each line has a folder's name, a star if the folder is open, and any further text. A
/// line such as "Low -&gt; Thing 3" is an exception; one that begins with # is ignored.
/// </summary>
internal sealed class LayerList
{
    private readonly Dictionary<string, Layer> layers = [];
    private readonly List<LayerExemption> exemptions = [];
    private readonly string root;

    public LayerList(string path, SourceText text)
    {
        root = path.Substring(0, path.Length - Path.GetFileName(path).Length);
        foreach (TextLine line in text.Lines)
        {
            string[] words = line.ToString().Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 4 && words[1] == "->" && int.TryParse(words[3], out int count))
            {
                exemptions.Add(new LayerExemption(words[0], words[2], count, Location.Create(path, line.Span, text.Lines.GetLinePositionSpan(line.Span))));
            }
            else if (words.Length > 0 && words[0][0] != '#')
            {
                layers[words[0]] = new Layer(words[0], layers.Count, words.Length > 1 && words[1] == "*");
            }
        }
    }

    public IReadOnlyList<LayerExemption> Exemptions => exemptions;

    public static bool IsLayerFile(string path) => Path.GetFileName(path) == "Layers.txt";

    /// <summary>Returns the folder beside Layers.txt that contains a file at any depth, or null for files elsewhere.</summary>
    public string? GetFolder(SyntaxTree tree)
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

    public LayerExemption? FindExemption(string folder, string type) => exemptions.Find(exemption => exemption.Folder == folder && exemption.Type == type);

    public Layer? Find(string? folder) => folder is not null && layers.TryGetValue(folder, out Layer? layer) ? layer : null;
}
