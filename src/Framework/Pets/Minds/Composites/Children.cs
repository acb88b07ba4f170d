namespace Veltrix.Pet;

/// <summary>Helpers for nodes that have child nodes.</summary>
internal static class Children
{
    /// <summary>Adds the first component of type T of each object to the list; objects without one are skipped.</summary>
    public static void Collect<T>(IEnumerable<Transform> objects, List<T> results) where T : Component
    {
        foreach (Transform child in objects)
        {
            if (child.TryGet(out T? node))
            {
                results.Add(node);
            }
        }
    }

    /// <summary>Whether enough nodes have reached a result to meet a condition.</summary>
    public static bool IsMet(AIBehaviorAmount condition, int count, int total) =>
        condition == AIBehaviorAmount.ANY ? count > 0 : condition == AIBehaviorAmount.ALL && count == total;
}
