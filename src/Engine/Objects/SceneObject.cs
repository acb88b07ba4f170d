namespace Engine;

/// <summary>A thing in a scene: a name, a place in the tree of objects, and the components that make it what it is.</summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<Component> components = [];
    private bool isActive = true;

    /// <summary>Makes an active object without components besides its place.</summary>
    public SceneObject(string name = "Object", Transform? parent = null)
        : this(name, parent, isElement: false, isTemplate: false)
    {
    }

    internal SceneObject(string name, Transform? parent, bool isElement, bool isTemplate)
    {
        Name = name;
        IsTemplate = isTemplate;
        Transform = isElement ? new ElementRect() : new Transform();
        Transform.Owner = this;
        components.Add(Transform);
        if (isTemplate)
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
        ActiveInHierarchy = parent == null || parent!.Owner.ActiveInHierarchy;
        Transform.RunCreated();
        Transform.RunEnabled(ActiveInHierarchy);
    }

    /// <summary>Makes an object whose place is a rectangle on a canvas.</summary>
    public static SceneObject NewElement(string name, Transform? parent = null) =>
        new(name, parent, isElement: true, isTemplate: false);

    /// <summary>True for the unborn objects of a template: they can be read and used in place, but no hook of theirs runs.</summary>
    public bool IsTemplate { get; internal set; }

    public string Tag { get; set; } = "";

    /// <summary>The layer, 0 to 31, by which cameras and rays choose.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    /// <summary>The place as a rectangle, or none where the object is not part of a canvas.</summary>
    public ElementRect? Element => Transform as ElementRect;

    /// <summary>The scene that the object belongs to; none for templates.</summary>
    public Scene? Scene { get; internal set; }

    /// <summary>All components in order of adding, the place first.</summary>
    public IReadOnlyList<Component> Components => components;

    /// <summary>True when this object and all above it are active.</summary>
    public bool ActiveInHierarchy { get; private set; }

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
        Transform? parent = Transform.Parent;
        bool active = isActive && (parent is null || parent.Owner.ActiveInHierarchy);
        if (active == ActiveInHierarchy || Life != Life.Alive)
        {
            return;
        }
        SetActiveInHierarchy(active);
        if (active)
        {
            WakeCreated();
        }
        SwitchHooks(active);
    }

    /// <summary>Brings a tree to life that was built without hooks: all creation hooks first, then all enable hooks.</summary>
    internal void Wake()
    {
        Transform? parent = Transform.Parent;
        bool active = isActive && (parent is null || parent.Owner.ActiveInHierarchy);
        SetActiveInHierarchy(active);
        if (active)
        {
            WakeCreated();
            SwitchHooks(true);
        }
    }

    private void SetActiveInHierarchy(bool active)
    {
        ActiveInHierarchy = active;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            SceneObject child = Transform.ChildAt(i).Owner;
            child.SetActiveInHierarchy(active && child.isActive);
        }
    }

    private void WakeCreated()
    {
        for (int i = 0; i < components.Count && ActiveInHierarchy && Life == Life.Alive; i++)
        {
            components[i].RunCreated();
        }
        for (int i = 0; i < Transform.ChildCount && Life == Life.Alive; i++)
        {
            Transform.ChildAt(i).Owner.WakeCreated();
        }
    }

    private void SwitchHooks(bool on)
    {
        for (int i = 0; i < components.Count && Life == Life.Alive; i++)
        {
            Component component = components[i];
            if (component.Enabled && component.Life == Life.Alive && (!on || ActiveInHierarchy))
            {
                component.RunEnabled(on);
                if (!on)
                {
                    Runtime.Current.Schedule.StopAll(component);
                }
            }
        }
        for (int i = 0; i < Transform.ChildCount && Life == Life.Alive; i++)
        {
            Transform.ChildAt(i).Owner.SwitchHooks(on);
        }
    }

    private protected override void Doom()
    {
        Transform.Detach();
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
        RunLastHooksBelow(disableOnly: true);
        RunLastHooksBelow(disableOnly: false);
        SetLifeBelow(Life.Dead);
        Scene = null;
    }

    private void SetLifeBelow(Life life)
    {
        Life = life;
        foreach (Component component in components)
        {
            component.Life = life;
        }
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.ChildAt(i).Owner.SetLifeBelow(life);
        }
    }

    private void RunLastHooksBelow(bool disableOnly)
    {
        for (int i = 0; i < components.Count; i++)
        {
            if (disableOnly)
            {
                components[i].RunEnabled(false);
            }
            else
            {
                components[i].RunLastHooks();
            }
        }
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            Transform.ChildAt(i).Owner.RunLastHooksBelow(disableOnly);
        }
    }
}
