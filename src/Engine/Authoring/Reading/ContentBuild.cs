namespace Engine;

/// <summary>
/// Makes unborn objects from content files. First come all objects and components, then their values: so files can refer
/// to each other in circles.
/// </summary>
internal sealed class ContentBuild(AssetLibrary library)
{
    private readonly Queue<Action> steps = new();

    /// <summary>Has something done once all objects that are being made are there.</summary>
    public void Later(Action step) => steps.Enqueue(step);

    public void Finish()
    {
        while (steps.TryDequeue(out Action? step))
        {
            step();
        }
    }

    /// <summary>Makes the object of an Object node with everything in it.</summary>
    public SceneObject MakeObject(ContentNode node, Transform? parent, ContentScope scope)
    {
        SceneObject made;
        if (node["from"] is { } template)
        {
            made = Include(node, template, parent, scope);
        }
        else
        {
            made = new SceneObject(node["name"] ?? "Object", parent, isElement: node["rect"] is not null, isTemplate: true);
        }
        if (parent is null)
        {
            scope.Roots.Add(made);
        }
        scope.Own(made);
        Apply(made, node, scope, isNew: node["from"] is null);
        return made;
    }

    /// <summary>Makes what a template file describes, as part of another tree or on its own.</summary>
    public SceneObject MakeTemplate(ContentDocument document, string name, AssetSet assets, Transform? parent, ContentScope? includer)
    {
        if (document.Root.Name != "Object")
        {
            throw document.Root.Error($"A template begins with <Object>, not with <{document.Root.Name}>.");
        }
        var scope = new ContentScope(document, assets, includer);
        SceneObject made = MakeObject(document.Root, parent, scope);
        if (document.Root["name"] is null)
        {
            made.Name = name;
        }
        if (scope.Roots.Count == 0)
        {
            scope.Roots.Add(made);
        }
        return made;
    }

    private SceneObject Include(ContentNode node, string name, Transform? parent, ContentScope scope)
    {
        (ContentDocument document, AssetSet assets, string exactName) = scope.Assets.FindTemplate(name)
            ?? throw node.Error($"There is no template \"{name}\".{NearestName.Suggest(name, scope.Assets.NamesInReach(typeof(SceneObject)))}");
        if (scope.IsWithin(document))
        {
            throw node.Error($"\"{name}\" would contain itself.");
        }
        return MakeTemplate(document, exactName, assets, parent, scope);
    }

    private void Apply(SceneObject target, ContentNode node, ContentScope scope, bool isNew)
    {
        foreach (ContentAttribute attribute in node.Attributes)
        {
            if (ObjectHeader.Apply(target, attribute, isNew) is { } fault)
            {
                throw node.Document.Error(attribute.Line, fault);
            }
        }
        Dictionary<(SceneObject, Type), int>? seen = null;
        foreach (ContentNode child in node.Children)
        {
            SceneObject at = child["at"] is { } path ? Below(target, path, child) : target;
            if (child.Name != "Object")
            {
                AddComponent(at, child, scope, ref seen);
            }
            else if (child["at"] is null)
            {
                MakeObject(child, target.Transform, scope);
            }
            else
            {
                Apply(at, child, scope, isNew: false);
            }
        }
    }

    /// <summary>A node stands for the component of its type that is there already; the second node of a type for the second one, and so on. One that is missing is added.</summary>
    private void AddComponent(SceneObject target, ContentNode node, ContentScope scope, ref Dictionary<(SceneObject, Type), int>? seen)
    {
        Type type = library.Types.Find(node.Name, typeof(Component), out string reason) ?? throw node.Error(reason);
        int number = (seen ??= []).GetValueOrDefault((target, type));
        seen[(target, type)] = number + 1;
        Component? component = Existing(target, type, number);
        try
        {
            component ??= target.AddUnborn(type);
        }
        catch (Exception failure) when (failure is InvalidOperationException or ArgumentException)
        {
            throw node.Error(failure.Message, failure);
        }
        Later(() => new ValueReader(library, scope, target, component).Fill(component, node));
    }

    private static Component? Existing(SceneObject target, Type type, int number)
    {
        foreach (Component component in target.Components)
        {
            if (type.IsInstanceOfType(component) && number-- == 0)
            {
                return component;
            }
        }
        return null;
    }

    private static SceneObject Below(SceneObject target, string path, ContentNode node)
    {
        if (target.Transform.Find(path) is { } found)
        {
            return found.Owner;
        }
        List<string> names = [];
        foreach (Transform place in target.GetAllBelow<Transform>(includeInactive: true))
        {
            names.Add(PathFrom(place, target.Transform));
        }
        throw node.Error($"\"{target.Name}\" has no object \"{path}\" below it.{NearestName.Suggest(path, names)}");
    }

    private static string PathFrom(Transform place, Transform root) =>
        place.Parent is null || ReferenceEquals(place.Parent, root) ? place.Name : PathFrom(place.Parent, root) + "/" + place.Name;
}
