/*
 * Summons heroes through the real screen, partly with faults injected into the backend, and checks
 * that seals, heroes, stats and mission counts agree afterwards. Tests note the number of heroes
 * first, act, and compare with the live inventory, where the newest hero comes last. Open leads
 * from the hub to the summon screen. ReloadGame stands for a new start of the game and shows what
 * the server really kept.
 */
using Backend.Faults;
using Backend.State;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Summoning heroes, from the first seal to the album.</summary>
public sealed class SummonTests : IDisposable
{
    private const int LEAF_SEAL = 17351;
    private const int PAPER_FOX = 17031;
    private const int WHOLE_ALBUM = 6315;
    private const int FIND_COMMON = 6019;

    private readonly HubStage stage = new();

    /// <summary>
    /// Read from the inventory on each use. Tests take the last entry as the newest hero, and
    /// everything from the earlier count onwards as newly arrived.
    /// </summary>
    private static UserItemData[] Heroes => CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!;

    private static int Seals => CommonInventoryData.pInstance.GetQuantity(LEAF_SEAL);

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Dragging_a_seal_to_the_crystal_or_tapping_it_summons_a_hero()
    {
        UiCharacterSummon screen = Open();
        UIWidget leaf = screen._CommonTokenWidget!;
        Assert.Equal("2", leaf.pText);
        int heroes = Heroes.Length;

        // A seal dropped beside the crystal has no effect.
        Run.DragSeal(leaf, leaf.GetScreenPosition() + new Vector2(300f, 0f));
        Assert.Equal(("2", 2, WidgetState.INTERACTIVE), (leaf.pText, Seals, leaf.pState));

        Run.DragSeal(leaf, screen._SummonArea!.GetScreenPosition());
        Assert.Equal("1", leaf.pText);
        // The bottom bar is locked during the reveal, so the player can't leave halfway. It must
        // be usable again once the reveal is closed.
        Assert.Equal(WidgetState.NOT_INTERACTIVE, HubStage.Hub.pBottomHud!.pState);
        Run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() != null);
        // This tap comes before the hero is shown and must not open the details.
        Run.Hand.Tap(Finder.OfType<SummonCharacterEffect>()!);
        Assert.Null(Finder.OfType<UICharacterDetails>());
        SummonCharacterEffect reveal = Finder.OfType<SummonCharacterEffect>()!;
        Run.WaitUntil(() => reveal._Bubble.pVisible);
        // Caught just as it becomes visible, the bubble must still be at half size or less, which
        // shows that it grows instead of popping up complete.
        Assert.InRange(reveal._Bubble.Transform.LocalScale.X, 0f, 0.5f);
        Run.WaitUntil(() => reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation);
        // The reveal must show the hero that was really added to the inventory, so name and rarity
        // are compared with its newest entry.
        Assert.Equal(
            (Heroes[^1].Item.ItemName, DataManager.pInstance.GetCharacterStats(Heroes[^1].Item.ItemID)!._RarityType.ToString(), 1f),
            (reveal._CharacterName.Text, reveal._RarityType.Text, reveal._FadeImage!.Color.A));
        Run.SaveScreenshot("summon", after: 2.2f);
        Run.ViewSummonedHero();
        Assert.Equal((heroes + 1, 1, "1"), (Heroes.Length, Seals, leaf.pText));
        Assert.Equal(WidgetState.INTERACTIVE, HubStage.Hub.pBottomHud!.pState);
        AssertHasStats(Heroes[^1]);

        // A plain tap has the same effect as the drag above. It uses the last seal, so the shelf
        // entry goes away and the notice about missing seals takes its place.
        Run.Hand.Tap(leaf.FindWidget("Seal")!);
        Run.ViewSummonedHero();
        Assert.Equal((heroes + 2, 0), (Heroes.Length, Seals));
        Assert.False(leaf.Owner.IsActive);
        Assert.True(screen._NoTokens!.pVisible);
        Run.SaveScreenshot("no seals");

        // The summoned heroes also count for the achievement of the whole album, together with those owned from the start, even if
        // the album was never opened.
        RedeemableAchievements.GetAchievements();
        // Two summoned heroes alone can't bring the counter to 4, so those owned from the start
        // must be included.
        Run.WaitUntil(static () => RedeemableAchievements.FindAchievementInfo(WHOLE_ALBUM) is { pCounter: >= 4 });
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.NoAnswer)]
    public void Without_a_response_the_reveal_ends_with_a_message(FaultKind fault)
    {
        UiCharacterSummon screen = Open();
        Run.Backend.Faults.Add(new Fault(fault, "RedeemItems"));
        Run.Hand.Tap(screen._CommonTokenWidget!.FindWidget("Seal")!);
        Run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() != null);
        // The limit is generous because some of these faults only show after the game has waited
        // in vain for an answer.
        Run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() == null, seconds: 200f);
        // The label, the inventory and the bottom bar must all be back as they were before the
        // tap.
        Assert.Equal(("2", 2, WidgetState.INTERACTIVE), (screen._CommonTokenWidget.pText, Seals, HubStage.Hub.pBottomHud!.pState));
        Run.Tap("OK");
        Run.Backend.Faults.Clear();
        // A second try without the fault proves that the failure left the screen usable.
        Run.Hand.Tap(screen._CommonTokenWidget.FindWidget("Seal")!);
        Run.ViewSummonedHero();
        Assert.Equal(1, Seals);
    }

    [Fact]
    public void A_hero_summoned_just_before_the_game_ends_gets_stats_at_the_next_start()
    {
        UiCharacterSummon screen = Open();
        int heroes = Heroes.Length;
        // Storing attributes fails, so the hero arrives while its stats can't be saved. That is
        // the state a game closed at this moment leaves behind.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute"));
        Run.Hand.Tap(screen._CommonTokenWidget!.FindWidget("Seal")!);
        Run.WaitUntil(() => Heroes.Length > heroes);
        Run.Hand.Wait(1f);

        ReloadGame();
        Assert.Equal((heroes + 1, 1), (Heroes.Length, Seals));
        AssertHasStats(Heroes[^1]);
        // The star level given at the first start is kept for comparison. After the second start
        // it must be the same and the DRAWN_FROM mark must be empty, so the stats are not drawn
        // again.
        string? stars = Heroes[^1].UserItemAttributes!.GetStringValue(DataManager.STAR_LEVEL, "");
        Run.Hand.Wait(2f);
        ReloadGame();
        Assert.Equal("", Heroes[^1].UserItemAttributes!.GetStringValue(UserItemData.DRAWN_FROM, ""));
        Assert.Equal(stars, Heroes[^1].UserItemAttributes!.GetStringValue(DataManager.STAR_LEVEL, ""));
    }

    [Theory]
    [InlineData(FaultKind.Error, false, 0)]
    [InlineData(FaultKind.CutOff, false, 1)]
    [InlineData(FaultKind.CutOff, true, 1)]
    [InlineData(FaultKind.Late, true, 1)]
    public void A_seal_is_used_up_exactly_when_it_brings_a_hero(FaultKind fault, bool isLeavingEarly, int summonedCount)
    {
        UiCharacterSummon screen = Open();
        int heroes = Heroes.Length;
        // The mission has to be active before the summon, so that a common hero can advance its
        // step count.
        RewardManager.pInstance!.SetMissionAt(0, "FindCommon");
        Run.Backend.Faults.Add(new Fault(fault, "RedeemItems"));
        Run.Hand.Tap(screen._CommonTokenWidget!.FindWidget("Seal")!);
        Run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() != null);
        // A player who leaves early reloads while the reveal is still waiting. Otherwise the
        // reveal is allowed to end first.
        if (!isLeavingEarly)
        {
            Run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() == null, seconds: 200f);
        }
        ReloadGame();
        // Seals and heroes must balance: a count of 1 gives one more hero and 2 - 1 = 1 seal, a
        // count of 0 gives no hero and both seals.
        Assert.Equal((heroes + summonedCount, 2 - summonedCount), (Heroes.Length, Seals));
        Array.ForEach(Heroes[heroes..], AssertHasStats);
        Run.Hand.Wait(1f);
        // The rarity of the new hero isn't fixed, so the expected steps are computed from what
        // arrived: 1 for a common hero, otherwise 0.
        Assert.Equal(
            Heroes[heroes..].Count(static hero => DataManager.pInstance.GetCharacterStats(hero.Item.ItemID)!._RarityType == RarityType.COMMON),
            Run.Backend.State.QueryValue<int>($"SELECT steps FROM taskCount WHERE taskGroup = {FIND_COMMON}"));
    }

    [Fact]
    public void A_hero_in_a_pack_counts_once_for_the_missions()
    {
        const int PACK = 99001;
        stage.WaitFor<UiMainHub>();
        RewardManager.pInstance!.SetMissionAt(0, "FindCommon");
        // The pack exists only in the item cache, as a bundle with a single hero in it.
        ItemData.AddToCache(
            new ItemData { ItemID = PACK, Relationship = [new ItemDataRelationship { Type = ItemRelationshipType.BUNDLE, ItemId = PAPER_FOX, Quantity = 1 }] });
        // Each round grants the hero and then shows it as the content of a pack. The steps must
        // read 1 and then 2. If the gift and the display both counted, they would read 2 and 4.
        for (int packs = 1; packs <= 2; packs++)
        {
            Run.GiveGifts(0, new ItemAmount(PAPER_FOX, 1));
            UiRewardDisplay.DisplayRewardDrop(static display => display.AddPackRewards(PACK), container: null, allowSell: false);
            UiRewardDisplay shown = stage.WaitFor<UiRewardDisplay>();
            Run.Hand.Wait(5f);
            Assert.Equal(packs, Run.Backend.State.QueryValue<int>($"SELECT steps FROM taskCount WHERE taskGroup = {FIND_COMMON}"));
            shown.Dismiss();
            Run.Hand.Wait(0.5f);
        }
    }

    [Fact]
    public void A_hero_without_character_data_arrives_without_a_reveal()
    {
        UiCharacterSummon screen = Open();
        int heroes = Heroes.Length;
        // With the table empty, no stats can be found for any summoned hero. The hero must still
        // arrive, the seal must be used and the bottom bar must be released.
        DataManager.pInstance._CharacterStatData!.dataArray = [];
        Run.Hand.Tap(screen._CommonTokenWidget!.FindWidget("Seal")!);
        Run.WaitUntil(() => Heroes.Length > heroes);
        Run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() == null);
        Assert.Equal(("1", WidgetState.INTERACTIVE), (screen._CommonTokenWidget.pText, HubStage.Hub.pBottomHud!.pState));
    }

    [Fact]
    public void No_seal_is_used_if_the_reveal_fails_to_load()
    {
        // Added before the screen opens, so that a load of the reveal started by the screen itself
        // fails as well.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuisummoneffect"));
        UiCharacterSummon screen = Open();
        Run.Hand.Tap(screen._CommonTokenWidget!.FindWidget("Seal")!);
        Run.WaitUntil(() => Finder.OfType<UIGenericDB>() != null, seconds: 200f);
        Run.Tap("No");
        // Declining the message must leave both seals, since no hero was brought.
        Assert.Equal(("2", 2, WidgetState.INTERACTIVE), (screen._CommonTokenWidget.pText, Seals, HubStage.Hub.pBottomHud!.pState));
    }

    [Fact]
    public void The_album_shows_all_heroes_and_masks_those_never_owned()
    {
        stage.WaitFor<UiMainHub>();
        int heroes = Heroes.Length;
        Run.GiveGifts(0, new ItemAmount(PAPER_FOX, 1));
        Run.SaveScreenshot("hub with codex");
        Run.Tap("Codex");
        UICharacterCodex codex = stage.WaitFor<UICharacterCodex>();
        Run.SaveScreenshot("codex");
        UICharacterCodexMenu album = codex._UICharacterCodexMenu!;
        // The heroes were counted before the gift, and the bar must still begin with that number.
        Assert.StartsWith($"{heroes}/", album._CollectedProgressBar!.pText, StringComparison.Ordinal);
        UiCardThumbnail fox = album.pChildWidgets.OfType<UiCardThumbnail>().First(static card => ((CharacterData)card.pData!).pName == "Ember Fox");
        Assert.False(fox._FullMask!.Owner.IsActive);
        Assert.Contains(album.pChildWidgets.OfType<UiCardThumbnail>(), static card => card._FullMask!.Owner.IsActive);

        // If a character's details fail to load, their display settings must not affect the next character.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuicharacterdetails"));
        Run.Hand.Tap(fox);
        Run.WaitUntil(() => Finder.OfType<UIGenericDB>() != null, seconds: 200f);
        Run.Tap("No");
        Run.Backend.Faults.Clear();
        Assert.Equal((true, false), (UICharacterDetails._ShowLevel, UICharacterDetails._ShowMaxStarFilled));

        Run.Hand.Tap(fox);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        // The album hides behind the details and has to come back when they close.
        Assert.False(codex.pVisible);
        Run.Hand.Tap(details._BtnClose!);
        Run.WaitUntil(() => codex.pVisible);
        Run.Hand.Tap(codex._BackButton!);
        Run.WaitUntil(() => Finder.OfType<UICharacterCodex>() == null);
    }

    private static void AssertHasStats(UserItemData hero)
    {
        // A missing attribute yields the default "", so anything else means that the value was
        // stored.
        Assert.NotEqual("", hero.UserItemAttributes!.GetStringValue(DataManager.STAR_LEVEL, ""));
        Assert.NotEqual("", hero.UserItemAttributes!.GetStringValue(DataManager.DROP_TIME, ""));
    }

    private void ReloadGame()
    {
        // Faults are removed first, because the requests made while loading must succeed.
        Run.Backend.Faults.Clear();
        HubStage.Hub.SetState(HubState.MAIN);
        // Responses that are still pending must arrive before the inventory is loaded again.
        Run.Hand.Wait(0.2f);
        Run.WaitUntil(() => Run.Backend.Faults.DelayedRequestCount == 0);
        Run.Hand.Wait(0.2f);
        // The inventory is read from the server again before the hub loads, so the hub starts with
        // what was really saved and not with values left in memory.
        CommonInventoryData.ReInit();
        Run.WaitUntil(static () => CommonInventoryData.pIsReady);
        ResourceManager.LoadLevel("Hub");
        stage.WaitFor<UiMainHub>();
    }

    private UiCharacterSummon Open()
    {
        stage.WaitFor<UiMainHub>();
        Run.Tap("Summons");
        return stage.WaitFor<UiCharacterSummon>();
    }
}
