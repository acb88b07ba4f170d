namespace Brindlemoor.Battles.Rules;

/// <summary>The chance in a battle.</summary>
public interface IRandom
{
    /// <summary>A whole number from the first up to, but without, the second.</summary>
    int Range(int from, int below);

    /// <summary>A number between two, both included.</summary>
    float Range(float from, float to);
}

public static class Rolls
{
    /// <summary>Whether something happens that has a chance in percent.</summary>
    public static bool Happens(this IRandom random, float percent) => percent > random.Range(0, 100);

    /// <summary>One entry of a list; none of an empty one.</summary>
    public static T? Pick<T>(this IRandom random, IReadOnlyList<T> entries)
        where T : class => entries.Count == 0 ? null : entries[random.Range(0, entries.Count)];
}
