using Brindlemoor.Ads;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Ad;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Whoever hears the criers out may summon for nothing, three times a day.</summary>
public sealed class FreeSealTests : IDisposable
{
    private readonly HubStage stage = new();

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Hearing_an_ad_out_brings_a_friend_and_leaving_it_brings_nothing()
    {
        EngineObject.Instantiate(Run.Game.Assets.Load<SceneObject>("PfAds")!);
        AdData.Init();
        Run.PlayUntil(static () => AdData.pIsReady, "the settings");
        AdManager.pInstance!.Init();
        Run.PlayUntil(static () => AdMobProvider.pInstance != null && AdMobProvider.pInstance.pRewardAdLoaded, "the first ad");
        HubStage.Hub.SetState(HubState.SUMMONS);
        UiCharacterSummon place = stage.WaitFor<UiCharacterSummon>();
        Run.Show("free-seal");

        Listen();
        UILocalAd ad = Finder.OfType<UILocalAd>()!;
        Run.Hand.Tap(ad._BackButton!);
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "what the player has missed");
        Run.Show("free-seal-left");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Assert.False(place.IsTimerRunning);

        for (int left = 2; left >= 0; left--)
        {
            Run.PlayUntil(static () => AdMobProvider.pInstance!.pRewardAdLoaded, "the next ad");
            Listen();
            Run.PlayUntil(static () => Finder.OfType<UILocalAd>() == null, "the end of the ad");
            Run.PlayUntil(() => place._AdRewardUI!.pVisible, "the thanks");
            Run.MeetFriend();
            Run.Show($"free-seal-{left}");
            Run.Hand.Tap(place._ClaimAdRewardButton!);
            Assert.Equal(("2", true, false), (place._CommonTokenWidget!.pText, place.IsTimerRunning, place._AdRewardUI!.pVisible));
            Run.Hand.Tap(place._PlayButton!);
            Assert.Null(Finder.OfType<UILocalAd>());
            place.DeductTimeFromTimer(1000f);
            Run.Hand.Wait(0.2f);
        }
        Run.Hand.Tap(place._PlayButton!);
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "that there are no more today");
        Run.Show("free-seal-none");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Run.Skip(TimeSpan.FromDays(1));
        Listen();

        void Listen()
        {
            Run.Hand.Tap(place._PlayButton!);
            Run.PlayUntil(static () => Finder.OfType<UILocalAd>() != null, "the ad");
            Run.Hand.Wait(0.3f);
        }
    }
}
