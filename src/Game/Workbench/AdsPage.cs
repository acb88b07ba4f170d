using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Everything about advertisements that no path of the game asks for.</summary>
public class AdsPage : GuestPage
{
    /// <summary>Lies switched off in the page.</summary>
    public SceneObject _Sample;

    private bool mHasBanner;

    /// <summary>What the rewarded ad is called, while the page gives it a name that nobody knows.</summary>
    private string? mUnit;

    protected override IEnumerator Enter()
    {
        ServerTime.Init(inForceInit: false);
        AdData.Init();
        yield return Wait.Until(static () => AdData.pIsReady);
        if (AdData.pAdSettings is null)
        {
            Tell("The criers have lost their list, so there are no ads.");
            yield break;
        }
        if (!AdManager.pInstance!.pIsReady)
        {
            AdManager.pInstance.Init();
        }
        yield return Wait.Until(static () => AdMobProvider.pInstance != null && AdMobProvider.pInstance.pRewardAdLoaded);
        pState = WidgetState.INTERACTIVE;
        Tell("They are here. What shall they cry out?");
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mUnit is not null)
        {
            LoseOrFind();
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
                Tell($"{AdManager.GetEventData(AdEventType.GENERIC)?.pAvailableCount} are left today, this one included.");
                break;
            case "Between":
                provider.ShowInterstitialAd();
                break;
            case "Banner":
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
                Tell("This provider shows only what brings something, so nothing comes.");
                break;
            case "Sample":
                _Sample.IsActive = true;
                break;
            case "Keys":
                Tell($"This program is \"{PluginSettings.GetKeyData(Plugin.ENGINE_ADS)?._AppID}\", its ads are \"{PluginSettings.GetPluginParamValue(Plugin.ENGINE_ADS, PluginParamType.REWARDED_VIDEO_AD_KEY)}\".");
                break;
            case "Lose":
                LoseOrFind();
                Tell(mUnit is null ? "They are found again." : "The next one can't be found. Try to watch it.");
                break;
            case "Stop":
                provider.StopAd(AdType.REWARDED_VIDEO);
                Tell("None is ready now. After the next try another one comes.");
                break;
        }
    }

    private void LoseOrFind()
    {
        if (AdMobProvider.pInstance is var provider && provider != null)
        {
            AdMobUnitIDData units = provider.Android_LIVE._AdMobUnitID;
            (mUnit, units._RewardedVideoID) = mUnit is null ? (units._RewardedVideoID, "RS_DATA/nowhere/Nothing") : (null, mUnit);
            provider.ReloadRewardedVideoAd();
        }
    }
}
