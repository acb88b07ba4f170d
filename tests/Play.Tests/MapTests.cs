/*
 * Opens the world map in a hub with a real backend and checks its lands, the level list and the
 * chest that is paid for with stars. The tests first prepare progress, stored values or faults,
 * then call OpenMap, which switches the hub to the map and waits until it has settled. Taps on
 * widgets go through Tap, which leaves the game time to react. The lands and the achievement group
 * of the stars are read from the game data, so they are available only once the stage has started.
 */
using System.Threading;
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The world map with its chest; the real backend counts the stars.</summary>
public sealed class MapTests : IDisposable
{
    private readonly HubStage stage = new();

    private static LandData[] Lands => GameData.pInstance!._LandData;

    private static int StarsGroup => GameData.pInstance!._WorldStarsAchievementTaskGroupId;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_map_shows_open_lands_and_their_stars()
    {
        // Six wins in the second land complete the five levels of its first difficulty and the
        // first level of the next. That makes the one star expected below.
        NoticeRun.WinLevels(6, land: 1);
        UiWorldMap map = OpenMap();
        UILandBanner[] banners = [.. map._LandsMenu.pChildWidgets.Cast<UILandBanner>()];
        Assert.Equal(["3 open", "1 open", "0 open", "0 locked soon"], banners.Select(static banner =>
        {
            string state = banner._Lock.pVisible ? "locked" : "open";
            return $"{banner._Stars.Count(static star => star.IsActive)} {state}{(banner._ComingSoonObject!.IsActive ? " soon" : "")}";
        }));
        Assert.Equal("2. Inkwash Shore", banners[1].pText);

        // The map opens at the last unlocked land, and only the pictures near it are loaded.
        PageFlip pages = map._LandsMenu.Get<PageFlip>()!;
        // Pages count from 1 and child widgets from 0, so page 3 belongs to the dot with index 2.
        Assert.Equal((3, 4), (pages.pCurrentPage, pages.pTotalPage));
        Assert.True(((UIToggleButton)map._LandsMenu._LandsDotMenu!.pChildWidgets[2]).pChecked);
        Assert.Equal([false, true, true, true], HasPicture(banners));
        stage.Run.SaveScreenshot("map 3");
        stage.Run.Tap("Next");
        stage.Run.SaveScreenshot("map 4");
        // On page 3 the neighbours 2 and 4 had pictures too. On page 4 only 3 and 4 keep theirs,
        // so the picture of page 2 must have been released.
        Assert.Equal([false, false, true, true], HasPicture(banners));
        Tap(banners[3]);
        // The last land is locked: a tap on it must not leave the map.
        Assert.Equal(HubState.WORLD_MAP, HubStage.Hub.pState);
        stage.Run.Tap("Previous");
        stage.Run.Hand.Wait(1f);
        stage.Run.Tap("Previous");
        stage.Run.SaveScreenshot("map 2");
        stage.Run.Hand.Wait(1f);
        Tap(banners[1]);
        UiLevelSelect levels = stage.WaitFor<UiLevelSelect>();
        // The rows are filled in after the screen has appeared.
        stage.Run.WaitUntil(() => levels._Menu.pChildWidgets.Count > 0);
        // The first difficulty is complete, so the list opens at the second, where one win of five
        // is not enough for the mark.
        Assert.Equal("Medium", levels._UIDifficulty._DisplayWidget.pText);
        Assert.False(levels._Won!.pVisible);
        levels._LandPreview.SelectDifficulty(Lands[1]._DifficultyLevels[0]);
        Assert.True(levels._Won.pVisible);
        Assert.All(levels._Menu.pChildWidgets, static row => Assert.True(((UiLevelDetailWidget)row)._Won.IsActive));
        levels._LandPreview.SelectDifficulty(Lands[1]._DifficultyLevels[1]);
        stage.Run.SaveScreenshot("levels half won");
        Assert.Equal([true, false, false, false, false], levels._Menu.pChildWidgets.Select(static row => ((UiLevelDetailWidget)row)._Won.IsActive));
        levels._LandPreview.SelectDifficulty(Lands[1]._DifficultyLevels[0]);
        // Back goes one step at a time, from the levels to the map and from there to the hub.
        Tap(HubStage.Hub.pBottomHud!._BackButton!);
        stage.WaitFor<UiWorldMap>();
        Tap(HubStage.Hub.pBottomHud!._BackButton!);
        stage.WaitFor<UiMainHub>();
        stage.WaitFor<UiMainBottomHUD>();
    }

    /// <summary>
    /// The stored land counts from 0 and the page from 1, so 0 leads to page 1 and 1 to page 2.
    /// There is no land 99; the map then opens at page 4, the last one.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 2)]
    [InlineData(99, 4)]
    public void The_map_opens_at_the_land_that_was_played_last(int land, int page)
    {
        NoticeRun.WinLevels(1, land: 2);
        // The key contains the user's ID, and the value must be stored before the map opens,
        // because it decides the first page.
        stage.Run.Game.Store.SetInt(DataManager.LAST_PLAYED_LAND + UserInfo.pInstance!.UserID, land);
        Assert.Equal(page, OpenMap()._LandsMenu.Get<PageFlip>()!.pCurrentPage);
    }

    [Fact]
    public void A_land_that_was_never_reached_is_locked()
    {
        UiWorldMap map = OpenMap();
        stage.Run.SaveScreenshot("map 1");
        Assert.Equal(1, map._LandsMenu.Get<PageFlip>()!.pCurrentPage);
        // The first chest needs one star. Once it is collected, the text reads "1/3" in the test
        // below.
        Assert.Equal("0/1", map._WorldChestProgress.pText);
        stage.Run.Tap("Next");
        stage.Run.SaveScreenshot("map locked");
        stage.Run.Hand.Wait(1f);
        Tap(map._LandsMenu.pChildWidgets[1]);
        Assert.Equal(HubState.WORLD_MAP, HubStage.Hub.pState);
    }

    [Fact]
    public void The_chest_counts_each_star_once_and_pays_once()
    {
        LandData wood = Lands[0];
        // One update for each level of the first difficulty, which completes it and earns the star
        // that fills the chest.
        for (int level = 0; level < wood._DifficultyLevels[0]._Levels.Length; level++)
        {
            PlayerProgress.GetPlayerProgress()!.UpdateLandProgress(wood, syncToServer: true);
        }
        UiWorldMap map = OpenMap();
        stage.Run.WaitUntil(() => map._BtnCollect.pVisible);
        // A full chest shows the button in place of the progress.
        Assert.False(map._WorldChestProgress.pVisible);
        stage.Run.SaveScreenshot("chest full");

        // The first try fails on the server: the chest stays, and the player can try again.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "RedeemUserAchievementTaskReward", Times: 1));
        Tap(map._BtnCollect);
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        // Confirming the message sends the request again. The fault was meant for one request
        // only, so this one succeeds.
        stage.Run.Tap("Yes");
        stage.WaitFor<UiRewardDisplay>();
        stage.Run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);
        stage.Run.Hand.Wait(0.5f);
        Assert.False(map._BtnCollect.pVisible);
        Assert.Equal("1/3", map._WorldChestProgress.pText);
        int promisedPoints = AchievementManager.pInstance!.FindAchievementInfo(StarsGroup)!._LootBoxXp;
        // Without this check, a promise of 0 points would match a reward that never came.
        Assert.NotEqual(0, promisedPoints);
        Assert.Equal(promisedPoints, RewardManager.GetParentLootBoxDetails().Progress);

        // Shows what the next chest can contain.
        stage.Run.WaitUntil(() => map._BtnWorldChest.pInteractable);
        Tap(map._BtnWorldChest);
        stage.Run.SaveScreenshot("chest list");
        Assert.True(map._LootMenu.pVisible);
        List<int> listedItems = map._LootMenu.pChildWidgets.ConvertAll(static row => ((ItemData)row.pData!).ItemID);
        // An item that several prizes contain must be listed once, and the next check demands that
        // no prize item is listed in place of its contents.
        Assert.Equal(listedItems.Distinct().Count(), listedItems.Count);
        Assert.DoesNotContain(map._LootMenu.pChildWidgets, static row => ((ItemData)row.pData!).IsPrizeItem());
        Tap(map._LootMenu.pChildWidgets.First(static row => !ItemCategory.IsCharacter((ItemData)row.pData!)));
        Assert.True(map._LootMenu.pVisible);
        // A tap beside the list closes it, but must not reach the map below and change the state.
        stage.Run.Hand.Tap(new Vector2(540f, 1550f));
        Assert.Equal((false, HubState.WORLD_MAP), (map._LootMenu.pVisible, HubStage.Hub.pState));

        // The back button first closes the open list.
        Tap(map._BtnWorldChest);
        stage.Run.Tap("Back");
        Assert.Equal((false, HubState.WORLD_MAP), (map._LootMenu.pVisible, HubStage.Hub.pState));
        stage.Run.Tap("Back");
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
    }

    [Fact]
    public void A_star_whose_report_was_lost_is_reported_by_the_map()
    {
        // While the services refuse the report, the map must not repeat it endlessly, which would mean dozens of reports. Those of other
        // achievements are repeated every ten seconds.
        int reportCount = 0;
        // Subscribed before the wins, so their reports count as well. Requests can arrive on other
        // threads, hence the interlocked addition.
        stage.Run.Backend.Faults.RequestReceived += path =>
            Interlocked.Add(ref reportCount, path.EndsWith("/SetUserAchievementTask", StringComparison.Ordinal) ? 1 : 0);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetUserAchievementTask"));
        NoticeRun.WinLevels(10);
        OpenMap();
        stage.Run.Hand.Wait(5f);
        // At least one repetition is expected, but not one per frame or per answer.
        Assert.InRange(reportCount, 2, 10);
        stage.Run.Backend.Faults.Clear();
        // The map is left and opened again, because opening it is what reports the missing stars.
        HubStage.Hub.SetState(HubState.MAIN);
        UiWorldMap map = OpenMap();
        stage.Run.WaitUntil(() => RedeemableAchievements.FindAchievementInfo(StarsGroup) is { pCounter: 2 });
        // Reports the same two stars once more. The counter must stay at 2 after the wait, or
        // stars would be counted twice.
        PlayerProgress.ReportStars(RedeemableAchievements.GetAchievements);
        stage.Run.Hand.Wait(2f);
        Assert.Equal(2, RedeemableAchievements.FindAchievementInfo(StarsGroup)!.pCounter);
        Assert.True(map._BtnCollect.pVisible);
    }

    [Fact]
    public void The_list_of_the_chest_is_loaded_item_by_item_after_a_failure()
    {
        // Only the first request fails. The list must fill without the map being opened again.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItems", Times: 1));
        UiWorldMap map = OpenMap();
        stage.Run.WaitUntil(() => map._LootMenu.pChildWidgets.Count > 0);
    }

    /// <summary>
    /// Evaluated only when the assertion enumerates it, so it shows the state of the textures at
    /// that moment.
    /// </summary>
    private static IEnumerable<bool> HasPicture(UILandBanner[] banners) => banners.Select(static banner => banner._Picture.pTexture != null);

    private UiWorldMap OpenMap()
    {
        HubStage.Hub.SetState(HubState.WORLD_MAP);
        UiWorldMap map = stage.WaitFor<UiWorldMap>();
        stage.Run.Hand.Wait(1f);
        return map;
    }

    private void Tap(UIWidget widget)
    {
        stage.Run.Hand.Tap(widget);
        // The state is read right after a tap by many checks, so the pause belongs to the tap.
        stage.Run.Hand.Wait(0.3f);
    }
}
