using System.Xml.Serialization;

namespace Veltrix.Product;

/// <summary>The downloaded configuration of the game: optimisation, quality limits, error messages.</summary>
public partial class GameDataConfig
{
    /// <summary>What a screen needs when the configuration does not say: more than any device has.</summary>
    private const int UNKNOWN_MIN_MEMORY = 9999;

    /// <summary>Every display that can open the window reaches this level, in the configuration's count.</summary>
    public const int SHADER_LEVEL = 30;

    public OptimizationData? OptimizationData;

    [XmlElement]
    public DeviceQualityLimit[]? DeviceQualityLimit;

    public bool GuestEnabled;

    [XmlElement]
    public UiMemoryData[]? UiMemoryData;

    public bool ShowLowMemoryWarning;
    public ServerErrorMessages? ServerErrorMessages;
    public ReloadOnMinimizeScenes ReloadOnMinimizeScenes = new();
    public bool SupportProceduralTextures;

    private static GameDataConfig? mInstance;

    public static int MaxQualityLevel { get; private set; } = -1;

    public static GameDataConfig? pInstance => mInstance;

    public static bool pIsReady => mInstance is not null;

    public static OptimizationData.LevelData? GetLevelData(string sceneName)
    {
        OptimizationData? data = mInstance?.OptimizationData;
        return Array.Find(data?.SceneLevelData ?? [], level => string.Equals(level.SceneName, sceneName, StringComparison.OrdinalIgnoreCase))
            ?? data?.GlobalLevelData;
    }

    public static int GetMinMemory(UiType inUiType) =>
        Array.Find(mInstance?.UiMemoryData ?? [], data => data.UiType == inUiType)?.MinMemory ?? UNKNOWN_MIN_MEMORY;
}
