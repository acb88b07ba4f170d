/*
 * Loads the settings screen on request and remembers it, so that it can be hidden and shown from
 * elsewhere. DisplaySettings needs the singleton by the time the screen arrives, because the
 * reference is stored there. EnableGameSettings changes only the visibility and does nothing
 * before a screen has been opened.
 */
using Brindlemoor.Screens;
using Veltrix.Sounds;

namespace Brindlemoor.GameFlow;

/// <summary>Opens the settings screen, and registers the sound pools that its two sound switches mute.</summary>
public class GameSettings : Singleton<GameSettings>
{
    private const string mAssetPath = "RS_DATA/pfuigamesettings/PfUIGameSettings";

    public List<PoolInfo> _Pools = [];

    private UIGameSettings? mUiGameSettings;

    /// <summary>Opens the settings screen.</summary>
    public static void DisplaySettings(bool isInBattle) => ScreenRequest.For<UIGameSettings>(
        mAssetPath,
        settings =>
        {
            // The bottom panel is active only for settings opened during a battle.
            settings._BottomPanel.IsActive = isInBattle;
            pInstance!.mUiGameSettings = settings;
        },
        onGivenUp: RetryDialog.JustClose).Send();

    public static void EnableGameSettings(bool enable)
    {
        if (pInstance != null && pInstance.mUiGameSettings != null)
        {
            pInstance.mUiGameSettings.pVisible = enable;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // Only the instance that became the singleton registers its pools; a second one adds
        // nothing.
        if (pInstance == this)
        {
            SoundChannel.AddToTurnOffPools(_Pools);
        }
    }
}
