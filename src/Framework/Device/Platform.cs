namespace Veltrix.Device;

/// <summary>
/// The platform that the game reports. It runs in a desktop window, but uses the rules, files and accounts of the Android build, so
/// these members return what that build would.
/// </summary>
public static class Platform
{
    /// <summary>Overrides the configured number of other players' avatars; a negative value doesn't.</summary>
    public static int ForcedAvatarLimit = -1;

    public static int MaxFullMMO = -1;

    public enum PlatformType
    {
        Unknown,
        Web,
        iOS,
        Android,
        WSA,
        Standalone,
        Steam,
    }

    public enum DeviceType
    {
        Unknown,
        iPhone,
        iPad,
    }

    public static bool IsMobile => true;

    public static bool IsAndroid => true;

    public static bool IsEditor => false;

    public static bool IsiOS => false;

    public static bool IsWSA => false;

    public static bool IsWebGL => false;

    public static bool IsStandAlone => false;

    public static bool IsStandaloneOSX => false;

    public static bool IsStandaloneWindows => false;

    public static bool IsSteam => false;

    public static bool IsAmazon => false;

    public static PlatformType pPlatformID => GetPlatformType();

    public static DeviceType pDeviceTypeID => GetDeviceType();

    public static PlatformType GetPlatformType() => PlatformType.Android;

    public static DeviceType GetDeviceType() => DeviceType.Unknown;

    public static string GetCurrentPlatformFolder() => GetPlatformFolder(GetPlatformType());

    public static string GetPlatformFolder(PlatformType platform) => platform switch
    {
        PlatformType.iOS => "iOS",
        PlatformType.Android => "Android",
        PlatformType.WSA => "WSA",
        PlatformType.Standalone => "StandaloneUnknown",
        PlatformType.Web => "WebGL",
        _ => "Unknown",
    };

    public static bool IsHandheldDevice() => false;

    public static string GetDeviceModel() => Runtime.Current.Device.Model;

    /// <summary>Returns the device class for this device's memory, by the name that the configuration uses.</summary>
    public static string GetPlatformName() => MobileUtilities.GetEngineTotalDeviceMemory switch
    {
        < 1024 => "ANDROID_LOW",
        < 2048 => "ANDROID_1Gb",
        < 3072 => "ANDROID_2Gb",
        < 4096 => "ANDROID_3Gb",
        _ => "ANDROID_4Gb",
    };

    /// <summary>Whether a device class contains one of the name parts in the list; an empty list allows all classes.</summary>
    public static bool PlatformCanBeUsed(string[]? platform, string name) =>
        platform is not { Length: > 0 } || Array.Exists(platform, part => part.Length > 0 && name.Contains(part, StringComparison.Ordinal));

    public static bool IsLowMemoryDevice() => ProductConfig.GetPlatformSettings()?.IsLowMemory ?? true;

    public static bool IsLowPerformanceDevice() => ProductConfig.GetPlatformSettings()?.IsLowPerformance ?? true;

    public static bool IsRealTimeShadowEnabled() => ProductConfig.GetPlatformSettings()?.IsRealTimeShadow ?? true;

    public static bool GetMMODefaultState() => ProductConfig.GetPlatformSettings()?.MMODefaultState ?? true;

    public static int GetDeviceAvatarLimit() =>
        ForcedAvatarLimit >= 0 ? ForcedAvatarLimit : GetLimit(scene => scene.MaxMMO, data => data.DefaultMaxMMO, 5);

    public static int GetDeviceMaxFullMMO() =>
        MaxFullMMO > 0 ? MaxFullMMO : GetLimit(scene => scene.MaxFullMMO, data => data.DefaultMaxFullMMO, 0);

    private static int GetLimit(Func<MaxMMOData.MMOScene, int> getSceneLimit, Func<MaxMMOData, int> getDefaultLimit, int fallback)
    {
        MaxMMOData? data = ProductConfig.GetPlatformSettings()?.MaxMMOData;
        MaxMMOData.MMOScene? scene = Array.Find(
            data?.SceneData ?? [], s => string.Equals(s.Scene, ResourceManager.pCurrentLevel, StringComparison.OrdinalIgnoreCase));
        return data is null ? fallback : scene is null ? getDefaultLimit(data) : getSceneLimit(scene);
    }
}
