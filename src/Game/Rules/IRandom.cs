namespace Brindlemoor.Battles.Rules;

/// <summary>The source of random numbers for a battle.</summary>
public interface IRandom
{
    /// <summary>Returns a random integer from <paramref name="from"/> up to, but not including, <paramref name="below"/>.</summary>
    int Range(int from, int below);

    /// <summary>Returns a random number between two limits, both included.</summary>
    float Range(float from, float to);
}

public static class RandomExtensions
{
    /// <summary>Returns true with a probability given in percent.</summary>
    public static bool Happens(this IRandom random, float percent) => percent > random.Range(0, 100);

    /// <summary>Returns a random entry of a list, or null if it is empty.</summary>
    public static T? Pick<T>(this IRandom random, IReadOnlyList<T> entries)
        where T : class => entries.Count == 0 ? null : entries[random.Range(0, entries.Count)];
}
