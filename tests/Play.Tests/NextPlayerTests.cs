using System.IO;
using Backend.Faults;
using Backend.State;
using Brindlemoor.Ads;
using Brindlemoor.GameFlow;
using Veltrix.Achievement;
using Veltrix.Profile;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Two accounts on one device, one after the other.</summary>
public sealed class NextPlayerTests : IDisposable
{
    private const int COINS = 4321;
    private const string MARK = "4321";

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-next-");
    private readonly GameRun run;
    private readonly Newcomer player;

    public NextPlayerTests()
    {
        run = new GameRun(userFolder: folder.FullName);
        player = new Newcomer(run);
    }

    [Fact]
    public void Sees_nothing_of_the_one_before_not_even_in_late_answers()
    {
        Assert.Null(player.Start());
        string guest = UserInfo.pInstance!.UserID;
        player.Register("Ada", keepsProgress: true);
        player.Register("Bob", keepsProgress: false);
        player.LogIn("Ada");
        Assert.Equal(guest, UserInfo.pInstance!.UserID);
        Ledger.Grant(run.Backend.State, Guid.Parse(guest), COINS - Money.pGameCurrency, 0, []);
        UserState.AddTutorial(MARK);
        Money.UpdateMoneyFromServer();
        run.Hand.Wait(1f);
        string[] traces = [MARK, guest, WebService.pUserToken, LoginManager.pParentInfo!.UserID, LoginManager.pParentInfo.ApiToken, "ada@example.org", Newcomer.Password("Ada"), "\"Ada\""];
        Assert.All(traces, static trace => Assert.NotEmpty(FindInMemory(trace)));

        // All that belongs to a player is asked for once more, and answered when the next one plays.
        run.Backend.Faults.Add(new Fault(FaultKind.Late, ".asmx"));
        foreach (Action? act in Subjects.Table.Select(static subject => subject.Forget).Concat(Subjects.Table.Select(static subject => subject.Start)))
        {
            act?.Invoke();
        }
        UserProfile.Init();
        ParentData.Init();
        Money.UpdateMoneyFromServer();
        run.PlayUntil(() => run.Backend.Faults.HeldBack >= 10, "the calls");
        GameUtilities.Logout();
        run.Backend.Faults.Clear();
        player.LogIn("Bob");
        run.PlayUntil(() => run.Backend.Faults.HeldBack == 0, "the late answers");
        run.Hand.Wait(1f);
        Assert.Equal("Bob", UserInfo.pInstance!.Username);
        Assert.All(traces, static trace => Assert.Equal([], FindInMemory(trace)));
        string kept = File.ReadAllText(Path.Combine(folder.FullName, "settings.json"));
        Assert.All([.. traces[2..3], .. traces[4..], Newcomer.Password("Bob")], trace => Assert.DoesNotContain(trace, kept, StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void Is_reminded_only_of_what_is_their_own()
    {
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: true);
        player.Register("Bob", keepsProgress: false);
        string before = "nobody";
        foreach (string name in (string[])["Ada", "Bob", "Ada"])
        {
            player.LogIn(name);
            run.Hand.Wait(1f);
            run.Game.NotifyPaused(true);
            string kept = run.Game.Store.GetText("NDATA", "");
            Assert.Contains(run.Game.Device.Reminders.Waiting, static reminder => reminder.Text == "A fresh chest stands at your door.");
            Assert.Contains(UserInfo.pInstance!.UserID + "DailyReward", kept, StringComparison.Ordinal);
            Assert.DoesNotContain(before, kept, StringComparison.Ordinal);
            Assert.Equal(UserInfo.pInstance.UserID, NotificationData.CurrentUserID);
            run.Game.NotifyPaused(false);
            Assert.Empty(run.Game.Device.Reminders.Waiting);
            before = UserInfo.pInstance.UserID;
        }
    }

    [Fact]
    public void Hears_nothing_of_a_check_that_an_earlier_sign_in_began()
    {
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: true);
        player.LogIn("Ada");
        List<ApiTokenStatus> told = [];
        TokenMonitor.OnTokenStatus += told.Add;
        run.Backend.Faults.Add(new Fault(FaultKind.Late, WebService.IS_VALID_API_TOKEN, Times: 1));
        TokenMonitor.CheckToken();
        run.PlayUntil(() => run.Backend.Faults.HeldBack == 1, "the check");
        player.LogIn("Ada");
        run.PlayUntil(() => run.Backend.Faults.HeldBack == 0, "the late answer");
        run.Hand.Wait(1f);
        Assert.Empty(told);
    }

    [Fact]
    public void Reads_no_message_about_a_call_of_the_one_before()
    {
        Assert.Null(player.Start());
        player.Register("Ada", keepsProgress: false);
        bool hasFailed = false;
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "ApplyPayout"));
        AchievementService.ApplyPayout("Test", 1, (_, what, _, _, _) => hasFailed |= what == ServiceEvent.ERROR, null);
        player.LogIn("Ada");
        Assert.False(hasFailed);
        run.PlayUntil(() => hasFailed, "the end of the call", 120f);
        run.Hand.Wait(1f);
        Assert.Null(UI._GlobalExclusiveUI);
    }

    public void Dispose()
    {
        run.Dispose();
        folder.Delete(recursive: true);
    }

    private static IEnumerable<string> FindInMemory(string trace) =>
        StaticFields.Describe().Where(field => field.Value.Contains(trace, StringComparison.OrdinalIgnoreCase)).Select(static field => field.Key);
}
