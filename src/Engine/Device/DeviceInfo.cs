using System.ComponentModel;
using System.Globalization;
using System.IO;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>What the game can know of the machine that it runs on.</summary>
public sealed class DeviceInfo(UserFolder folder)
{
    /// <summary>The memory that the game may use, in bytes.</summary>
    public long TotalMemory => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes;

    /// <summary>The memory that the game uses now, in bytes.</summary>
    public long UsedMemory => Environment.WorkingSet;

    /// <summary>The memory that the machine could still give to programs, in bytes.</summary>
    public long FreeMemory => ReadLinuxFigure("/proc/meminfo", "MemAvailable:") is { } figure
        && long.TryParse(figure.Split(' ')[0], CultureInfo.InvariantCulture, out long kilobytes)
            ? kilobytes * 1024
            : TotalMemory - UsedMemory;

    /// <summary>The free room for the game's files, in bytes.</summary>
    public long FreeStorage
    {
        get
        {
            string at = folder.Root.Length > 0 ? folder.Root : AppContext.BaseDirectory;
            while (!Directory.Exists(at) && Path.GetDirectoryName(at) is { Length: > 0 } above)
            {
                at = above;
            }
            return new DriveInfo(at).AvailableFreeSpace;
        }
    }

    public int ProcessorCount => Environment.ProcessorCount;

    public string ProcessorName => field ??= ReadLinuxFigure("/proc/cpuinfo", "model name")
        ?? Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER")
        ?? RuntimeInformation.ProcessArchitecture.ToString();

    public string OperatingSystemName => RuntimeInformation.OSDescription;

    public string OperatingSystemVersion => Environment.OSVersion.Version.ToString();

    public string Model => Environment.MachineName;

    /// <summary>The language that the user has chosen, such as "en-US".</summary>
    public string Language => CultureInfo.CurrentUICulture.Name is { Length: > 0 } name ? name : "en-US";

    /// <summary>What draws the frames; the window says so when it opens.</summary>
    public GraphicsInfo Graphics { get; set; } = new("", "none", 0);

    /// <summary>A name for this installation: made at the first run, and the same ever after.</summary>
    public string Id => field ??= ReadOrMakeId();

    public Reachability Internet => Reachability.LocalNetwork;

    public DeviceReminders Reminders { get; } = new();

    /// <summary>Shows an address to the user; the window sets it. Without one, addresses are only logged.</summary>
    public Action<Uri>? AddressOpener { get; set; }

    /// <summary>Shows a web page, or begins a mail, in the user's own program for it; false if the address is of another kind, or there is no such program.</summary>
    public bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("http" or "https" or "mailto"))
        {
            EngineLog.Warning($"\"{address}\" was not opened: only http, https and mailto addresses are.");
            return false;
        }
        EngineLog.Info($"Opening {uri.AbsoluteUri}");
        try
        {
            AddressOpener?.Invoke(uri);
            return true;
        }
        catch (Win32Exception failure)
        {
            EngineLog.Warning($"{uri.AbsoluteUri} was not opened: {failure.Message}");
            return false;
        }
    }

    private string ReadOrMakeId()
    {
        if (folder.Root.Length == 0)
        {
            return Guid.NewGuid().ToString();
        }
        string path = folder.PathOf("device-id");
        if (File.Exists(path) && Guid.TryParse(File.ReadAllText(path), out Guid kept))
        {
            return kept.ToString();
        }
        string made = Guid.NewGuid().ToString();
        PrivateFiles.Write(path, Encoding.ASCII.GetBytes(made));
        return made;
    }

    private static string? ReadLinuxFigure(string list, string title)
    {
        if (!OperatingSystem.IsLinux() || !File.Exists(list))
        {
            return null;
        }
        foreach (string line in File.ReadLines(list))
        {
            if (line.StartsWith(title, StringComparison.Ordinal))
            {
                return line[(line.IndexOf(':', StringComparison.Ordinal) + 1)..].Trim();
            }
        }
        return null;
    }
}

/// <summary>The device that draws; its memory is 0 when it does not tell.</summary>
public sealed record GraphicsInfo(string Vendor, string Name, int MemoryMegabytes);

/// <summary>How the internet is reached.</summary>
public enum Reachability
{
    None,
    MobileData,
    LocalNetwork,
}
