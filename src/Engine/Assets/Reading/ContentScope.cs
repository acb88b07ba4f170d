using System.Linq;

namespace Engine;

/// <summary>What names mean within one file: the objects of its tree, and the assets that it can refer to.</summary>
internal sealed class ContentScope(ContentDocument document, AssetSet assets, ContentScope? includer = null)
{
    private readonly HashSet<SceneObject> own = [];

    public ContentDocument Document { get; } = document;

    public AssetSet Assets { get; } = assets;

    /// <summary>The objects at the top of the file's tree: one, or all of a scene.</summary>
    public List<SceneObject> Roots { get; } = [];

    /// <summary>Whether something of the tree is missing because of a fault: references that lead nowhere may then be right.</summary>
    public bool IsIncomplete { get; private set; }

    public void MarkIncomplete()
    {
        IsIncomplete = true;
        includer?.MarkIncomplete();
    }

    /// <summary>Notes an object that this file itself writes, not one of the templates that it includes.</summary>
    public void Own(SceneObject written) => own.Add(written);

    public bool IsWithin(ContentDocument other) => ReferenceEquals(Document, other) || includer?.IsWithin(other) == true;

    /// <summary>
    /// The object that "Name" or "Name/Child" means at a place in the tree: the nearest, looked for below the place, then below
    /// each object above it; objects that the file itself writes go before those that came with a template.
    /// </summary>
    public SceneObject? Find(string path, SceneObject? from, out string reason)
    {
        reason = "";
        if (path == ".")
        {
            return from;
        }
        foreach (bool ownOnly in (ReadOnlySpan<bool>)[true, false])
        {
            if (Nearest(path, from, ownOnly) is { Count: > 0 } found)
            {
                reason = found.Count == 1 ? "" : $"\"#{path}\" can mean {found.Count} objects: write a path such as \"#{found[0].Transform.Parent?.Name}/{path}\".";
                return found.Count == 1 ? found[0] : null;
            }
        }
        reason = $"There is no object \"{path}\" in this file.{NearestName.Suggest(path, Names())}";
        return null;
    }

    private List<SceneObject> Nearest(string path, SceneObject? from, bool ownOnly)
    {
        List<SceneObject> found = [];
        for (SceneObject? at = from; at is not null && found.Count == 0; at = Roots.Contains(at) ? null : at.Transform.Parent?.Owner)
        {
            Collect(at, path, ownOnly, found);
        }
        if (found.Count == 0)
        {
            Roots.ForEach(root => Collect(root, path, ownOnly, found));
        }
        return found;
    }

    private void Collect(SceneObject at, string path, bool ownOnly, List<SceneObject> found)
    {
        int slash = path.IndexOf('/', StringComparison.Ordinal);
        if (at.Name == (slash < 0 ? path : path[..slash]))
        {
            SceneObject? match = slash < 0 ? at : at.Transform.Find(path[(slash + 1)..])?.Owner;
            if (match is not null && (!ownOnly || own.Contains(match)))
            {
                found.Add(match);
            }
        }
        for (int i = 0; i < at.Transform.ChildCount; i++)
        {
            Collect(at.Transform.ChildAt(i).Owner, path, ownOnly, found);
        }
    }

    private IEnumerable<string> Names() => Roots.SelectMany(static root => root.GetAllBelow<Transform>(includeInactive: true)).Select(static place => place.Name);
}
