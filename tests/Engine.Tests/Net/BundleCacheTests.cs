/*
 * Checks a BundleCache in a temporary folder of its own: how it names versions, what it does with
 * damaged files and which bundles it removes. StoreBundle fills the cache, and SetClock lets a
 * test move the time forward by days without waiting.
 */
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
        ContentHash first = StoreBundle("http://host/data/shop?v=1", 10);
        ContentHash second = StoreBundle("http://host/data/Shop", 20);
        // Both addresses count as data/shop, because host, query and letter case are left out.
        // Sorting by a bool puts false first, so the order in which the cache returns them doesn't
        // matter.
        Assert.Equal([first, second], cache.GetVersions("data/shop").OrderBy(h => h == second));
        Assert.Empty(cache.GetVersions("data/other"));
        Assert.Equal(20, cache.Read("data/shop", second)!.Length);

        foreach (string file in Directory.GetFiles(folder))
        {
            File.WriteAllText(file, "damaged");
        }
        Assert.Null(cache.Read("data/shop", first));
        // Reading the damaged first version has dropped it. The second is damaged too, but is
        // still listed because nobody has read it since.
        Assert.Equal([second], cache.GetVersions("data/shop"));
        Assert.True(cache.Clear());
        Assert.Equal(0, cache.UsedBytes);
    }

    [Fact]
    public void Removes_the_least_recently_used_bundles_first()
    {
        ContentHash oldHash = StoreBundle("old", 100);
        clock.Now += TimeSpan.FromDays(1);
        ContentHash usedHash = StoreBundle("used", 100);
        clock.Now += TimeSpan.FromDays(1);
        // Reading counts as use, so "old" is now newer than "used". With a limit of 250, the third
        // 100 bytes push out "used".
        Assert.NotNull(cache.Read("old", oldHash));
        cache.MaxBytes = 250;
        StoreBundle("new", 100);
        Assert.True(cache.Has("old", oldHash) && !cache.Has("used", usedHash));

        clock.Now += TimeSpan.FromDays(31);
        StoreBundle("newest", 100);
        // The size limit alone would leave 200 bytes; after 31 days the older bundles go as well.
        Assert.Equal(100, cache.UsedBytes);
    }

    private ContentHash StoreBundle(string name, int size)
    {
        byte[] bytes = new byte[size];
        // The content is all zeros, so bundles of equal size share a hash and differ only by name.
        ContentHash hash = ContentHash.Compute(bytes);
        cache.Store(name, hash, bytes);
        return hash;
    }

    private sealed class SetClock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
