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

/// <summary>What greets a player who comes back.</summary>
public sealed class NoticeTests
{
    private const int GREETING = 1;

    [Fact]
    public void Notices_come_one_at_a_time_and_what_was_seen_stays_away()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-notices-");
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            run.Hand.Wait(1f);
            Assert.Null(UI._GlobalExclusiveUI);
            run.Show("hub-news");

            // Two friends have written, and the first levels are won.
            for (int letter = GREETING; letter < GREETING + 2; letter++)
            {
                bool isSent = false;
                MessageService.SendMessage(letter, UserInfo.pInstance!.UserID, "Robin", (_, end, _, answer, _) => isSent = end.IsFinal() && answer is true, null);
                run.PlayUntil(() => isSent, "the letter");
            }
            PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
            progress.UpdateLandProgress(levelIndex: 5, landIndex: 0);
            progress.SavePlayerProgress(syncToServer: true);
            bool isSaved = false;
            PairData.SaveAll(saved => isSaved = saved);
            run.PlayUntil(() => isSaved, "the progress");
        }
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Arrive(run);
            UIDailyBonus calendar = WaitFor<UIDailyBonus>(run, "notice-bonus");
            run.Hand.Tap(calendar._UIMenu.pChildWidgets.OfType<UIDailyBonusItem>().First()._ClaimButton.Owner);
            run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null, "the bonus");
            run.PlayPastChests(static () => Finder.OfType<UiRewardDisplay>() == null, "the end of the bonus");

            UIGenericDB letter = WaitFor<UIGenericDB>(run, "notice-letter");
            Assert.Equal("Robin sends you greetings from the forest.", letter._TxtDialog!.pText);
            run.Hand.Tap(letter._BtnOK!);
            Assert.Equal("Robin says: well played!", letter._TxtDialog.pText);
            run.Hand.Tap(letter._BtnOK!);

            run.PassNoticesTo<UICrossOverEventNotification>();
            UICrossOverEventNotification week = WaitFor<UICrossOverEventNotification>(run, "notice-week");
            run.Hand.Tap(week._BtnToEvent);
            UIQuellaraCrossOver challenges = WaitFor<UIQuellaraCrossOver>(run, "notice-challenges");
            Assert.Null(Finder.OfType<UINewsMessagePopup>());
            run.Hand.Tap(challenges._IntroPopUp._BackButton!);
            run.Hand.Tap(challenges._BackButton!);

            run.PassNoticesTo<UINewsMessagePopup>();
            UINewsMessagePopup news = WaitFor<UINewsMessagePopup>(run, "notice-news");
            run.Hand.Tap(news._OkButton.Owner);
            run.PassNotices();
            bool isSaved = false;
            PairData.SaveAll(saved => isSaved = saved);
            run.PlayUntil(() => isSaved, "what was seen");
        }
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Arrive(run);
            Assert.Empty(run.PassNotices().Intersect([typeof(UIDailyBonus), typeof(UIGenericDB), typeof(UICrossOverEventNotification), typeof(UINewsMessagePopup)]));
            run.Tap("NewsButton");
            UINews list = WaitFor<UINews>(run, "news");
            UINewsMessage row = (UINewsMessage)list._NewsMenu.pChildWidgets[1];
            run.Hand.Tap(row._Title!.Owner);
            run.Hand.Tap(WaitFor<UINewsMessagePopup>(run, "news-read")._BackButton!);
            Assert.False(row._UnreadBadge!.pVisible);
            run.Hand.Tap(row._BtnDelete!.Owner);
            run.Show("news-delete");
            run.Tap("Yes");
            Assert.Equal(4, list._NewsMenu.pChildWidgets.Count);
            run.Hand.Tap(list._BackButton!);
            Assert.Equal("3", Finder.OfType<UIWumbleMainHud>()!._NewsCount!.pText);

            // Where there is somebody to hear it, the player is asked for an opinion.
            Uri? mail = null;
            run.Game.Device.AddressOpener = address => mail = address;
            RateTheGame.pInstance!.EmailID = "letters@example.com";
            HubStage.Hub.SetState(HubState.REWARDS);
            HubStage.Hub.SetState(HubState.MAIN);
            run.PassNoticesTo<UIRateTheGameDB>();
            UIRateTheGameDB rating = WaitFor<UIRateTheGameDB>(run, "rating");
            run.Hand.Tap(rating._Stars[1].Owner);
            run.Show("rating-two");
            run.Hand.Tap(rating._BtnOK!);
            run.Show("rating-mail");
            run.Hand.Tap(rating._BtnYes!);
            Assert.StartsWith("mailto:letters@example.com?subject=Thoughts%20about%20Quillhaven", mail!.AbsoluteUri);
            Assert.Null(RateTheGame.GetTrigger(1, 5));
        }
        folder.Delete(recursive: true);
    }

    /// <summary>What is fetched comes first, then what is new, and at last what somebody wants of the player.</summary>
    [Fact]
    public void Everything_that_waits_is_told_in_its_order()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-order-");
        TimeSpan later = TitanJourneyTests.WhileATitanIsAwake();
        using (var run = new GameRun(userFolder: folder.FullName, later: later))
        {
            Assert.Null(new Newcomer(run).Start());
            run.PlayUntil(static () => CrossOverEventManager.pInstance!.IsEventStarted() && RedeemableAchievements.pIsReady, "the challenges");
            DailyMissionTask challenge = CrossOverEventManager.pInstance!.pActiveMissions!._ActiveMissions[0];
            MissionSteps.Add(challenge, points: challenge._TaskData!._Count);
            bool isSent = false;
            MessageService.SendMessage(GREETING, UserInfo.pInstance!.UserID, "Robin", (_, end, _, answer, _) => isSent = end.IsFinal() && answer is true, null);
            NoticeRun.WinLevels();
            BossBattleManager.pInstance!.SetupNewSoloTitanEvent();
            TitanHuntTests.NoteFight();
            run.Hand.Wait(2f);
            Assert.True(isSent);
        }
        using (var run = new GameRun(userFolder: folder.FullName, later: later + TimeSpan.FromHours(2)))
        {
            Arrive(run);
            RateTheGame.pInstance!.EmailID = "letters@example.com";
            UserNotifyLoginPopup.pShowLoginPopup = true;
            List<string> told = [];
            run.PlayUntil(() => IsOver(run, told), "the end of the notices", seconds: 200f);
            Assert.Equal(
                "UIDailyBonus, UIGenericDB, UISoloTitleEventLeaderboard, UISoloTitanEventNotification, UICrossOverRewards, UICrossOverEventNotification, UILimitedTimeSalePopup, UINewsMessagePopup, UIRateTheGameDB, LoginPopup",
                string.Join(", ", told));
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Not in the first lessons, which would use up a showing; and once in a run, however often the player comes home.</summary>
    [Fact]
    public void A_downtime_is_told_before_all_else()
    {
        using var stage = new HubStage();
        string begin = Utilities.GetPSTTimeFromUTC(ServerTime.pCurrentTime).AddHours(30).ToString(ServerDown.SERVER_DOWN_TIME_FORMAT, CultureInfo.InvariantCulture);
        var announced = new ServerDownScheduled
        {
            StartTime = begin, EndTime = begin, ModifiedTime = begin, NoticeBeforeInDays = 2, DisplayCount = 5,
            Messages = [new ServerDownMessage { Locale = "en-US", Title = "The forest takes a nap", Text = "You can't play for a little while.", TimeFormat = "dddd" }],
        };
        typeof(ServerDown).GetField("mInstance", BindingFlags.Static | BindingFlags.NonPublic)!.SetValue(null, new ServerDown { Scheduled = announced });
        NoticeRun.ComeHome();
        Assert.Empty(stage.Run.PassNotices());

        NoticeRun.WinLevels();
        NoticeRun.ComeHome();
        UIGenericDB notice = WaitFor<UIGenericDB>(stage.Run, "notice-downtime");
        Assert.Equal(("The forest takes a nap", "You can't play for a little while.\n\nFrom Thursday\nto Thursday\n(Pacific time)"), (notice._TxtTitle!.pText, notice._TxtDialog!.pText));
        stage.Run.Hand.Tap(notice._BtnOK!);
        Assert.Equal(typeof(UIDailyBonus), stage.Run.PassNotices()[0]);
        NoticeRun.ComeHome();
        Assert.DoesNotContain(typeof(UIGenericDB), stage.Run.PassNotices());
        Assert.EndsWith("#1", stage.Run.Game.Store.GetText($"SERVER_DOWN_{UserInfo.pInstance!.UserID}"), StringComparison.Ordinal);
    }

    [Fact]
    public void News_that_could_not_be_opened_stay_new_and_links_lead_to_the_games_pages()
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        List<string> opened = [];
        run.Game.Device.AddressOpener = address => opened.Add(address.AbsolutePath);
        run.PassNotices();
        run.Tap("NewsButton");
        UINews list = WaitFor<UINews>(run, "news-links");
        UINewsMessage row = list._NewsMenu.pChildWidgets.OfType<UINewsMessage>().Single(static one => one.pMessage.GetMessageData("CustomLink1") is not null);
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuinewsmessagepopup"));
        run.Press(row._Title!);
        run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the question", seconds: 200f);
        run.Tap("No");
        Assert.True(row._UnreadBadge!.pVisible);

        run.Backend.Faults.Clear();
        run.Press(row._Title!);
        UINewsMessagePopup news = WaitFor<UINewsMessagePopup>(run, "news-with-links");
        run.Press(news._CustomLink1);
        run.Press(news._CustomLink3);
        Assert.Equal((false, false, true), (news._OkButton.pVisible, news._CustomLink2.Owner.IsActive, row._UnreadBadge.pVisible));
        Assert.Equal(["/Terms.html", "/Privacy.html"], opened);
        run.Press(news._BackButton!);
        Assert.False(row._UnreadBadge.pVisible);
    }

    /// <summary>Many stars lead to the game's page and end the questions, few to a mail, and the wish not to be asked again always counts.</summary>
    [Fact]
    public void Each_answer_about_the_game_goes_where_it_belongs()
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        List<string> opened = [];
        run.Game.Device.AddressOpener = address => opened.Add(address.Scheme);
        run.PassNotices();
        NoticeRun.WinLevels();
        (RateTheGame.pInstance!.EmailID, RateTheGame.pInstance.AppURL) = ("letters@example.com", "https://example.com/game");
        (int Stars, bool IsTiredOfIt, string[] Buttons, string Address, bool IsOver)[] answers =
        [
            (0, false, ["_BtnOK"], "https", true),
            (4, false, ["_BtnOK"], "https", true),
            (3, false, ["_BtnOK", "_BtnNo"], "", false),
            (3, true, ["_BtnOK", "_BtnYes"], "mailto", true),
            (5, false, ["_BtnClose"], "", false),
            (5, true, ["_BtnClose"], "", true),
        ];
        foreach ((int stars, bool isTired, string[] buttons, string address, bool isOver) in answers)
        {
            opened.Clear();
            Array.ForEach(["Triggered15", RateTheGame.NEVER_SHOW_KEY], static key => GamePairData.pPairData!.RemoveByKey(key));
            NoticeRun.ComeHome();
            run.PassNoticesTo<UIRateTheGameDB>();
            UIRateTheGameDB dialog = WaitFor<UIRateTheGameDB>(run, "rating-again");
            if (stars > 0)
            {
                run.Press(dialog._Stars[stars - 1]);
                Assert.Equal(stars, dialog._Stars.Count(star => star.pSprite == dialog._Star));
            }
            if (isTired)
            {
                run.Press(dialog._NeverShowBtn);
            }
            foreach (string button in buttons)
            {
                run.Press(button switch { "_BtnOK" => dialog._BtnOK!, "_BtnYes" => dialog._BtnYes!, "_BtnNo" => dialog._BtnNo!, _ => dialog._BtnClose! });
            }
            Assert.True(dialog == null);
            Assert.Equal((address, isOver), (string.Join(",", opened), GamePairData.pPairData!.KeyExists(RateTheGame.NEVER_SHOW_KEY)));
            Assert.False(RateTheGame.ShouldTrigger(1, 5));
            run.PassNotices();
        }
    }

    /// <summary>Closes what stands there, and tells whether it was the last.</summary>
    private static bool IsOver(GameRun run, List<string> told)
    {
        run.Hand.Wait(0.5f);
        UI? screen = UI._GlobalExclusiveUI;
        if (screen == null || Finder.ByName("PfUILoadingGears") != null)
        {
            return screen == null && Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted;
        }
        string kind = screen.GetType().Name;
        if (told.LastOrDefault() != kind)
        {
            told.Add(kind);
        }
        if (!run.CloseNotice())
        {
            UIWidget? button = screen is LoginPopup login ? login._Screens._BackButton : screen.FindWidget("OkBtn");
            run.Hand.Tap(button != null ? button : screen.FindWidget("OK")!);
        }
        return false;
    }

    /// <summary>Comes into the forest, whatever greets the player there.</summary>
    private static void Arrive(GameRun run)
    {
        run.Hand.FrameSeconds = 0.1f;
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.PlayUntil(() =>
        {
            if (run.IsSceneReady("Login"))
            {
                run.Tap("TapToStart");
            }
            return run.IsSceneReady("Hub") && HubStage.Hub.pState == HubState.MAIN;
        }, "the forest");
        // Only pinned news come by themselves.
        Brindlemoor.GameData.GetNews()[0]._IsPinned = true;
    }

    private static T WaitFor<T>(GameRun run, string picture)
        where T : UI
    {
        run.PlayUntil(static () => Finder.OfType<T>() != null && Finder.ByName("PfUILoadingGears") == null, typeof(T).Name);
        run.Hand.Wait(0.5f);
        run.Show(picture);
        return Assert.Single(Finder.AllOfType<T>());
    }
}
