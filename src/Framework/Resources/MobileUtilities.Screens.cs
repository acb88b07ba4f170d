namespace Veltrix.Device;

public static partial class MobileUtilities
{
    /// <summary>Whether a large screen may open inside the present scene.</summary>
    public static bool CanLoadInCurrentScene(UiType uiType, UILoadOptions options) => options switch
    {
        UILoadOptions.NEW_SCENE => false,
        UILoadOptions.CURRENT_SCENE => true,
        _ => GameDataConfig.pIsReady && (GetPhysicalMemory() - GetMemoryInUse()) / (long)ONE_MEGABYTE > GameDataConfig.GetMinMemory(uiType),
    };
}
