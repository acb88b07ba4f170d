namespace Engine;

/// <summary>An object in a scene: a name, a position in the hierarchy, and the components that define what it is and does.</summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<Component> components = [];
    private bool isActive = true;
    private bool isActiveInHierarchy;
    private Scene? scene;

    /// <summary>Creates an active object without components besides its transform.</summary>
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
                Transform.AttachWithoutHooks(parent);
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
        ActivateHierarchy();
    }

    /// <summary>Creates an object with an <see cref="ElementRect"/>, for use on a canvas.</summary>
    public static SceneObject NewElement(string name, Transform? parent = null) =>
        new(name, parent, isElement: true, isTemplate: false);

    /// <summary>
    /// Whether the object belongs to a template. Such objects can be read and used directly, but none of their hooks run. The objects
    /// of a scene and copies are templates, too, until they are complete and added to a scene.
    /// </summary>
    public bool IsTemplate { get; internal set; }

    /// <summary>
    /// Whether objects below this template object are missing because of an error in the content. A reference that finds nothing
    /// there may then be correct.
    /// </summary>
    internal bool HasMissingObjects { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>The layer, 0 to 31, by which cameras and rays select objects.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    /// <summary>The transform as a rectangle; null if the object isn't part of a canvas.</summary>
    public ElementRect? Element => Transform as ElementRect;

    /// <summary>The scene that the object belongs to; null for templates.</summary>
    public Scene? Scene
    {
        get => Transform.Parent is { } parent ? parent.Owner.Scene : scene;
        internal set => scene = value;
    }

    /// <summary>All components in the order in which they were added; the transform is the first.</summary>
    public IReadOnlyList<Component> Components => components;

    /// <summary>Whether this object and all objects above it are active; false for a destroyed object.</summary>
    public bool ActiveInHierarchy => isActiveInHierarchy && !IsDestroyed;

    /// <summary>
    /// Whether the object itself is switched on. The enable and disable hooks of the object and all objects below it run before the
    /// setter returns.
    /// </summary>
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

    /// <summary>Adds a component and those that it requires. Its creation and enable hooks run before this returns, unless the object is inactive.</summary>
    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        Component component = AddWithoutHooks(type);
        if (!IsTemplate && ActiveInHierarchy)
        {
            component.RunCreatedHook();
            if (component.Enabled && component.Life == Life.Alive)
            {
                component.RunEnabledHook(ActiveInHierarchy);
            }
        }
        return component;
    }

    /// <summary>Adds a component without running its hooks.</summary>
    internal Component AddWithoutHooks(Type type)
    {
        if (IsDestroyed)
        {
            throw new InvalidOperationException($"\"{Name}\" was destroyed; no {type.Name} can be added to it.");
        }
        if (type.IsAbstract || !typeof(Component).IsAssignableFrom(type) || typeof(Transform).IsAssignableFrom(type))
        {
            throw new ArgumentException($"{type.Name} can't be added to \"{Name}\": it is abstract, a transform, or no component.");
        }
        foreach (Type required in ComponentTraits.Get(type).Required)
        {
            if (required == typeof(ElementRect))
            {
                if (Transform is not ElementRect)
                {
                    throw new InvalidOperationException(
                        $"{type.Name} needs a rectangle, but \"{Name}\" has none: "
                        + "make the object with SceneObject.NewElement, or give its node a rect in the content file.");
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

    internal void RemoveComponent(Component component) => components.Remove(component);

    /// <summary>
    /// Updates the active state after a change on this object or above it, and runs the hooks of everything that this activates or
    /// deactivates.
    /// </summary>
    internal void UpdateActive()
    {
        if (Life == Life.Alive && ShouldBeActive != isActiveInHierarchy)
        {
            SetActiveInHierarchy(!isActiveInHierarchy);
            RunCreatedHooks();
            RunEnabledHooks(isActiveInHierarchy);
        }
    }

    /// <summary>Activates an object hierarchy that was built without hooks: runs all creation hooks first, then all enable hooks.</summary>
    internal void ActivateHierarchy()
    {
        SetActiveInHierarchy(ShouldBeActive);
        RunCreatedHooks();
        RunEnabledHooks(true);
    }

    /// <summary>Activates several object hierarchies together: runs all creation hooks first, then all enable hooks.</summary>
    internal static void ActivateTogether(IReadOnlyList<SceneObject> roots)
    {
        foreach (SceneObject root in roots)
        {
            root.SetActiveInHierarchy(root.ShouldBeActive);
        }
        foreach (SceneObject root in roots)
        {
            root.RunCreatedHooks();
        }
        foreach (SceneObject root in roots)
        {
            root.RunEnabledHooks(true);
        }
    }

    private bool ShouldBeActive => isActive && (Transform.Parent is not { } parent || parent.Owner.ActiveInHierarchy);

    private void SetActiveInHierarchy(bool active)
    {
        isActiveInHierarchy = active;
        for (int i = 0; i < Transform.ChildCount; i++)
        {
            SceneObject child = Transform.ChildAt(i).Owner;
            child.SetActiveInHierarchy(active && child.isActive);
        }
    }

    /// <summary>Runs the creation hooks of all active components that haven't run them yet.</summary>
    private void RunCreatedHooks()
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
                component.RunCreatedHook();
            }
        }
    }

    /// <summary>Runs the enable hooks of all components that are active now, or the disable hooks of all that aren't.</summary>
    private void RunEnabledHooks(bool on)
    {
        using ComponentWalk walk = ComponentWalk.Over(this);
        foreach (Component component in walk)
        {
            // An earlier hook may have switched this component back, or destroyed it.
            if (component.Life != Life.Alive || component.Owner.ActiveInHierarchy != on)
            {
                continue;
            }
            if (!on)
            {
                component.RunDeactivatedHooks();
                Runtime.Current.Schedule.StopAll(component);
            }
            else if (component.Enabled)
            {
                component.RunEnabledHook(true);
            }
        }
    }

    private protected override void MarkDestroyed()
    {
        Transform.RemoveFromSiblings();
        MarkHierarchyDestroyed();
        if (!IsTemplate)
        {
            Runtime.Current.DestructionQueue.Add(this);
        }
    }

    private void MarkHierarchyDestroyed()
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
            Transform.ChildAt(i).Owner.MarkHierarchyDestroyed();
        }
    }

    internal override void FinishDestruction()
    {
        SetLifeBelow(Life.Finishing);
        RunLastHooksBelow();
        // Again for objects that these hooks have added below.
        RunLastHooksBelow();
        SetLifeBelow(Life.Dead);
        Transform.ClearParent();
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

    /// <summary>Runs the disable hooks of all components, then the destruction hooks.</summary>
    private void RunLastHooksBelow()
    {
        using ComponentWalk walk = ComponentWalk.Over(this);
        foreach (Component component in walk)
        {
            component.RunEnabledHook(false);
        }
        foreach (Component component in walk)
        {
            component.RunLastHooks();
        }
    }
}
