namespace Veltrix.Pet;

/// <summary>Helpers for nodes that have child nodes.</summary>
internal static class Children
{
    /// <summary>Adds the first component of type T of each object that has one.</summary>
    public static void Collect<T>(IEnumerable<Transform> objects, List<T> found) where T : Component
    {
        foreach (Transform child in objects)
        {
            if (child.TryGet(out T? node))
            {
                found.Add(node);
            }
        }
    }

    /// <summary>Whether enough nodes have reached a result to meet a condition.</summary>
    public static bool IsMet(AIBehaviorAmount condition, int reached, int all) =>
        condition == AIBehaviorAmount.ANY ? reached > 0 : condition == AIBehaviorAmount.ALL && reached == all;
}
