namespace Engine;

public sealed partial class PointerSystem
{
    private readonly List<IPointerCaster> casters = [];
    private readonly List<PointerHit> found = [];

    /// <summary>Lets a caster find targets for the pointer, as long as it is enabled and on an active object.</summary>
    public void Add(IPointerCaster caster) => casters.Add(caster);

    public void Remove(IPointerCaster caster) => casters.Remove(caster);

    internal void Switch(IPointerCaster caster, bool on)
    {
        if (on)
        {
            Add(caster);
        }
        else
        {
            Remove(caster);
        }
    }

    /// <summary>Fills a list with everything under a point of the screen, topmost first.</summary>
    public void CastAll(Vector2 screenPoint, List<PointerHit> hits)
    {
        hits.Clear();
        foreach (IPointerCaster caster in casters)
        {
            if (caster is not Component { IsActiveAndEnabled: false })
            {
                caster.Cast(screenPoint, hits);
            }
        }
        Sort(hits);
    }

    /// <summary>What lies topmost under a point of the screen; its target is none where nothing does.</summary>
    public PointerHit CastTop(Vector2 screenPoint)
    {
        CastAll(screenPoint, found);
        return found.Count > 0 ? found[0] : default;
    }

    /// <summary>Sorts in place and keeps the order of equals: the lists are short and nearly sorted, and this allocates nothing.</summary>
    private static void Sort(List<PointerHit> hits)
    {
        for (int i = 1; i < hits.Count; i++)
        {
            PointerHit hit = hits[i];
            int place = i;
            while (place > 0 && IsAbove(hit, hits[place - 1]))
            {
                hits[place] = hits[place - 1];
                place--;
            }
            hits[place] = hit;
        }
    }

    private static bool IsAbove(in PointerHit hit, in PointerHit other)
    {
        int priority = hit.Caster!.Priority;
        int otherPriority = other.Caster!.Priority;
        return priority != otherPriority ? priority > otherPriority
            : hit.Order != other.Order ? hit.Order > other.Order
            : hit.Distance < other.Distance;
    }
}
