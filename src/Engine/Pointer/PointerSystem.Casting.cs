namespace Engine;

public sealed partial class PointerSystem
{
    private readonly List<IPointerCaster> casters = [];
    private readonly List<PointerHit> hitBuffer = [];

    /// <summary>Registers a caster, which then finds targets for the pointer while it is active and enabled.</summary>
    public void Add(IPointerCaster caster) => casters.Add(caster);

    public void Remove(IPointerCaster caster) => casters.Remove(caster);

    internal void SetRegistered(IPointerCaster caster, bool on)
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

    /// <summary>Fills a list with everything under a screen point, topmost first.</summary>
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

    /// <summary>Returns the topmost hit under a screen point; its target is null if there is none.</summary>
    public PointerHit CastTop(Vector2 screenPoint)
    {
        CastAll(screenPoint, hitBuffer);
        return hitBuffer.Count > 0 ? hitBuffer[0] : default;
    }

    /// <summary>Insertion sort: it keeps the order of equal hits, allocates nothing, and is fast for these short and nearly sorted lists.</summary>
    private static void Sort(List<PointerHit> hits)
    {
        for (int i = 1; i < hits.Count; i++)
        {
            PointerHit hit = hits[i];
            int index = i;
            while (index > 0 && IsAbove(hit, hits[index - 1]))
            {
                hits[index] = hits[index - 1];
                index--;
            }
            hits[index] = hit;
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
