namespace Veltrix.Util;

/// <summary>Helpers that know the game: countdown texts, dialogs, rewards, log-out.</summary>
public static partial class GameUtilities
{
    public static void SortByName<T>(T[] t) where T : Component => Array.Sort(t, (a, b) => string.Compare(a.Name, b.Name, StringComparison.CurrentCulture));

    /// <summary>Picks an index with a chance in proportion to its weight; -1 without weights.</summary>
    public static int GetRandomWeightedIndex(IReadOnlyList<int>? weights)
    {
        int total = 0;
        foreach (int weight in weights ?? [])
        {
            total += Math.Max(weight, 0);
        }
        int drawn = Runtime.Current.Random.Range(0, total);
        for (int i = 0; i < (weights?.Count ?? 0); i++)
        {
            drawn -= Math.Max(weights![i], 0);
            if (drawn < 0 || total == 0)
            {
                return i;
            }
        }
        return -1;
    }

    /// <summary>Counts the calls on this device and tells whether it was the wanted one; then the count begins anew.</summary>
    public static bool HasPromptFrequencyReached(string prefKey, int requiredCount)
    {
        if (requiredCount == 0)
        {
            return true;
        }
        DeviceStore store = Runtime.Current.Store;
        bool isFirst = !store.Has(prefKey);
        int count = store.GetInt(prefKey, 0) + 1;
        bool isReached = !isFirst && count >= requiredCount;
        store.SetInt(prefKey, isReached ? 0 : count);
        VlxDebug.Log($"Frequency count for {prefKey} is : {count}, required count : {requiredCount}");
        return isReached;
    }
}
