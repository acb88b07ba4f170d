/*
 * Tells which of two transforms comes later in the hierarchy, by raising the deeper one to the
 * other's level and then both together until they share a parent, where sibling indices decide.
 */
namespace Engine;

/// <summary>Compares transforms by their order in the hierarchy: parents first, then child after child.</summary>
internal static class TreeOrder
{
    public static bool IsAfter(Transform transform, Transform other)
    {
        int depth = GetDepth(transform);
        int otherDepth = GetDepth(other);
        Transform a = GetAncestor(transform, depth - otherDepth);
        Transform b = GetAncestor(other, otherDepth - depth);
        // Here one is the other's ancestor, or both are the same transform, which gives false.
        if (ReferenceEquals(a, b))
        {
            return depth > otherDepth;
        }
        // Two separate roots both have a null parent, so the loop ends there at the latest.
        while (!ReferenceEquals(a.Parent, b.Parent))
        {
            a = a.Parent!;
            b = b.Parent!;
        }
        return a.SiblingIndex > b.SiblingIndex;
    }

    private static int GetDepth(Transform transform)
    {
        int depth = 0;
        for (Transform? current = transform.Parent; current is not null; current = current.Parent)
        {
            depth++;
        }
        return depth;
    }

    private static Transform GetAncestor(Transform from, int steps)
    {
        for (; steps > 0; steps--)
        {
            from = from.Parent!;
        }
        return from;
    }
}
