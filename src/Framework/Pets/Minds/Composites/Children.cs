namespace Veltrix.Pet;

/// <summary>The nodes right below others.</summary>
internal static class Children
{
    /// <summary>Adds the first component of a kind of each object that has one.</summary>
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

    /// <summary>Whether an outcome was reached by as many nodes as a condition wants.</summary>
    public static bool Holds(AIBehaviorAmount condition, int reached, int all) =>
        condition == AIBehaviorAmount.ANY ? reached > 0 : condition == AIBehaviorAmount.ALL && reached == all;
}
