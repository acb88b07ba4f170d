namespace Veltrix.Util;

/// <summary>Operations on any list.</summary>
public static class IListExtensions
{
    /// <summary>Puts a list in a random order, each equally likely.</summary>
    public static void Shuffle<T>(this IList<T> inList)
    {
        for (int i = 0; i < inList.Count - 1; i++)
        {
            int j = Runtime.Current.Random.Range(i, inList.Count);
            (inList[i], inList[j]) = (inList[j], inList[i]);
        }
    }

    /// <summary>Tells whether two lists hold the same elements, equally often, in any order.</summary>
    public static bool EqualsAll<T>(this IList<T>? aList, IList<T>? bList)
    {
        if (aList is null || bList is null)
        {
            return aList is null && bList is null;
        }
        if (aList.Count != bList.Count)
        {
            return false;
        }
        List<T> left = [.. aList];
        List<T> right = [.. bList];
        left.Sort();
        right.Sort();
        return System.Linq.Enumerable.SequenceEqual(left, right);
    }
}
