using System.Xml.Serialization;

namespace Veltrix.Product;

/// <summary>The downloaded configuration of the game: optimisation, quality limits, error messages and retries.</summary>
public partial class GameDataConfig
{
    /// <summary>Megabytes needed by a screen that the configuration doesn't list. The value is meant to be higher than the free memory of any device.</summary>
    private const int UNKNOWN_MIN_MEMORY = 9999;

    /// <summary>Shader level of every device that can run the game, in the numbering of the configuration.</summary>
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
