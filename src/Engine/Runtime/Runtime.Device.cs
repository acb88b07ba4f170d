using System.IO;

namespace Engine;

// The device, and the data that the game stores on it.
public sealed partial class Runtime
{
    public UserFolder UserFolder => field ??= new UserFolder(Options.UserFolder);

    public DeviceStore Store => field ??= new DeviceStore(UserFolder.Root.Length == 0 ? "" : UserFolder.GetPath("settings.json"));

    public DeviceInfo Device => field ??= new DeviceInfo(UserFolder);

    public BundleCache BundleCache =>
        field ??= new BundleCache(UserFolder.Root.Length == 0 ? "" : Path.Combine(UserFolder.Cache, "bundles"), Options.TimeProvider);

    /// <summary>The bundles that are loaded now.</summary>
    internal List<AssetBundle> Bundles { get; } = [];
}
