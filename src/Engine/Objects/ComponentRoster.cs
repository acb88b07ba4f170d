namespace Engine;

/// <summary>
/// All components whose creation hook has run, sorted by the order of their frame hooks and by type, and those that wait for their
/// start hooks.
/// </summary>
internal sealed class ComponentRoster
{
    private readonly HookList frameHooks = new(HookKinds.Frame);
    private readonly HookList lateFrameHooks = new(HookKinds.LateFrame);
    private readonly HookList debugGuiHooks = new(HookKinds.DebugGui);
    private readonly HookList rareHooks = new(HookKinds.SceneLoaded | HookKinds.Paused | HookKinds.FocusChanged | HookKinds.Quitting);
    private readonly Dictionary<Type, List<Component>> listsByType = [];
    // For each type that was asked for, the lists of all types that derive from it or implement it.
    private readonly Dictionary<Type, List<List<Component>>> listsByRequestedType = [];
    private readonly List<Component> awaitingStart = [];
    private readonly HashSet<Type> typesWithEnded = [];

    public void Add(Component component)
    {
        frameHooks.Add(component);
        lateFrameHooks.Add(component);
        debugGuiHooks.Add(component);
        rareHooks.Add(component);
        GetList(component.GetType()).Add(component);
    }

    /// <summary>Marks a component for removal from the lists at the end of the frame.</summary>
    public void Remove(Component component)
    {
        frameHooks.OnComponentEnded(component);
        lateFrameHooks.OnComponentEnded(component);
        debugGuiHooks.OnComponentEnded(component);
        rareHooks.OnComponentEnded(component);
        typesWithEnded.Add(component.GetType());
    }

    public void QueueStart(Component component) => awaitingStart.Add(component);

    /// <summary>Runs the start hooks that are due, including those of components which these hooks create.</summary>
    public void RunStartHooks()
    {
        for (int i = 0; i < awaitingStart.Count; i++)
        {
            awaitingStart[i].RunStartHooks();
        }
        awaitingStart.Clear();
    }

    public void RunFrameHooks() => frameHooks.Run(static c => c.RunFrameHook());

    public void RunLateFrameHooks() => lateFrameHooks.Run(static c => c.RunLateFrameHook());

    public void RunDebugGuiHooks() => debugGuiHooks.Run(static c => c.RunDebugGuiHook());

    public void RunSceneLoadedHooks(string sceneName) => rareHooks.Run(c => c.RunSceneLoadedHook(sceneName), startedOnly: false);

    public void RunPausedHooks(bool paused) => rareHooks.Run(c => c.RunPausedHook(paused), startedOnly: false);

    public void RunFocusChangedHooks(bool focused) => rareHooks.Run(c => c.RunFocusChangedHook(focused), startedOnly: false);

    public void RunQuittingHooks() => rareHooks.Run(static c => c.RunQuittingHook(), startedOnly: false);

    /// <summary>
    /// Returns the components of a type and its subtypes: those that are active and enabled, or all whose creation hook has run. They
    /// are in order of creation within each exact type.
    /// </summary>
    public IEnumerable<T> OfType<T>(bool includeInactive) where T : class
    {
        if (!listsByRequestedType.TryGetValue(typeof(T), out List<List<Component>>? lists))
        {
            lists = [];
            foreach ((Type type, List<Component> list) in listsByType)
            {
                if (typeof(T).IsAssignableFrom(type))
                {
                    lists.Add(list);
                }
            }
            listsByRequestedType.Add(typeof(T), lists);
        }
        for (int l = 0; l < lists.Count; l++)
        {
            List<Component> list = lists[l];
            for (int i = 0; i < list.Count; i++)
            {
                Component component = list[i];
                if (component.Life == Life.Alive && (includeInactive || component.IsActiveAndEnabled))
                {
                    yield return (T)(object)component;
                }
            }
        }
    }

    /// <summary>Removes ended components from the lists; called at the end of a frame.</summary>
    public void RemoveEnded()
    {
        if (typesWithEnded.Count == 0)
        {
            return;
        }
        frameHooks.RemoveEnded();
        lateFrameHooks.RemoveEnded();
        debugGuiHooks.RemoveEnded();
        rareHooks.RemoveEnded();
        foreach (Type type in typesWithEnded)
        {
            listsByType[type].RemoveAll(static c => c.Stage == ComponentStage.Ended);
        }
        typesWithEnded.Clear();
    }

    private List<Component> GetList(Type type)
    {
        if (!listsByType.TryGetValue(type, out List<Component>? list))
        {
            list = [];
            listsByType.Add(type, list);
            foreach ((Type requestedType, List<List<Component>> lists) in listsByRequestedType)
            {
                if (requestedType.IsAssignableFrom(type))
                {
                    lists.Add(list);
                }
            }
        }
        return list;
    }
}
