using System.Linq;

namespace Engine;

/// <summary>
/// Reads references. "#Name" or "#Name/Child" is an object of the same file; anything else is the name of an asset. "Name/Child" is
/// an object in a template, the mesh shown there, or a clip of a model. For a component, the object's component of that type is
/// taken; ":Type" names another type.
/// </summary>
internal sealed class ReferenceReader(AssetLibrary library, ContentScope scope, SceneObject? host)
{
    public EngineObject? Read(Type type, string text, ContentNode node, int line)
    {
        if (text.Length == 0 || text == "none")
        {
            return null;
        }
        (string path, string? component) = Split(text);
        if (path[0] == '#')
        {
            return GetObjectOrComponent(FindObject(path[1..], node, line), type, component, node, line);
        }
        bool isInTemplate = IsInTemplate(type, path, component);
        int slash = isInTemplate ? path.IndexOf('/', StringComparison.Ordinal) : -1;
        (string name, string innerPath) = slash < 0 ? (path, "") : (path[..slash], path[(slash + 1)..]);
        Type assetType = isInTemplate ? typeof(SceneObject) : type;
        EngineObject found = scope.Assets.LoadUsable(name, assetType)
            ?? throw node.Document.Error(
                line, $"There is no {Describe(assetType)} \"{name}\".{NearestName.Suggest(name, scope.Assets.GetAvailableNames(assetType))}");
        if (found is not SceneObject template)
        {
            return found;
        }
        try
        {
            if (type == typeof(MotionClip) && slash >= 0)
            {
                return template.Get<ClipPlayer>()?[innerPath]?.Clip
                    ?? throw node.Document.Error(line, $"The model \"{name}\" has no clip \"{innerPath}\".");
            }
            Transform transform = slash < 0 ? template.Transform : template.Transform.Find(innerPath)
                ?? throw node.Document.Error(line, $"The template \"{name}\" has no object \"{innerPath}\".");
            return type == typeof(SolidMesh)
                ? transform.Owner.Get<MeshRenderer>()?.Mesh ?? throw node.Document.Error(line, $"\"{transform.Name}\" of \"{name}\" shows no mesh.")
                : GetObjectOrComponent(transform.Owner, type, component, node, line);
        }
        catch (ContentException fault) when (template.HasMissingObjects)
        {
            fault.IsIgnorable = true;
            throw;
        }
    }

    /// <summary>Returns the object that a path means here.</summary>
    public SceneObject FindObject(string path, ContentNode node, int line) =>
        scope.Find(path, host, out string reason) ?? throw node.Document.Error(line, reason);

    /// <summary>Splits "Path:Component".</summary>
    public static (string Path, string? Component) Split(string text)
    {
        int colon = text.LastIndexOf(':');
        return colon < 0 ? (text, null) : (text[..colon], text[(colon + 1)..]);
    }

    /// <summary>Whether a reference to a type names a template or model, or something in it. The path then begins with the name of that asset.</summary>
    public static bool IsInTemplate(Type type, string path, string? component) =>
        component is not null || type == typeof(SceneObject) || type == typeof(SolidMesh) || typeof(Component).IsAssignableFrom(type)
        || (type == typeof(MotionClip) && path.Contains('/', StringComparison.Ordinal));

    /// <summary>Returns the object itself if it has the requested type, otherwise its component of that type or of the named one.</summary>
    public EngineObject GetObjectOrComponent(SceneObject target, Type type, string? component, ContentNode node, int line)
    {
        if (component is null && type.IsInstanceOfType(target))
        {
            return target;
        }
        Type componentType = component is null
            ? type
            : library.Types.Find(component, typeof(Component), out string reason) ?? throw node.Document.Error(line, reason);
        Component? found = target.Get(componentType);
        return found is not null && type.IsInstanceOfType(found)
            ? found
            : throw node.Document.Error(
                line, $"\"{target.Name}\" has no {componentType.Name}; it has {string.Join(", ", target.Components.Select(static c => c.GetType().Name))}.");
    }

    private static string Describe(Type assetType) =>
        assetType == typeof(SceneObject) ? "template" : assetType == typeof(EngineObject) ? "asset" : assetType.Name;
}
