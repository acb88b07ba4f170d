using System.Linq;

namespace Engine;

/// <summary>Resolves the names in one file: the objects of its tree, and the assets that it can use.</summary>
internal sealed class ContentScope(ContentDocument document, AssetSet assets, ContentScope? includer = null)
{
    private readonly HashSet<SceneObject> ownObjects = [];

    public ContentDocument Document { get; } = document;

    public AssetSet Assets { get; } = assets;

    /// <summary>The objects at the top of the file's tree: one, or several in a scene.</summary>
    public List<SceneObject> Roots { get; } = [];

    /// <summary>Whether something in the tree is missing because of a fault. References that lead nowhere may then be correct.</summary>
    public bool IsIncomplete { get; private set; }

    public void MarkIncomplete()
    {
        IsIncomplete = true;
        includer?.MarkIncomplete();
    }

    /// <summary>Registers an object that this file itself defines, not one of the templates that it includes.</summary>
    public void AddOwn(SceneObject definedObject) => ownObjects.Add(definedObject);

    /// <summary>Whether the scope belongs to a document, or to one that this document includes, directly or not.</summary>
    public bool IsWithin(ContentDocument other) => ReferenceEquals(Document, other) || includer?.IsWithin(other) == true;

    /// <summary>
    /// Returns the object that "Name" or "Name/Child" means at a position in the tree: the nearest one, searched below this position
    /// and then below each parent. Objects that the file itself defines come before those from templates.
    /// </summary>
    public SceneObject? Find(string path, SceneObject? start, out string reason)
    {
        reason = "";
        if (path == ".")
        {
            return start;
        }
        foreach (bool ownOnly in (ReadOnlySpan<bool>)[true, false])
        {
            if (FindNearest(path, start, ownOnly) is { Count: > 0 } found)
            {
                reason = found.Count == 1
                    ? ""
                    : $"\"#{path}\" can mean {found.Count} objects: write a path such as \"#{found[0].Transform.Parent?.Name}/{path}\".";
                return found.Count == 1 ? found[0] : null;
            }
        }
        reason = $"There is no object \"{path}\" in this file.{NearestName.Suggest(path, GetNames())}";
        return null;
    }

    private List<SceneObject> FindNearest(string path, SceneObject? start, bool ownOnly)
    {
        List<SceneObject> found = [];
        for (SceneObject? current = start; current is not null && found.Count == 0; current = Roots.Contains(current) ? null : current.Transform.Parent?.Owner)
        {
            Collect(current, path, ownOnly, found);
        }
        if (found.Count == 0)
        {
            Roots.ForEach(root => Collect(root, path, ownOnly, found));
        }
        return found;
    }

    private void Collect(SceneObject current, string path, bool ownOnly, List<SceneObject> found)
    {
        int slash = path.IndexOf('/', StringComparison.Ordinal);
        if (current.Name == (slash < 0 ? path : path[..slash]))
        {
            SceneObject? match = slash < 0 ? current : current.Transform.Find(path[(slash + 1)..])?.Owner;
            if (match is not null && (!ownOnly || ownObjects.Contains(match)))
            {
                found.Add(match);
            }
        }
        for (int i = 0; i < current.Transform.ChildCount; i++)
        {
            Collect(current.Transform.ChildAt(i).Owner, path, ownOnly, found);
        }
    }

    private IEnumerable<string> GetNames() =>
        Roots.SelectMany(static root => root.GetAllBelow<Transform>(includeInactive: true)).Select(static transform => transform.Name);
}
