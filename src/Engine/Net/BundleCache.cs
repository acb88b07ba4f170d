using System.IO;
using System.Linq;
using System.Text;
using System.Threading;

namespace Engine;

/// <summary>
/// Downloaded bundles, kept on this device by name and hash. The ones not used for longest go first when there are too
/// many. Requests use it from their own threads.
/// </summary>
public sealed class BundleCache(string folder, TimeProvider clock)
{
    private readonly Lock access = new();
    private TimeSpan longestUnused = TimeSpan.FromDays(30);
    private long mostBytes = 2_000_000_000;

    /// <summary>False when the game keeps nothing on this device; then every bundle is downloaded anew.</summary>
    public bool IsReady { get; } = folder.Length > 0;

    /// <summary>How long a bundle is kept without being used.</summary>
    public TimeSpan LongestUnused
    {
        get => longestUnused;
        set
        {
            longestUnused = value;
            Trim();
        }
    }

    /// <summary>How many bytes all bundles may take together.</summary>
    public long MostBytes
    {
        get => mostBytes;
        set
        {
            mostBytes = value;
            Trim();
        }
    }

    /// <summary>The bytes that the kept bundles take.</summary>
    public long UsedBytes
    {
        get
        {
            lock (access)
            {
                return Files("*").Sum(static f => f.Length);
            }
        }
    }

    /// <summary>The kept versions of a bundle; its name may be an address, of which the last part counts.</summary>
    public IReadOnlyList<ContentHash> VersionsOf(string name)
    {
        lock (access)
        {
            return Files(PrefixOf(name) + ".*").Select(static f => ContentHash.Parse(f.Name[^32..])).Where(static h => h.IsKnown).ToArray();
        }
    }

    public bool Has(string name, ContentHash hash) => IsReady && hash.IsKnown && File.Exists(PathOf(name, hash));

    /// <summary>Removes all kept bundles; tells whether all of them could be removed.</summary>
    public bool Clear()
    {
        lock (access)
        {
            return Files("*").Count(static f => !Remove(f)) == 0;
        }
    }

    /// <summary>The bytes of a kept bundle; none when that version is not kept, or was damaged since.</summary>
    internal byte[]? Read(string name, ContentHash hash)
    {
        if (!Has(name, hash))
        {
            return null;
        }
        lock (access)
        {
            var file = new FileInfo(PathOf(name, hash));
            try
            {
                byte[] bytes = File.ReadAllBytes(file.FullName);
                if (ContentHash.Of(bytes) == hash)
                {
                    file.LastWriteTimeUtc = clock.GetUtcNow().UtcDateTime;
                    return bytes;
                }
                EngineLog.Warning($"The kept bundle {name} was damaged; it is downloaded again.");
                Remove(file);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                EngineLog.Warning($"The kept bundle {name} cannot be read and is downloaded again: {failure.Message}");
            }
            return null;
        }
    }

    /// <summary>Keeps a bundle whose hash was checked. A full disk is no failure: the bundle is not kept then.</summary>
    internal void Keep(string name, ContentHash hash, byte[] bytes)
    {
        if (!IsReady || !hash.IsKnown)
        {
            return;
        }
        lock (access)
        {
            try
            {
                string path = PathOf(name, hash);
                PrivateFiles.WriteReplaceable(path, bytes);
                File.SetLastWriteTimeUtc(path, clock.GetUtcNow().UtcDateTime);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                EngineLog.Warning($"The bundle {name} cannot be kept in {folder}: {failure.Message}");
            }
        }
        Trim();
    }

    private void Trim()
    {
        lock (access)
        {
            DateTime oldest = clock.GetUtcNow().UtcDateTime - longestUnused;
            long total = 0;
            foreach (FileInfo file in Files("*").OrderByDescending(static f => f.LastWriteTimeUtc))
            {
                total += file.Length;
                if (file.LastWriteTimeUtc < oldest || total > mostBytes)
                {
                    total -= file.Length;
                    Remove(file);
                }
            }
        }
    }

    private IEnumerable<FileInfo> Files(string pattern) =>
        IsReady && Directory.Exists(folder) ? new DirectoryInfo(folder).GetFiles(pattern) : [];

    private string PathOf(string name, ContentHash hash) => Path.Combine(folder, PrefixOf(name) + "." + hash);

    /// <summary>Names come from addresses, so the file names are made of digests of them.</summary>
    private static string PrefixOf(string name) =>
        ContentHash.Of(Encoding.UTF8.GetBytes(NetTransfer.NameOf(name).ToLowerInvariant())).ToString();

    private static bool Remove(FileInfo file)
    {
        try
        {
            file.Delete();
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"{file.FullName} cannot be removed: {failure.Message}");
            return false;
        }
    }
}
