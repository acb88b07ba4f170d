/*
 * Signs two accounts in on one running game, one after the other, and checks that nothing of the
 * first, not even an answer that is still on its way, reaches the second. Each test starts the
 * game through Newcomer, registers the accounts it needs and then switches between them with
 * LogIn. Faults of the backend hold requests back across such a switch: a test waits until
 * DelayedRequestCount rises, signs in again, and waits until it is zero. A new GameRun on a
 * temporary folder is made for each test, and Dispose ends it before the folder is deleted.
 */
using System.IO;
using Backend.Faults;
using Backend.State;
using Brindlemoor.Ads;
using Brindlemoor.GameFlow;
using Veltrix.Achievement;
using Veltrix.Profile;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Two accounts used on one device, one after the other.</summary>
public sealed class NextPlayerTests : IDisposable
{
    // Long enough not to occur in a random ID of the next player.
    private const int COINS = 43214321;
    /// <summary>
    /// The same digits as COINS, so one entry in the list of traces covers both the balance and the
    /// tutorial.
    /// </summary>
    private const string TUTORIAL = "43214321";

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-next-");
    private readonly GameRun run;
    private readonly Newcomer player;

    public NextPlayerTests()
    {
        run = new GameRun(userFolder: folder.FullName);
        player = new Newcomer(run);
    }

    [Fact]
    public void The_next_player_finds_no_data_of_the_previous_one()
    {
        Assert.Null(player.Start());
        string guestId = UserInfo.pInstance!.UserID;
        player.Register("Ada", keepsProgress: true);
        player.Register("Bob", keepsProgress: false);
        player.LogIn("Ada");
        // Ada keeps the guest's progress and goes on under the guest's ID, which makes guestId a
        // trace of Ada in the searches below.
        Assert.Equal(guestId, UserInfo.pInstance!.UserID);
        // Grants only the difference, so that the balance is exactly COINS: with 500 coins in
        // hand, 43213821 are added.
        Ledger.Grant(run.Backend.State, Guid.Parse(guestId), COINS - Money.pGameCurrency, 0, []);
        UserState.AddTutorial(TUTORIAL);
        // The grant changed only the backend's state. The game must fetch the balance before the
        // number can be found in its memory.
        Money.UpdateMoneyFromServer();
        run.Hand.Wait(1f);
        // The order matters, as the check of the settings file at the end picks entries by their
        // index.
        string[] traces =
        [
            TUTORIAL,
            guestId,
            WebService.pUserToken,
            LoginManager.pParentInfo!.UserID,
            LoginManager.pParentInfo.ApiToken,
            "ada@example.org",
            Newcomer.Password("Ada"),
            "\"Ada\"",
        ];
        // Each trace must be found while Ada plays, or finding none of them later would prove
        // nothing.
        Assert.All(traces, static trace => Assert.NotEmpty(FindInMemory(trace)));

        // Requests all data of the player again; the responses arrive when the next player is already playing.
        run.Backend.Faults.Add(new Fault(FaultKind.Late, ".asmx"));
        // All Forget steps run before the first Start step. Either may be null in an entry of the
        // table, hence the conditional call below.
        Action?[] actions =
        [
            .. DataLifecycles.Table.Select(static lifecycle => lifecycle.Forget),
            .. DataLifecycles.Table.Select(static lifecycle => lifecycle.Start),
        ];
        foreach (Action? action in actions)
        {
            action?.Invoke();
        }
        UserProfile.Init();
        ParentData.Init();
        GameUtilities.ReloadRewardAmounts([]);
        run.WaitUntil(() => run.Backend.Faults.DelayedRequestCount >= 10);
        GameUtilities.Logout();
        // Bob's own requests are not to be held back. Those of Ada still are, and they arrive
        // during or after his sign-in.
        run.Backend.Faults.Clear();
        player.LogIn("Bob");
        run.WaitUntil(() => run.Backend.Faults.DelayedRequestCount == 0);
        run.Hand.Wait(1f);
        Assert.Equal("Bob", UserInfo.pInstance!.Username);
        Assert.All(traces, static trace => Assert.Equal([], FindInMemory(trace)));
        string savedText = File.ReadAllText(Path.Combine(folder.FullName, "settings.json"));
        // Takes entries 2 and 4 to 7, so the tutorial, the guest ID and the parent's user ID are
        // not looked for in the file. Bob's password must not be there either, although he is
        // signed in.
        Assert.All([.. traces[2..3], .. traces[4..], Newcomer.Password("Bob")], trace =>
            Assert.DoesNotContain(trace, savedText, StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void Reminders_belong_to_the_signed_in_player()
    {
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: true);
        player.Register("Bob", keepsProgress: false);
        string previousId = "nobody";
        // Ada comes twice, so that a return to an earlier account is tested too. In the first
        // round previousId is a word that matches no ID.
        foreach (string name in (string[])["Ada", "Bob", "Ada"])
        {
            player.LogIn(name);
            run.Hand.Wait(1f);
            // Pausing the game plans the reminders and saves their data; resuming it below must
            // leave none waiting.
            run.Game.NotifyPaused(true);
            string savedText = run.Game.Store.GetText("NDATA", "");
            Assert.Contains(run.Game.Device.Reminders.Waiting, static reminder => reminder.Text == "A fresh chest stands at your door.");
            Assert.Contains(UserInfo.pInstance!.UserID + "DailyReward", savedText, StringComparison.Ordinal);
            Assert.DoesNotContain(previousId, savedText, StringComparison.Ordinal);
            Assert.Equal(UserInfo.pInstance.UserID, NotificationData.CurrentUserID);
            run.Game.NotifyPaused(false);
            Assert.Empty(run.Game.Device.Reminders.Waiting);
            previousId = UserInfo.pInstance.UserID;
        }
    }

    [Fact]
    public void A_token_check_of_an_earlier_sign_in_is_ignored()
    {
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: true);
        player.LogIn("Ada");
        List<ApiTokenStatus> tokenStatuses = [];
        TokenMonitor.OnTokenStatus += tokenStatuses.Add;
        // Only one check is held back, so a check made by the second sign-in is answered normally.
        run.Backend.Faults.Add(new Fault(FaultKind.Late, WebService.IS_VALID_API_TOKEN, Times: 1));
        TokenMonitor.CheckToken();
        run.WaitUntil(() => run.Backend.Faults.DelayedRequestCount == 1);
        // The same account signs in again, so the late answer can't be told from a current one by
        // the user ID.
        player.LogIn("Ada");
        run.WaitUntil(() => run.Backend.Faults.DelayedRequestCount == 0);
        run.Hand.Wait(1f);
        Assert.Empty(tokenStatuses);
    }

    [Fact]
    public void A_failed_request_of_the_previous_player_shows_no_message()
    {
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: false);
        bool hasFailed = false;
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "ApplyPayout"));
        // The flag stays true once an error was reported, whatever events follow.
        AchievementService.ApplyPayout("Test", 1, (_, serviceEvent, _, _, _) => hasFailed |= serviceEvent == ServiceEvent.ERROR, null);
        player.LogIn("Ada");
        // The request must still be open here, or its failure would not fall into Ada's session.
        Assert.False(hasFailed);
        run.WaitUntil(() => hasFailed, seconds: 120f);
        run.Hand.Wait(1f);
        Assert.Null(UI._GlobalExclusiveUI);
    }

    public void Dispose()
    {
        run.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Returns the names of the static fields whose described value contains the trace, in upper or
    /// lower case. An empty result means that no static field leads to it.
    /// </summary>
    private static IEnumerable<string> FindInMemory(string trace) =>
        StaticFields.Describe().Where(field => field.Value.Contains(trace, StringComparison.OrdinalIgnoreCase)).Select(static field => field.Key);
}
