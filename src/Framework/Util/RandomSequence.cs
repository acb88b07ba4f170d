namespace Veltrix.Util;

/// <summary>Random sequences of numbers and objects that never contain the same value twice in a row.</summary>
public static class RandomSequence
{
    private const string BAD_RANGE = "min has to be less than max";

    /// <summary>Returns all numbers from <paramref name="min"/> to below <paramref name="max"/>, in random order.</summary>
    public static List<int> Range(int min, int max)
    {
        if (min >= max)
        {
            EngineLog.Error(BAD_RANGE);
            return [];
        }
        return TakeAllRandomly(Numbers(min, max, []));
    }

    public static List<int>? Range(int min, int max, int count) => Range(min, max, count, []);

    public static List<int>? Range(int min, int max, int count, int exclude) => Range(min, max, count, [exclude]);

    /// <summary>Draws random numbers, except the ignored ones. Each number comes up once before any is repeated.</summary>
    public static List<int>? Range(int min, int max, int count, List<int> indicesToIgnore)
    {
        if (min >= max)
        {
            EngineLog.Error(BAD_RANGE);
            return null;
        }
        return Range(count, Numbers(min, max, indicesToIgnore));
    }

    /// <summary>Draws random values from a list. Each value comes up once before any is repeated; if there is only one value, it is drawn only once.</summary>
    public static List<int> Range(int count, List<int> randomSequence)
    {
        List<int> pool = [.. randomSequence];
        List<int> result = [];
        while (result.Count < count && pool.Count > 0)
        {
            int drawn = TakeRandom(pool);
            result.Add(drawn);
            if (pool.Count == 0)
            {
                pool.AddRange(randomSequence);
                pool.RemoveAll(value => value == drawn);
            }
        }
        return result;
    }

    /// <summary>Returns the active transforms below a parent, at any depth, in random order.</summary>
    public static List<Transform> RandomizedChildren(Transform parent)
    {
        List<Transform> descendants = [.. parent.GetAllBelow<Transform>()];
        descendants.Remove(parent);
        return TakeAllRandomly(descendants);
    }

    private static List<int> Numbers(int min, int max, List<int> excluded)
    {
        List<int> numbers = [];
        for (int number = min; number < max; number++)
        {
            if (!excluded.Contains(number))
            {
                numbers.Add(number);
            }
        }
        return numbers;
    }

    private static List<T> TakeAllRandomly<T>(List<T> pool)
    {
        List<T> result = [];
        while (pool.Count > 0)
        {
            result.Add(TakeRandom(pool));
        }
        return result;
    }

    private static T TakeRandom<T>(List<T> pool)
    {
        int index = Runtime.Current.Random.Range(0, pool.Count);
        T drawn = pool[index];
        pool.RemoveAt(index);
        return drawn;
    }
}
