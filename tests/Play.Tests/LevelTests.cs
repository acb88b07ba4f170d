/*
 * Checks the level selection of the first land: which rows can be played or skipped, what the
 * overview tells about a level, and what happens when loot or a price can't be loaded or the
 * inventory is full. Most tests prepare progress or faults first and then call Open, which enters
 * the selection and waits for its rows. The private Tap adds a short pause after each tap so that
 * the screen can react. DescribeRows and FindCards turn rows and cards into values that can be
 * compared.
 */
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The level selection and the details that it shows about each level.</summary>
public sealed class LevelTests : IDisposable
{
    private readonly HubStage stage = new();

    private static LandData FirstLand => GameData.pInstance!._LandData[0];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Only_reached_levels_can_be_played_and_only_won_ones_skipped()
    {
        // With two levels won, those two can be played again or skipped, the third can only be
        // played and the last two are locked.
        NoticeRun.WinLevels(2);
        UiLevelSelect levels = Open();
        stage.Run.SaveScreenshot("levels");
        Assert.True(levels._LandPreview.pVisible);
        Assert.Equal("go+skip, go+skip, go, locked, locked", DescribeRows(levels));

        // Choosing the same difficulty again reuses the rows.
        ChooseDifficulty("Easy");
        Assert.Equal("go+skip, go+skip, go, locked, locked", DescribeRows(levels));
        ChooseDifficulty("Medium");
        Assert.True(levels._LandPreview.pVisible);
        Assert.Equal("Win the easier levels of this land first.", levels._Hint!.pText);
        stage.Run.SaveScreenshot("levels closed");
        Assert.Equal("locked, locked, locked, locked, locked", DescribeRows(levels));
        ChooseDifficulty("Easy");

        stage.Run.Hand.Tap(levels._Menu.pChildWidgets[2]);
        // The row was chosen by the tap before, because DescribeRows has left another one
        // selected. Its Go button must then pass on the third level, which the first state
        // parameter shows.
        stage.Run.Hand.Tap(((UiLevelDetailWidget)levels._Menu.pChildWidgets[2])._ButtonGo);
        stage.WaitFor<UiPreBattle>();
        Assert.Equal("The Mossy Margin", ((SelectedLevelInfo)HubStage.Hub.GetCurrentStateParams()![0]!)._Level!._Name);
    }

    [Fact]
    public void The_overview_shows_enemies_loot_and_story()
    {
        NoticeRun.WinLevels(5);
        UiLevelSelect levels = Open();
        ChooseDifficulty("Easy");
        UiLevelOverview overview = levels._LevelOverview;
        Tap(levels._Menu.pChildWidgets[4]);
        stage.Run.SaveScreenshot("overview loot");
        Assert.True(overview._BossInfo.pVisible);
        // The names are remembered to compare them after another level was chosen in between. The
        // same cards must come back in the same order.
        string[] loot = [.. FindCards("Loot").Select(static card => card.pText)];
        Assert.NotEmpty(loot);
        Tap(levels._Menu.pChildWidgets[0]);
        Tap(levels._Menu.pChildWidgets[4]);
        Assert.Equal(loot, FindCards("Loot").Select(static card => card.pText));
        Tap(overview._EventTabList[1]._TabWidget);
        stage.Run.SaveScreenshot("overview enemies");
        Assert.Equal(["Duke Smudge", "Ink Goblin", "Paper Fox", "Scribble Goblin"], FindCards("Enemies").Select(static card => card.pText));
        Tap(levels._Menu.pChildWidgets[0]);
        // The first level has no boss, so the boss display of the fifth must not stay behind.
        Assert.False(overview._BossInfo.pVisible);
        Assert.Equal(2, FindCards("Enemies").Length);
        Tap(overview._EventTabList[2]._TabWidget);
        stage.Run.SaveScreenshot("overview story");
        Assert.Equal(FirstLand._DifficultyLevels[0]._Levels[0]._Description, overview._EventTabList[2]._DataContainer.Get<UIWidget>()!.pText);
        Tap(overview._EventTabList[1]._TabWidget);
        Tap(FindCards("Enemies")[0]);
        stage.WaitFor<UICharacterDetails>();
        stage.Run.SaveScreenshot("enemy card");
    }

    /// <summary>Characters 17001 to 17007 are rare, those from 17008 on are common.</summary>
    [Theory]
    [InlineData(3, 5, 6)]
    [InlineData(7, 2, 7)]
    [InlineData(0, 8, 6)]
    public void All_special_loot_is_shown_and_common_loot_fills_up_to_six(int specialCount, int commonCount, int shownCount)
    {
        // The overview is given an invented level, so that the number of cards doesn't depend on
        // the game's data. With 3 special and 5 common items, 3 common ones fill up to 6. With 7
        // special items there is no room for common ones, but all 7 are shown. With 8 common items
        // alone, 6 are shown.
        UiLevelSelect levels = Open();
        var level = new LevelData
        {
            _Name = "Treasury",
            _RarityData =
            [
                new RarityData
                {
                    // The common group comes first in the list, so the special items aren't
                    // preferred merely because of their position.
                    _Rarity = RarityType.COMMON,
                    _ItemRarityData = [.. Enumerable.Range(17008, commonCount).Select(static id => new ItemRarityData { _ItemID = id })],
                },
                new RarityData
                {
                    _Rarity = RarityType.EPIC,
                    _ItemRarityData = [.. Enumerable.Range(17001, specialCount).Select(static id => new ItemRarityData { _ItemID = id })],
                },
            ],
        };
        levels._LevelOverview.pVisible = true;
        levels._LevelOverview.Setup(level);
        stage.Run.WaitUntil(() => FindCards("Loot").Length > 0);
        // The IDs tell the groups apart: all special items lie below 17008, since the largest
        // range is 17001 to 17007.
        Assert.Equal((shownCount, specialCount), (FindCards("Loot").Length, FindCards("Loot").Count(static card => ((CharacterData)card.pData!).pId < 17008)));
    }

    [Fact]
    public void Loot_that_failed_to_load_is_requested_again()
    {
        // The fault is used up after two failures, so that a later request can succeed without
        // clearing the faults.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItems", Times: 2));
        UiLevelSelect levels = Open();
        Tap(levels._Menu.pChildWidgets[0]);
        UiLevelOverview overview = levels._LevelOverview;
        stage.Run.WaitUntil(() => overview._LootMissing!.pVisible);
        stage.Run.SaveScreenshot("loot missing");
        // The message disappears with its tab. After another failure, choosing the level again reloads the loot.
        Tap(overview._EventTabList[1]._TabWidget);
        Assert.False(overview._LootMissing!.pVisible);
        // Returning to the loot tab requests the loot again, so the new fault must be in place
        // before that tap. It fails once, and the request after it succeeds.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItems", Times: 1));
        Tap(overview._EventTabList[0]._TabWidget);
        stage.Run.WaitUntil(() => overview._LootMissing.pVisible);
        Tap(levels._Menu.pChildWidgets[0]);
        stage.Run.WaitUntil(() => FindCards("Loot").Length > 0);
        Assert.False(overview._LootMissing.pVisible);
    }

    [Fact]
    public void A_full_inventory_must_be_cleared_before_a_battle()
    {
        UiLevelSelect levels = Open();
        CommonInventoryData.pInstance.AddItem(17008, 40);
        stage.Run.WaitUntil(static () => CharacterInventoryManager.pInstance!.ForceUseInventoryItems());
        Tap(levels._Menu.pChildWidgets[0]);
        stage.Run.Tap("Go");
        UiBuyPopup offer = stage.WaitFor<UiBuyPopup>();
        stage.Run.SaveScreenshot("no room");
        // The offer appears instead of the battle preparation, so the hub must still be in the
        // level selection.
        Assert.Equal(HubState.LEVEL_SELECTION, HubStage.Hub.pState);
        stage.Run.Hand.Tap(offer._CustomWidget!);
        stage.Run.WaitUntil(static () => HubStage.Hub.pState == HubState.INVENTORY);
    }

    [Fact]
    public void A_ticket_price_that_failed_to_load_is_requested_again()
    {
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "ItemStore"));
        UiBuyPopup offer = UiBuyPopup.Show(16625, 1, ItemManager.GENERAL_STORE_ID, "", null)!;
        UIGenericDB question = stage.WaitFor<UIGenericDB>();
        // This fault has no limit, so it must be removed before the player agrees to try again.
        // The repeated request would fail as well otherwise.
        stage.Run.Backend.Faults.Clear();
        stage.Run.Hand.Tap(question._BtnYes!);
        // The popup that was opened before the failure is the one that must become usable. Its buy
        // button is enabled once the price is known.
        stage.Run.WaitUntil(() => offer._BuyWidget.pState == WidgetState.INTERACTIVE);
    }

    /// <summary>
    /// The menu may lie on a tab that isn't open, so inactive ones are searched too. Single throws
    /// if no menu or more than one has the name.
    /// </summary>
    private static UiCardThumbnail[] FindCards(string menu) =>
        [.. Finder.AllOfType<UIMenu>(includeInactive: true).Single(found => found.Name == menu).pChildWidgets.Cast<UiCardThumbnail>()];

    /// <summary>
    /// Describes each row as "locked" or by its usable buttons, for example "go+skip". Each row is
    /// tapped before it is read, as its buttons depend on the selection. The last row stays
    /// selected, so callers must choose their own row again.
    /// </summary>
    private string DescribeRows(UiLevelSelect levels) => string.Join(", ", levels._Menu.pChildWidgets.Cast<UiLevelDetailWidget>().Select(row =>
    {
        Tap(row);
        return row._WidgetLocked.Owner.IsActive ? "locked"
            : string.Join("+", new[] { row._ButtonGo, row._ButtonSkip }
                .Where(static button => button.pVisibleInHierarchy && button.Owner.ActiveInHierarchy)
                .Select(static button => button.Name.ToLowerInvariant()));
    }));

    private UiLevelSelect Open()
    {
        HubStage.Hub.SetState(HubState.LEVEL_SELECTION, FirstLand);
        UiLevelSelect levels = stage.WaitFor<UiLevelSelect>();
        // The screen can exist before its rows do, and the tests access the rows by index right
        // away.
        stage.Run.WaitUntil(() => levels._Menu.pChildWidgets.Count > 0);
        stage.Run.Hand.Wait(0.5f);
        return levels;
    }

    private void ChooseDifficulty(string difficulty)
    {
        // The difficulties are entries of a list that has to be opened first, and the pause lets
        // it appear before an entry is tapped.
        stage.Run.Tap("Choice");
        stage.Run.Hand.Wait(0.3f);
        stage.Run.Tap(difficulty);
        stage.Run.Hand.Wait(0.3f);
    }

    private void Tap(UIWidget widget)
    {
        stage.Run.Hand.Tap(widget);
        stage.Run.Hand.Wait(0.3f);
    }
}
