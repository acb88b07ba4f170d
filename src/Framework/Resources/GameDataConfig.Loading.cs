/*
 * Loads the game's settings and applies the quality limits that they list for this device. Init
 * has Fetch request the configured path, and OnLoaded then sets mInstance from the XML or to
 * default values. Until then mInstance is null, which CanReloadOnMinimize treats as an empty list
 * of scenes.
 */
namespace Veltrix.Product;

public partial class GameDataConfig
{
    /// <summary>Loads the file once. If it is missing or broken, default values are used, so that nothing waits forever.</summary>
    public static void Init()
    {
        if (mInstance is not null)
        {
            return;
        }
        if (!Fetch(OnLoaded))
        {
            // Without a path OnLoaded is never called, so the defaults must be set here.
            mInstance = new GameDataConfig();
        }
    }

    /// <summary>Downloads the file; returns false if none is configured.</summary>
    public static bool Fetch(ResourceEventHandler? then)
    {
        string? path = GameConfig.GetKeyData("GameDataConfigFile");
        if (path is not null)
        {
            ResourceManager.Load(path, then, ResourceType.TEXT_ASSET);
        }
        return path is not null;
    }

    public static bool CanReloadOnMinimize() =>
        Array.IndexOf(mInstance?.ReloadOnMinimizeScenes.SceneNames ?? [], ResourceManager.pCurrentLevel) >= 0;

    private static void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Progress events match no case and are ignored.
        switch (inEvent)
        {
            case ResourceLoadEvent.COMPLETE:
                // Text that yields no object also gives the defaults.
                mInstance = Utilities.DeserializeFromXml<GameDataConfig>(Convert.ToString(inObject, Utilities.pEnglish)) ?? new GameDataConfig();
                mInstance.ApplyQualityLimits();
                break;
            case ResourceLoadEvent.ERROR:
                VlxDebug.LogError("Failed to load file : " + inURL);
                mInstance = new GameDataConfig();
                break;
        }
    }

    private void ApplyQualityLimits()
    {
        DeviceInfo device = Runtime.Current.Device;
        foreach (DeviceQualityLimit limit in DeviceQualityLimit ?? [])
        {
            // All conditions must hold. Graphics memory of 0 passes, but otherwise it must exceed
            // the limit: 512 doesn't meet a limit of 512. An entry without device names fits every
            // model.
            bool isMet = !limit.SupportsShadows
                && SHADER_LEVEL >= limit.MinShaderLevel
                && (device.Graphics.MemoryMegabytes == 0 || device.Graphics.MemoryMegabytes > limit.GraphicsMemorySize)
                && (limit.DeviceName is null || Array.IndexOf(limit.DeviceName, device.Model) >= 0);
            if (isMet)
            {
                // The highest level among the matching entries wins, whatever their order: 1 and 3
                // give 3.
                MaxQualityLevel = Math.Max(MaxQualityLevel, Utilities.GetQualityByName(limit.MaxQualityLevel));
            }
        }
        // A negative value leaves the current quality level unchanged.
        if (MaxQualityLevel >= 0)
        {
            QualityLevels.pCurrent = MaxQualityLevel;
        }
    }
}
