namespace Engine;

/// <summary>Components that have hooks of one kind, in the order in which these run. Components may come and go while they run.</summary>
internal sealed class HookList(HookKinds kinds)
{
    private (int Order, List<Component> Members)[] groups = [];
    private bool hasEnded;

    /// <summary>Takes a component that has such a hook; leaves out others.</summary>
    public void Add(Component component)
    {
        if (!component.Has(kinds))
        {
            return;
        }
        int order = component.Traits.Order;
        int place = 0;
        while (place < groups.Length && groups[place].Order < order)
        {
            place++;
        }
        if (place == groups.Length || groups[place].Order != order)
        {
            // A new array: a run in progress keeps the one that it began with.
            groups = [.. groups[..place], (order, []), .. groups[place..]];
        }
        groups[place].Members.Add(component);
    }

    public void NoteEnd(Component component) => hasEnded |= component.Has(kinds);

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

    /// <summary>Lets go of the components that have ended.</summary>
    public void Tidy()
    {
        if (!hasEnded)
        {
            return;
        }
        hasEnded = false;
        foreach ((_, List<Component> members) in groups)
        {
            members.RemoveAll(static c => c.Stage == ComponentStage.Ended);
        }
    }
}
