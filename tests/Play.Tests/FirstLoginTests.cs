/*
 * Signs new and returning players in from the title and checks the questions, the progress bar,
 * the order of requests, the rewards and what happens to a saved token. The tests generally load
 * the Startup scene, wait for Login and tap the title, mostly through StartAndTapTitle, and then
 * wait for the hub or a message. Server behaviour is shaped by faults added before the step they
 * should affect, and a listener on received requests records calls or changes the database. Popups
 * are reached through the static UI._GlobalExclusiveUI.
 */
using System.Collections.Concurrent;
using System.IO;
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>From the title into the hub: a new player is asked two questions, and never again.</summary>
public sealed class FirstLoginTests
{
    [Fact]
    public void A_new_player_is_asked_only_once_and_keeps_the_account()
    {
        // Both runs use this folder as their user folder, which is how the second one can find the
        // account of the first. It is deleted only after both runs have been disposed of.
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-play-");
        try
        {
            string player;
            // With automatic answers switched off, the test has to deal with the popups itself.
            using (var run = new GameRun(userFolder: folder.FullName) { AnswersQuestions = false })
            {
                StartAndTapTitle(run);
                run.WaitUntil(() => UI._GlobalExclusiveUI is UIAgePopup);
                run.SaveScreenshot("sign-in 1 age");
                // OK without a chosen age must leave the popup open.
                run.Hand.Tap(Widget("OK"));
                Assert.IsType<UIAgePopup>(UI._GlobalExclusiveUI);
                run.Hand.Tap(Widget("Over"));
                run.Hand.Tap(Widget("OK"));
                run.WaitUntil(() => UI._GlobalExclusiveUI is UIUserAgreement);
                run.SaveScreenshot("sign-in 2 agreement");
                // Imitates a device on which no browser can be started. The game must answer with
                // a message that can be closed, and the agreement must still be usable afterwards.
                run.Game.Device.AddressOpener = static _ => throw new System.ComponentModel.Win32Exception("no browser");
                run.Hand.Tap(Widget("Terms"));
                run.SaveScreenshot("sign-in 2 without browser");
                run.Hand.Tap(Assert.IsType<UIGenericDB>(UI._GlobalExclusiveUI)._BtnOK!);
                run.Hand.Tap(Widget("Agree"));
                run.Hand.Tap(Widget("OK"));
                run.WaitUntil(() => run.IsSceneReady("Hub"));
                run.SaveScreenshot("sign-in 3 hub");
                player = UserInfo.pInstance!.UserID;
                Assert.True(LoginManager.pLoginAsGuest);
                Assert.Equal("", string.Join("\n", run.Errors));
            }
            // No popup is answered in this run, so a repeated question would keep the hub from
            // being reached. The same user ID shows that no second guest was created.
            using (var run = new GameRun(userFolder: folder.FullName) { AnswersQuestions = false })
            {
                StartAndTapTitle(run);
                run.WaitUntil(() => run.IsSceneReady("Hub"));
                Assert.Equal(player, UserInfo.pInstance!.UserID);
            }
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void One_progress_bar_leads_a_new_player_from_the_login_to_the_first_battle()
    {
        using var run = new GameRun(hasEgg: true, hasLessons: true);
        run.Game.Scenes.Load("Startup");
        bool wasBarSeen = false;
        // The check runs at each poll and the flag stays true once set, so even a bar that was
        // visible only briefly before the login is noticed.
        run.WaitUntil(() =>
        {
            wasBarSeen |= Finder.OfType<UILoading>() is var screen && screen != null && screen._ProgressBar != null;
            return run.IsSceneReady("Login");
        });
        Assert.False(wasBarSeen);
        run.Tap("TapToStart");
        List<float> shown = [];
        run.WaitUntil(() =>
        {
            UILoading? screen = Finder.OfType<UILoading>();
            if (screen != null)
            {
                // One value is taken per poll, from whichever loading screen exists at that
                // moment, so the list spans all screens on the way.
                shown.Add(screen._ProgressBar!.pProgress);
            }
            return run.IsSceneReady("Gameplay");
        });
        // A list that equals its sorted copy never goes down. Values such as 0.2, 0.5, 0.4 would
        // mean that the bar had jumped back.
        Assert.Equal(shown.Order(), shown);
        Assert.InRange(shown[^1], 0.9f, 1f);
    }

    /// <summary>The first load screen prepares both.</summary>
    [Fact]
    public void The_title_has_a_cursor_and_pictures_for_the_download()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.True(UICursorManager.pCursorManager!.pVisible);
        run.WaitUntil(static () => LoadScreenData.GetLoadScreenWithTag("Prefetch") is not null);
    }

    [Fact]
    public void The_first_start_sends_its_requests_in_order()
    {
        // Requests on the same line don't depend on each other and may arrive in any order.
        string[] expected =
        [
            "LoginGuest",
            "LoginGuest",
            "GetAuthoritativeTime GetCommonInventory GetCommonInventory GetKeyValuePair GetUserInfoByApiToken GetUserInfoByApiToken GetUserProfile",
            "GetAllRanks GetRankAttributeData SetUserAchievementAndGetReward",
            "SetKeyValuePair SetUserAchievementAndGetReward",
            "GetCommonInventory",
            "GetUserAchievements GetUserGameCurrency",
            "GetAvatar GetBuddyList GetKeyValuePair GetKeyValuePair GetUserAchievementTask GetUserAchievementTaskRedeemableRewards GetUserMessageQueue",
        ];
        ConcurrentQueue<string> calls = [];
        using var run = new GameRun();
        // Only the part after the last slash is kept, so "/x/GetAvatar" is noted as "GetAvatar".
        run.Backend.Faults.RequestReceived += path => calls.Enqueue(path[(path.LastIndexOf('/') + 1)..]);
        StartAndTapTitle(run);
        run.WaitUntil(() => run.IsSceneReady("Hub"));
        // Left out, as they may come at any time: the counters of the day's ads, and the first avatar, which is saved as soon as the
        // server has reported that there is none.
        string[] requests = [.. calls.SkipWhile(static call => call != "LoginGuest")
            .Where(static call => !call.Contains('.', StringComparison.Ordinal)
                && call is not ("hub" or "SetAvatar")
                && !call.EndsWith("PairByUserID", StringComparison.Ordinal))];
        // Cuts the calls into slices as long as the expected groups: the first two take one call
        // each, the third takes calls 2 to 8, the fourth calls 9 to 11. Each slice is sorted
        // before it is compared, so the names within an expected line must be in ordinal order. An
        // additional or missing call shifts all later slices.
        int groupStart = 0;
        foreach (string group in expected[..^1])
        {
            int groupEnd = groupStart + group.Split(' ').Length;
            Assert.Equal(group, string.Join(' ', requests[groupStart..groupEnd].Order(StringComparer.Ordinal)));
            groupStart = groupEnd;
        }
        // Requests of the hub may arrive before the last of these.
        string[] lastGroup = expected[^1].Split(' ');
        // Names outside the last group are skipped, and only as many calls are taken as the group
        // has, so later repeats don't matter.
        Assert.Equal(lastGroup, requests[groupStart..].Where(lastGroup.Contains).Take(lastGroup.Length).Order(StringComparer.Ordinal));
        // The token is checked some time after the hub has opened, hence the longer limit.
        run.WaitUntil(() => calls.Contains("IsValidApiToken_V2"), seconds: 130f);
        run.Hand.Wait(0.5f);
        Assert.True(TokenMonitor.pHaveCheckedToken);
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    /// <summary>The server pays them while the game is still loading the player's data, which may not include them.</summary>
    [Fact]
    public void A_new_players_rewards_arrive_at_the_first_start()
    {
        using var run = new GameRun();
        // Holding back this answer once stretches the loading of the player's data, so that the
        // rewards are paid in the middle of it.
        run.Backend.Faults.Add(new Fault(FaultKind.Late, "GetAllRanks", Times: 1));
        run.Backend.Faults.RequestReceived += path =>
        {
            if (path.EndsWith("SetUserAchievementAndGetReward", StringComparison.Ordinal))
            {
                // Each reward request adds 50 coins directly in the database, so the game has to
                // fetch the balance again to show the right amount.
                run.Backend.State.Execute($"UPDATE wallet SET coins = coins + 50");
            }
        };
        StartAndTapTitle(run);
        run.WaitUntil(() => run.IsSceneReady("Hub"));
        // Both values may arrive after the hub is ready, so they are waited for. The coins are
        // compared with the database, not with a fixed number.
        run.WaitUntil(() => (UserRankData.pInstance?.AchievementPointTotal, Money.pGameCurrency) == (20, run.ReadCoins()));
    }

    /// <summary>No frame passes while the window is minimised or the machine sleeps.</summary>
    [Fact]
    public void A_pause_while_signing_in_is_no_failure()
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "GetUserInfoByApiToken", Times: 1));
        StartAndTapTitle(run);
        // The pause must begin while the unanswered request is really pending, or the test would
        // prove nothing.
        run.WaitUntil(() => run.Backend.Faults.DelayedRequestCount > 0);
        run.Game.NotifyPaused(true);
        // Five minutes pass without a frame. If they counted towards the request's time limit, a
        // failure message would appear.
        run.SkipTime(TimeSpan.FromMinutes(5));
        run.Game.NotifyPaused(false);
        // A message also ends the wait, so a failure shows at once and not after the time limit.
        run.WaitUntil(() => run.IsSceneReady("Hub") || Finder.OfType<UIGenericDB>() != null);
        Assert.True(run.IsSceneReady("Hub"));
    }

    /// <summary>
    /// The saved token is invalid, as a developer can set it in the console. A lost connection doesn't prove that, so the token is
    /// kept then.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.Error)]
    public void Only_a_refused_token_is_deleted(FaultKind? faultKind)
    {
        using var run = new GameRun();
        run.Game.Store.SetText("TOKEN", "of nobody");
        // With null no fault is added, and the server itself refuses the unknown token.
        if (faultKind is { } kind)
        {
            run.Backend.Faults.Add(new Fault(kind, "GetChildList"));
        }
        StartAndTapTitle(run);
        // Either the token is deleted or a message reports the failed connection. The next line
        // checks that the right one of the two has happened.
        run.WaitUntil(static () => ProductConfig.pToken.Length == 0 || Finder.OfType<UIGenericDB>() != null);
        Assert.Equal(faultKind is null ? "" : "of nobody", ProductConfig.pToken);
        run.Backend.Faults.Clear();
        // After a failed connection the token is still there. With the fault removed, a second
        // attempt gets a real refusal, and only then is the token deleted.
        if (faultKind is not null)
        {
            run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
            run.Hand.Wait(0.5f);
            run.Tap("TapToStart");
            run.WaitUntil(static () => ProductConfig.pToken.Length == 0);
        }
        run.Hand.Wait(0.5f);
        // With the token gone, this tap signs the player in as a guest.
        run.Tap("TapToStart");
        run.WaitUntil(() => run.IsSceneReady("Hub"));
        Assert.True(LoginManager.pLoginAsGuest);
    }

    private static void StartAndTapTitle(GameRun run)
    {
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Tap("TapToStart");
    }

    /// <summary>
    /// Searches only the popup that is open now, so a popup must be showing when this is called.
    /// </summary>
    private static SceneObject Widget(string name) => UI._GlobalExclusiveUI!.FindWidget(name)!.Owner;
}
