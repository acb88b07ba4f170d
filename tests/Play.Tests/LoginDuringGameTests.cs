/*
 * Checks that Robin can log in on the forms above a running place of the game, and that a failed
 * login can be repeated or abandoned. The constructor brings a new player into the game and
 * registers Robin. The tests open the forms from a place, LogIn leads up to the choice of player,
 * and the tap on its play button completes the change. AssertRobinReachesHub checks the result,
 * and Dispose fails the test if the game has reported errors.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Another player logs in on screens above a place of the game. The place must end before its player's data is removed.</summary>
public sealed class LoginDuringGameTests : IDisposable
{
    /// <summary>
    /// The later start is needed by the cases that enter SOLO_TITAN, but it applies to every test
    /// here.
    /// </summary>
    private readonly GameRun run = new(later: TitanJourneyTests.TimeUntilTitanIsAwake());
    private readonly Newcomer player;
    private readonly AccountForms hand;

    public LoginDuringGameTests()
    {
        player = new Newcomer(run);
        hand = new AccountForms(run);
        Assert.Null(player.Start());
        player.Register("Robin", keepsProgress: false);
    }

    private static UIChildLogin PlayerChoice => AccountForms.Screens._UIChildLogin;

    /// <summary>
    /// The errors are collected while the run still exists, and compared only after it is disposed,
    /// so a failed comparison cannot leave the run open.
    /// </summary>
    public void Dispose()
    {
        // Requests that the tests make fail are no errors of the game.
        string errors = string.Join("\n", run.Errors.Where(static error => !error.Contains("500 Internal Server Error", StringComparison.Ordinal)));
        run.Dispose();
        Assert.Equal("", errors);
    }

    [Theory]
    [InlineData(HubState.MAIN, false)]
    [InlineData(HubState.MAIN, true)]
    [InlineData(HubState.INVENTORY, false)]
    [InlineData(HubState.SOLO_TITAN, false)]
    [InlineData(HubState.SOLO_TITAN, true)]
    [InlineData(HubState.BATTLE, false)]
    [InlineData(HubState.BATTLE, true)]
    public void Logging_in_above_a_screen_of_the_game_causes_no_error(HubState state, bool isRegistered)
    {
        // Makes the place below belong to the registered player Ada when Robin logs in above it.
        if (isRegistered)
        {
            player.Register("Ada", keepsProgress: true);
            player.LogIn("Ada");
        }
        GoTo(state);
        // Called directly, because registered players normally reach these screens through the creation of a creature.
        hand.OpenSettings().Register();
        LogIn();
        // Long enough for values that refill over time, such as energy; each change of them is saved.
        run.Hand.Wait(400f);
        run.SaveScreenshot($"above {state} {isRegistered}");
        hand.Tap(PlayerChoice._BtnPlay);
        AssertRobinReachesHub();
    }

    /// <summary>
    /// AssertRobinReachesHub also waits until LoginPopup is gone, which is how this test sees that
    /// the notice has ended.
    /// </summary>
    [Fact]
    public void The_notice_that_opened_the_login_ends_after_it()
    {
        UserNotifyLoginPopup.pShowLoginPopup = true;
        HubStage.Hub.SetState(HubState.INVENTORY);
        run.Hand.Wait(1f);
        HubStage.Hub.SetState(HubState.MAIN);
        run.PassNoticesTo<LoginPopup>();
        LogIn();
        hand.Tap(PlayerChoice._BtnPlay);
        AssertRobinReachesHub();
    }

    /// <summary>The place below has ended by then, so a player who goes back starts again from the title.</summary>
    [Theory]
    [InlineData("GetChildList", true)]
    [InlineData("GetChildList", false)]
    [InlineData("LoginChild", true)]
    [InlineData("LoginChild", false)]
    public void A_failed_login_can_be_retried_or_left(string method, bool triesAgain)
    {
        player.LogIn("Robin");
        hand.LogOut();
        Assert.Null(player.Reach(() => player.IsHome));
        string guestId = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        hand.Tap(AccountForms.Screens._BtnLoginTab);
        // The fault stays until Clear is called, so the message must be read first and any retry
        // must come after that. GetChildList fails before the choice of player appears, while
        // LoginChild is reached only by tapping play there.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, method));
        hand.LogIn("robin@example.org", Newcomer.Password("Robin"));
        if (method == "LoginChild")
        {
            run.WaitUntil(static () => PlayerChoice.pVisibleInHierarchy);
            hand.Tap(PlayerChoice._BtnPlay);
        }
        hand.ReadMessage("failure of " + method);
        run.SaveScreenshot("above after " + method);
        run.Backend.Faults.Clear();
        // The retry starts where the failure left the player: after GetChildList the password must
        // be entered again, but after LoginChild the choice is still open and play is enough.
        if (triesAgain)
        {
            if (method == "GetChildList")
            {
                hand.LogIn("robin@example.org", Newcomer.Password("Robin"));
                run.WaitUntil(static () => PlayerChoice.pVisibleInHierarchy);
            }
            hand.Tap(PlayerChoice._BtnPlay);
            AssertRobinReachesHub();
            return;
        }
        // Going back takes two taps from the choice of player, but one from the login form.
        if (method == "LoginChild")
        {
            hand.Tap(PlayerChoice._BtnClose);
            hand.Tap(AccountForms.Screens._BackButton!);
        }
        else
        {
            hand.Tap(AccountForms.Screens._UILogin._BtnClose);
        }
        run.WaitUntil(() => run.IsSceneReady("Login"));
        Assert.Null(player.Reach(() => player.IsHome));
        // Leaving the forms must bring back the same guest and not create a new one.
        Assert.Equal(guestId, UserInfo.pInstance!.UserID);
    }

    private void LogIn()
    {
        run.WaitUntil(static () => LoginPopup.pInstance != null);
        hand.Tap(AccountForms.Screens._BtnLoginTab);
        hand.LogIn("robin@example.org", Newcomer.Password("Robin"));
        run.WaitUntil(static () => PlayerChoice.pVisibleInHierarchy);
    }

    private void AssertRobinReachesHub()
    {
        Assert.Null(player.Reach(() => LoginPopup.pInstance == null && player.IsHome));
        Assert.Equal("Robin", UserInfo.pInstance!.Username);
    }

    private void GoTo(HubState state)
    {
        // A battle has its own scene, so the wait is for that scene and the steps for hub screens
        // are skipped.
        if (state == HubState.BATTLE)
        {
            HubStage.Hub.SetState(HubState.BATTLE, HubStage.FirstLevel, BattleRun.MakeParty());
            run.WaitUntil(() => run.IsSceneReady("Gameplay"));
            return;
        }
        // With energy missing, it can refill during the long wait in the test, so saves happen
        // while the login is open above the place.
        EnergyManager.pInstance!.RemoveEnergy(3);
        HubStage.Hub.SetState(state);
        run.Hand.Wait(2f);
        if (state == HubState.SOLO_TITAN)
        {
            run.Tap("GoOn");
            run.Hand.Wait(2f);
        }
    }
}
