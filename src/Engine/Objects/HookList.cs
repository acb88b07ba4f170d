namespace Engine;

/// <summary>Components that have one hook in common, in the order in which it runs. Components may come and go while it runs.</summary>
internal sealed class HookList
{
    private (int Order, List<Component> Members)[] groups = [];

    public void Add(Component component)
    {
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

    public void Tidy()
    {
        foreach ((_, List<Component> members) in groups)
        {
            members.RemoveAll(static c => c.Life == Life.Dead);
        }
    }
}
