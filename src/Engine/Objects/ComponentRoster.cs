namespace Engine;

/// <summary>All components that have come to life: in the order of their frame hooks, by type, and those that wait for their start.</summary>
internal sealed class ComponentRoster
{
    private readonly HookList frame = new();
    private readonly HookList lateFrame = new();
    private readonly HookList debugGui = new();
    private readonly HookList rare = new();
    private readonly Dictionary<Type, List<Component>> byType = [];
    private readonly Dictionary<Type, List<List<Component>>> assignable = [];
    private readonly List<Component> awaitingStart = [];

    public void Add(Component component)
    {
        const HookKinds rareKinds = HookKinds.SceneLoaded | HookKinds.Paused | HookKinds.FocusChanged | HookKinds.Quitting;
        if (component.Has(HookKinds.Frame))
        {
            frame.Add(component);
        }
        if (component.Has(HookKinds.LateFrame))
        {
            lateFrame.Add(component);
        }
        if (component.Has(HookKinds.DebugGui))
        {
            debugGui.Add(component);
        }
        if (component.Has(rareKinds))
        {
            rare.Add(component);
        }
        ListOf(component.GetType()).Add(component);
    }

    public void AwaitStart(Component component) => awaitingStart.Add(component);

    /// <summary>Runs the start hooks that are due, also those of what these hooks create.</summary>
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

    /// <summary>The living components of a type, its subtypes included, in order of creation within each type.</summary>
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

    /// <summary>Lets go of the dead; called once a frame.</summary>
    public void Tidy()
    {
        frame.Tidy();
        lateFrame.Tidy();
        debugGui.Tidy();
        rare.Tidy();
        foreach (List<Component> list in byType.Values)
        {
            list.RemoveAll(static c => c.Life == Life.Dead);
        }
    }

    private List<Component> ListOf(Type type)
    {
        if (!byType.TryGetValue(type, out List<Component>? list))
        {
            list = [];
            byType.Add(type, list);
            foreach ((Type wanted, List<List<Component>> lists) in assignable)
            {
                if (wanted.IsAssignableFrom(type))
                {
                    lists.Add(list);
                }
            }
        }
        return list;
    }
}
