using System.Linq;

namespace Engine;

/// <summary>The text styles by name. A text gets the values of its style first, and then its own.</summary>
internal sealed class TextStyles
{
    private readonly Dictionary<string, ContentNode> byName = new(StringComparer.OrdinalIgnoreCase);

    public TextStyles(IEnumerable<ContentDocument> files)
    {
        var faults = new ContentFaults();
        foreach (ContentNode node in files.SelectMany(static file => file.Root.Children))
        {
            var style = new ContentNode(node.Document, node.Name, node.Line);
            style.Attributes.AddRange(node.Attributes.Where(static attribute => attribute.Name != "name"));
            if (node["name"] is not { } name || node.Attributes.Exists(IsStyle) || !byName.TryAdd(name, style))
            {
                faults.Add(node.Error("A style needs a unique name, and can't be based on another style."));
            }
        }
        faults.ThrowIfAny();
    }

    /// <summary>Whether an attribute of a text names its style.</summary>
    public static bool IsStyle(ContentAttribute attribute) => attribute.Name.Equals("style", StringComparison.OrdinalIgnoreCase);

    /// <summary>Returns the values of a style; throws if there is none with this name.</summary>
    public ContentNode Find(string name, ContentNode node) =>
        byName.GetValueOrDefault(name) ?? throw node.Error($"There is no text style \"{name}\".{NearestName.Suggest(name, byName.Keys)}");
}
