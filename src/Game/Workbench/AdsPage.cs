using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Everything about advertisements that no path of the game asks for.</summary>
public class AdsPage : UI
{
    public UIWidget _Report;
    public List<UIButton> _Buttons = [];

    /// <summary>Lies switched off in the page.</summary>
    public SceneObject _Sample;

    private bool mHasBanner;
    private string mUnit = "";

    protected override IEnumerator OnStartedRoutine()
    {
        _Buttons.ForEach(static button => button.pState = WidgetState.DISABLED);
        if (LaunchSettings.pHost.Length == 0)
        {
            Tell("No crier comes here: there are no services.");
            yield break;
        }
        Tell("The criers are on their way...");
        yield return WorkbenchGuest.SignInOnce();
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
        _Buttons.ForEach(static button => button.pState = WidgetState.INTERACTIVE);
        Tell("They are here. What shall they cry out?");
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (LaunchSettings.pHost.Length > 0 && AdMobProvider.pInstance != null && !AdMobProvider.pInstance.pRewardAdLoaded)
        {
            AdMobUnitIDData units = AdMobProvider.pInstance.Android_LIVE._AdMobUnitID;
            units._RewardedVideoID = mUnit.Length > 0 ? mUnit : units._RewardedVideoID;
            AdMobProvider.pInstance.ReloadRewardedVideoAd();
        }
        if (AdMobProviderBanner.pInstance != null)
        {
            AdMobProviderBanner.pInstance.Hide();
        }
        WorkbenchGuest.SignOut();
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
                AdMobUnitIDData units = provider.Android_LIVE._AdMobUnitID;
                (mUnit, units._RewardedVideoID) = (units._RewardedVideoID, mUnit.Length > 0 ? mUnit : "RS_DATA/nowhere/Nothing");
                provider.ReloadRewardedVideoAd();
                Tell(units._RewardedVideoID.EndsWith("Nothing", StringComparison.Ordinal) ? "The next one can't be found. Try to watch it." : "They are found again.");
                break;
            case "Stop":
                provider.StopAd(AdType.REWARDED_VIDEO);
                Tell("None is ready now. After the next try another one comes.");
                break;
        }
    }

    private void Tell(string text) => _Report.pText = text;
}
