using System.Linq;

namespace Engine;

/// <summary>
/// Creates objects from content files, without running their hooks. All objects and components are created first and get their values
/// afterwards, so that files can refer to each other in circles. It continues after a fault, so that all faults are reported
/// together.
/// </summary>
internal sealed class ContentBuild(AssetLibrary library)
{
    private readonly Queue<Action> steps = new();
    private readonly ContentFaults faults = new();

    /// <summary>Runs a step after all objects were created.</summary>
    public void RunLater(Action step) => steps.Enqueue(step);

    /// <summary>Creates everything; throws if there are any faults.</summary>
    public void Run(Action<ContentBuild> make)
    {
        steps.Enqueue(() => make(this));
        while (steps.TryDequeue(out Action? step))
        {
            try
            {
                step();
            }
            catch (ContentException fault)
            {
                faults.Add(fault);
            }
        }
        faults.ThrowIfAny();
    }

    /// <summary>Records a fault and continues. References to what is missing because of it don't count as further faults.</summary>
    public void AddFault(ContentException fault, ContentScope scope)
    {
        faults.Add(fault);
        scope.MarkIncomplete();
    }

    /// <summary>Creates the object of an Object node with everything in it.</summary>
    public SceneObject MakeObject(ContentNode node, Transform? parent, ContentScope scope)
    {
        SceneObject newObject;
        if (node["from"] is { } template)
        {
            try
            {
                newObject = Include(node, template, parent, scope);
            }
            catch (ContentException fault)
            {
                AddFault(fault, scope);
                bool isModel = scope.Assets.FindTemplate(template) is { Entry.Kind: AssetKind.Model };
                newObject = MakePlaceholder(node["name"] ?? template, parent, isElement: !isModel && node["position"] is null);
            }
        }
        else
        {
            newObject = new SceneObject(node["name"] ?? "Object", parent, isElement: node["rect"] is not null, isTemplate: true);
        }
        if (parent is null)
        {
            scope.Roots.Add(newObject);
        }
        scope.AddOwn(newObject);
        Apply(newObject, node, scope, isNew: node["from"] is null);
        return newObject;
    }

    /// <summary>Creates the objects of a template file, as part of another tree or on their own.</summary>
    public SceneObject MakeTemplate(ContentDocument document, string name, AssetSet assets, Transform? parent, ContentScope? includer)
    {
        if (document.Root.Name != "Object")
        {
            throw document.Root.Error($"A template begins with <Object>, not with <{document.Root.Name}>.");
        }
        var scope = new ContentScope(document, assets, includer);
        SceneObject newObject = MakeObject(document.Root, parent, scope);
        if (document.Root["name"] is null)
        {
            newObject.Name = name;
        }
        if (scope.Roots.Count == 0)
        {
            scope.Roots.Add(newObject);
        }
        newObject.HasMissingObjects |= scope.IsIncomplete;
        return newObject;
    }

    private SceneObject Include(ContentNode node, string name, Transform? parent, ContentScope scope)
    {
        (AssetSet assets, AssetEntry entry) = scope.Assets.FindTemplate(name)
            ?? throw node.Error($"There is no template \"{name}\".{NearestName.Suggest(name, scope.Assets.GetAvailableNames(typeof(SceneObject)))}");
        if (entry.Kind == AssetKind.Model)
        {
            return assets.GetModel(entry).Create(entry.Name, parent);
        }
        ContentDocument document = assets.GetDocument(entry.Path);
        if (scope.IsWithin(document))
        {
            throw node.Error($"\"{name}\" would contain itself.");
        }
        return MakeTemplate(document, entry.Name, assets, parent, scope);
    }

    private void Apply(SceneObject target, ContentNode node, ContentScope scope, bool isNew)
    {
        foreach (ContentAttribute attribute in node.Attributes)
        {
            if (ObjectHeader.Apply(target, attribute, isNew) is { } fault)
            {
                faults.Add(node.Document.Error(attribute.Line, fault));
            }
        }
        Dictionary<(SceneObject, Type), int>? typeCounts = null;
        foreach (ContentNode child in node.Children)
        {
            SceneObject destination = child["at"] is { } path ? FindBelow(target, path, child, scope) : target;
            if (child.Name != "Object")
            {
                ApplyComponent(destination, child, scope, ref typeCounts);
            }
            else if (child["at"] is null)
            {
                MakeObject(child, target.Transform, scope);
            }
            else
            {
                Apply(destination, child, scope, isNew: false);
            }
        }
    }

    /// <summary>
    /// Sets the values of an existing component, or adds one: the first node of a type means the object's first component of that
    /// type, the second node the second one, and so on.
    /// </summary>
    private void ApplyComponent(SceneObject target, ContentNode node, ContentScope scope, ref Dictionary<(SceneObject, Type), int>? typeCounts)
    {
        if (library.Types.Find(node.Name, typeof(Component), out string reason) is not { } type)
        {
            AddFault(node.Error(reason), scope);
            return;
        }
        int number = (typeCounts ??= []).GetValueOrDefault((target, type));
        typeCounts[(target, type)] = number + 1;
        Component? component = FindComponent(target, type, number);
        try
        {
            component ??= target.AddWithoutHooks(type);
        }
        catch (Exception failure) when (failure is InvalidOperationException or ArgumentException)
        {
            AddFault(node.Error(failure.Message, failure), scope);
            return;
        }
        RunLater(() => new ValueReader(library, scope, target, component).Fill(component, node));
    }

    private static Component? FindComponent(SceneObject target, Type type, int number)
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

    /// <summary>Returns the object at a path below another, or an inactive placeholder if it is missing, so that nothing below it is shown.</summary>
    private SceneObject FindBelow(SceneObject target, string path, ContentNode node, ContentScope scope)
    {
        if (target.Transform.Find(path) is { } found)
        {
            return found.Owner;
        }
        SceneObject destination = target;
        foreach (string name in path.Split('/'))
        {
            if (destination.Transform.Find(name) is { } step)
            {
                destination = step.Owner;
                continue;
            }
            if (!destination.HasMissingObjects)
            {
                IEnumerable<string> names = target.GetAllBelow<Transform>(includeInactive: true).Select(transform => PathFrom(transform, target.Transform));
                AddFault(library.MarkIgnorable(node.Error($"\"{target.Name}\" has no object \"{path}\" below it.{NearestName.Suggest(path, names)}")), scope);
            }
            destination = MakePlaceholder(name, destination.Transform, isElement: destination.Element is not null);
            destination.IsActive = false;
        }
        return destination;
    }

    private static SceneObject MakePlaceholder(string name, Transform? parent, bool isElement) =>
        new(name, parent, isElement, isTemplate: true) { HasMissingObjects = true };

    private static string PathFrom(Transform transform, Transform root) =>
        transform.Parent is null || ReferenceEquals(transform.Parent, root) ? transform.Name : PathFrom(transform.Parent, root) + "/" + transform.Name;
}
