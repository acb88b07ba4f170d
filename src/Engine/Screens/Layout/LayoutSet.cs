namespace Engine;

/// <summary>All layouts that are at work. Each frame those are worked out in which something has changed.</summary>
internal sealed class LayoutSet
{
    /// <summary>Layouts that change each other's sizes for ever are left as they are after so many rounds.</summary>
    private const int MostRounds = 8;

    private readonly List<LayoutGroup> groups = [];
    private readonly List<SizeFitter> fitters = [];
    private readonly List<Transform> stale = [];
    private bool isUpdating;

    public void Add(LayoutGroup group) => groups.Add(group);

    public void Remove(LayoutGroup group) => groups.Remove(group);

    public void Add(SizeFitter fitter) => fitters.Add(fitter);

    public void Remove(SizeFitter fitter) => fitters.Remove(fitter);

    /// <summary>An element wants another size than before.</summary>
    public void MarkStale(Transform element)
    {
        if (groups.Count + fitters.Count == 0)
        {
            return;
        }
        if (element.Owner.Get<SizeFitter>() is { } fitter)
        {
            fitter.IsStale = true;
        }
        if (element.Parent is { } above && above.Owner.Get<LayoutGroup>() is { } group)
        {
            group.MarkStale();
        }
    }

    public void Update()
    {
        if (isUpdating)
        {
            return;
        }
        isUpdating = true;
        try
        {
            for (int round = 0; round < MostRounds && FindStale(); round++)
            {
                foreach (Transform top in stale)
                {
                    Measure(top, 0);
                    Arrange(top, 0);
                    Measure(top, 1);
                    Arrange(top, 1);
                }
            }
        }
        finally
        {
            isUpdating = false;
        }
    }

    /// <summary>Lists the topmost elements of all layouts that have to be worked out.</summary>
    private bool FindStale()
    {
        stale.Clear();
        for (int i = 0; i < groups.Count; i++)
        {
            if (groups[i].IsActiveAndEnabled && groups[i].HasChanged())
            {
                AddTopOf(groups[i].Transform);
            }
        }
        for (int i = 0; i < fitters.Count; i++)
        {
            if (fitters[i].IsActiveAndEnabled && fitters[i].HasChanged())
            {
                AddTopOf(fitters[i].Transform);
            }
        }
        return stale.Count > 0;
    }

    private void AddTopOf(Transform at)
    {
        while (at.Parent is { } above && GroupOf(above) is not null && LayoutGroup.IsItem(at))
        {
            at = above;
        }
        if (!stale.Contains(at))
        {
            stale.Add(at);
        }
    }

    /// <summary>Asks for the wanted sizes from the innermost element outwards, since each depends on those within.</summary>
    private static void Measure(Transform element, int axis)
    {
        if (GroupOf(element) is { } group)
        {
            if (axis == 0)
            {
                group.FindItems();
            }
            foreach (ElementRect item in group.Items)
            {
                Measure(item, axis);
            }
            group.Measure(axis);
        }
        if (element.Owner.Get<SizeFitter>() is { IsActiveAndEnabled: true } fitter)
        {
            fitter.Fit(axis);
        }
    }

    private static void Arrange(Transform element, int axis)
    {
        if (axis == 1 && element.Owner.Get<SizeFitter>() is { } fitter)
        {
            fitter.Settle();
        }
        if (GroupOf(element) is not { } group)
        {
            return;
        }
        group.Arrange(axis);
        foreach (ElementRect item in group.Items)
        {
            Arrange(item, axis);
        }
        if (axis == 1)
        {
            group.Settle();
        }
    }

    private static LayoutGroup? GroupOf(Transform element) => element.Owner.Get<LayoutGroup>() is { IsActiveAndEnabled: true } group ? group : null;
}
