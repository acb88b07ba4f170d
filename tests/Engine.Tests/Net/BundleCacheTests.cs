using System.IO;

namespace Engine.Tests.Net;

public sealed class BundleCacheTests : IDisposable
{
    private readonly string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
    private readonly SetClock clock = new();
    private readonly BundleCache cache;

    public BundleCacheTests() => cache = new BundleCache(folder, clock);

    public void Dispose()
    {
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void Keeps_versions_by_name_and_notices_damage()
    {
        ContentHash first = Keep("http://host/data/shop?v=1", 10);
        ContentHash second = Keep("http://host/data/Shop", 20);
        Assert.Equal([first, second], cache.VersionsOf("data/shop").OrderBy(h => h == second));
        Assert.Empty(cache.VersionsOf("data/other"));
        Assert.Equal(20, cache.Read("data/shop", second)!.Length);

        foreach (string file in Directory.GetFiles(folder))
        {
            File.WriteAllText(file, "damaged");
        }
        Assert.Null(cache.Read("data/shop", first));
        Assert.Equal([second], cache.VersionsOf("data/shop"));
        Assert.True(cache.Clear());
        Assert.Equal(0, cache.UsedBytes);
    }

    [Fact]
    public void Lets_go_of_what_was_not_used_for_longest()
    {
        ContentHash old = Keep("old", 100);
        clock.Now += TimeSpan.FromDays(1);
        ContentHash used = Keep("used", 100);
        clock.Now += TimeSpan.FromDays(1);
        Assert.NotNull(cache.Read("old", old));
        cache.MostBytes = 250;
        Keep("new", 100);
        Assert.True(cache.Has("old", old) && !cache.Has("used", used));

        clock.Now += TimeSpan.FromDays(31);
        Keep("newest", 100);
        Assert.Equal(100, cache.UsedBytes);
    }

    private ContentHash Keep(string name, int size)
    {
        byte[] bytes = new byte[size];
        ContentHash hash = ContentHash.Of(bytes);
        cache.Keep(name, hash, bytes);
        return hash;
    }

    private sealed class SetClock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
