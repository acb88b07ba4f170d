/*
 * Plays the real game against a backend whose calls can be made to fail, and checks that accounts,
 * guests and progress survive. StartGame creates the three helpers that belong together: the run,
 * the player who walks through the game, and the hand that fills in forms. A typical test opens
 * the forms, adds a fault for a named call, sends a form, and then compares the name and ID of the
 * current user. Restart replaces all three helpers but keeps the user folder, so it shows what was
 * really stored. WaitForHome marks the end of a login and has to come before the user is read.
 */
using System.IO;
using Backend.Faults;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Tests guests who register or log in from the running game while something fails.</summary>
public sealed class AccountFailureTests : IDisposable
{
    /// <summary>
    /// The item whose quantity is lowered on the client while saving fails.
    /// </summary>
    private const int BERRIES = 17401;

    /// <summary>
    /// Shared by all runs of one test, which is how a restarted game finds its earlier guest or
    /// account.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-account-");
    /// <summary>
    /// These three change together, because the player and the forms are tied to one run.
    /// </summary>
    private GameRun run;
    private Newcomer player;
    private AccountForms hand;

    /// <summary>
    /// Each test begins with a guest who has already reached the game.
    /// </summary>
    public AccountFailureTests() => (run, player, hand) = StartGame();

    public void Dispose()
    {
        // The game must have stopped before its folder is deleted.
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
    public void A_failed_call_after_the_registration_is_repeated(string call, FaultKind faultKind = FaultKind.Error)
    {
        // Registering turns the guest into the account and keeps the ID, so this value is expected
        // again at the end.
        string guestId = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        // Added after the forms are open, so that the fault meets the calls which follow the
        // registration.
        run.Backend.Faults.Add(new Fault(faultKind, call));
        hand.Register("Robin", "robin@example.com", "feather");
        // A failure may be shown to the player or be overcome silently, so either outcome ends the
        // wait.
        run.WaitUntil(() => Newcomer.FindMessageButton() != null || player.IsHome, seconds: 200f);
        run.SaveScreenshot("account after " + call);
        // Gives a second message time to appear before the messages are counted.
        run.Hand.Wait(1f);
        // Both kinds of message count together. None is fine too, if the game got home by itself.
        Assert.True(Finder.AllOfType<UIGenericDB>().Length + Finder.AllOfType<UIErrorHandler>().Length <= 1, "One message is enough.");
        // Reach returns null on success, and otherwise something that makes the assertion fail.
        Assert.Null(player.Reach(() => LoginPopup.pInstance == null && player.IsHome));
        Assert.Equal(("Robin", guestId), (UserInfo.pInstance!.Username, UserInfo.pInstance.UserID));
        // The previous game goes on behind the message, and must not throw.
        Assert.DoesNotContain("Exception", string.Join("\n", run.Errors));
    }

    /// <summary>The account may have been created. Then the guest no longer exists, and its progress belongs to the account.</summary>
    [Theory]
    [InlineData(FaultKind.CutOff, true)]
    [InlineData(FaultKind.Error, false)]
    public void A_registration_without_a_response_loses_no_progress(FaultKind faultKind, bool isCreated)
    {
        string guestId = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        run.Backend.Faults.Add(new Fault(faultKind, "RegisterParent"));
        hand.Register("Robin", "robin@example.com", "feather");
        hand.ReadMessage("failure");
        // The restart drops what the client held in memory, so the next start shows which user the
        // stored login leads to.
        Restart();
        // The ID is the same in both cases. Only the name tells whether the guest has become an
        // account.
        Assert.Equal((isCreated ? "Robin" : "Guest", guestId), (UserInfo.pInstance!.Username, UserInfo.pInstance.UserID));
        Assert.Equal(isCreated, !LoginManager.pLoginAsGuest);
    }

    /// <summary>With a mouse there is also a loading cursor.</summary>
    [Fact]
    public void Every_form_shows_one_loading_sign_while_it_waits()
    {
        foreach (string call in (string[])["RegisterParent", "RecoverPassword", "LoginParent"])
        {
            // Late answers keep the forms waiting long enough for the sign to be inspected.
            run.Backend.Faults.Add(new Fault(FaultKind.Late, call, Seconds: 3));
        }
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        AssertOneSign("registration");
        // The delayed registration has to finish before the next form can be tested.
        WaitForHome();
        hand.LogOut();
        run.Tap("LogIn");
        run.WaitUntil(static () => AccountForms.Screens._UILogin.pVisibleInHierarchy);
        hand.Tap(AccountForms.Screens._UILogin._BtnForgotPassword);
        UIPasswordRecover recovery = AccountForms.Screens._UIPasswordRecover;
        AccountForms.Fill(recovery._TxtEmail, "robin@example.com");
        AccountForms.Fill(recovery._TxtUserName, "Robin");
        hand.Tap(recovery._BtnSubmit);
        AssertOneSign("new password");
        // The recovery answers with a message, which must be closed before the form below it can
        // be tapped.
        hand.ReadMessage("recovered");
        hand.Tap(recovery._BtnClose);
        hand.LogIn("Robin", "feather");
        AssertOneSign("log-in");

        void AssertOneSign(string form)
        {
            // Zero seconds, so that the picture shows the waiting state and doesn't outlast the
            // delay.
            run.SaveScreenshot("waiting for the " + form, 0f);
            Assert.True(Finder.ByName("PfUILoadingGears") != null, form);
            // The gears are the one sign that is wanted, so the cursor's wheel must stay hidden.
            Assert.False(UICursorManager.FindCursorItem("Wheel")!.pVisibleInHierarchy, form);
        }
    }

    [Fact]
    public void A_registration_that_is_sent_twice_counts_once()
    {
        string guestId = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        // With a single cut response the account is created, and the repeated call meets an
        // account that already exists. No message is read here, because the repetition must
        // succeed unseen.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RegisterParent", Times: 1));
        hand.Register("Robin", "robin@example.com", "feather");
        Assert.Equal(("Robin", guestId), WaitForHome());
    }

    /// <summary>The player gets one message, and the form stays open.</summary>
    [Fact]
    public void A_retry_after_a_lost_response_succeeds()
    {
        string guestId = UserInfo.pInstance!.UserID;
        hand.OpenForms();
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RegisterParent"));
        hand.Register("Robin", "robin@example.com", "feather");
        hand.ReadMessage("failure");
        // The connection works again from here, so the second attempt gets an answer.
        run.Backend.Faults.Clear();
        // By now the guest's progress belongs to the first account.
        hand.Register("Robina", "robina@example.com", "feathers");
        // The first name wins over Robina, since the guest's ID already belongs to Robin.
        Assert.Equal(("Robin", guestId), WaitForHome());

        // The second half repeats the lost response for a login, starting from a new guest.
        hand.LogOut();
        run.Tap("TapToStart");
        WaitForHome();
        hand.OpenForms();
        hand.Tap(AccountForms.Screens._BtnLoginTab);
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "LoginParent"));
        hand.LogIn("Robin", "feather");
        hand.ReadMessage("failure");
        run.Backend.Faults.Clear();
        hand.LogIn("Robin", "feather");
        Assert.Equal(("Robin", guestId), WaitForHome());
    }

    [Fact]
    public void Using_an_existing_account_asks_before_the_guest_is_left()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        // The ID that the existing account must still have at the end.
        string robinId = WaitForHome().Id;
        hand.LogOut();
        run.Tap("TapToStart");
        // Starting after the log-out creates another guest, who can be lost if the player changes
        // accounts without being asked.
        string guestId = WaitForHome().Id;
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        run.SaveScreenshot("account known");
        // Declining keeps the guest and leaves the form open, so the next registration needs no
        // OpenForms.
        hand.Tap(Finder.OfType<UIGenericDB>()!._BtnNo!);
        Assert.Equal(guestId, UserInfo.pInstance!.UserID);

        // The address is already registered and the password is right, but the player's name is new to the family.
        hand.Register("Marigold", "robin@example.com", "feather");
        Assert.Contains("Add a player", hand.ReadMessage("family"));

        // The same input asks again, and this time the answer leads into the existing account.
        hand.Register("Robin", "robin@example.com", "feather");
        run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        hand.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        Assert.Equal(robinId, WaitForHome().Id);
    }

    [Fact]
    public void Unknown_and_rude_names_get_their_own_messages()
    {
        hand.OpenForms();
        hand.Register("Sh1t", "robin@example.com", "feather");
        Assert.Contains("kind name", hand.ReadMessage("bad name"));
        // The login needs its own tab, as the forms open with the registration.
        hand.Tap(AccountForms.Screens._BtnLoginTab);
        hand.LogIn("Nobody", "feather");
        Assert.Contains("anybody by that name", hand.ReadMessage("unknown name"));
    }

    [Fact]
    public void After_a_log_out_the_player_can_log_in_from_the_title()
    {
        // Stops at the title, which a normal start would pass.
        Restart(isLoggingIn: false);
        // Without an account so far, the title offers no login.
        Assert.True(Finder.ByName("LogIn") == null);
        run.Tap("TapToStart");
        WaitForHome();
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        string robinId = WaitForHome().Id;
        hand.LogOut();
        run.SaveScreenshot("account title");
        run.Tap("LogIn");
        run.WaitUntil(static () => AccountForms.Screens._UILogin.pVisibleInHierarchy);
        run.SaveScreenshot("account form");
        hand.LogIn("Robin", "feather");
        Assert.Equal(robinId, WaitForHome().Id);

        // Logging out and restarting shows that the log-out itself was stored.
        hand.LogOut();
        Restart(isLoggingIn: false);
        UITapToStart title = Finder.OfType<UITapToStart>()!;
        // A tap beside the buttons must not start the game, because the title now offers a choice
        // between playing and logging in.
        run.Hand.Tap(title.pRectTransform.WorldRect.Center);
        Assert.True(title.pVisible);
        run.Tap("TapToStart");
        Assert.Equal("Guest", WaitForHome().Name);
    }

    [Fact]
    public void Text_typed_at_the_title_is_kept_when_the_connection_is_lost()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        WaitForHome();
        hand.LogOut();
        run.Tap("LogIn");
        run.WaitUntil(static () => AccountForms.Screens._UILogin.pVisibleInHierarchy);
        AccountForms.Fill(AccountForms.Screens._UILogin._TxtEmail, "robin@example.com");
        // Names no call, unlike the other faults. ServerTime.Init then makes the request that runs
        // into it.
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
        ServerTime.Init(true);
        run.WaitUntil(static () => UIErrorHandler.pInstance != null);
        run.Backend.Faults.Clear();
        // The message goes away once a repeated request gets through.
        run.WaitUntil(static () => UIErrorHandler.pInstance == null);
        // Leaves time for a reload of the title, which would empty the field.
        run.Hand.Wait(2f);
        Assert.Equal("robin@example.com", AccountForms.Screens._UILogin._TxtEmail.pText);
    }

    /// <summary>Once from the title screen, and once during the guest's game.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Cancelling_the_choice_of_a_family_player_keeps_the_guest(bool isPlaying)
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        WaitForHome();
        hand.LogOut();
        // Both ways lead to the same login form, but leave different screens behind it to return
        // to.
        if (isPlaying)
        {
            run.Tap("TapToStart");
            WaitForHome();
            hand.OpenForms();
            hand.Tap(AccountForms.Screens._BtnLoginTab);
        }
        else
        {
            run.Tap("LogIn");
            run.WaitUntil(static () => AccountForms.Screens._UILogin.pVisibleInHierarchy);
        }
        // An email address names the family and not one player, so the game asks which player is
        // meant.
        hand.LogIn("robin@example.com", "feather");
        run.WaitUntil(static () => AccountForms.Screens._UIChildLogin.pVisibleInHierarchy);
        hand.Tap(AccountForms.Screens._UIChildLogin._BtnClose);
        // During a game the back button closes the forms, while at the title the player goes on as
        // a guest.
        hand.Tap(isPlaying ? AccountForms.Screens._BackButton! : AccountForms.Screens._UILogin._BtnLoginAsGuest);
        Assert.Null(player.Reach(() => LoginPopup.pInstance == null && player.IsHome));
        (string name, string guestId) = WaitForHome();
        Assert.Equal("Guest", name);
        // The choice must not have replaced the stored guest either, which a new start would
        // reveal.
        Restart();
        Assert.Equal(guestId, UserInfo.pInstance!.UserID);
    }

    [Fact]
    public void Changes_unsaved_at_the_log_out_are_saved_after_the_next_login()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        WaitForHome();
        // Both ways of saving fail, so the changes below exist only on the client at the log-out.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetKeyValuePair"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventory"));
        GamePairData.pPairData!.SetValueAndSave("Test", "unsaved");
        // Lowers the quantity without telling the server, and returns what is left for the
        // comparison after the login.
        int remainingBerries = CommonInventoryData.pInstance.RemoveItem(BERRIES, updateServer: false);
        hand.LogOut();
        // Saving works again before the guest starts, so a change that leaked into the guest's
        // game could be stored there.
        run.Backend.Faults.Clear();
        run.Tap("TapToStart");
        WaitForHome();
        // The guest must not see the value that waits for Robin.
        Assert.Equal("", GamePairData.pPairData!.GetStringValue("Test", ""));
        hand.OpenForms();
        hand.Tap(AccountForms.Screens._BtnLoginTab);
        hand.LogIn("Robin", "feather");
        Assert.Equal("Robin", WaitForHome().Name);
        // The server had neither change, so they must have been kept on the device for this user.
        Assert.Equal(("unsaved", remainingBerries), (GamePairData.pPairData!.GetStringValue("Test", ""), CommonInventoryData.pInstance.GetQuantity(BERRIES)));
        // Asks the backend's database directly, as the client's own copy doesn't prove that the
        // value was sent.
        Assert.Equal("unsaved", run.Backend.State.QueryValue<string>($"SELECT value FROM pair WHERE user = {UserInfo.pInstance!.UserID} AND key = 'Test'"));
    }

    /// <summary>After failed password changes the account is locked for a while, but the stored password is still correct.</summary>
    [Fact]
    public void Wrong_passwords_lock_the_account_only_for_a_while()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        string robinId = WaitForHome().Id;
        for (int guess = 0; guess < 5; guess++)
        {
            // ChangePassword returns false when the change is refused. The wrong old password is
            // what counts towards the lock.
            Assert.False(hand.ChangePassword("leather", "acorns"));
        }
        AssertLogsInAfterTheLock("Robin", robinId);
    }

    /// <summary>The response was lost, so the player tried again with the old password until the account was locked.</summary>
    [Fact]
    public void A_new_password_is_kept_after_a_lost_response_and_a_lock()
    {
        hand.OpenForms();
        hand.Register("Robin", "robin@example.com", "feather");
        string robinId = WaitForHome().Id;
        // The server accepts "acorns", but the client never hears of it. From then on "feather" is
        // a wrong password.
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "UpdateParent"));
        Assert.False(hand.ChangePassword("feather", "acorns"));
        run.Backend.Faults.Clear();
        // Both tries use the outdated password, and the lock check below relies on them being
        // enough.
        for (int guess = 0; guess < 2; guess++)
        {
            Assert.False(hand.ChangePassword("feather", "beechnuts"));
        }
        // Getting in without typing a password shows that the client holds the new one, although
        // the change looked like a failure.
        AssertLogsInAfterTheLock("Robin", robinId);
    }

    [Fact]
    public void A_guest_keeps_the_game_if_the_settings_file_is_lost()
    {
        string guestId = UserInfo.pInstance!.UserID;
        Restart();
        // The game is stopped first, so that it can't write the file again after the deletion.
        run.Dispose();
        File.Delete(Path.Combine(folder.FullName, "settings.json"));
        (run, player, hand) = StartGame();
        Assert.Equal(guestId, UserInfo.pInstance!.UserID);
    }

    /// <summary>
    /// Starts a game on the shared folder. By default the newcomer plays through the start, and a
    /// null result means success. Otherwise the game waits at the title, where a test can act
    /// before any login.
    /// </summary>
    private (GameRun, Newcomer, AccountForms) StartGame(bool isLoggingIn = true)
    {
        var game = new GameRun(userFolder: folder.FullName);
        var newcomer = new Newcomer(game);
        if (isLoggingIn)
        {
            Assert.Null(newcomer.Start());
        }
        else
        {
            game.Game.Scenes.Load("Startup");
            game.WaitUntil(() => game.IsSceneReady("Login"));
        }
        return (game, newcomer, new AccountForms(game));
    }

    private void Restart(bool isLoggingIn = true)
    {
        // The old run must release the folder before the next one uses it.
        run.Dispose();
        (run, player, hand) = StartGame(isLoggingIn);
    }

    /// <summary>Checks that the next start finds the account locked after wrong passwords, and that the player gets in after the lock has ended.</summary>
    private void AssertLogsInAfterTheLock(string name, string id)
    {
        // A normal start would be stopped by the lock message, so the test goes through the title
        // by hand.
        Restart(isLoggingIn: false);
        run.Tap("TapToStart");
        Assert.Contains("a lot of tries", hand.ReadMessage("locked"));
        // Has to outlast the lock. A shorter wait would bring the same message again.
        run.Hand.Wait(310f);
        // The message has led back to the title, so the game is started once more.
        run.Tap("TapToStart");
        Assert.Equal((name, id), WaitForHome());
    }

    /// <summary>Waits for the forest, and returns the name and ID of the logged-in player.</summary>
    private (string Name, string Id) WaitForHome()
    {
        // Both conditions are needed: a guest may already be at home while the account popup is
        // still open, and the user could then still change.
        run.WaitUntil(() => LoginPopup.pInstance == null && player.IsHome);
        return (UserInfo.pInstance!.Username!, UserInfo.pInstance.UserID);
    }
}
