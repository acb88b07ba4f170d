/*
 * Loads the advertisement data in a routine, waits for a rewarded ad, and then lets each button
 * try one feature by the name of its widget. The settings come first, then the manager, then the
 * provider, and OnClick relies on that order. Two things outlast a click: whether the banner is
 * shown, and the real ad name while a wrong one is in its place. Both are undone when the page is
 * destroyed.
 */
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Tries out everything about advertisements that the game itself doesn't use.</summary>
public class AdsPage : GuestPage
{
    /// <summary>Inactive until its button is clicked.</summary>
    public SceneObject _Sample;

    private bool mHasBanner;

    /// <summary>The real name of the rewarded ad while the page replaces it with an unknown one, otherwise null.</summary>
    private string? mRealAdName;

    protected override IEnumerator LoadContent()
    {
        ServerTime.Init(inForceInit: false);
        AdData.Init();
        yield return Wait.Until(static () => AdData.pIsReady);
        // Without settings the routine ends here, before the manager is set up and before it makes
        // the page interactive.
        if (AdData.pAdSettings is null)
        {
            ShowReport("The criers have lost their list, so there are no ads.");
            yield break;
        }
        if (!AdManager.pInstance!.pIsReady)
        {
            AdManager.pInstance.Init();
        }
        // OnClick uses the provider without a null check, so the page becomes interactive only
        // after this wait.
        yield return Wait.Until(static () => AdMobProvider.pInstance != null && AdMobProvider.pInstance.pRewardAdLoaded);
        pState = WidgetState.INTERACTIVE;
        ShowReport("They are here. What shall they cry out?");
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The unit data belongs to the provider and not to this page, so a wrong name left there
        // would outlast the page.
        if (mRealAdName is not null)
        {
            ToggleMissingAd();
        }
        if (AdMobProviderBanner.pInstance != null)
        {
            AdMobProviderBanner.pInstance.Hide();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        AdMobProvider provider = AdMobProvider.pInstance!;
        switch (widget.Name)
        {
            case "Watch":
                Owner.Get<TestAd>()!.ShowTestAd();
                // If there is no data for this event type, the count is null and leaves an empty
                // place in the text.
                ShowReport($"{AdManager.GetEventData(AdEventType.GENERIC)?.pAvailableCount} are left today, this one included.");
                break;
            case "Between":
                provider.ShowInterstitialAd();
                break;
            case "Banner":
                // The flag is turned over first, so it already holds the wanted state when the
                // branch reads it.
                mHasBanner = !mHasBanner;
                if (mHasBanner)
                {
                    AdMobProviderBanner.pInstance!.ShowAd();
                }
                else
                {
                    AdMobProviderBanner.pInstance!.Hide();
                }
                break;
            case "Chosen":
                AdManager.DisplayAd(AdEventType.GENERIC, AdOption.FULL_SCREEN);
                ShowReport("This provider shows only what brings something, so nothing comes.");
                break;
            case "Sample":
                _Sample.IsActive = true;
                break;
            case "Keys":
                string? program = PluginSettings.GetKeyData(Plugin.ENGINE_ADS)?._AppID;
                string? ads = PluginSettings.GetPluginParamValue(Plugin.ENGINE_ADS, PluginParamType.REWARDED_VIDEO_AD_KEY);
                ShowReport($"This program is \"{program}\", its ads are \"{ads}\".");
                break;
            case "Lose":
                ToggleMissingAd();
                // This reads the name after the toggle, so null means that the real one has just
                // been put back.
                ShowReport(mRealAdName is null ? "They are found again." : "The next one can't be found. Try to watch it.");
                break;
            case "Stop":
                provider.StopAd(AdType.REWARDED_VIDEO);
                ShowReport("None is ready now. After the next try another one comes.");
                break;
        }
    }

    private void ToggleMissingAd()
    {
        if (AdMobProvider.pInstance is var provider && provider != null)
        {
            // The right side is evaluated before anything is assigned, so the two values change
            // places without a helper variable. The first call keeps the real name and sets the
            // wrong one, the second restores it and leaves null.
            AdMobUnitIDData units = provider.Android_LIVE._AdMobUnitID;
            (mRealAdName, units._RewardedVideoID) = mRealAdName is null ? (units._RewardedVideoID, "RS_DATA/nowhere/Nothing") : (null, mRealAdName);
            provider.ReloadRewardedVideoAd();
        }
    }
}
