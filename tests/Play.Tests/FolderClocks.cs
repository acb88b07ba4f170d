using Microsoft.Extensions.Time.Testing;

namespace Play.Tests;

/// <summary>What the clock showed when a user folder was last played in: whoever goes on there does so later.</summary>
internal static class FolderClocks
{
    private static readonly Dictionary<string, FakeTimeProvider> Clocks = [];

    /// <summary>The clock of a game that begins at a time, or just after the last one of its folder.</summary>
    public static FakeTimeProvider Start(string? folder, DateTimeOffset begin)
    {
        if (folder is null)
        {
            return new FakeTimeProvider(begin);
        }
        if (Clocks.TryGetValue(folder, out FakeTimeProvider? last) && last.GetUtcNow() >= begin)
        {
            begin = last.GetUtcNow().AddSeconds(1);
        }
        return Clocks[folder] = new FakeTimeProvider(begin);
    }

    /// <summary>The folder was copied, perhaps while somebody played in it.</summary>
    public static void Copy(string from, string to)
    {
        if (Clocks.TryGetValue(from, out FakeTimeProvider? last))
        {
            Clocks[to] = new FakeTimeProvider(last.GetUtcNow());
        }
    }

    /// <summary>The player sets the clock back: the next game there may begin before the last one.</summary>
    public static void SetBack(string folder) => Clocks.Remove(folder);
}
