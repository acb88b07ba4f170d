/*
 * Plays through the notices that open by themselves when a player enters the hub, and checks their
 * order, their number and what their buttons do. Tests about returning players use several
 * GameRuns on one folder: an early run prepares or saves the state, and a later one enters the hub
 * through EnterHub and meets the notices. The other tests stay in one HubStage and call
 * NoticeRun.ReenterHub to start the notices again. WaitFor fetches a screen once it has loaded,
 * while PassNotices, PassNoticesTo and PassNotice close what lies in between.
 */
using System.Globalization;
using System.IO;
using System.Reflection;
using Backend.Faults;
using Brindlemoor.Ads;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Message;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The notices shown in the hub to a player who comes back.</summary>
public sealed class NoticeTests
{
    /// <summary>
    /// The first letter to send. The first test also sends the one after it, number 2.
    /// </summary>
    private const int GREETING = 1;

    /// <summary>
    /// Three runs share one folder. The first makes notices due, the second shows and answers them,
    /// and the third must not show them again.
    /// </summary>
    [Fact]
    public void Notices_appear_one_at_a_time_and_only_once()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-notices-");
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            run.Hand.Wait(1f);
            Assert.Null(UI._GlobalExclusiveUI);
            run.SaveScreenshot("hub-news");

            // Two friends have sent messages, and the first levels are won.
            for (int letter = GREETING; letter < GREETING + 2; letter++)
            {
                bool isSent = false;
                MessageService.SendMessage(
                    letter, UserInfo.pInstance!.UserID, "Robin", (_, serviceEvent, _, answer, _) => isSent = serviceEvent.IsFinal() && answer is true, null);
                // Waits for each letter before the next is sent, so that they reach the backend in
                // a fixed order.
                run.WaitUntil(() => isSent);
            }
            NoticeRun.WinLevels();
            bool isSaved = false;
            // The run is disposed right after this, so the progress must have been saved for the
            // next run to find it.
            PairData.SaveAll(saved => isSaved = saved);
            run.WaitUntil(() => isSaved);
        }
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            EnterHub(run);
            UIDailyBonus calendar = WaitFor<UIDailyBonus>(run, "notice-bonus");
            run.Hand.Tap(calendar._UIMenu.pChildWidgets.OfType<UIDailyBonusItem>().First()._ClaimButton.Owner);
            // The display must have appeared before the next line waits for it to go; otherwise
            // that wait would end at once and the chests would stay closed.
            run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null);
            run.WaitAndOpenChestsUntil(static () => Finder.OfType<UiRewardDisplay>() == null);

            UIGenericDB letter = WaitFor<UIGenericDB>(run, "notice-letter");
            Assert.Equal("Robin sends you greetings from the forest.", letter._TxtDialog!.pText);
            // The second tap of a double tap must not close the next letter unread.
            run.Hand.FrameSeconds = 0.02f;
            // Frames are short here, so that both taps fall close together in game time. The first
            // one turns to the second letter, and the other must have no effect.
            run.Hand.Tap(letter._BtnOK!);
            run.Hand.Tap(letter._BtnOK!);
            Assert.Equal("Robin says: well played!", letter._TxtDialog.pText);
            run.Hand.FrameSeconds = 0.1f;
            run.Hand.Wait(0.5f);
            // Half a second later the second letter is still open, so the extra tap was dropped
            // and not merely delayed. Only now does a tap close it.
            Assert.True(letter != null);
            run.Hand.Tap(letter!._BtnOK!);

            run.PassNoticesTo<UICrossOverEventNotification>();
            UICrossOverEventNotification week = WaitFor<UICrossOverEventNotification>(run, "notice-week");
            // This button leads away to the event's own screen instead of just closing the notice.
            run.Hand.Tap(week._BtnToEvent);
            UIQuellaraCrossOver challenges = WaitFor<UIQuellaraCrossOver>(run, "notice-challenges");
            // The next notice has to wait while the player looks at the challenges, although the
            // notice that led there is done.
            Assert.Null(Finder.OfType<UINewsMessagePopup>());
            // The introduction lies over the challenges and has to be closed before their own back
            // button is used.
            run.Hand.Tap(challenges._IntroPopUp._BackButton!);
            run.Hand.Tap(challenges._BackButton!);

            run.PassNoticesTo<UINewsMessagePopup>();
            UINewsMessagePopup news = WaitFor<UINewsMessagePopup>(run, "notice-news");
            run.Hand.Tap(news._OkButton.Owner);
            run.PassNotices();
            bool isSaved = false;
            // Saves that the notices were seen; the third run depends on it.
            PairData.SaveAll(saved => isSaved = saved);
            run.WaitUntil(() => isSaved);
        }
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            EnterHub(run);
            // Other notices may still appear in this run, so only the four types already answered
            // are ruled out.
            Assert.Empty(
                run.PassNotices().Intersect([typeof(UIDailyBonus), typeof(UIGenericDB), typeof(UICrossOverEventNotification), typeof(UINewsMessagePopup)]));
            run.Tap("NewsButton");
            UINews list = WaitFor<UINews>(run, "news");
            UINewsMessage row = (UINewsMessage)list._NewsMenu.pChildWidgets[1];
            run.Hand.Tap(row._Title!.Owner);
            run.Hand.Tap(WaitFor<UINewsMessagePopup>(run, "news-read")._BackButton!);
            Assert.False(row._UnreadBadge!.pVisible);
            run.Hand.Tap(row._BtnDelete!.Owner);
            run.SaveScreenshot("news-delete");
            run.Tap("Yes");
            Assert.Equal(4, list._NewsMenu.pChildWidgets.Count);
            run.Hand.Tap(list._BackButton!);
            // The counter doesn't simply give the number of rows: four are left, but it shows 3.
            Assert.Equal("3", Finder.OfType<UIWumbleMainHud>()!._NewsCount!.pText);

            // The player is asked for a rating only if there is an address to send it to.
            Uri? mailAddress = null;
            // Catches the address in place of opening it, so that the test can read the mail's
            // address and subject.
            run.Game.Device.AddressOpener = address => mailAddress = address;
            RateTheGame.pInstance!.EmailID = "letters@example.com";
            NoticeRun.ReenterHub();
            run.PassNoticesTo<UIRateTheGameDB>();
            UIRateTheGameDB rating = WaitFor<UIRateTheGameDB>(run, "rating");
            // The index starts at zero, so this gives two stars. A rating this low leads to the
            // question whether to write a mail.
            run.Hand.Tap(rating._Stars[1].Owner);
            run.SaveScreenshot("rating-two");
            run.Hand.Tap(rating._BtnOK!);
            run.SaveScreenshot("rating-mail");
            run.Hand.Tap(rating._BtnYes!);
            // Compares only the beginning, as more may follow the subject. AbsoluteUri keeps the
            // spaces escaped as %20.
            Assert.StartsWith("mailto:letters@example.com?subject=Thoughts%20about%20Quillhaven", mailAddress!.AbsoluteUri);
            Assert.Null(RateTheGame.GetTrigger(1, 5));
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Rewards come first, then news, and last the notices that ask something of the player.</summary>
    [Fact]
    public void Notices_appear_in_their_order()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-order-");
        // Both runs are moved to a time at which the titan is awake, as two of the expected
        // notices belong to it.
        TimeSpan later = TitanJourneyTests.TimeUntilTitanIsAwake();
        using (var run = new GameRun(userFolder: folder.FullName, later: later))
        {
            Assert.Null(new Newcomer(run).Start());
            // The first active mission is read next, and it is there only after the event has
            // started.
            run.WaitUntil(static () => CrossOverEventManager.pInstance!.IsEventStarted() && RedeemableAchievements.pIsReady);
            DailyMissionTask challenge = CrossOverEventManager.pInstance!.pActiveMissions!._ActiveMissions[0];
            // Adds as many points as the task asks for, which completes it and makes the notice
            // with the event's rewards due.
            MissionSteps.Add(challenge, points: challenge._TaskData!._Count);
            bool isSent = false;
            MessageService.SendMessage(
                GREETING, UserInfo.pInstance!.UserID, "Robin", (_, serviceEvent, _, answer, _) => isSent = serviceEvent.IsFinal() && answer is true, null);
            NoticeRun.WinLevels();
            BossBattleManager.pInstance!.SetupNewSoloTitanEvent();
            TitanHuntTests.SaveFight();
            run.Hand.Wait(2f);
            // The letter was sent without waiting for its answer. If it had failed, the list of
            // the second run would lack UIGenericDB for no visible reason.
            Assert.True(isSent);
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: later + TimeSpan.FromHours(2)))
        {
            EnterHub(run);
            // The last two notices have conditions of their own: the rating needs a mail address,
            // and the login pop-up needs its flag.
            RateTheGame.pInstance!.EmailID = "letters@example.com";
            UserNotifyLoginPopup.pShowLoginPopup = true;
            List<string> shownNotices = [];
            // PassNotice handles one step per call and adds to the list, so the wait ends only
            // when the hub is free.
            run.WaitUntil(() => PassNotice(run, shownNotices), seconds: 200f);
            Assert.Equal(
                [
                    "UIDailyBonus", "UIGenericDB", "UISoloTitleEventLeaderboard", "UISoloTitanEventNotification", "UICrossOverRewards",
                    "UICrossOverEventNotification", "UILimitedTimeSalePopup", "UINewsMessagePopup", "UIRateTheGameDB", "LoginPopup",
                ],
                shownNotices);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// The notice is not shown during the first tutorials, as that would use up one of its showings. Later it is shown once per run,
    /// however often the player returns to the hub.
    /// </summary>
    [Fact]
    public void A_planned_downtime_is_announced_first()
    {
        using var stage = new HubStage();
        // The downtime starts 30 hours from now in Pacific time, which is within the two days of
        // notice set below. It is written in the format that ServerDown uses for its times.
        string startTime = Utilities.GetPSTTimeFromUTC(ServerTime.pCurrentTime)
            .AddHours(30)
            .ToString(ServerDown.SERVER_DOWN_TIME_FORMAT, CultureInfo.InvariantCulture);
        var downtime = new ServerDownScheduled
        {
            StartTime = startTime, EndTime = startTime, ModifiedTime = startTime, NoticeBeforeInDays = 2, DisplayCount = 5,
            Messages = [new ServerDownMessage
            {
                Locale = "en-US",
                Title = "The forest takes a nap",
                Text = "You can't play for a little while.",
                TimeFormat = "dddd",
            }],
        };
        // The instance is held in a private static field, so the planned downtime is put in place
        // by reflection.
        typeof(ServerDown).GetField("mInstance", BindingFlags.Static | BindingFlags.NonPublic)!.SetValue(null, new ServerDown { Scheduled = downtime });
        NoticeRun.ReenterHub();
        // No levels are won yet, so the player still counts as a beginner and nothing may open.
        Assert.Empty(stage.Run.PassNotices());

        NoticeRun.WinLevels();
        NoticeRun.ReenterHub();
        UIGenericDB notice = WaitFor<UIGenericDB>(stage.Run, "notice-downtime");
        // Start and end are the same moment, and "dddd" gives the full name of the day, so both
        // lines name one day. Thursday results only if the run's clock stands between Tuesday
        // 18:00 and Wednesday 18:00 Pacific time, as 30 hours are added.
        Assert.Equal(
            ("The forest takes a nap", "You can't play for a little while.\n\nFrom Thursday\nto Thursday\n(Pacific time)"),
            (notice._TxtTitle!.pText, notice._TxtDialog!.pText));
        stage.Run.Hand.Tap(notice._BtnOK!);
        // The daily bonus is the first of the usual notices, so the downtime came before all of
        // them.
        Assert.Equal(typeof(UIDailyBonus), stage.Run.PassNotices()[0]);
        NoticeRun.ReenterHub();
        Assert.DoesNotContain(typeof(UIGenericDB), stage.Run.PassNotices());
        // The saved text ends with the number of showings. It is 1 after three visits to the hub,
        // so neither the beginner's visit nor the last one was counted.
        Assert.EndsWith("#1", stage.Run.Game.Store.GetText($"SERVER_DOWN_{UserInfo.pInstance!.UserID}"), StringComparison.Ordinal);
    }

    [Fact]
    public void News_stay_unread_until_they_open_and_their_links_work()
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        List<string> openedAddresses = [];
        run.Game.Device.AddressOpener = address => openedAddresses.Add(address.AbsolutePath);
        run.PassNotices();
        run.Tap("NewsButton");
        UINews list = WaitFor<UINews>(run, "news-links");
        // Single fails if no news or more than one has a first link, so the row is the one meant
        // for this test.
        UINewsMessage row = list._NewsMenu.pChildWidgets
            .OfType<UINewsMessage>()
            .Single(static candidate => candidate.pMessage.GetMessageData("CustomLink1") is not null);
        // The pop-up can't load, so the player is asked whether to try again. Answering "No" must
        // leave the news unread.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuinewsmessagepopup"));
        run.TapAndWait(row._Title!);
        run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null, seconds: 200f);
        run.Tap("No");
        Assert.True(row._UnreadBadge!.pVisible);

        run.Backend.Faults.Clear();
        run.TapAndWait(row._Title!);
        UINewsMessagePopup news = WaitFor<UINewsMessagePopup>(run, "news-with-links");
        run.TapAndWait(news._CustomLink1);
        run.TapAndWait(news._CustomLink3);
        // There is no OK button, and the second link is hidden as this news has none. The badge
        // still shows while the news is open and goes only when it is closed.
        Assert.Equal((false, false, true), (news._OkButton.pVisible, news._CustomLink2.Owner.IsActive, row._UnreadBadge.pVisible));
        Assert.Equal(["/Terms.html", "/Privacy.html"], openedAddresses);
        run.TapAndWait(news._BackButton!);
        Assert.False(row._UnreadBadge.pVisible);
    }

    /// <summary>
    /// A high rating opens the game's page and ends the requests for a rating, a low one opens a mail, and the option not to be asked
    /// again always counts.
    /// </summary>
    [Fact]
    public void Each_rating_of_the_game_has_its_effect()
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        List<string> openedAddresses = [];
        run.Game.Device.AddressOpener = address => openedAddresses.Add(address.Scheme);
        run.PassNotices();
        NoticeRun.WinLevels();
        (RateTheGame.pInstance!.EmailID, RateTheGame.pInstance.AppURL) = ("letters@example.com", "https://example.com/game");
        (int Stars, bool AsksNeverAgain, string[] Buttons, string Address, bool EndsRequests)[] ratings =
        [
            (0, false, ["_BtnOK"], "https", true),
            (4, false, ["_BtnOK"], "https", true),
            (3, false, ["_BtnOK", "_BtnNo"], "", false),
            (3, true, ["_BtnOK", "_BtnYes"], "mailto", true),
            (5, false, ["_BtnClose"], "", false),
            (5, true, ["_BtnClose"], "", true),
        ];
        // Each row is one full visit: give the stars, tick the option, press the buttons in order,
        // compare the result. Three stars with OK and then No, for example, open nothing and allow
        // later requests, while OK and Yes with the option ticked open a mail and end them. OK
        // without any star counts like a high rating.
        foreach ((int stars, bool asksNeverAgain, string[] buttons, string address, bool endsRequests) in ratings)
        {
            openedAddresses.Clear();
            // The round before has left these marks, and with them the dialog would not open
            // again.
            Array.ForEach(["Triggered15", RateTheGame.NEVER_SHOW_KEY], static key => GamePairData.pPairData!.RemoveByKey(key));
            NoticeRun.ReenterHub();
            run.PassNoticesTo<UIRateTheGameDB>();
            UIRateTheGameDB dialog = WaitFor<UIRateTheGameDB>(run, "rating-again");
            if (stars > 0)
            {
                run.TapAndWait(dialog._Stars[stars - 1]);
                // Tapping one star fills all up to it: for a rating of 4, index 3 is tapped and
                // four stars must show the filled picture.
                Assert.Equal(stars, dialog._Stars.Count(star => star.pSprite == dialog._Star));
            }
            if (asksNeverAgain)
            {
                run.TapAndWait(dialog._NeverShowBtn);
            }
            foreach (string button in buttons)
            {
                run.TapAndWait(button switch { "_BtnOK" => dialog._BtnOK!, "_BtnYes" => dialog._BtnYes!, "_BtnNo" => dialog._BtnNo!, _ => dialog._BtnClose! });
            }
            // The variable is not assigned again, so this holds because a destroyed screen
            // compares equal to null. Assert.Null would look at the reference and fail.
            Assert.True(dialog == null);
            Assert.Equal((address, endsRequests), (string.Join(",", openedAddresses), GamePairData.pPairData!.KeyExists(RateTheGame.NEVER_SHOW_KEY)));
            // The dialog isn't due again right after an answer, even in the rows that leave later
            // requests allowed.
            Assert.False(RateTheGame.ShouldTrigger(1, 5));
            // Closes what comes after the rating, so that the next round starts from a free hub.
            run.PassNotices();
        }
    }

    /// <summary>Closes the current notice. Returns whether it was the last one.</summary>
    private static bool PassNotice(GameRun run, List<string> shownNotices)
    {
        // Meant to be called by WaitUntil again and again. One call closes at most one screen and
        // returns false; true comes only from a later call that finds no screen and a completed
        // list.
        run.Hand.Wait(0.5f);
        UI? screen = UI._GlobalExclusiveUI;
        // While the gear is shown, something is still loading and a tap could miss its target, so
        // the next call tries again.
        if (screen == null || Finder.ByName("PfUILoadingGears") != null)
        {
            return screen == null && Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted;
        }
        string screenName = screen.GetType().Name;
        // A screen that needs several calls, or two letters in a row, is listed once.
        if (shownNotices.LastOrDefault() != screenName)
        {
            shownNotices.Add(screenName);
        }
        if (!run.CloseNotice())
        {
            // CloseNotice gives up on screens without a visible back button. The login pop-up has
            // its button on an inner screen, and the others are closed with a widget named "OkBtn"
            // or, failing that, "OK".
            UIWidget? button = screen is LoginPopup login ? login._Screens._BackButton : screen.FindWidget("OkBtn");
            run.Hand.Tap(button != null ? button : screen.FindWidget("OK")!);
        }
        return false;
    }

    /// <summary>Starts the game and enters the hub, but leaves its notices open.</summary>
    private static void EnterHub(GameRun run)
    {
        run.Hand.FrameSeconds = 0.1f;
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        // Taps on each check for as long as the login scene is ready, since a single early tap
        // might have no effect. The wait ends only in the hub's main state, where notices are
        // shown.
        run.WaitUntil(() =>
        {
            if (run.IsSceneReady("Login"))
            {
                run.Tap("TapToStart");
            }
            return run.IsSceneReady("Hub") && HubStage.Hub.pState == HubState.MAIN;
        });
        // Only pinned news open by themselves.
        Brindlemoor.GameData.GetNews()[0]._IsPinned = true;
    }

    /// <summary>
    /// Waits until the screen exists and no loading gear is left, then takes the picture half a
    /// second later. Fails if two screens of the type are open at once.
    /// </summary>
    private static T WaitFor<T>(GameRun run, string picture)
        where T : UI
    {
        run.WaitUntil(static () => Finder.OfType<T>() != null && Finder.ByName("PfUILoadingGears") == null, typeof(T).Name);
        run.Hand.Wait(0.5f);
        run.SaveScreenshot(picture);
        return Assert.Single(Finder.AllOfType<T>());
    }
}
