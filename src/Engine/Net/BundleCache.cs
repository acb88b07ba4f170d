using System.IO;
using System.Linq;
using System.Text;
using System.Threading;

namespace Engine;

/// <summary>
/// Caches downloaded bundles on this device by name and hash. When they take too much space, those not used for longest are deleted.
/// Thread-safe: requests use it from background threads.
/// </summary>
public sealed class BundleCache(string folder, TimeProvider clock)
{
    private readonly Lock filesLock = new();
    private TimeSpan maxUnusedTime = TimeSpan.FromDays(30);
    private long maxBytes = 2_000_000_000;

    /// <summary>Whether the game stores files on this device; if not, every bundle is downloaded again.</summary>
    public bool IsEnabled { get; } = folder.Length > 0;

    /// <summary>How long an unused bundle is kept.</summary>
    public TimeSpan MaxUnusedTime
    {
        get => maxUnusedTime;
        set
        {
            maxUnusedTime = value;
            Trim();
        }
    }

    /// <summary>Maximum size of all cached bundles together, in bytes.</summary>
    public long MaxBytes
    {
        get => maxBytes;
        set
        {
            maxBytes = value;
            Trim();
        }
    }

    /// <summary>Size of all cached bundles together, in bytes.</summary>
    public long UsedBytes
    {
        get
        {
            lock (filesLock)
            {
                return FindFiles("*").Sum(static f => f.Length);
            }
        }
    }

    /// <summary>Returns the cached versions of a bundle. The name may be a URL; only its last part counts.</summary>
    public IReadOnlyList<ContentHash> GetVersions(string name)
    {
        lock (filesLock)
        {
            return FindFiles(GetFilePrefix(name) + ".*").Select(static f => ContentHash.Parse(f.Name[^32..])).Where(static h => h.IsKnown).ToArray();
        }
    }

    public bool Has(string name, ContentHash hash) => IsEnabled && hash.IsKnown && File.Exists(GetPath(name, hash));

    /// <summary>Deletes all cached bundles; returns whether all of them could be deleted.</summary>
    public bool Clear()
    {
        lock (filesLock)
        {
            return FindFiles("*").Count(static f => !TryDelete(f)) == 0;
        }
    }

    /// <summary>Returns the bytes of a cached bundle; null if that version isn't cached or is damaged.</summary>
    internal byte[]? Read(string name, ContentHash hash)
    {
        if (!Has(name, hash))
        {
            return null;
        }
        lock (filesLock)
        {
            var file = new FileInfo(GetPath(name, hash));
            try
            {
                byte[] bytes = File.ReadAllBytes(file.FullName);
                if (ContentHash.Compute(bytes) == hash)
                {
                    file.LastWriteTimeUtc = clock.GetUtcNow().UtcDateTime;
                    return bytes;
                }
                EngineLog.Warning($"The cached bundle {name} was damaged; it is downloaded again.");
                TryDelete(file);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                EngineLog.Warning($"The cached bundle {name} cannot be read and is downloaded again: {failure.Message}");
            }
            return null;
        }
    }

    /// <summary>Caches a bundle whose hash was checked. If it can't be written, for example because the disk is full, it isn't cached.</summary>
    internal void Store(string name, ContentHash hash, byte[] bytes)
    {
        if (!IsEnabled || !hash.IsKnown)
        {
            return;
        }
        lock (filesLock)
        {
            try
            {
                string path = GetPath(name, hash);
                PrivateFiles.WriteReplaceable(path, bytes);
                File.SetLastWriteTimeUtc(path, clock.GetUtcNow().UtcDateTime);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                EngineLog.Warning($"The bundle {name} cannot be cached in {folder}: {failure.Message}");
            }
        }
        Trim();
    }

    private void Trim()
    {
        lock (filesLock)
        {
            DateTime minLastUse = clock.GetUtcNow().UtcDateTime - maxUnusedTime;
            long total = 0;
            foreach (FileInfo file in FindFiles("*").OrderByDescending(static f => f.LastWriteTimeUtc))
            {
                total += file.Length;
                if (file.LastWriteTimeUtc < minLastUse || total > maxBytes)
                {
                    total -= file.Length;
                    TryDelete(file);
                }
            }
        }
    }

    /// <summary>Returns the cached files; none if the folder can't be read.</summary>
    private FileInfo[] FindFiles(string pattern)
    {
        try
        {
            return IsEnabled && Directory.Exists(folder) ? new DirectoryInfo(folder).GetFiles(pattern) : [];
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    private string GetPath(string name, ContentHash hash) => Path.Combine(folder, GetFilePrefix(name) + "." + hash);

    /// <summary>Returns the beginning of a bundle's file names. It is a hash, because names come from URLs and may not be valid as file names.</summary>
    private static string GetFilePrefix(string name) =>
        ContentHash.Compute(Encoding.UTF8.GetBytes(NetTransfer.GetName(name).ToLowerInvariant())).ToString();

    private static bool TryDelete(FileInfo file)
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
