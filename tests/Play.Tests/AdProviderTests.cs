/*
 * Plays the ads through the provider's own screens and checks what is shown, what is loaded and
 * whether the sound comes back. The constructor logs in, and each test then sets up the ads,
 * mostly with AdSetup.LoadAds, before it uses Provider. Failures are caused by a broken unit ID or
 * a backend fault, and the waits are chosen around the provider's retry, which comes about half a
 * minute after a failure.
 */
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Tests the ad provider with its own screens: rewarded ads, ads between two screens, and the banner.</summary>
public sealed class AdProviderTests : IDisposable
{
    private readonly GameRun run = new();

    public AdProviderTests()
    {
        GameUtilities.pDataLifecycles = Brindlemoor.GameFlow.DataLifecycles.Table;
        run.LogIn();
        ServerTime.Init(inForceInit: false);
    }

    private static AdMobProvider Provider => AdMobProvider.pInstance!;

    private static AdMobUnitIDData Units => Provider.Android_LIVE._AdMobUnitID;

    private static UILocalAd? ShownAd => Finder.OfType<UILocalAd>();

    private float Volume => run.Game.Audio.Volume;

    public void Dispose() => run.Dispose();

    [Fact]
    public void An_ad_that_failed_to_load_is_loaded_again_later()
    {
        AdSetup.LoadAds(run);
        SceneObject requester = new("Requester");
        requester.Add<TestAd>();
        // The real ID is kept, because the broken one stays in the provider's data until it is put
        // back.
        string unit = Units._RewardedVideoID;
        Units._RewardedVideoID = "RS_DATA/nowhere/Nothing";
        Provider.ReloadRewardedVideoAd();
        run.WaitUntil(() => run.Errors.Any(static error => error.Contains("nowhere", StringComparison.Ordinal)));
        requester.Get<TestAd>()!.ShowTestAd();
        Assert.Equal("The town crier has lost his notes. Please ask again in a moment.", ReadDialog());
        Units._RewardedVideoID = unit;
        run.Hand.Wait(20f);
        Assert.False(Provider.pRewardAdLoaded);
        // Nothing is loaded after 20 seconds and the ad is there after 32, so the retry lies in
        // between.
        run.Hand.Wait(12f);
        Assert.True(Provider.pRewardAdLoaded);

        requester.Get<TestAd>()!.ShowTestAd();
        run.Hand.Wait(0.5f);
        Assert.Equal(0f, Volume);
        run.WaitUntil(static () => Finder.AllOfType<UIGenericDB>().Length == 2);
        // The dialogs can be found in any order, so their texts are sorted before they are
        // compared.
        Assert.Equal(["50%", "AD CLOSED"], Finder.AllOfType<UIGenericDB>().Select(static dialog => dialog._TxtDialog!.pText).Order());
        Assert.Equal((true, 1f), (Provider.pRewardAdLoaded, Volume));

        Provider.StopAd(AdType.REWARDED_VIDEO);
        Assert.True(Provider.ShowAd(new AdParams(AdType.REWARDED_VIDEO, AdEventType.GENERIC)));
        // After StopAd the call still returns true, but no ad appears and the loaded one is not
        // used up.
        Assert.Equal((true, true), (ShownAd == null, Provider.pRewardAdLoaded));
    }

    [Fact]
    public void Failed_requests_do_not_make_the_provider_retry_more_often()
    {
        AdSetup.LoadAds(run);
        int attempts = 0;
        // Counts the requests for the broken unit alone, whatever else the game loads.
        run.Backend.Faults.RequestReceived += path => attempts += path.Contains("nowhere", StringComparison.Ordinal) ? 1 : 0;
        Units._RewardedVideoID = "RS_DATA/nowhere/Nothing";
        for (int i = 0; i < 5; i++)
        {
            Provider.ReloadRewardedVideoAd();
            run.Hand.Wait(2f);
        }
        Assert.Equal(5, attempts);
        run.Hand.Wait(60f);
        // Five reloads have made five attempts. One shared retry about every 30 seconds adds one
        // or two within a minute, while a timer for each failure would add five per round.
        Assert.InRange(attempts, 6, 7);
    }

    [Fact]
    public void Interstitial_ads_show_no_message_and_restore_the_sound()
    {
        AdSetup.LoadAds(run);
        Assert.False(Provider.ShowAd(new AdParams(AdType.INTERSTITIAL, AdEventType.GENERIC)));
        run.Hand.Wait(0.2f);
        Assert.True(ShownAd == null);
        SceneObject requester = new("Requester");
        requester.Add<TestAd>();
        Provider.pMessageObject = requester;
        for (int time = 0; time < 2; time++)
        {
            // An interstitial may not be ready yet, so it is asked for again until one is on the
            // screen.
            run.WaitUntil(static () =>
            {
                Provider.ShowInterstitialAd();
                return ShownAd != null;
            });
            Assert.Equal(0f, Volume);
            run.Hand.Wait(0.3f);
            run.Hand.Tap(ShownAd!._BackButton!);
            run.Hand.Wait(0.2f);
            Assert.Equal((true, 1f), (ShownAd == null, Volume));
        }
        Assert.Empty(Finder.AllOfType<UIGenericDB>());
        // The other ads have not affected the rewarded one.
        Assert.True(Provider.ShowAd(new AdParams(AdType.REWARDED_VIDEO, AdEventType.GENERIC)));
        Assert.True(ShownAd != null);
        run.Hand.Wait(0.2f);
        // Pausing and resuming in the middle of a rewarded ad must not leave it open or the sound
        // off.
        run.Game.NotifyPaused(true);
        run.Game.NotifyPaused(false);
        run.Hand.Wait(10f);
        Assert.Equal((true, 1f), (ShownAd == null, Volume));
    }

    [Fact]
    public void A_banner_can_be_hidden_and_is_loaded_again_after_a_failure()
    {
        // The fault has to be there before the ads are set up, so that the first load of the ad
        // screen fails. That is why the steps are done by hand here.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuiads"));
        EngineObject.Instantiate(run.Game.Assets.LoadBuiltIn<SceneObject>("PfAds")!);
        AdData.Init();
        run.WaitUntil(static () => AdData.pIsReady);
        AdManager.pInstance!.Init();
        run.Hand.Wait(10f);
        AdMobProviderBanner.pInstance!.ShowAd();
        run.Hand.Wait(1f);
        Assert.True(ShownAd == null);
        run.Backend.Faults.Clear();
        // ShowAd is not called again: the earlier request still holds and the banner appears once
        // a retry has loaded it. The limit of 70 seconds leaves room for two retries.
        run.WaitUntil(static () => ShownAd != null && Provider.pRewardAdLoaded, seconds: 70f);
        // Unlike the other ads, a banner leaves the sound on.
        Assert.Equal(1f, Volume);
        AdMobProviderBanner.pInstance.Hide();
        run.Hand.Wait(0.2f);
        Assert.True(ShownAd == null);
        AdMobProviderBanner.pInstance.ShowAd();
        run.Hand.Wait(0.2f);
        Assert.True(ShownAd != null);
    }

    [Fact]
    public void Restarted_providers_show_no_message_about_the_previous_ad()
    {
        AdSetup.LoadAds(run);
        Provider.ShowAd(new AdParams(AdType.REWARDED_VIDEO, AdEventType.GENERIC));
        run.Hand.Wait(10f);
        AdManager.pInstance!.Init();
        // This is long enough for a late message from the ad that was showing when the providers
        // were started again.
        run.Hand.Wait(70f);
        Assert.Empty(Finder.AllOfType<UIGenericDB>());
    }

    private string ReadDialog()
    {
        // Single also checks that exactly one dialog is open, so a second message fails the test
        // here.
        UIGenericDB dialog = Assert.Single(Finder.AllOfType<UIGenericDB>());
        run.Hand.Wait(0.2f);
        string text = dialog._TxtDialog!.pText;
        run.Hand.Tap(dialog._BtnOK!);
        run.Hand.Wait(0.3f);
        return text;
    }
}
