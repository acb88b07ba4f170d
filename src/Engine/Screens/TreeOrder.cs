namespace Engine;

/// <summary>Compares places by the order in which one meets them in the tree of objects: parents first, then child after child.</summary>
internal static class TreeOrder
{
    public static bool IsAfter(Transform place, Transform other)
    {
        int depth = DepthOf(place);
        int otherDepth = DepthOf(other);
        Transform a = Climb(place, depth - otherDepth);
        Transform b = Climb(other, otherDepth - depth);
        if (ReferenceEquals(a, b))
        {
            return depth > otherDepth;
        }
        while (!ReferenceEquals(a.Parent, b.Parent))
        {
            a = a.Parent!;
            b = b.Parent!;
        }
        return a.SiblingIndex > b.SiblingIndex;
    }

    private static int DepthOf(Transform place)
    {
        int depth = 0;
        for (Transform? at = place.Parent; at is not null; at = at.Parent)
        {
            depth++;
        }
        return depth;
    }

    private static Transform Climb(Transform from, int steps)
    {
        for (; steps > 0; steps--)
        {
            from = from.Parent!;
        }
        return from;
    }
}
