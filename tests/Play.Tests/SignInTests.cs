/*
 * Follows a new player from the title to the Hub and checks the questions, the order of the
 * service calls, a pause on the way and a token that is not valid. `Begin` brings a run to the
 * title and taps it; from there each test watches the open dialog, the recorded calls or the
 * stored token. `Widget` finds the buttons of the dialog that is open at the time. What has to
 * outlast a run lies in the user folder, which the first test shares between two runs.
 */
using System.Collections.Concurrent;
using System.IO;
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>From the title into the forest: a new player is asked twice, and never again.</summary>
public sealed class SignInTests
{
    [Fact]
    public void A_new_player_is_asked_once_and_finds_everything_again()
    {
        // Both runs use this folder, and the first is disposed before the second starts. The
        // second can thus know the player only from what was stored.
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-play-");
        try
        {
            string player;
            // Leaves the questions open for the test to answer. In the second run nobody answers,
            // so a question asked again would keep the player from reaching the Hub.
            using (var run = new GameRun(userFolder: folder.FullName) { LeavesQuestions = true })
            {
                Begin(run);
                run.PlayUntil(() => UI._GlobalExclusiveUI is UIAgePopup, "the age question");
                run.Show("sign-in 1 age");
                run.Hand.Tap(Widget("OK"));
                // OK without a chosen age must not close the question.
                Assert.IsType<UIAgePopup>(UI._GlobalExclusiveUI);
                run.Hand.Tap(Widget("Over"));
                run.Hand.Tap(Widget("OK"));
                run.PlayUntil(() => UI._GlobalExclusiveUI is UIUserAgreement, "the agreement");
                run.Show("sign-in 2 agreement");
                // Stands for a machine on which no browser can be opened. The game has to turn the
                // exception into a dialog, which the tap on `_BtnOK` then closes, before the
                // agreement can be given.
                run.Game.Device.AddressOpener = static _ => throw new System.ComponentModel.Win32Exception("no browser");
                run.Hand.Tap(Widget("Terms"));
                run.Show("sign-in 2 without browser");
                run.Hand.Tap(Assert.IsType<UIGenericDB>(UI._GlobalExclusiveUI)._BtnOK!);
                run.Hand.Tap(Widget("Agree"));
                run.Hand.Tap(Widget("OK"));
                run.PlayUntil(() => run.IsSceneReady("Hub"), "the forest");
                run.Show("sign-in 3 hub");
                player = UserInfo.pInstance!.UserID;
                Assert.True(LoginManager.pLoginAsGuest);
                Assert.Equal("", string.Join("\n", run.Errors));
            }
            using (var run = new GameRun(userFolder: folder.FullName) { LeavesQuestions = true })
            {
                Begin(run);
                run.PlayUntil(() => run.IsSceneReady("Hub"), "the forest");
                Assert.Equal(player, UserInfo.pInstance!.UserID);
            }
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void The_first_start_makes_its_calls_in_order()
    {
        // Those in one line need nothing of each other and arrive as they like.
        string[] expected =
        [
            "LoginGuest",
            "LoginGuest",
            "GetAuthoritativeTime GetCommonInventory GetCommonInventory GetKeyValuePair GetUserInfoByApiToken GetUserInfoByApiToken GetUserProfile",
            "GetAllRanks GetRankAttributeData SetUserAchievementAndGetReward",
            "SetKeyValuePair SetUserAchievementAndGetReward",
            "GetCommonInventory",
            "GetAvatar GetBuddyList GetKeyValuePair GetKeyValuePair GetUserAchievementTask GetUserAchievementTaskRedeemableRewards GetUserMessageQueue",
        ];
        // Calls may be added from another thread while the test reads them.
        ConcurrentQueue<string> calls = [];
        using var run = new GameRun();
        // Keeps what follows the last slash, which is the name of the method or file asked for.
        run.Backend.Faults.Asked += path => calls.Enqueue(path[(path.LastIndexOf('/') + 1)..]);
        Begin(run);
        run.PlayUntil(() => run.IsSceneReady("Hub"), "the forest");
        // The numbers of the day's ads come beside the others, and so does the first avatar, as soon as it is known that there is none.
        string[] made = [.. calls.SkipWhile(static call => call != "LoginGuest")
            .Where(static call => !call.Contains('.', StringComparison.Ordinal) && call is not ("hub" or "SetAvatar") && !call.EndsWith("PairByUserID", StringComparison.Ordinal))];
        int from = 0;
        // Cuts the calls into stretches as long as each step and sorts within them, so the order
        // counts between steps but not inside one. The first two steps take one call each, the
        // third the seven from index 2 to 8, and the fourth starts at 9. The names in `expected`
        // must be in ordinal order for this.
        foreach (string step in expected[..^1])
        {
            int to = from + step.Split(' ').Length;
            Assert.Equal(step, string.Join(' ', made[from..to].Order(StringComparer.Ordinal)));
            from = to;
        }
        // What the forest asks for may overtake the last of them.
        string[] last = expected[^1].Split(' ');
        // Other calls may be mixed in here, so only the expected names are kept, and the first
        // seven of them compared.
        Assert.Equal(last, made[from..].Where(last.Contains).Take(last.Length).Order(StringComparer.Ordinal));
        run.PlayUntil(() => calls.Contains("IsValidApiToken_V2"), "the check whether the player is still signed in", seconds: 130f);
        // The queue shows only that the request was made, so its answer needs a moment more.
        run.Hand.Wait(0.5f);
        Assert.True(TokenMonitor.pHaveCheckedToken);
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    /// <summary>No frame passes while the window is minimised or the machine sleeps.</summary>
    [Fact]
    public void A_pause_while_signing_in_is_no_failure()
    {
        using var run = new GameRun();
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "GetUserInfoByApiToken", Times: 1));
        Begin(run);
        // Makes sure that the call is under way, without an answer, before the pause begins.
        run.PlayUntil(() => run.Backend.Faults.HeldBack > 0, "the call");
        run.Game.NotifyPaused(true);
        // Five minutes pass on the clock during the pause. They must not count as time spent
        // waiting for the answer.
        run.Skip(TimeSpan.FromMinutes(5));
        run.Game.NotifyPaused(false);
        // A dialog ends the wait too, so a wrongly reported failure is seen at once in the
        // assertion.
        run.PlayUntil(() => run.IsSceneReady("Hub") || Finder.OfType<UIGenericDB>() != null, "the forest");
        Assert.True(run.IsSceneReady("Hub"));
    }

    /// <summary>As a developer sets one in the console. A connection that is lost says nothing against it.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.Error)]
    public void Only_a_token_that_is_refused_is_forgotten(FaultKind? trouble)
    {
        using var run = new GameRun();
        run.Game.Store.SetText("TOKEN", "of nobody");
        if (trouble is { } kind)
        {
            // The call meant to check the token fails, so the server never gets to refuse it.
            run.Backend.Faults.Add(new Fault(kind, "GetChildList"));
        }
        Begin(run);
        run.PlayUntil(static () => ProductConfig.pToken.Length == 0 || Finder.OfType<UIGenericDB>() != null, "the answer");
        // Without trouble the refusal has emptied the token. With trouble a dialog appears and the
        // token is still there.
        Assert.Equal(trouble is null ? "" : "of nobody", ProductConfig.pToken);
        run.Backend.Faults.Clear();
        // After the dialog is closed, a new try reaches the server, which now refuses the token.
        // Both ways then meet again with an empty token, and the next tap signs in as a guest.
        if (trouble is not null)
        {
            run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
            run.Hand.Wait(0.5f);
            run.Tap("TapToStart");
            run.PlayUntil(static () => ProductConfig.pToken.Length == 0, "the refusal");
        }
        run.Hand.Wait(0.5f);
        run.Tap("TapToStart");
        run.PlayUntil(() => run.IsSceneReady("Hub"), "the forest");
        Assert.True(LoginManager.pLoginAsGuest);
    }

    /// <summary>
    /// Returns right after the tap, when signing in has only just begun.
    /// </summary>
    private static void Begin(GameRun run)
    {
        run.Game.Scenes.Load("Startup");
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Tap("TapToStart");
    }

    /// <summary>
    /// Needs an open exclusive dialog that has this widget; otherwise it throws. Callers wait for
    /// the dialog first.
    /// </summary>
    private static SceneObject Widget(string name) => UI._GlobalExclusiveUI!.FindWidget(name)!.Owner;
}
