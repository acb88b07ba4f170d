using System.Linq;

namespace Engine;

/// <summary>The looks of texts by name. A text takes over all that its style says, then what it says itself.</summary>
internal sealed class TextStyles
{
    private readonly Dictionary<string, ContentNode> byName = new(StringComparer.OrdinalIgnoreCase);

    public TextStyles(IEnumerable<ContentDocument> files)
    {
        var faults = new ContentFaults();
        foreach (ContentNode node in files.SelectMany(static file => file.Root.Children))
        {
            var look = new ContentNode(node.Document, node.Name, node.Line);
            look.Attributes.AddRange(node.Attributes.Where(static attribute => attribute.Name != "name"));
            if (node["name"] is not { } name || node.Attributes.Exists(IsStyle) || !byName.TryAdd(name, look))
            {
                faults.Add(node.Error("A style needs a name that no other bears, and builds on no other."));
            }
        }
        faults.ThrowIfAny();
    }

    /// <summary>Whether an attribute of a text names its style.</summary>
    public static bool IsStyle(ContentAttribute attribute) => attribute.Name.Equals("style", StringComparison.OrdinalIgnoreCase);

    /// <summary>What the style that a node names says of a text.</summary>
    public ContentNode Find(string name, ContentNode node) =>
        byName.GetValueOrDefault(name) ?? throw node.Error($"There is no text style \"{name}\".{NearestName.Suggest(name, byName.Keys)}");
}
