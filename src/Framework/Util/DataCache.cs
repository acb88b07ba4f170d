/*
 * Keeps objects in one static dictionary, where setting an existing key replaces its object.
 */
using System.Linq;

namespace Veltrix.Util;

/// <summary>Stores objects by name until the game ends.</summary>
public static class DataCache
{
    private static Dictionary<string, object?> mCache = [];

    public static void Set(string key, object? o) => mCache[key] = o;

    public static bool Remove(string key) => mCache.Remove(key);

    public static void RemoveAll(Predicate<string> shouldRemove)
    {
        // The matching keys are copied first, so that the dictionary is not changed while it is
        // enumerated.
        foreach (string key in mCache.Keys.Where(key => shouldRemove(key)).ToArray())
        {
            mCache.Remove(key);
        }
    }

    /// <summary>
    /// Returns true for a stored key even if its object is null or destroyed; inObject is then the
    /// default.
    /// </summary>
    public static bool Get<T>(string key, out T? inObject)
    {
        bool isFound = mCache.TryGetValue(key, out object? stored);
        inObject = IsNullOrDestroyed(stored) ? default : (T)stored;
        return isFound;
    }
}
