using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Whoever hears the criers out may summon for nothing, three times a day.</summary>
public sealed class FreeSealTests : IDisposable
{
    private const int Leaf = 17351, Silver = 17352;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-seals-");
    private HubStage stage;

    public FreeSealTests() => stage = new HubStage(Path.Combine(folder.FullName, "played"));

    private GameRun Run => stage.Run;

    public void Dispose()
    {
        stage.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Hearing_an_ad_out_brings_a_friend_and_leaving_it_brings_nothing()
    {
        UiCharacterSummon place = Open();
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
            Assert.Equal((left == 0, left > 0), (place._TomorrowText!.Owner.IsActive, place._FreeText!.Owner.IsActive));
        }
        Run.Hand.Tap(place._PlayButton!);
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "that there are no more today");
        Run.Show("free-seal-none");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Run.Skip(TimeSpan.FromDays(1));
        Run.Hand.Wait(0.2f);
        Assert.True(place._FreeText!.Owner.IsActive);
        Listen();

        void Listen()
        {
            Run.Hand.Tap(place._WatchAd!);
            Run.PlayUntil(static () => Finder.OfType<UILocalAd>() != null, "the ad");
            Run.Hand.Wait(0.3f);
        }
    }

    /// <param name="left">How many ads the services count as left that day.</param>
    [Theory]
    [InlineData("SetKeyValuePairByUserID", FaultKind.Error, false, 0, 3)]
    [InlineData("SetKeyValuePairByUserID", FaultKind.NoAnswer, false, 0, 3)]
    [InlineData("SetCommonInventory", FaultKind.Error, false, 1, 2)]
    [InlineData("SetCommonInventory", FaultKind.CutOff, false, 1, 2)]
    [InlineData("SetCommonInventory", FaultKind.CutOff, true, 1, 2)]
    [InlineData("SetCommonInventory", FaultKind.NoAnswer, true, 1, 2)]
    public void An_ad_never_brings_more_than_one_seal_and_a_counted_one_not_less(string call, FaultKind fault, bool isKilled, int seals, int left)
    {
        UiCharacterSummon place = Open();
        int before = CountSeals();
        Run.Hand.Tap(place._PlayButton!);
        Run.Hand.Wait(1f);
        bool isAsked = false;
        Run.Backend.Faults.Asked += path => isAsked |= path.EndsWith("/" + call, StringComparison.Ordinal);
        Run.Backend.Faults.Add(new Fault(fault, "/" + call));
        Run.PlayUntil(() => isAsked, call);
        if (isKilled)
        {
            Run.Hand.Wait(0.2f);
            string rest = Path.Combine(folder.FullName, "left");
            KillTests.Copy(Path.Combine(folder.FullName, "played"), rest);
            stage.Dispose();
            stage = new HubStage(rest);
        }
        else
        {
            Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "a word to the player");
            Run.Backend.Faults.Clear();
            Run.Hand.Wait(0.5f);
            Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
            Assert.Equal(WidgetState.INTERACTIVE, HubStage.Hub.pBottomHud!.pState);
        }
        Run.Hand.Wait(15f);
        Assert.Equal((before + seals, before + seals, left), (CountSeals(), CommonInventoryData.pInstance.GetQuantity(Leaf) + CommonInventoryData.pInstance.GetQuantity(Silver),
            Run.Backend.State.Value<int>($"SELECT value FROM pair WHERE key = 'AdEventCountSUMMONS'")));
    }

    [Fact]
    public void Nobody_leaves_between_the_ad_and_its_seal()
    {
        UiCharacterSummon place = Open();
        Run.Hand.Tap(place._PlayButton!);
        Run.Hand.Wait(1f);
        Run.Backend.Faults.Add(new Fault(FaultKind.Late, "/SetKeyValuePairByUserID"));
        Run.PlayUntil(() => Run.Backend.Faults.HeldBack > 0, "the slow services");
        Run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Store);
        Run.MeetFriend();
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
        Criers.Call(Run);
        EventsData summons = AdManager.GetEventData(AdEventType.SUMMONS)!;
        (summons.RewardData, summons.LimitsPerDay) = (reward, limit);
        HubStage.Hub.SetState(HubState.SUMMONS);
        Assert.Equal(isOffered, stage.WaitFor<UiCharacterSummon>()._WatchAd!.pVisible);
    }

    private int CountSeals() => Run.Backend.State.Value<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE item IN ({Leaf}, {Silver})");

    private UiCharacterSummon Open()
    {
        Criers.Call(Run);
        HubStage.Hub.SetState(HubState.SUMMONS);
        return stage.WaitFor<UiCharacterSummon>();
    }
}
