namespace Engine;

/// <summary>All components that have come to life: in the order of their frame hooks, by type, and those that wait for their start.</summary>
internal sealed class ComponentRoster
{
    private readonly HookList frame = new(HookKinds.Frame);
    private readonly HookList lateFrame = new(HookKinds.LateFrame);
    private readonly HookList debugGui = new(HookKinds.DebugGui);
    private readonly HookList rare = new(HookKinds.SceneLoaded | HookKinds.Paused | HookKinds.FocusChanged | HookKinds.Quitting);
    private readonly Dictionary<Type, List<Component>> byType = [];
    private readonly Dictionary<Type, List<List<Component>>> assignable = [];
    private readonly List<Component> awaitingStart = [];
    private readonly HashSet<Type> bereaved = [];

    public void Add(Component component)
    {
        frame.Add(component);
        lateFrame.Add(component);
        debugGui.Add(component);
        rare.Add(component);
        ListOf(component.GetType()).Add(component);
    }

    /// <summary>Has a component taken off the lists at the end of the frame.</summary>
    public void Remove(Component component)
    {
        frame.NoteEnd(component);
        lateFrame.NoteEnd(component);
        debugGui.NoteEnd(component);
        rare.NoteEnd(component);
        bereaved.Add(component.GetType());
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

    /// <summary>The components of a type, its subtypes included, that are at work, or all that have come to life; in order of creation within each type.</summary>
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

    /// <summary>Lets go of the dead; called at the end of a frame.</summary>
    public void Tidy()
    {
        if (bereaved.Count == 0)
        {
            return;
        }
        frame.Tidy();
        lateFrame.Tidy();
        debugGui.Tidy();
        rare.Tidy();
        foreach (Type type in bereaved)
        {
            byType[type].RemoveAll(static c => c.Stage == ComponentStage.Ended);
        }
        bereaved.Clear();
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
