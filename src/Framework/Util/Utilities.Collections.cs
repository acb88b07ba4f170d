namespace Veltrix.Util;

public static partial class Utilities
{
    public static int FloorToInt(double val, int digits) => (int)Math.Floor(Math.Round(val, digits));

    /// <summary>Wraps a number into the range from 0 to below <paramref name="maxAllowed"/>.</summary>
    public static float WrapNumber(float numberToWrap, float maxAllowed) => ((numberToWrap % maxAllowed) + maxAllowed) % maxAllowed;

    /// <summary>Swaps random pairs, as many as there are elements.</summary>
    public static void Shuffle<T>(T[] array) => SwapRandomPairs(array, array.Length);

    /// <summary>Swaps random pairs, as many as there are elements.</summary>
    public static void Shuffle<T>(List<T> list) => SwapRandomPairs(list, list.Count);

    public static int[] GenerateShuffledInts(int size) => GenerateShuffledInts(size, size, size);

    public static int[] GenerateShuffledInts(int size, int valRange, int times)
    {
        var numbers = new int[size];
        for (int i = 0; i < size; i++)
        {
            numbers[i] = valRange == 0 ? i : i % valRange;
        }
        SwapRandomPairs(numbers, times);
        return numbers;
    }

    /// <summary>Returns random elements from different positions, but never all of them: at most one less than there are.</summary>
    public static T[] GetRandomElements<T>(T[] array, int count)
    {
        int resultCount = Math.Max(count < array.Length ? count : array.Length - 1, 0);
        int[] order = GenerateShuffledInts(array.Length);
        return Array.ConvertAll(order[..resultCount], index => array[index]);
    }

    public static T[] GetRandomElements<T>(List<T> list, int count) => GetRandomElements(list.ToArray(), count);

    public static T[] SubArray<T>(T[] data, int index, int length) => data[index..(index + length)];

    public static void Add<T>(List<T> list, T item, bool allowDuplicate)
    {
        if (allowDuplicate || !list.Contains(item))
        {
            list.Add(item);
        }
    }

    public static void AddRange<T>(List<T> list, IEnumerable<T> collection, bool allowDuplicate)
    {
        foreach (T item in collection)
        {
            Add(list, item, allowDuplicate);
        }
    }

    /// <summary>Returns whether both arrays have the same length and every element of the first occurs in the second, no matter how often.</summary>
    public static bool IsSameList(int[]? inList1, int[]? inList2) =>
        inList1 is not null
            && inList2 is not null
            && inList1.Length == inList2.Length
            && Array.TrueForAll(inList1, value => Array.IndexOf(inList2, value) >= 0);

    public static T? Find<T>(T[,] array, Predicate<T> predicate)
    {
        (int row, int column) = IndexOf(array, predicate);
        return row < 0 ? default : array[row, column];
    }

    public static T? Find<T>(T[,] array, T element) => Find(array, IsEqualTo(element));

    public static T[] FindAll<T>(T[,] array, Predicate<T> predicate)
    {
        List<T> found = [];
        foreach (T cell in array)
        {
            if (predicate(cell))
            {
                found.Add(cell);
            }
        }
        return [.. found];
    }

    public static (int Row, int Column) IndexOf<T>(T[,] array, Predicate<T> predicate)
    {
        for (int row = 0; row < array.GetLength(0); row++)
        {
            for (int column = 0; column < array.GetLength(1); column++)
            {
                if (predicate(array[row, column]))
                {
                    return (row, column);
                }
            }
        }
        return (-1, -1);
    }

    public static (int Row, int Column) IndexOf<T>(T[,] array, T element) => IndexOf(array, IsEqualTo(element));

    public static T? GetValue<T>(T[,] array, (int Row, int Column) index)
    {
        bool isInside = index.Row >= 0 && index.Row < array.GetLength(0) && index.Column >= 0 && index.Column < array.GetLength(1);
        return isInside ? array[index.Row, index.Column] : default;
    }

    /// <summary>Returns the index of a graphics quality by its name, or -1 if there is none.</summary>
    public static int GetQualityByName(string? qualityName) => QualityLevels.IndexOf(qualityName);

    /// <summary>Always false: the game never relies on a hardware keyboard.</summary>
    public static bool IsKeyboardAttached() => false;

    private static Predicate<T> IsEqualTo<T>(T element) => cell => EqualityComparer<T>.Default.Equals(cell, element);

    private static void SwapRandomPairs<T>(IList<T> list, int times)
    {
        for (int i = 0; i < times; i++)
        {
            int a = Runtime.Current.Random.Range(0, list.Count);
            int b = Runtime.Current.Random.Range(0, list.Count);
            (list[a], list[b]) = (list[b], list[a]);
        }
    }
}
