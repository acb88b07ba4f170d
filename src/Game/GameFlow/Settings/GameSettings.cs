/*
 * Loads the settings screen on demand and keeps a reference to it, so that EnableGameSettings can
 * hide or show it later. DisplaySettings passes its battle flag through the loader as user data,
 * and OnSettingsLoaded reads it back once the load has ended. The singleton also registers its
 * sound pools when it starts.
 */
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Opens the settings, and tells which sounds the two switches silence.</summary>
public class GameSettings : Singleton<GameSettings>
{
    private const string mAssetPath = "RS_DATA/pfuigamesettings/PfUIGameSettings";

    public List<PoolInfo> _Pools = [];

    private UIGameSettings? mUiGameSettings;

    public static void DisplaySettings(bool isInBattle)
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        ResourceManager.LoadAssetFromBundle(mAssetPath, OnSettingsLoaded, typeof(SceneObject), inUserData: isInBattle);
    }

    public static void EnableGameSettings(bool enable)
    {
        // Before the first load there is no screen, and the call does nothing.
        if (pInstance != null && pInstance.mUiGameSettings != null)
        {
            pInstance.mUiGameSettings.pVisible = enable;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // A duplicate instance must not register its pools as well.
        if (pInstance == this)
        {
            SoundChannel.AddToTurnOffPools(_Pools);
        }
    }

    private static void OnSettingsLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Progress events also arrive here; only the final one may remove the gear and create the
        // screen.
        if (!inEvent.IsFinal())
        {
            return;
        }
        // Comes before the type check, so that a failed load also gives the player the cursor
        // back.
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (inObject is SceneObject template)
        {
            UIGameSettings settings = Instantiate(template).Get<UIGameSettings>()!;
            BundleUser.Add(settings.Owner, mAssetPath);
            // The bottom panel appears only if the settings were opened in a battle.
            settings._BottomPanel.IsActive = (bool)inUserData!;
            if (pInstance != null)
            {
                pInstance.mUiGameSettings = settings;
            }
        }
    }
}
