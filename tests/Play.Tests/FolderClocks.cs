using Microsoft.Extensions.Time.Testing;

namespace Play.Tests;

/// <summary>Remembers the clock of each user folder, so that the next run in a folder starts at a later time than the last one ended.</summary>
internal static class FolderClocks
{
    private static readonly Dictionary<string, FakeTimeProvider> Clocks = [];

    /// <summary>Returns a clock that starts at the given time, or just after the folder's last run if that ended later.</summary>
    public static FakeTimeProvider Start(string? folder, DateTimeOffset startTime)
    {
        if (folder is null)
        {
            return new FakeTimeProvider(startTime);
        }
        if (Clocks.TryGetValue(folder, out FakeTimeProvider? lastClock) && lastClock.GetUtcNow() >= startTime)
        {
            startTime = lastClock.GetUtcNow().AddSeconds(1);
        }
        return Clocks[folder] = new FakeTimeProvider(startTime);
    }

    /// <summary>Gives a copied folder the clock of the original, which may still be in use.</summary>
    public static void Copy(string sourceFolder, string targetFolder)
    {
        if (Clocks.TryGetValue(sourceFolder, out FakeTimeProvider? lastClock))
        {
            Clocks[targetFolder] = new FakeTimeProvider(lastClock.GetUtcNow());
        }
    }

    /// <summary>Forgets the folder's clock, as if the player had set it back: the next run may start before the last one.</summary>
    public static void SetBack(string folder) => Clocks.Remove(folder);
}
