namespace Veltrix.Util;

/// <summary>Helper methods specific to the game: countdown texts, dialogs, rewards, log-out.</summary>
public static partial class GameUtilities
{
    public static void SortByName<T>(T[] t) where T : Component => Array.Sort(t, (a, b) => string.Compare(a.Name, b.Name, StringComparison.CurrentCulture));

    /// <summary>Returns a random index with a probability proportional to its weight; -1 if there are no weights.</summary>
    public static int GetRandomWeightedIndex(IReadOnlyList<int>? weights)
    {
        int total = 0;
        foreach (int weight in weights ?? [])
        {
            total += Math.Max(weight, 0);
        }
        int remainingWeight = Runtime.Current.Random.Range(0, total);
        for (int i = 0; i < (weights?.Count ?? 0); i++)
        {
            remainingWeight -= Math.Max(weights![i], 0);
            if (remainingWeight < 0 || total == 0)
            {
                return i;
            }
        }
        return -1;
    }

    /// <summary>
    /// Counts the calls on this device. Returns true when the required count is reached, but never at the first call, and then starts
    /// to count again.
    /// </summary>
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
