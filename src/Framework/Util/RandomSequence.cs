namespace Veltrix.Util;

/// <summary>Random orders of numbers and objects in which neighbours differ.</summary>
public static class RandomSequence
{
    private const string BAD_RANGE = "min has to be less than max";

    /// <summary>Every number from min up to, but without, max, in random order.</summary>
    public static List<int> Range(int min, int max)
    {
        if (min >= max)
        {
            EngineLog.Error(BAD_RANGE);
            return [];
        }
        return Drain(Numbers(min, max, []));
    }

    public static List<int>? Range(int min, int max, int count) => Range(min, max, count, []);

    public static List<int>? Range(int min, int max, int count, int exclude) => Range(min, max, count, [exclude]);

    /// <summary>Draws numbers without the ignored ones; each comes up once before any comes up again.</summary>
    public static List<int>? Range(int min, int max, int count, List<int> indicesToIgnore)
    {
        if (min >= max)
        {
            EngineLog.Error(BAD_RANGE);
            return null;
        }
        return Range(count, Numbers(min, max, indicesToIgnore));
    }

    /// <summary>Draws values from a list; each comes up once before any comes up again.</summary>
    public static List<int> Range(int count, List<int> randomSequence)
    {
        List<int> pool = [.. randomSequence];
        List<int> result = [];
        while (result.Count < count && pool.Count > 0)
        {
            int drawn = Take(pool);
            result.Add(drawn);
            if (pool.Count == 0)
            {
                pool.AddRange(randomSequence);
                pool.RemoveAll(value => value == drawn);
            }
        }
        return result;
    }

    /// <summary>The active transforms below a parent, at any depth, in random order.</summary>
    public static List<Transform> RandomizedChildren(Transform parent)
    {
        List<Transform> below = [.. parent.GetAllBelow<Transform>()];
        below.Remove(parent);
        return Drain(below);
    }

    private static List<int> Numbers(int min, int max, List<int> without)
    {
        List<int> numbers = [];
        for (int number = min; number < max; number++)
        {
            if (!without.Contains(number))
            {
                numbers.Add(number);
            }
        }
        return numbers;
    }

    private static List<T> Drain<T>(List<T> pool)
    {
        List<T> result = [];
        while (pool.Count > 0)
        {
            result.Add(Take(pool));
        }
        return result;
    }

    private static T Take<T>(List<T> pool)
    {
        int index = Runtime.Current.Random.Range(0, pool.Count);
        T drawn = pool[index];
        pool.RemoveAt(index);
        return drawn;
    }
}
