namespace Engine;

/// <summary>
/// The components that have hooks of certain kinds, in the order in which these run. Components can be added and destroyed while the
/// hooks run.
/// </summary>
internal sealed class HookList(HookKinds kinds)
{
    private (int Order, List<Component> Members)[] groups = [];
    private bool hasEndedComponents;

    /// <summary>Adds a component if it has such a hook.</summary>
    public void Add(Component component)
    {
        if (!component.Has(kinds))
        {
            return;
        }
        int order = component.Traits.Order;
        int index = 0;
        while (index < groups.Length && groups[index].Order < order)
        {
            index++;
        }
        if (index == groups.Length || groups[index].Order != order)
        {
            // Create a new array, so that a run in progress continues with the old one.
            groups = [.. groups[..index], (order, []), .. groups[index..]];
        }
        groups[index].Members.Add(component);
    }

    public void OnComponentEnded(Component component) => hasEndedComponents |= component.Has(kinds);

    public void Run(Action<Component> hook, bool startedOnly = true)
    {
        foreach ((_, List<Component> members) in groups)
        {
            int count = members.Count;
            for (int i = 0; i < count; i++)
            {
                Component component = members[i];
                if (component.IsActiveAndEnabled && (component.HasStarted || !startedOnly))
                {
                    hook(component);
                }
            }
        }
    }

    /// <summary>Removes the components that have ended.</summary>
    public void RemoveEnded()
    {
        if (!hasEndedComponents)
        {
            return;
        }
        hasEndedComponents = false;
        foreach ((_, List<Component> members) in groups)
        {
            members.RemoveAll(static c => c.Stage == ComponentStage.Ended);
        }
    }
}
