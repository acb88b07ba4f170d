/*
 * Keeps the registered layout groups and size fitters and brings their elements up to date. A
 * change only makes a layout stale; the work waits for Update. That method collects the topmost
 * element of each nest of changed layouts, then measures and arranges everything below it, one
 * axis after the other. Since resizing one element can make another layout stale, it searches
 * again until nothing has changed or the limit is reached.
 */
namespace Engine;

/// <summary>All enabled layouts. Each frame, those in which something has changed are updated.</summary>
internal sealed class LayoutSet
{
    /// <summary>Maximum number of updates in a frame, because layouts could change each other's sizes for ever.</summary>
    private const int MaxUpdatesPerFrame = 8;

    private readonly List<LayoutGroup> groups = [];
    private readonly List<SizeFitter> fitters = [];
    private readonly List<Transform> staleElements = [];
    /// <summary>
    /// A nested Update would clear staleElements while the outer one is still enumerating it, which
    /// throws.
    /// </summary>
    private bool isUpdating;

    public void Add(LayoutGroup group) => groups.Add(group);

    public void Remove(LayoutGroup group) => groups.Remove(group);

    public void Add(SizeFitter fitter) => fitters.Add(fitter);

    public void Remove(SizeFitter fitter) => fitters.Remove(fitter);

    /// <summary>Called when an element wants another size than before.</summary>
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
        if (element.Parent is { } parent && parent.Owner.Get<LayoutGroup>() is { } group)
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
            // After the eighth round FindStale is not called again; what is still stale waits for
            // the next Update.
            for (int round = 0; round < MaxUpdatesPerFrame && FindStale(); round++)
            {
                foreach (Transform top in staleElements)
                {
                    // Widths must be set before heights are measured, because a text in a narrower
                    // element breaks into more lines.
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

    /// <summary>Lists the topmost elements of all layouts that must be updated; returns whether there are any.</summary>
    private bool FindStale()
    {
        staleElements.Clear();
        for (int i = 0; i < groups.Count; i++)
        {
            if (groups[i].IsActiveAndEnabled && groups[i].HasChanged())
            {
                AddTopmostElement(groups[i].Transform);
            }
        }
        for (int i = 0; i < fitters.Count; i++)
        {
            if (fitters[i].IsActiveAndEnabled && fitters[i].HasChanged())
            {
                AddTopmostElement(fitters[i].Transform);
            }
        }
        return staleElements.Count > 0;
    }

    private void AddTopmostElement(Transform current)
    {
        // A row within a column can change the column's size, so a stale row climbs to the column,
        // and on upwards until a parent has no active group or the element is not an item.
        while (current.Parent is { } parent && GetGroup(parent) is not null && LayoutGroup.IsItem(current))
        {
            current = parent;
        }
        if (!staleElements.Contains(current))
        {
            staleElements.Add(current);
        }
    }

    /// <summary>Computes the wanted sizes from the innermost element outwards, because each depends on those within it.</summary>
    private static void Measure(Transform element, int axis)
    {
        if (GetGroup(element) is { } group)
        {
            // The items found for the widths are reused for the heights, so axis 0 must come
            // first.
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
        // Follows the group's measuring, because Fit reads the group's measured size.
        if (element.Owner.Get<SizeFitter>() is { IsActiveAndEnabled: true } fitter)
        {
            fitter.Fit(axis);
        }
    }

    private static void Arrange(Transform element, int axis)
    {
        // Only now has the parent's group placed the element on both axes; a size remembered
        // earlier could differ, and HasChanged would report the fitter again.
        if (axis == 1 && element.Owner.Get<SizeFitter>() is { } fitter)
        {
            fitter.RememberSizes();
        }
        if (GetGroup(element) is not { } group)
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
            group.RememberSizes();
        }
    }

    private static LayoutGroup? GetGroup(Transform element) => element.Owner.Get<LayoutGroup>() is { IsActiveAndEnabled: true } group ? group : null;
}
