/*
 * Checks which login bonus is due as days pass, either by starting GameRun later with the same
 * user folder or by shifting ServerTime in a running game. The central value is pDayCount: the
 * number of the day whose bonus is waiting, or 0 once today's has been claimed. Open asserts that
 * value before showing the calendar, and Claim takes the reward and sees it return to 0. The tests
 * on a HubStage set the last claim directly instead of playing through it.
 */
using System.IO;
using Brindlemoor.Events;
using Brindlemoor.Screens;

namespace Play.Tests;

/// <summary>The login bonus over several days.</summary>
public sealed class DailyBonusTests
{
    [Fact]
    public void Each_day_in_a_row_brings_the_next_bonus_and_only_once()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-bonus-");
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            UIDailyBonus calendar = Open(run, 1);
            run.SaveScreenshot("bonus-first");
            int coins = Money.pGameCurrency;
            Claim(run, calendar, 1);
            Assert.Equal(coins + 500, Money.pGameCurrency);
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromDays(1)))
        {
            Claim(run, Open(run, 2), 2);
            // Today's bonus has just been claimed, so the calendar now opens with day count 0.
            UIDailyBonus calendar = Open(run, 0);
            run.SaveScreenshot("bonus-fetched");

            ServerTime.AddOffsetTime(TimeSpan.FromDays(1).TotalSeconds);
            run.WaitUntil(() => DailyBonusAndPromo.pInstance!.pDayCount == 3);
            // The count changes first. The extra time lets the open calendar follow before its
            // button and highlight are read.
            run.Hand.Wait(1.1f);
            run.SaveScreenshot("bonus-midnight");
            UIDailyBonusItem today = FindDay(calendar, 3);
            Assert.Equal((true, true, "10 GEMS"), (today._ClaimButton.pVisible, today._Highlight.pVisible, today._UiCardThumbnail.pText));

            // This puts the clock before the day of the last claim. Such a clock must not make a
            // bonus available.
            ServerTime.AddOffsetTime(-TimeSpan.FromDays(3).TotalSeconds);
            DailyBonusAndPromo.pInstance!.GetDayCount();
            Assert.Equal(0, DailyBonusAndPromo.pInstance.pDayCount);
            ServerTime.ResetOffsetTime();
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: TimeSpan.FromDays(4)))
        {
            // The last claim was on the second day and two days have been missed since, so the row
            // starts again at 1.
            Claim(run, Open(run, 1), 1);

            // A calendar with more days opens scrolled to the next day.
            DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
            bonus.MaxDayCount = 30;
            bonus.BonusData =
                [.. Enumerable.Range(1, 30).Select(static day => new DailyBonus { Day = day, Rewards = [new() { Type = "gems", Quantity = day }] })];
            GamePairData.pPairData!.SetValue(DailyBonusAndPromo.LAST_PLAYED_DAY_COUNT_KEY, "15");
            // Recalculates after the stored count became 15, which makes 16 the next day. Nothing
            // is due today, so Open expects 0.
            bonus.GetDayCount();
            UIDailyBonus calendar = Open(run, 0);
            run.SaveScreenshot("bonus-long");
            Rect view = calendar._UIMenu._ViewPortRectTransform!.WorldRect;
            Rect row = ((ElementRect)FindDay(calendar, 16).Transform).WorldRect;
            Assert.True(view.Contains(row.Center), $"{row} is not in {view}");
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void The_next_bonus_appears_at_midnight_in_a_running_game()
    {
        using var stage = new HubStage();
        // Without arguments this records today's bonus as claimed, which is why the mark must
        // vanish from the hub.
        DailyBonusAndPromo.pInstance!.UpdateLastPlayedData();
        UIWumbleMainHud hub = stage.WaitFor<UIWumbleMainHud>();
        stage.Run.Hand.Wait(1.2f);
        Assert.False(hub._LoginBonusMark!.pVisible);
        ServerTime.AddOffsetTime(TimeSpan.FromDays(1).TotalSeconds);
        stage.Run.Hand.Wait(1.2f);
        Assert.True(hub._LoginBonusMark.pVisible);
        stage.Run.Hand.Tap(hub._LoginBonusButton!);
        Assert.True(FindDay(stage.WaitFor<UIDailyBonus>(), 2)._ClaimButton.pVisible);
    }

    [Fact]
    public void A_day_without_a_bonus_shows_when_the_next_one_comes()
    {
        using var stage = new HubStage();
        DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
        // A last claim yesterday with count 1 makes today day 2. Removing index 1 takes away the
        // reward of exactly that day, so the count is 2 but no mark is shown.
        bonus.UpdateLastPlayedData(DailyBonusAndPromo.pToday.AddDays(-1), 1);
        bonus.BonusData.RemoveAt(1);
        UIWumbleMainHud hub = stage.WaitFor<UIWumbleMainHud>();
        stage.Run.Hand.Wait(1.2f);
        Assert.Equal((2, false), (bonus.pDayCount, hub._LoginBonusMark!.pVisible));
        stage.Run.Hand.Tap(hub._LoginBonusButton!);
        UIDailyBonus calendar = stage.WaitFor<UIDailyBonus>();
        Assert.StartsWith("The next one comes in", calendar._TimeLeftWidget.pText, StringComparison.Ordinal);
        stage.Run.Hand.Tap(calendar._BackButton!);
        ServerTime.AddOffsetTime(TimeSpan.FromDays(1).TotalSeconds);
        stage.Run.Hand.Wait(1.2f);
        Assert.True(hub._LoginBonusMark.pVisible);
    }

    /// <summary>
    /// The calendar that opens as a notice closes when the reward is claimed. If the next day has no reward, the player must still be
    /// able to close it.
    /// </summary>
    [Fact]
    public void The_calendar_can_be_closed_after_an_unclaimed_day()
    {
        using var stage = new HubStage();
        DailyBonusAndPromo bonus = DailyBonusAndPromo.pInstance!;
        bonus.UpdateLastPlayedData(DailyBonusAndPromo.pToday.AddDays(-1), 1);
        // Day 2 is due and stays unclaimed. At midnight the row breaks and day 1 comes up, whose
        // reward is removed here, so there is nothing to claim that would close the calendar.
        bonus.BonusData.RemoveAt(0);
        UIDailyBonus.Show(inCloseBtnStatus: false);
        UIDailyBonus calendar = stage.WaitFor<UIDailyBonus>();
        Assert.False(calendar._BackButton!.pVisible);
        ServerTime.AddOffsetTime(TimeSpan.FromDays(1).TotalSeconds);
        stage.Run.Hand.Wait(1.2f);
        Assert.True(calendar._BackButton.pVisible);
    }

    private static UIDailyBonus Open(GameRun run, int day)
    {
        // The player is started for the first call in a run. Later calls find the bonus in place
        // and reopen the calendar.
        if (DailyBonusAndPromo.pInstance is null)
        {
            Assert.Null(new Newcomer(run).Start());
        }
        Assert.Equal(day, DailyBonusAndPromo.pInstance!.pDayCount);
        UIDailyBonus.Show(inCloseBtnStatus: true);
        return run.WaitFor<UIDailyBonus>();
    }

    /// <summary>
    /// Single throws if the day is missing or occurs twice, and entries with other data are passed
    /// over.
    /// </summary>
    private static UIDailyBonusItem FindDay(UIDailyBonus calendar, int day) =>
        (UIDailyBonusItem)calendar._UIMenu.pChildWidgets.Single(item => item.pData is DailyBonus bonus && bonus.Day == day);

    private static void Claim(GameRun run, UIDailyBonus calendar, int day)
    {
        run.Hand.Tap(FindDay(calendar, day)._ClaimButton.Owner);
        run.WaitUntil(() => Finder.OfType<UiRewardDisplay>() != null);
        // Checked while the reward is still on display: the claim has to count before the player
        // finishes looking at it.
        Assert.Equal(0, DailyBonusAndPromo.pInstance!.pDayCount);
        run.WaitAndOpenChestsUntil(() => Finder.OfType<UiRewardDisplay>() == null);
        // The calendar has to close by itself after a claim, which lets the next Open find a new
        // one.
        run.WaitUntil(() => Finder.OfType<UIDailyBonus>() == null);
    }
}
