namespace Engine;

/// <summary>Searches the lists that the pointers keep.</summary>
internal static class PointerTargets
{
    /// <summary>Whether a list contains exactly this object, even if it is destroyed.</summary>
    public static bool ContainsReference(this List<SceneObject> list, SceneObject target)
    {
        foreach (SceneObject entry in list)
        {
            if (ReferenceEquals(entry, target))
            {
                return true;
            }
        }
        return false;
    }

    public static PointerTracker? Find(this List<PointerTracker> trackers, int id)
    {
        foreach (PointerTracker tracker in trackers)
        {
            if (tracker.Id == id)
            {
                return tracker;
            }
        }
        return null;
    }
}
