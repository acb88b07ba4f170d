/*
 * Logs in to another account while the hub or a battle still exists below the login screens. The
 * constructor brings a guest to the hub and registers Robin, the account that the tests later
 * enter. Each test opens the login screens in its own way, goes through the form and the choice of
 * the player, and ends in the hub as Robin or, after a failure, possibly as the guest again.
 * Dispose is part of the check: an error logged during the run fails the test, except for the
 * refusals of the server.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Somebody else logs in above a place of the game, which ends before its player is forgotten.</summary>
public sealed class NextAboveTests : IDisposable
{
    private readonly GameRun run = new(later: TitanJourneyTests.WhileATitanIsAwake());
    private readonly Newcomer player;
    private readonly AccountHand hand;

    public NextAboveTests()
    {
        player = new Newcomer(run);
        hand = new AccountHand(run);
        Assert.Null(player.Start());
        player.Register("Robin", keepsProgress: false);
    }

    private static UIChildLogin Family => AccountHand.Screens._UIChildLogin;

    public void Dispose()
    {
        // The lost calls of a test are no fault of the game's.
        string errors = string.Join("\n", run.Errors.Where(static error => !error.Contains("500 Internal Server Error", StringComparison.Ordinal)));
        // The errors were collected before this, and the assertion follows it, so the run is
        // closed even when the test fails here.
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
    public void The_place_below_does_not_miss_its_player(HubState place, bool isRegistered)
    {
        // The place below then belongs to a registered account, which has taken over the guest's
        // progress, and not to the guest.
        if (isRegistered)
        {
            player.Register("Ada", keepsProgress: true);
            player.LogIn("Ada");
        }
        Go(place);
        // Registered players come here by way of the creation of a creature.
        hand.OpenSettings().Register();
        LogIn();
        // What comes back by itself is saved each time.
        run.Hand.Wait(400f);
        // By now the place below has run for 400 seconds under the open choice of the player, and
        // only the next tap changes the account.
        run.Show($"above {place} {isRegistered}");
        hand.Tap(Family._BtnPlay);
        AssertArrives();
    }

    [Fact]
    public void The_notice_that_has_opened_the_screens_does_not_go_on()
    {
        UserNotifyLoginPopup.pShowLoginPopup = true;
        HubStage.Hub.SetState(HubState.INVENTORY);
        run.Hand.Wait(1f);
        // The notices appear on the way into the hub, so the hub is left and entered again after
        // the flag was set.
        HubStage.Hub.SetState(HubState.MAIN);
        run.PassNoticesTo<LoginPopup>();
        LogIn();
        hand.Tap(Family._BtnPlay);
        AssertArrives();
    }

    /// <summary>The place below has ended by then: who goes back begins anew from the title.</summary>
    [Theory]
    [InlineData("GetChildList", true)]
    [InlineData("GetChildList", false)]
    [InlineData("LoginChild", true)]
    [InlineData("LoginChild", false)]
    public void Who_does_not_get_in_can_try_again_or_go_back(string call, bool triesAgain)
    {
        player.LogIn("Robin");
        hand.LogOut();
        Assert.Null(player.Reach(() => player.IsHome));
        // Remembered to prove at the end that going back leads to the same guest and not to a new
        // one.
        string guest = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        hand.Tap(AccountHand.Screens._BtnLoginTab);
        // The fault has no limit, so each try fails until the faults are cleared below.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, call));
        hand.LogIn("robin@example.org", Newcomer.Password("Robin"));
        // GetChildList fails right after the form, before there is a choice. LoginChild is called
        // only when a player is chosen, so this case has to get that far first.
        if (call == "LoginChild")
        {
            run.PlayUntil(static () => Family.pVisibleInHierarchy, "the choice of the player");
            hand.Tap(Family._BtnPlay);
        }
        hand.ReadMessage("failure of " + call);
        run.Show("above after " + call);
        run.Backend.Faults.Clear();
        if (triesAgain)
        {
            // After a failed GetChildList the form must be sent again. After a failed LoginChild
            // the choice is still open, and the tap on its button is enough.
            if (call == "GetChildList")
            {
                hand.LogIn("robin@example.org", Newcomer.Password("Robin"));
                run.PlayUntil(static () => Family.pVisibleInHierarchy, "the choice of the player");
            }
            hand.Tap(Family._BtnPlay);
            AssertArrives();
            return;
        }
        // From the choice, the way back takes two steps: close it, then leave the screens. The
        // form needs only its own close button.
        if (call == "LoginChild")
        {
            hand.Tap(Family._BtnClose);
            hand.Tap(AccountHand.Screens._BackButton!);
        }
        else
        {
            hand.Tap(AccountHand.Screens._UILogin._BtnClose);
        }
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        Assert.Null(player.Reach(() => player.IsHome));
        // The failed login must not have replaced the saved guest.
        Assert.Equal(guest, UserInfo.pInstance!.UserID);
    }

    private void LogIn()
    {
        // Works for both ways in, the settings and the notice, because it only waits for the popup
        // to exist.
        run.PlayUntil(static () => LoginPopup.pInstance != null, "the login screens");
        hand.Tap(AccountHand.Screens._BtnLoginTab);
        hand.LogIn("robin@example.org", Newcomer.Password("Robin"));
        run.PlayUntil(static () => Family.pVisibleInHierarchy, "the choice of the player");
    }

    private void AssertArrives()
    {
        // The hub below may still look usable, so the popup must be gone as well. The name then
        // shows whose hub it is.
        Assert.Null(player.Reach(() => LoginPopup.pInstance == null && player.IsHome));
        Assert.Equal("Robin", UserInfo.pInstance!.Username);
    }

    private void Go(HubState place)
    {
        if (place == HubState.BATTLE)
        {
            DifficultyLevel easy = BattleRun.FirstLand._DifficultyLevels[0];
            HubStage.Hub.SetState(HubState.BATTLE, new SelectedLevelInfo { _Land = BattleRun.FirstLand, _Difficulty = easy, _Level = easy._Levels[0] }, BattleRun.MakeParty());
            // A battle is a scene of its own: its scene must be ready, and the steps for places in
            // the hub are skipped.
            run.PlayUntil(() => run.IsSceneReady("Gameplay"), "the battle");
            return;
        }
        // The missing energy comes back during the long wait of the caller, which gives the place
        // below something to save.
        EnergyManager.pInstance!.RemoveEnergy(3);
        HubStage.Hub.SetState(place);
        run.Hand.Wait(2f);
        if (place == HubState.SOLO_TITAN)
        {
            // The titan's place needs one more tap before it is fully entered.
            run.Tap("GoOn");
            run.Hand.Wait(2f);
        }
    }
}
