/*
 * Plays the summon screen of the hub against a backend and checks when an ad pays out a summon or
 * a seal. Open loads the ads, enters the screen and returns it; the tests then act through Run,
 * which belongs to the current stage. A test may replace that stage by one on a copied folder, to
 * go on as after a killed game. Results are read from the widgets and the client's inventory as
 * well as from the backend's tables, so that both sides must agree.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Playing an ad to its end gives the player a free summon, three times a day.</summary>
public sealed class FreeSealTests : IDisposable
{
    /// <summary>
    /// Item numbers of the seals. CountSeals adds up both, so a test needn't know which of them an
    /// ad brought.
    /// </summary>
    private const int Leaf = 17351, Silver = 17352;

    /// <summary>
    /// Parent of the folders "played" and "left", so that one recursive delete removes both.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-seals-");
    /// <summary>
    /// Not readonly, because the killed case puts a new stage here.
    /// </summary>
    private HubStage stage;

    public FreeSealTests() => stage = new HubStage(Path.Combine(folder.FullName, "played"));

    private GameRun Run => stage.Run;

    public void Dispose()
    {
        // The stage ends first, since it was started on a folder below the one that is deleted
        // next.
        stage.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void A_complete_ad_gives_a_summon_and_a_skipped_one_gives_nothing()
    {
        UiCharacterSummon summonScreen = Open();
        Run.SaveScreenshot("free-seal");
        Assert.True(Finder.OfType<UiMainBottomHUD>()!._Summons.pChecked);

        StartAd();
        UILocalAd ad = Finder.OfType<UILocalAd>()!;
        // Leaving the ad early brings a message. The timer must stay off afterwards, or a skipped
        // ad would cost the player a wait.
        Run.Hand.Tap(ad._BackButton!);
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.SaveScreenshot("free-seal-left");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Assert.False(summonScreen.IsTimerRunning);

        // Counts the ads left after the current one: 2, 1, 0. In the last round there is no
        // cooldown, and the text for tomorrow takes the place of the free one.
        for (int remainingAds = 2; remainingAds >= 0; remainingAds--)
        {
            Run.WaitUntil(static () => AdMobProvider.pInstance!.pRewardAdLoaded);
            StartAd();
            // Nobody taps here: the ad has to close by itself at its end before the reward
            // appears.
            Run.WaitUntil(static () => Finder.OfType<UILocalAd>() == null);
            Run.WaitUntil(() => summonScreen._AdRewardUI!.pVisible);
            Run.ViewSummonedHero();
            Run.SaveScreenshot($"free-seal-{remainingAds}");
            Run.Hand.Tap(summonScreen._ClaimAdRewardButton!);
            Assert.Equal(("2", true, false), (summonScreen._CommonTokenWidget!.pText, summonScreen.IsTimerRunning, summonScreen._AdRewardUI!.pVisible));
            Run.Hand.Tap(summonScreen._PlayButton!);
            Assert.Null(Finder.OfType<UILocalAd>());
            Assert.Equal(remainingAds > 0, summonScreen._AdCooldown!.Owner.IsActive);
            // The next ad becomes available while the window is minimised.
            Run.Game.NotifyPaused(true);
            // Six minutes outlast the wait, which the text below shows as five at most.
            Run.SkipTime(TimeSpan.FromMinutes(6));
            Run.Game.NotifyPaused(false);
            Run.Hand.Wait(0.2f);
            Assert.Equal((remainingAds == 0, remainingAds > 0), (summonScreen._TomorrowText!.Owner.IsActive, summonScreen._FreeText!.Owner.IsActive));
        }
        // A clock that is set back doesn't make the wait longer.
        ServerTime.AddOffsetTime(-7200.0);
        Run.Hand.Wait(0.1f);
        // The last ad ended about six minutes ago. With the clock two hours back, a plain
        // subtraction would leave some 119 minutes, but the text stops at five.
        Assert.Equal("05:00", summonScreen._AdCooldown!.Text);
        // It doesn't start again at the next visit either.
        HubStage.Hub.SetState(HubState.MAIN);
        ServerTime.AddOffsetTime(120.0);
        summonScreen = Open();
        Assert.NotEqual("05:00", summonScreen._AdCooldown!.Text);
        ServerTime.ResetOffsetTime();
        Run.Hand.Tap(summonScreen._PlayButton!);
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.SaveScreenshot("free-seal-none");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        // The three ads of the day are used up, so only a new day brings the free text back.
        Run.SkipTime(TimeSpan.FromDays(1));
        Run.Hand.Wait(0.2f);
        Assert.True(summonScreen._FreeText!.Owner.IsActive);
        StartAd();

        void StartAd()
        {
            Run.Hand.Tap(summonScreen._WatchAd!);
            Run.WaitUntil(static () => Finder.OfType<UILocalAd>() != null);
            Run.Hand.Wait(0.3f);
        }
    }

    /// <param name="remainingAds">Number of ads that the server still allows on that day.</param>
    [Theory]
    [InlineData("SetKeyValuePairByUserID", FaultKind.Error, false, 0, 3)]
    [InlineData("SetKeyValuePairByUserID", FaultKind.NoAnswer, false, 0, 3)]
    [InlineData("SetCommonInventory", FaultKind.Error, false, 1, 2)]
    [InlineData("SetCommonInventory", FaultKind.CutOff, false, 1, 2)]
    [InlineData("SetCommonInventory", FaultKind.CutOff, true, 1, 2)]
    [InlineData("SetCommonInventory", FaultKind.NoAnswer, true, 1, 2)]
    public void A_counted_ad_gives_exactly_one_seal_despite_failures(string method, FaultKind fault, bool isKilled, int seals, int remainingAds)
    {
        UiCharacterSummon summonScreen = Open();
        // Seals that the player already owns must not count, so the test compares against this
        // number.
        int sealsBefore = CountSeals();
        Run.Hand.Tap(summonScreen._PlayButton!);
        Run.Hand.Wait(1f);
        bool isRequested = false;
        // The operator |= keeps the flag once it is set, whatever requests follow. The slash keeps
        // a longer method name with the same ending from matching.
        Run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith("/" + method, StringComparison.Ordinal);
        Run.Backend.Faults.Add(new Fault(fault, "/" + method));
        Run.WaitUntil(() => isRequested, method);
        if (isKilled)
        {
            Run.Hand.Wait(0.2f);
            string killedFolder = Path.Combine(folder.FullName, "left");
            // The copy is taken while the game still runs, so nothing that Dispose may write gets
            // into it.
            KillTests.CopyAsKilled(Path.Combine(folder.FullName, "played"), killedFolder);
            stage.Dispose();
            stage = new HubStage(killedFolder);
        }
        else
        {
            Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
            // Cleared before the tap on OK, so that requests sent from then on get through.
            Run.Backend.Faults.Clear();
            Run.Hand.Wait(0.5f);
            Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
            Assert.Equal(WidgetState.INTERACTIVE, HubStage.Hub.pBottomHud!.pState);
        }
        // Leaves time for a repeated request. If it gave a second seal, the exact comparison below
        // would fail.
        Run.Hand.Wait(15f);
        int shownSeals = CommonInventoryData.pInstance.GetQuantity(Leaf) + CommonInventoryData.pInstance.GetQuantity(Silver);
        Assert.Equal((sealsBefore + seals, sealsBefore + seals), (CountSeals(), shownSeals));
        // The stored value is the number of ads left: still 3 if the count itself failed, 2 once
        // the ad was counted.
        Assert.Equal(remainingAds, Run.Backend.State.QueryValue<int>($"SELECT value FROM pair WHERE key = 'AdEventCountSUMMONS'"));
    }

    [Fact]
    public void The_player_can_not_leave_before_the_seal_of_an_ad_arrives()
    {
        UiCharacterSummon summonScreen = Open();
        Run.Hand.Tap(summonScreen._PlayButton!);
        Run.Hand.Wait(1f);
        Run.Backend.Faults.Add(new Fault(FaultKind.Late, "/SetKeyValuePairByUserID"));
        // From here on the counting request is held back, so the tap on the store falls into the
        // gap before the seal.
        Run.WaitUntil(() => Run.Backend.Faults.DelayedRequestCount > 0);
        Run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Store);
        Run.ViewSummonedHero();
        Assert.Equal(HubState.SUMMONS, HubStage.Hub.pState);
    }

    [Theory]
    [InlineData("17351,17352", 3, true)]
    [InlineData("a surprise", 3, false)]
    [InlineData("", 3, false)]
    [InlineData("17351", 0, false)]
    [InlineData("17351", -1, false)]
    public void Only_ads_that_bring_a_seal_are_offered(string reward, int limit, bool isOffered)
    {
        AdSetup.LoadAds(Run);
        // Open isn't used here, because the event must be changed after the ads are loaded but
        // before the screen is entered.
        EventsData summons = AdManager.GetEventData(AdEventType.SUMMONS)!;
        (summons.RewardData, summons.LimitsPerDay) = (reward, limit);
        HubStage.Hub.SetState(HubState.SUMMONS);
        Assert.Equal(isOffered, stage.WaitFor<UiCharacterSummon>()._WatchAd!.pVisible);
    }

    /// <summary>
    /// Without coalesce, the sum over no rows would be NULL instead of 0.
    /// </summary>
    private int CountSeals() => Run.Backend.State.QueryValue<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE item IN ({Leaf}, {Silver})");

    private UiCharacterSummon Open()
    {
        AdSetup.LoadAds(Run);
        HubStage.Hub.SetState(HubState.SUMMONS);
        return stage.WaitFor<UiCharacterSummon>();
    }
}
