using Backend.Faults;
using Backend.State;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Summoning friends, from the first seal to the album.</summary>
public sealed class SummonTests : IDisposable
{
    private const int LEAF_SEAL = 17351;
    private const int PAPER_FOX = 17031;
    private const int WHOLE_ALBUM = 6315;
    private const int FIND_COMMON = 6019;

    private readonly HubStage stage = new();

    private static UserItemData[] Friends => CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!;

    private static int Seals => CommonInventoryData.pInstance.GetQuantity(LEAF_SEAL);

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_seal_that_is_dragged_to_the_crystal_brings_a_friend_and_the_next_one_is_a_tap_away()
    {
        UiCharacterSummon place = Open();
        UIWidget leaf = place._CommonTokenWidget!;
        Assert.Equal("2", leaf.pText);
        int friends = Friends.Length;

        // Beside the crystal nothing happens.
        Run.DragSeal(leaf, leaf.GetScreenPosition() + new Vector2(300f, 0f));
        Assert.Equal(("2", 2, WidgetState.INTERACTIVE), (leaf.pText, Seals, leaf.pState));

        Run.DragSeal(leaf, place._SummonArea!.GetScreenPosition());
        Assert.Equal("1", leaf.pText);
        Assert.Equal(WidgetState.NOT_INTERACTIVE, HubStage.Hub.pBottomHud!.pState);
        Run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() != null, "the reveal");
        Run.Hand.Tap(Finder.OfType<SummonCharacterEffect>()!);
        Assert.Null(Finder.OfType<UICharacterDetails>());
        Run.MeetFriend();
        Assert.Equal((friends + 1, 1, "1"), (Friends.Length, Seals, leaf.pText));
        Assert.Equal(WidgetState.INTERACTIVE, HubStage.Hub.pBottomHud!.pState);
        AssertHasStats(Friends[^1]);

        Run.Hand.Tap(leaf.FindWidget("Seal")!);
        Run.MeetFriend();
        Assert.Equal((friends + 2, 0), (Friends.Length, Seals));
        Assert.False(leaf.Owner.IsActive);
        Assert.True(place._NoTokens!.pVisible);
        Run.Show("no seals");

        // They count for the whole album, too, before anybody has opened it, with those who have been there since the beginning.
        RedeemableAchievements.GetAchievements();
        Run.PlayUntil(static () => RedeemableAchievements.FindAchievementInfo(WHOLE_ALBUM) is { pCounter: >= 4 }, "the count");
    }

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.NoAnswer)]
    public void Without_an_answer_the_reveal_ends_and_the_player_is_told(FaultKind fault)
    {
        UiCharacterSummon place = Open();
        Run.Backend.Faults.Add(new Fault(fault, "RedeemItems"));
        Run.Hand.Tap(place._CommonTokenWidget!.FindWidget("Seal")!);
        Run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() != null, "the reveal");
        Run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() == null, "the end of it", seconds: 200f);
        Assert.Equal(("2", 2, WidgetState.INTERACTIVE), (place._CommonTokenWidget.pText, Seals, HubStage.Hub.pBottomHud!.pState));
        Run.Tap("OK");
        Run.Backend.Faults.Clear();
        Run.Hand.Tap(place._CommonTokenWidget.FindWidget("Seal")!);
        Run.MeetFriend();
        Assert.Equal(1, Seals);
    }

    [Fact]
    public void Who_was_drawn_just_before_the_game_ended_gets_stats_at_the_next_start()
    {
        UiCharacterSummon place = Open();
        int friends = Friends.Length;
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute"));
        Run.Hand.Tap(place._CommonTokenWidget!.FindWidget("Seal")!);
        Run.PlayUntil(() => Friends.Length > friends, "the friend");
        Run.Hand.Wait(1f);

        StartAnew();
        Assert.Equal((friends + 1, 1), (Friends.Length, Seals));
        AssertHasStats(Friends[^1]);
        string? stars = Friends[^1].UserItemAttributes!.GetStringValue(DataManager.STAR_LEVEL, "");
        Run.Hand.Wait(2f);
        StartAnew();
        Assert.Equal("", Friends[^1].UserItemAttributes!.GetStringValue(UserItemData.DRAWN_FROM, ""));
        Assert.Equal(stars, Friends[^1].UserItemAttributes!.GetStringValue(DataManager.STAR_LEVEL, ""));
    }

    [Theory]
    [InlineData(FaultKind.Error, false, 0)]
    [InlineData(FaultKind.CutOff, false, 1)]
    [InlineData(FaultKind.CutOff, true, 1)]
    [InlineData(FaultKind.Late, true, 1)]
    public void A_seal_is_never_lost_without_a_friend_nor_kept_with_one(FaultKind fault, bool isLeft, int drawn)
    {
        UiCharacterSummon place = Open();
        int friends = Friends.Length;
        RewardManager.pInstance!.SetMissionAt(0, "FindCommon");
        Run.Backend.Faults.Add(new Fault(fault, "RedeemItems"));
        Run.Hand.Tap(place._CommonTokenWidget!.FindWidget("Seal")!);
        Run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() != null, "the reveal");
        if (!isLeft)
        {
            Run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() == null, "the end of it", seconds: 200f);
        }
        StartAnew();
        Assert.Equal((friends + drawn, 2 - drawn), (Friends.Length, Seals));
        Array.ForEach(Friends[friends..], AssertHasStats);
        Run.Hand.Wait(1f);
        Assert.Equal(
            Friends[friends..].Count(static friend => DataManager.pInstance.GetCharacterStats(friend.Item.ItemID)!._RarityType == RarityType.COMMON),
            Run.Backend.State.Value<int>($"SELECT steps FROM taskCount WHERE taskGroup = {FIND_COMMON}"));
    }

    [Fact]
    public void A_friend_of_whom_this_game_knows_nothing_comes_without_a_reveal()
    {
        UiCharacterSummon place = Open();
        int friends = Friends.Length;
        DataManager.pInstance._CharacterStatData!.dataArray = [];
        Run.Hand.Tap(place._CommonTokenWidget!.FindWidget("Seal")!);
        Run.PlayUntil(() => Friends.Length > friends, "the friend");
        Run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() == null, "the end of the reveal");
        Assert.Equal(("1", WidgetState.INTERACTIVE), (place._CommonTokenWidget.pText, HubStage.Hub.pBottomHud!.pState));
    }

    [Fact]
    public void Who_gives_up_waiting_for_the_reveal_has_paid_nothing()
    {
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuisummoneffect"));
        UiCharacterSummon place = Open();
        Run.Hand.Tap(place._CommonTokenWidget!.FindWidget("Seal")!);
        Run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the question", seconds: 200f);
        Run.Tap("No");
        Assert.Equal(("2", 2, WidgetState.INTERACTIVE), (place._CommonTokenWidget.pText, Seals, HubStage.Hub.pBottomHud!.pState));
    }

    [Fact]
    public void The_album_shows_everybody_and_masks_whom_the_player_never_had()
    {
        stage.WaitFor<UiMainHub>();
        int friends = Friends.Length;
        Run.Present(0, new ItemAmount(PAPER_FOX, 1));
        Run.Show("hub with codex");
        Run.Tap("Codex");
        UICharacterCodex codex = stage.WaitFor<UICharacterCodex>();
        Run.Show("codex");
        UICharacterCodexMenu album = codex._UICharacterCodexMenu!;
        Assert.StartsWith($"{friends}/", album._CollectedProgressBar!.pText, StringComparison.Ordinal);
        UiCardThumbnail fox = album.pChildWidgets.OfType<UiCardThumbnail>().First(static card => ((CharacterData)card.pData!).pName == "Ember Fox");
        Assert.False(fox._FullMask!.Owner.IsActive);
        Assert.Contains(album.pChildWidgets.OfType<UiCardThumbnail>(), static card => card._FullMask!.Owner.IsActive);

        // Whose card does not arrive leaves no trace on the next one.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuicharacterdetails"));
        Run.Hand.Tap(fox);
        Run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the question", seconds: 200f);
        Run.Tap("No");
        Run.Backend.Faults.Clear();
        Assert.Equal((true, false), (UICharacterDetails._ShowLevel, UICharacterDetails._ShowMaxStarFilled));

        Run.Hand.Tap(fox);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        Assert.False(codex.pVisible);
        Run.Hand.Tap(details._BtnClose!);
        Run.PlayUntil(() => codex.pVisible, "the album again");
        Run.Hand.Tap(codex._BackButton!);
        Run.PlayUntil(() => Finder.OfType<UICharacterCodex>() == null, "the end of the album");
    }

    private static void AssertHasStats(UserItemData friend)
    {
        Assert.NotEqual("", friend.UserItemAttributes!.GetStringValue(DataManager.STAR_LEVEL, ""));
        Assert.NotEqual("", friend.UserItemAttributes!.GetStringValue(DataManager.DROP_TIME, ""));
    }

    private void StartAnew()
    {
        Run.Backend.Faults.Clear();
        HubStage.Hub.SetState(HubState.MAIN);
        // What was still on its way arrives before the inventory is read.
        Run.Hand.Wait(0.2f);
        Run.PlayUntil(() => Run.Backend.Faults.HeldBack == 0, "late answers");
        Run.Hand.Wait(0.2f);
        CommonInventoryData.ReInit();
        Run.PlayUntil(static () => CommonInventoryData.pIsReady, "the inventory");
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
