using System.ComponentModel;
using System.Globalization;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Information about the device that the game runs on.</summary>
public sealed class DeviceInfo(UserFolder folder)
{
    /// <summary>Maximum seconds between clicks that open the same address only once.</summary>
    private const float MultiClickSeconds = 0.5f;

    private Uri? openedAddress;
    private float lastRequestTime;

    /// <summary>The memory that the game may use, in bytes.</summary>
    public long TotalMemory => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes;

    /// <summary>The memory that the game uses now, in bytes.</summary>
    public long UsedMemory => Environment.WorkingSet;

    /// <summary>The memory that is still available on the device, in bytes. Outside Linux it is estimated from the game's own use.</summary>
    public long FreeMemory => ReadLinuxValue("/proc/meminfo", "MemAvailable:") is { } figure
        && long.TryParse(figure.Split(' ')[0], CultureInfo.InvariantCulture, out long kilobytes)
            ? kilobytes * 1024
            : TotalMemory - UsedMemory;

    /// <summary>Free disk space for the game's files, in bytes.</summary>
    public long FreeStorage
    {
        get
        {
            string existingFolder = folder.Root.Length > 0 ? folder.Root : AppContext.BaseDirectory;
            while (!Directory.Exists(existingFolder) && Path.GetDirectoryName(existingFolder) is { Length: > 0 } parent)
            {
                existingFolder = parent;
            }
            return new DriveInfo(existingFolder).AvailableFreeSpace;
        }
    }

    public int ProcessorCount => Environment.ProcessorCount;

    public string ProcessorName => field ??= ReadLinuxValue("/proc/cpuinfo", "model name")
        ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER")
        ?? RuntimeInformation.ProcessArchitecture.ToString();

    public string OperatingSystemName => RuntimeInformation.OSDescription;

    public string OperatingSystemVersion => Environment.OSVersion.Version.ToString();

    public string Model => Environment.MachineName;

    /// <summary>The user's language, such as "en-US".</summary>
    public string Language => CultureInfo.CurrentUICulture.Name is { Length: > 0 } name ? name : "en-US";

    /// <summary>The graphics device; the window sets it when it opens.</summary>
    public GraphicsInfo Graphics { get; set; } = new("", "none", 0);

    /// <summary>A random identifier of this installation, created at the first start and kept in the user folder.</summary>
    public string Id => field ??= ReadOrCreateId();

    public Reachability Internet => Reachability.LocalNetwork;

    public DeviceReminders Reminders { get; } = new();

    /// <summary>Opens an address for the user; set by the host that has a window. If null, addresses are only logged.</summary>
    public Action<Uri>? AddressOpener { get; set; }

    /// <summary>
    /// Opens a web page or starts a mail in the user's own program; returns false if the address is of another kind or there is no
    /// such program.
    /// </summary>
    public bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("http" or "https" or "mailto"))
        {
            EngineLog.Warning($"\"{address}\" was not opened: only http, https and mailto addresses are.");
            return false;
        }
        float now = Runtime.Current.Time.UnscaledNow;
        if (uri == openedAddress && now - lastRequestTime < MultiClickSeconds)
        {
            lastRequestTime = now;
            return true;
        }
        EngineLog.Info($"Opening {uri.AbsoluteUri}");
        try
        {
            AddressOpener?.Invoke(uri);
            (openedAddress, lastRequestTime) = (uri, now);
            return true;
        }
        catch (Win32Exception failure)
        {
            EngineLog.Warning($"{uri.AbsoluteUri} was not opened: {failure.Message}");
            return false;
        }
    }

    private string ReadOrCreateId()
    {
        if (folder.Root.Length == 0)
        {
            return Guid.NewGuid().ToString();
        }
        string path = folder.GetPath("device-id");
        if (File.Exists(path) && Guid.TryParse(File.ReadAllText(path), out Guid storedId))
        {
            return storedId.ToString();
        }
        string newId = Guid.NewGuid().ToString();
        PrivateFiles.Write(path, Encoding.ASCII.GetBytes(newId));
        return newId;
    }

    private static string? ReadLinuxValue(string file, string label)
    {
        if (!OperatingSystem.IsLinux() || !File.Exists(file))
        {
            return null;
        }
        foreach (string line in File.ReadLines(file))
        {
            if (line.StartsWith(label, StringComparison.Ordinal))
            {
                return line[(line.IndexOf(':', StringComparison.Ordinal) + 1)..].Trim();
            }
        }
        return null;
    }
}

/// <summary>The graphics device; its memory is 0 if unknown.</summary>
public sealed record GraphicsInfo(string Vendor, string Name, int MemoryMegabytes);

/// <summary>How the device is connected to the internet.</summary>
public enum Reachability
{
    None,
    MobileData,
    LocalNetwork,
}
