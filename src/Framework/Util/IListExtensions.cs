namespace Veltrix.Util;

/// <summary>Extension methods for lists.</summary>
public static class IListExtensions
{
    /// <summary>Puts the list in a random order; every order is equally likely.</summary>
    public static void Shuffle<T>(this IList<T> inList)
    {
        for (int i = 0; i < inList.Count - 1; i++)
        {
            int j = Runtime.Current.Random.Range(i, inList.Count);
            (inList[i], inList[j]) = (inList[j], inList[i]);
        }
    }

    /// <summary>Returns whether two lists contain the same elements, each equally often, in any order.</summary>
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
