namespace Engine;

/// <summary>A thing in a scene: a name, a place in the tree of objects, and the components that make it what it is.</summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<Component> components = [];
    private bool isActive = true;
    private bool isActiveInHierarchy;
    private Scene? scene;

    /// <summary>Makes an active object without components besides its place.</summary>
    public SceneObject(string name = "Object", Transform? parent = null)
        : this(name, parent, isElement: false, isTemplate: false)
    {
    }

    internal SceneObject(string name, Transform? parent, bool isElement, bool isTemplate)
    {
        Name = name;
        IsTemplate = isTemplate || parent is { Owner.IsTemplate: true };
        Transform = isElement ? new ElementRect() : new Transform();
        Transform.Owner = this;
        components.Add(Transform);
        if (IsTemplate)
        {
            if (parent is not null)
            {
                Transform.AttachUnborn(parent);
            }
            return;
        }
        if (parent != null)
        {
            Transform.SetParent(parent, keepWorldPlacement: false);
        }
        else
        {
            Runtime.Current.Scenes.Active.Add(this);
        }
        Wake();
    }

    /// <summary>Makes an object whose place is a rectangle on a canvas.</summary>
    public static SceneObject NewElement(string name, Transform? parent = null) =>
        new(name, parent, isElement: true, isTemplate: false);

    /// <summary>True for the unborn objects of a template: they can be read and used in place, but no hook of theirs runs.</summary>
    public bool IsTemplate { get; internal set; }

    /// <summary>Something below a template's object is missing because of a fault: what leads nowhere there may be right.</summary>
    internal bool LacksParts { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>The layer, 0 to 31, by which cameras and rays choose.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    /// <summary>The place as a rectangle, or none where the object is not part of a canvas.</summary>
    public ElementRect? Element => Transform as ElementRect;

    /// <summary>The scene that the object belongs to; none for templates.</summary>
    public Scene? Scene
    {
        get => Transform.Parent is { } above ? above.Owner.Scene : scene;
        internal set => scene = value;
    }

    /// <summary>All components in order of adding, the place first.</summary>
    public IReadOnlyList<Component> Components => components;

    /// <summary>True when this object and all above it are active; never for a destroyed object.</summary>
    public bool ActiveInHierarchy => isActiveInHierarchy && !IsDestroyed;

    /// <summary>The object's own switch. Enable and disable hooks of the whole tree below run before the setter returns.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive == value)
            {
                return;
            }
            isActive = value;
            if (!IsTemplate)
            {
                UpdateActive();
            }
        }
    }

    /// <summary>Adds a component with what it requires; its creation and enable hooks run before this returns, unless the object is inactive.</summary>
    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        Component component = AddUnborn(type);
        if (!IsTemplate && ActiveInHierarchy)
        {
            component.RunCreated();
            if (component.Enabled && component.Life == Life.Alive)
            {
                component.RunEnabled(ActiveInHierarchy);
            }
        }
        return component;
    }

    /// <summary>Adds a component without waking it.</summary>
    internal Component AddUnborn(Type type)
    {
        if (IsDestroyed)
        {
            throw new InvalidOperationException($"\"{Name}\" was destroyed; it can't be given a {type.Name}.");
        }
        if (type.IsAbstract || !typeof(Component).IsAssignableFrom(type) || typeof(Transform).IsAssignableFrom(type))
        {
            throw new ArgumentException($"{type.Name} can't be added to \"{Name}\": it is not a component that objects can be given.");
        }
        foreach (Type required in ComponentTraits.Of(type).Required)
        {
            if (required == typeof(ElementRect))
            {
                if (Transform is not ElementRect)
                {
                    throw new InvalidOperationException($"{type.Name} needs a rectangle, but \"{Name}\" has none: make the object with SceneObject.NewElement, or give its node a rect in the content file.");
                }
            }
            else if (!Has(required))
            {
                Add(required);
            }
        }
        var component = (Component)Activator.CreateInstance(type, nonPublic: true)!;
        component.Owner = this;
        components.Add(component);
        return component;
    }

    internal void Forget(Component component) => components.Remove(component);

    /// <summary>Brings the active state in line with the objects above, and wakes or rests everything that this changes.</summary>
    internal void UpdateActive()
    {
        if (Life == Life.Alive && IsMeantActive != isActiveInHierarchy)
        {
            SetActiveInHierarchy(!isActiveInHierarchy);
            WakeCreated();
            SwitchHooks(isActiveInHierarchy);
        }
    }

    /// <summary>Brings a tree to life that was built without hooks: all creation hooks first, then all enable hooks.</summary>
    internal void Wake()
    {
        SetActiveInHierarchy(IsMeantActive);
        WakeCreated();
        SwitchHooks(true);
    }

    private bool IsMeantActive => isActive && (Transform.Parent is not { } parent || parent.Owner.ActiveInHierarchy);

    private void SetActiveInHierarchy(bool active)
    {
        isActiveInHierarchy = active;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            SceneObject child = Transform.ChildAt(i).Owner;
            child.SetActiveInHierarchy(active && child.isActive);
        }
    }

    /// <summary>Runs the creation hooks of all that is active and did not run them yet.</summary>
    private void WakeCreated()
    {
        if (!ActiveInHierarchy)
        {
            return;
        }
        using ComponentWalk walk = ComponentWalk.Over(this);
        foreach (Component component in walk)
        {
            if (component.Owner.ActiveInHierarchy)
            {
                component.RunCreated();
            }
        }
    }

    /// <summary>Runs the enable hooks of all that is active now, or the disable hooks of all that is not.</summary>
    private void SwitchHooks(bool on)
    {
        using ComponentWalk walk = ComponentWalk.Over(this);
        foreach (Component component in walk)
        {
            // A hook before may have switched this one back, or destroyed it.
            if (component.Life != Life.Alive || component.Owner.ActiveInHierarchy != on)
            {
                continue;
            }
            if (component.Enabled)
            {
                component.RunEnabled(on);
            }
            if (!on)
            {
                Runtime.Current.Schedule.StopAll(component);
            }
        }
    }

    private protected override void Doom()
    {
        Transform.LeaveSiblings();
        MarkDoomed();
        if (!IsTemplate)
        {
            Runtime.Current.Graveyard.Add(this);
        }
    }

    private void MarkDoomed()
    {
        Life = Life.Doomed;
        foreach (Component component in components)
        {
            if (component.Life == Life.Alive)
            {
                component.Life = Life.Doomed;
                if (!IsTemplate)
                {
                    Runtime.Current.Schedule.StopAll(component);
                }
            }
        }
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.ChildAt(i).Owner.MarkDoomed();
        }
    }

    internal override void Finish()
    {
        SetLifeBelow(Life.Finishing);
        RunLastHooksBelow();
        // Once more, for what these hooks have hung below.
        RunLastHooksBelow();
        SetLifeBelow(Life.Dead);
        Transform.LetGo();
        scene = null;
    }

    private void SetLifeBelow(Life life)
    {
        Life = life;
        foreach (Component component in components)
        {
            if (component.Life != Life.Dead)
            {
                component.Life = life;
            }
        }
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.ChildAt(i).Owner.SetLifeBelow(life);
        }
    }

    /// <summary>All disable hooks come before the first destruction hook.</summary>
    private void RunLastHooksBelow()
    {
        using ComponentWalk walk = ComponentWalk.Over(this);
        foreach (Component component in walk)
        {
            component.RunEnabled(false);
        }
        foreach (Component component in walk)
        {
            component.RunLastHooks();
        }
    }
}
