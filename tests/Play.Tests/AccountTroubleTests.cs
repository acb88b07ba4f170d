/*
 * Plays a guest who registers, logs in, logs out or changes the password while calls to the
 * backend fail, and checks by name and user ID whose game is there afterwards. The constructor and
 * Restart both go through Begin, which starts a GameRun on the same temporary folder and replaces
 * run, player and hand together. Most steps follow one pattern: add a fault, use a form, read the
 * message or clear the fault, then wait in Arrive. A lasting ID shows that nothing was lost, since
 * a registration changes the name but keeps the guest's ID.
 */
using System.IO;
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A guest registers or logs in from the game, and something is in the way.</summary>
public sealed class AccountTroubleTests : IDisposable
{
    private const int BERRIES = 17401;

    /// <summary>
    /// The folder outlives a single run, so a restarted game finds what the one before has stored.
    /// xUnit makes a new instance for each test case, so no case sees the folder of another.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-account-");
    private GameRun run;
    private Newcomer player;
    private AccountHand hand;

    public AccountTroubleTests() => (run, player, hand) = Begin();

    public void Dispose()
    {
        // The run ends first, because it works in the folder that is deleted next.
        run.Dispose();
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("GetKeyValuePair")]
    [InlineData("GetUserProfile")]
    [InlineData("GetUserInfoByApiToken")]
    [InlineData("GetCommonInventory")]
    [InlineData("GetCommonInventory", FaultKind.NoAnswer)]
    [InlineData("GetUserProfile", FaultKind.HangUp)]
    public void A_call_that_fails_after_the_registration_is_made_again(string call, FaultKind trouble = FaultKind.Error)
    {
        string guest = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        // The fault is added once the forms are open, so that the start of the game and the way to
        // the forms go undisturbed.
        run.Backend.Faults.Add(new Fault(trouble, call));
        hand.Register("Robin", "robin@example.com", "feather");
        // Either outcome ends the wait: a message with a button to press, or a player who is home
        // without having been asked.
        run.PlayUntil(() => Newcomer.FindButton() != null || player.IsHome, "the message", 200f);
        run.Show("account after " + call);
        run.Hand.Wait(1f);
        // Both kinds of dialog are counted together, so one of each makes two and fails.
        Assert.True(Finder.AllOfType<UIGenericDB>().Length + Finder.AllOfType<UIErrorHandler>().Length <= 1, "One message is enough.");
        Assert.Null(player.Reach(() => LoginPopup.pInstance == null && player.IsHome));
        Assert.Equal(("Robin", guest), (UserInfo.pInstance!.Username, UserInfo.pInstance.UserID));
        // The game of before goes on behind the message.
        Assert.DoesNotContain("Exception", string.Join("\n", run.Errors));
    }

    /// <summary>The account may have been made: then the guest is gone, and all that it had lies there.</summary>
    [Theory]
    [InlineData(FaultKind.CutOff, true)]
    [InlineData(FaultKind.Error, false)]
    public void A_registration_without_an_answer_loses_nothing(FaultKind trouble, bool isMade)
    {
        string guest = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        run.Backend.Faults.Add(new Fault(trouble, "RegisterParent"));
        hand.Register("Robin", "robin@example.com", "feather");
        hand.ReadMessage("failure");
        // A new start shows what was really kept. After CutOff the backend has made the account
        // and lost just the answer, so Robin comes back; after Error nothing was made and the
        // guest comes back. The ID is the guest's in both cases.
        Restart();
        Assert.Equal((isMade ? "Robin" : "Guest", guest), (UserInfo.pInstance!.Username, UserInfo.pInstance.UserID));
        Assert.Equal(isMade, !LoginManager.pLoginAsGuest);
    }

    [Fact]
    public void A_registration_that_is_sent_twice_counts_once()
    {
        string guest = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        // One answer is cut off, so the game's next request gets through. By then the backend has
        // already registered Robin, and it has to give the same player again instead of
        // complaining about a known address.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RegisterParent", Times: 1));
        hand.Register("Robin", "robin@example.com", "feather");
        Assert.Equal(("Robin", guest), Arrive());
    }

    /// <summary>The player reads one message, and the form is still there.</summary>
    [Fact]
    public void Another_try_gets_in_after_a_lost_answer()
    {
        string guest = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RegisterParent"));
        hand.Register("Robin", "robin@example.com", "feather");
        hand.ReadMessage("failure");
        run.Backend.Faults.Clear();
        // What the guest has reached lies in the first account by now.
        hand.Register("Robina", "robina@example.com", "feathers");
        // Robina's form was sent last, yet Robin is expected: the first registration had succeeded
        // without the game knowing it.
        Assert.Equal(("Robin", guest), Arrive());

        hand.LogOut();
        // Logging out ends at the title, and OpenForms goes through the settings of a running
        // game. A new guest is therefore started before the login is tried.
        run.Tap("TapToStart");
        Arrive();
        hand.OpenForms();
        hand.Tap(AccountHand.Screens._BtnLoginTab);
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "LoginParent"));
        hand.LogIn("Robin", "feather");
        hand.ReadMessage("failure");
        run.Backend.Faults.Clear();
        hand.LogIn("Robin", "feather");
        Assert.Equal(("Robin", guest), Arrive());
    }

    [Fact]
    public void Who_has_an_account_already_is_asked_before_the_guest_s_game_is_left()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        // Two IDs matter from here on. This one belongs to the registered player, the one read
        // after the log out to a new guest, and the answers No and Yes have to lead to one or the
        // other.
        string robin = Arrive().Id;
        hand.LogOut();
        run.Tap("TapToStart");
        string guest = Arrive().Id;
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the question");
        run.Show("account known");
        hand.Tap(Finder.OfType<UIGenericDB>()!._BtnNo!);
        // After No the guest is still the current player, and the form stays open for the next
        // try.
        Assert.Equal(guest, UserInfo.pInstance!.UserID);

        // The address with its right password, and another player of the family.
        hand.Register("Marigold", "robin@example.com", "feather");
        Assert.Contains("Add a player", hand.ReadMessage("family"));

        hand.Register("Robin", "robin@example.com", "feather");
        run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the question");
        hand.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        Assert.Equal(robin, Arrive().Id);
    }

    [Fact]
    public void Names_that_nobody_has_or_should_have_are_told_apart_from_empty_ones()
    {
        hand.OpenForms();
        // A digit in place of a letter does not get the name past the check.
        hand.Register("Sh1t", "robin@example.com", "feather");
        Assert.Contains("kind name", hand.ReadMessage("bad name"));
        hand.Tap(AccountHand.Screens._BtnLoginTab);
        hand.LogIn("Nobody", "feather");
        Assert.Contains("anybody by that name", hand.ReadMessage("unknown name"));
    }

    [Fact]
    public void Who_has_logged_out_can_log_in_from_the_title()
    {
        Restart(reach: false);
        // Nobody has logged out in this folder yet, so the title offers no login. After the log
        // out further down the same check on a new start expects the button.
        Assert.False(Finder.OfType<UITapToStart>()!._BtnLogin!.pVisible);
        run.Tap("TapToStart");
        Arrive();
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        string robin = Arrive().Id;
        hand.LogOut();
        run.Show("account title");
        run.Tap("LogIn");
        run.PlayUntil(static () => AccountHand.Screens._UILogin.pVisibleInHierarchy, "the form");
        run.Show("account form");
        hand.LogIn("Robin", "feather");
        Assert.Equal(robin, Arrive().Id);

        hand.LogOut();
        Restart(reach: false);
        Assert.True(Finder.OfType<UITapToStart>()!._BtnLogin!.pVisible);
        run.Tap("TapToStart");
        // Although the button is offered, a tap on the title itself starts a guest and does not
        // bring Robin back.
        Assert.Equal("Guest", Arrive().Name);
    }

    [Fact]
    public void What_is_typed_at_the_title_outlasts_a_lost_connection()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        Arrive();
        hand.LogOut();
        run.Tap("LogIn");
        run.PlayUntil(static () => AccountHand.Screens._UILogin.pVisibleInHierarchy, "the form");
        AccountHand.Fill(AccountHand.Screens._UILogin._TxtEmail, "robin@example.com");
        // This fault names no call, so it is not tied to a single one.
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
        // Forces a request right away, so that the game runs into the fault while the form is
        // open.
        ServerTime.Init(true);
        run.PlayUntil(static () => UIErrorHandler.pInstance != null, "the message");
        run.Backend.Faults.Clear();
        run.PlayUntil(static () => UIErrorHandler.pInstance == null, "the end of the message");
        // The pause gives the game time to rebuild or empty the form, if it were to do so after
        // the message has gone.
        run.Hand.Wait(2f);
        Assert.Equal("robin@example.com", AccountHand.Screens._UILogin._TxtEmail.pText);
    }

    /// <summary>At the title, and above the guest's game.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_turns_away_from_a_family_is_the_guest_after_the_next_start_too(bool isPlaying)
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        Arrive();
        hand.LogOut();
        if (isPlaying)
        {
            run.Tap("TapToStart");
            Arrive();
            hand.OpenForms();
            hand.Tap(AccountHand.Screens._BtnLoginTab);
        }
        else
        {
            run.Tap("LogIn");
            run.PlayUntil(static () => AccountHand.Screens._UILogin.pVisibleInHierarchy, "the form");
        }
        // Logging in with the address instead of a name leads to the choice between the family's
        // players. The test leaves at that point, when the password has been accepted but no
        // player is chosen.
        hand.LogIn("robin@example.com", "feather");
        run.PlayUntil(static () => AccountHand.Screens._UIChildLogin.pVisibleInHierarchy, "the choice of the player");
        hand.Tap(AccountHand.Screens._UIChildLogin._BtnClose);
        // The way out depends on where the forms were opened: back to the running game, or on from
        // the title as a guest.
        hand.Tap(isPlaying ? AccountHand.Screens._BackButton! : AccountHand.Screens._UILogin._BtnLoginAsGuest);
        Assert.Null(player.Reach(() => LoginPopup.pInstance == null && player.IsHome));
        (string name, string guest) = Arrive();
        Assert.Equal("Guest", name);
        Restart();
        // The same guest after another start means that the family was not remembered as the
        // player to log in.
        Assert.Equal(guest, UserInfo.pInstance!.UserID);
    }

    [Fact]
    public void What_could_not_be_saved_before_the_log_out_is_saved_when_the_player_is_back()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        Arrive();
        // Pair data and inventory are saved by different calls, so each needs a fault of its own.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetKeyValuePair"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventory"));
        GamePairData.pPairData!.SetValueAndSave("Test", "unsaved");
        // The berry is taken away in the game alone, without telling the server. The number left
        // is what must be found again after the login.
        int left = CommonInventoryData.pInstance.RemoveItem(BERRIES, updateServer: false);
        hand.LogOut();
        run.Backend.Faults.Clear();
        run.Tap("TapToStart");
        Arrive();
        // The guest who plays in between must not see Robin's unsaved value, so the default comes
        // back.
        Assert.Equal("", GamePairData.pPairData!.GetStringValue("Test", ""));
        hand.OpenForms();
        hand.Tap(AccountHand.Screens._BtnLoginTab);
        hand.LogIn("Robin", "feather");
        Assert.Equal("Robin", Arrive().Name);
        Assert.Equal(("unsaved", left), (GamePairData.pPairData!.GetStringValue("Test", ""), CommonInventoryData.pInstance.GetQuantity(BERRIES)));
        // The game could show the value from its own memory. The query proves that it has reached
        // the backend as well.
        Assert.Equal("unsaved", run.Backend.State.Value<string>($"SELECT value FROM pair WHERE user = {UserInfo.pInstance!.UserID} AND key = 'Test'"));
    }

    /// <summary>Somebody has tried to change the password. The account rests, and the remembered password is still the right one.</summary>
    [Fact]
    public void Wrong_guesses_do_not_cost_the_account()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        string robin = Arrive().Id;
        for (int guess = 0; guess < 5; guess++)
        {
            // False is the answer to a wrong current password. Five of them in a row make the
            // account rest.
            Assert.False(hand.ChangePassword("leather", "acorns"));
        }
        AssertComesBackAfterTheRest("Robin", robin);
    }

    /// <summary>The answer was lost, so the player has tried it again with the old password until the account rested.</summary>
    [Fact]
    public void A_new_password_of_which_nobody_has_heard_is_still_known_after_the_rest()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        string robin = Arrive().Id;
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "UpdateParent"));
        // The result is false although the backend has changed the password, since CutOff loses
        // just the answer. From here on "feather" is the wrong password, and the tries below count
        // against the account.
        Assert.False(hand.ChangePassword("feather", "acorns"));
        run.Backend.Faults.Clear();
        for (int guess = 0; guess < 2; guess++)
        {
            Assert.False(hand.ChangePassword("feather", "beechnuts"));
        }
        AssertComesBackAfterTheRest("Robin", robin);
    }

    [Fact]
    public void A_guest_whose_settings_file_is_gone_finds_the_game_again()
    {
        string guest = UserInfo.pInstance!.UserID;
        Restart();
        run.Dispose();
        // The run is disposed first, so that it cannot write the file again after it is deleted.
        // Begin then uses the same folder, and the game has to recognise the guest by something
        // other than this file.
        File.Delete(Path.Combine(folder.FullName, "settings.json"));
        (run, player, hand) = Begin();
        Assert.Equal(guest, UserInfo.pInstance!.UserID);
    }

    /// <summary>
    /// Starts a game on the shared folder. With reach the newcomer plays on until the start is
    /// done, and null means that nothing stood in the way; without it the game stops at the title,
    /// for tests that look at the title or expect a message there. The three objects belong
    /// together and must be replaced together.
    /// </summary>
    private (GameRun, Newcomer, AccountHand) Begin(bool reach = true)
    {
        var game = new GameRun(userFolder: folder.FullName);
        var newcomer = new Newcomer(game);
        if (reach)
        {
            Assert.Null(newcomer.Start());
        }
        else
        {
            game.Game.Scenes.Load("Startup");
            game.PlayUntil(() => game.IsSceneReady("Login"), "the title");
        }
        return (game, newcomer, new AccountHand(game));
    }

    /// <summary>
    /// Anything taken from the old run, such as a widget, is stale afterwards. IDs are plain
    /// strings and can be compared across the restart.
    /// </summary>
    private void Restart(bool reach = true)
    {
        run.Dispose();
        (run, player, hand) = Begin(reach);
    }

    /// <summary>The next start finds the account resting after wrong passwords, and the one after that the player.</summary>
    private void AssertComesBackAfterTheRest(string name, string id)
    {
        // The start must not be played through here, because a message is expected where the
        // player would otherwise get home.
        Restart(reach: false);
        run.Tap("TapToStart");
        Assert.Contains("a lot of tries", hand.ReadMessage("rest"));
        // The wait has to outlast the rest of the account. The second tap on the same title then
        // gets in with the remembered password, without any typing.
        run.Hand.Wait(310f);
        run.Tap("TapToStart");
        Assert.Equal((name, id), Arrive());
    }

    /// <summary>Waits for the forest, and tells whose it is.</summary>
    private (string Name, string Id) Arrive()
    {
        // Both conditions are needed, because the forms can lie above a game that is already
        // running.
        run.PlayUntil(() => LoginPopup.pInstance == null && player.IsHome, "the forest");
        return (UserInfo.pInstance!.Username!, UserInfo.pInstance.UserID);
    }
}
