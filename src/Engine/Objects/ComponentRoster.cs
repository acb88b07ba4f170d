namespace Engine;

/// <summary>
/// All components whose creation hook has run, sorted by the order of their frame hooks and by type, and those that wait for their
/// start hooks.
/// </summary>
internal sealed class ComponentRoster
{
    private readonly HookList frame = new(HookKinds.Frame);
    private readonly HookList lateFrame = new(HookKinds.LateFrame);
    private readonly HookList debugGui = new(HookKinds.DebugGui);
    private readonly HookList rare = new(HookKinds.SceneLoaded | HookKinds.Paused | HookKinds.FocusChanged | HookKinds.Quitting);
    private readonly Dictionary<Type, List<Component>> byType = [];
    private readonly Dictionary<Type, List<List<Component>>> assignable = [];
    private readonly List<Component> awaitingStart = [];
    private readonly HashSet<Type> typesToTidy = [];

    public void Add(Component component)
    {
        frame.Add(component);
        lateFrame.Add(component);
        debugGui.Add(component);
        rare.Add(component);
        ListOf(component.GetType()).Add(component);
    }

    /// <summary>Marks a component for removal from the lists at the end of the frame.</summary>
    public void Remove(Component component)
    {
        frame.OnComponentEnded(component);
        lateFrame.OnComponentEnded(component);
        debugGui.OnComponentEnded(component);
        rare.OnComponentEnded(component);
        typesToTidy.Add(component.GetType());
    }

    public void QueueStart(Component component) => awaitingStart.Add(component);

    /// <summary>Runs the start hooks that are due, including those of components which these hooks create.</summary>
    public void RunStarts()
    {
        for (int i = 0; i < awaitingStart.Count; i++)
        {
            awaitingStart[i].RunStarted();
        }
        awaitingStart.Clear();
    }

    public void RunFrames() => frame.Run(static c => c.RunFrame());

    public void RunLateFrames() => lateFrame.Run(static c => c.RunLateFrame());

    public void RunDebugGuis() => debugGui.Run(static c => c.RunDebugGui());

    public void RunSceneLoaded(string sceneName) => rare.Run(c => c.RunSceneLoaded(sceneName), startedOnly: false);

    public void RunPaused(bool paused) => rare.Run(c => c.RunPaused(paused), startedOnly: false);

    public void RunFocusChanged(bool focused) => rare.Run(c => c.RunFocusChanged(focused), startedOnly: false);

    public void RunQuitting() => rare.Run(static c => c.RunQuitting(), startedOnly: false);

    /// <summary>
    /// Returns the components of a type and its subtypes: those that are active and enabled, or all whose creation hook has run. They
    /// are in order of creation within each exact type.
    /// </summary>
    public IEnumerable<T> OfType<T>(bool includeInactive) where T : class
    {
        if (!assignable.TryGetValue(typeof(T), out List<List<Component>>? lists))
        {
            lists = [];
            foreach ((Type type, List<Component> list) in byType)
            {
                if (typeof(T).IsAssignableFrom(type))
                {
                    lists.Add(list);
                }
            }
            assignable.Add(typeof(T), lists);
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
        if (typesToTidy.Count == 0)
        {
            return;
        }
        frame.RemoveEnded();
        lateFrame.RemoveEnded();
        debugGui.RemoveEnded();
        rare.RemoveEnded();
        foreach (Type type in typesToTidy)
        {
            byType[type].RemoveAll(static c => c.Stage == ComponentStage.Ended);
        }
        typesToTidy.Clear();
    }

    private List<Component> ListOf(Type type)
    {
        if (!byType.TryGetValue(type, out List<Component>? list))
        {
            list = [];
            byType.Add(type, list);
            foreach ((Type requestedType, List<List<Component>> lists) in assignable)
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
