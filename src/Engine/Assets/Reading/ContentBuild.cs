using System.Linq;

namespace Engine;

/// <summary>
/// Makes unborn objects from content files. First come all objects and components, then their values: so files can refer
/// to each other in circles. After a fault the rest is still made, to find what else is wrong.
/// </summary>
internal sealed class ContentBuild(AssetLibrary library)
{
    private readonly Queue<Action> steps = new();
    private readonly ContentFaults faults = new();

    /// <summary>Has something done once all objects that are being made are there.</summary>
    public void Later(Action step) => steps.Enqueue(step);

    /// <summary>Makes everything; throws if anything is wrong with it.</summary>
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

    /// <summary>Takes down a fault and goes on; references into what is missing because of it are no faults of their own.</summary>
    public void Note(ContentException fault, ContentScope scope)
    {
        faults.Add(fault);
        scope.MarkIncomplete();
    }

    /// <summary>Makes the object of an Object node with everything in it.</summary>
    public SceneObject MakeObject(ContentNode node, Transform? parent, ContentScope scope)
    {
        SceneObject made;
        if (node["from"] is { } template)
        {
            try
            {
                made = Include(node, template, parent, scope);
            }
            catch (ContentException fault)
            {
                Note(fault, scope);
                bool isModel = scope.Assets.FindTemplate(template) is { Entry.Kind: AssetKind.Model };
                made = StandIn(node["name"] ?? template, parent, isElement: !isModel && node["position"] is null);
            }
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
        made.LacksParts |= scope.IsIncomplete;
        return made;
    }

    private SceneObject Include(ContentNode node, string name, Transform? parent, ContentScope scope)
    {
        (AssetSet assets, AssetEntry entry) = scope.Assets.FindTemplate(name)
            ?? throw node.Error($"There is no template \"{name}\".{NearestName.Suggest(name, scope.Assets.NamesInReach(typeof(SceneObject)))}");
        if (entry.Kind == AssetKind.Model)
        {
            return assets.ModelOf(entry).Make(entry.Name, parent);
        }
        ContentDocument document = assets.Document(entry.Path);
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
        Dictionary<(SceneObject, Type), int>? seen = null;
        foreach (ContentNode child in node.Children)
        {
            SceneObject at = child["at"] is { } path ? Below(target, path, child, scope) : target;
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
        if (library.Types.Find(node.Name, typeof(Component), out string reason) is not { } type)
        {
            Note(node.Error(reason), scope);
            return;
        }
        int number = (seen ??= []).GetValueOrDefault((target, type));
        seen[(target, type)] = number + 1;
        Component? component = Existing(target, type, number);
        try
        {
            component ??= target.AddUnborn(type);
        }
        catch (Exception failure) when (failure is InvalidOperationException or ArgumentException)
        {
            Note(node.Error(failure.Message, failure), scope);
            return;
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

    /// <summary>The object that a path means below another. What hangs on one that is missing isn't shown.</summary>
    private SceneObject Below(SceneObject target, string path, ContentNode node, ContentScope scope)
    {
        if (target.Transform.Find(path) is { } found)
        {
            return found.Owner;
        }
        SceneObject at = target;
        foreach (string name in path.Split('/'))
        {
            if (at.Transform.Find(name) is { } step)
            {
                at = step.Owner;
                continue;
            }
            if (!at.LacksParts)
            {
                IEnumerable<string> names = target.GetAllBelow<Transform>(includeInactive: true).Select(place => PathFrom(place, target.Transform));
                Note(library.Bear(node.Error($"\"{target.Name}\" has no object \"{path}\" below it.{NearestName.Suggest(path, names)}")), scope);
            }
            at = StandIn(name, at.Transform, isElement: at.Element is not null);
            at.IsActive = false;
        }
        return at;
    }

    private static SceneObject StandIn(string name, Transform? parent, bool isElement) =>
        new(name, parent, isElement, isTemplate: true) { LacksParts = true };

    private static string PathFrom(Transform place, Transform root) =>
        place.Parent is null || ReferenceEquals(place.Parent, root) ? place.Name : PathFrom(place.Parent, root) + "/" + place.Name;
}
