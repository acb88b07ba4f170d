/*
 * Plays through the forms for login, player choice, registration and adding a child, with services
 * faked by LoginScreenStage. A test sets the responses, fills in a form and taps its button, and
 * the stage steps frames while each answer leads to the next call. Calls lists just the account
 * calls in their order and so shows the path a flow took; the sent records, the dialog and the
 * device store show its effects. Tests about a guest call BecomeGuest before they submit a form,
 * because the guest's state is read from the store.
 */
using Veltrix.Ui;

namespace Framework.Tests.Login.Screens;

public sealed class LoginScreensTests
{
    [Fact]
    public void A_parent_logs_in_and_then_the_child()
    {
        using var stage = new LoginScreenStage();
        stage.Login("Robin", "feather");
        // The family has one player, so no choice is shown and the child list leads straight to
        // the child's login.
        Assert.Equal("LoginParent GetChildList LoginChild", stage.Calls);
        Assert.Equal("child-token", ProductConfig.pToken);
        // Also loads the stored credentials into the static properties that the next assertion
        // compares.
        Assert.True(stage.Manager.IsUserInfoSaved());
        Assert.Equal(("Robin", "feather"), (LoginManager.pUserName, LoginManager.pPassword));
    }

    [Fact]
    public void A_parent_without_children_gets_one_that_takes_over_the_guest()
    {
        using var stage = new LoginScreenStage();
        // An empty body is a valid list without players, which is different from a request that
        // failed.
        stage.Services.Responses["GetChildList"] = static _ => "";
        stage.SetResponse("RegisterChild", new RegistrationResult());
        stage.Login("Robin", "feather");
        // The second LoginParent gets the family with its new child, so LoginChild follows without
        // another GetChildList.
        Assert.Equal("LoginParent GetChildList RegisterChild LoginParent LoginChild", stage.Calls);
        ChildRegistrationData child = stage.GetSentRecord<ChildRegistrationData>("RegisterChild", "childRegistrationData");
        // The child is named after the user name of the login and carries the identifier of the
        // guest on this device, by which the guest's progress is assigned to it.
        Assert.Equal(("Robin", true, LoginManager.pMacAddress), (child.ChildName, child.IsGuest, child.GuestUserName));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("<html>Please pay for this connection</html>")]
    public void A_failed_request_for_the_child_list_registers_no_child(string? response)
    {
        using var stage = new LoginScreenStage();
        // In the first case the call has no response and fails; in the second it is answered by a
        // page that is no child list, such as a network's payment page.
        stage.Services.Responses.Remove("GetChildList");
        if (response is not null)
        {
            stage.Services.Responses["GetChildList"] = _ => response;
        }
        stage.Login("Robin", "feather");
        // If a failure were taken for an empty list, a family that has players would get an
        // unwanted new one.
        Assert.DoesNotContain("RegisterChild", stage.Calls, StringComparison.Ordinal);
        Assert.Equal(stage.Manager.GetConnectivityErrorMessage(ConnectivityError.SERVER_ERROR), LoginScreenStage.DialogText);
        stage.CloseDialog();
        // Closing the dialog must unlock the form again, otherwise the player could not retry.
        Assert.True(LoginScreenStage.Screens._UILogin._BtnLogin.pInteractableInHierarchy);
    }

    [Fact]
    public void A_full_disk_is_not_blamed_on_the_server()
    {
        using var stage = new LoginScreenStage();
        // No device has this much free space, so the storage counts as full. The request fails as
        // well, and the message must name the disk and not the server.
        stage.Manager._MinFreeStorage = long.MaxValue;
        stage.Services.Responses.Remove("LoginParent");
        stage.Login("Robin", "feather");
        Assert.Equal(stage.Manager._StorageFullText.GetLocalizedString(), LoginScreenStage.DialogText);
    }

    [Fact]
    public void The_last_player_of_a_family_is_preselected()
    {
        using var stage = new LoginScreenStage();
        stage.SetResponse("LoginParent", LoginScreenStage.CreateFamily("Robin", "Marigold"));
        // The key ends with the parent's ID, so each family has its own last player.
        LoginScreenStage.Store.SetText("LastLoginChildparent-id", "marigold-id");
        stage.Login("robin@example.com", "feather");
        UIChildLogin screen = LoginScreenStage.Screens._UIChildLogin;
        Assert.True(screen.pVisibleInHierarchy);
        // Marigold is second in the list, so the selection comes from the store and is not simply
        // the first player.
        Assert.Equal("Marigold", screen.pCurrentChildData!._Info.UserName);
        // An explicit choice must win over the remembered player.
        stage.Tap(screen._UIChildSelectionMenu.FindWidget("ChildItem_Robin")!);
        stage.Tap(screen._BtnPlay);
        Assert.Equal("robin-id", LoginManager.pChildID);
        Assert.Equal("child-token", ProductConfig.pToken);
    }

    /// <summary>A player who is asked for two names may enter the e-mail address for both.</summary>
    [Fact]
    public void An_email_address_logs_in_the_family_even_if_it_is_a_players_name()
    {
        using var stage = new LoginScreenStage();
        // One player's name equals the family's address, so the text entered below fits both.
        ParentLoginInfo family = LoginScreenStage.CreateFamily("robin@example.com", "Marigold");
        family.Email = "robin@example.com";
        stage.SetResponse("LoginParent", family);
        // The capital letter and the trailing space show that neither keeps the address from being
        // recognized.
        stage.Login("Robin@example.com ", "feather");
        UIChildLogin screen = LoginScreenStage.Screens._UIChildLogin;
        // The text was taken for the family's address, so the player still gets the choice.
        Assert.True(screen.pVisibleInHierarchy);
        stage.Tap(screen._UIChildSelectionMenu.FindWidget("ChildItem_Marigold")!);
        stage.Tap(screen._BtnPlay);
        // The next start logs in automatically.
        ProductConfig.pToken = "";
        EngineObject.Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfLoginScreens")!);
        LoginScreenStage.Screens._UILogin.Login();
        stage.WaitForResponses();
        // The automatic login uses the player who was chosen last, although the stored user name
        // equals the name of the other one.
        Assert.Equal("marigold-id", LoginManager.pChildID);
    }

    [Theory]
    [InlineData("", "feather", MembershipUserStatus.InvalidUserName)]
    [InlineData("Robin", "", MembershipUserStatus.BlankPassword)]
    [InlineData("Robin", "wrong", MembershipUserStatus.InvalidPassword)]
    public void A_failed_login_shows_the_reason_and_can_be_repeated(string name, string password, MembershipUserStatus status)
    {
        using var stage = new LoginScreenStage();
        stage.Manager._EnableSilentLogin = false;
        // The service would always answer InvalidPassword, so the messages for an empty name or
        // password can only come from a check before the request.
        stage.SetResponse("LoginParent", new ParentLoginInfo { Status = MembershipUserStatus.InvalidPassword });
        stage.Login(name, password);
        Assert.Equal(stage.Manager.GetMessageByUserStatus(status), LoginScreenStage.DialogText);
        stage.CloseDialog();
        Assert.True(LoginScreenStage.Screens._UILogin._BtnLogin.pInteractableInHierarchy);
        // Credentials that failed must not be remembered, or the next start would try them again.
        Assert.False(stage.Manager.IsUserInfoSaved());
    }

    [Fact]
    public void A_failed_login_after_closing_the_player_choice_stays_at_the_form()
    {
        using var stage = new LoginScreenStage();
        stage.Manager._EnableSilentLogin = false;
        stage.SetResponse("LoginParent", LoginScreenStage.CreateFamily("Robin", "Marigold"));
        stage.Login("robin@example.com", "feather");
        // The parent's login has succeeded and its credentials are saved, but no child is logged
        // in when the choice is closed.
        stage.Tap(LoginScreenStage.Screens._UIChildLogin._BtnClose);
        stage.SetResponse("LoginParent", new ParentLoginInfo { Status = MembershipUserStatus.InvalidPassword });
        stage.Login("Wren", "wrong");
        stage.CloseDialog();
        // The player must be back at a usable form. The choice of the first family, which was open
        // before, must not return.
        Assert.True(LoginScreenStage.Screens._UILogin._BtnLogin.pInteractableInHierarchy);
        // The failed attempt leaves the saved credentials of the first login alone.
        Assert.True(stage.Manager.IsUserInfoSaved());
    }

    [Fact]
    public void Registering_logs_in_and_takes_over_the_guest()
    {
        using var stage = new LoginScreenStage();
        BecomeGuest();
        stage.SetResponse("RegisterParent", new RegistrationResult());
        stage.Register("Robin", "robin@example.com", "feather");
        // A first registration is sent without a check for an existing account, and the normal
        // login follows it.
        Assert.Equal("RegisterParent LoginParent GetChildList LoginChild", stage.Calls);
        ParentRegistrationData parent = stage.GetSentRecord<ParentRegistrationData>("RegisterParent", "parentRegistrationData");
        // The guest's identifier travels with the child in the registration, so the service can
        // assign the progress to the new player.
        Assert.Equal((17, true, LoginManager.pMacAddress), (parent.ChildList[0].Age, parent.ChildList[0].IsGuest, parent.ChildList[0].GuestUserName));
        Assert.True(LoginManager.CheckGuestAccountSynchedStatus);
        // After the takeover the guest's entry is removed from the store, so the same guest is not
        // offered to another account.
        Assert.False(LoginScreenStage.Store.Has("GUEST_AGE_CHECK"));
        Assert.True(stage.Manager.IsUserInfoSaved());
    }

    [Theory]
    [InlineData(MembershipUserStatus.DuplicateUserName, "RegisterParent")]
    [InlineData(MembershipUserStatus.DuplicateEmail, "RegisterParent AuthenticateUser")]
    public void A_refused_registration_keeps_the_guest_and_stores_nothing(MembershipUserStatus status, string calls)
    {
        using var stage = new LoginScreenStage();
        BecomeGuest();
        stage.SetResponse("RegisterParent", new RegistrationResult { Status = status });
        // Used only in the case of the duplicate address: there the flow asks whether the password
        // fits the existing account, and false lets the refusal stand. A duplicate user name is
        // refused without this question.
        stage.Services.Responses["AuthenticateUser"] = static _ => "<boolean>false</boolean>";
        stage.Register("Robin", "robin@example.com", "feather");
        Assert.Equal(calls, stage.Calls);
        Assert.Equal(stage.Manager.GetMessageByUserStatus(status), LoginScreenStage.DialogText);
        // The guest has not been taken over, so its state has to stay for a later attempt.
        Assert.False(LoginManager.CheckGuestAccountSynchedStatus);
        Assert.Equal(1, LoginScreenStage.Store.GetInt("GUEST_AGE_CHECK"));
        Assert.False(stage.Manager.IsUserInfoSaved());
        stage.CloseDialog();
        Assert.True(LoginScreenStage.Screens._UIRegister._BtnRegister.pInteractableInHierarchy);
    }

    /// <summary>
    /// The first registration may have succeeded although its response was lost. A second account would be empty, since the guest's
    /// progress belongs to the first.
    /// </summary>
    [Theory]
    [InlineData(true, "RegisterParent AuthenticateUser LoginParent GetChildList LoginChild", "Robin")]
    [InlineData(false, "RegisterParent AuthenticateUser RegisterParent LoginParent GetChildList LoginChild", "Wren")]
    public void A_repeated_registration_first_checks_for_an_existing_account(bool isCreated, string calls, string name)
    {
        using var stage = new LoginScreenStage();
        BecomeGuest();
        // RegisterParent has no response yet, so this attempt ends like one whose answer was lost.
        stage.Register("Robin", "robin@example.com", "feather");
        Assert.Equal(stage.Manager.GetConnectivityErrorMessage(ConnectivityError.REGISTER_SCENE), LoginScreenStage.DialogText);
        stage.CloseDialog();
        stage.SetResponse("RegisterParent", new RegistrationResult());
        // Tells whether the first attempt created the account after all.
        stage.Services.Responses["AuthenticateUser"] = _ => isCreated ? "<boolean>true</boolean>" : "<boolean>false</boolean>";
        stage.Register("Wren", "wren@example.com", "feather");
        // Calls includes the first attempt, so the repeated one starts at AuthenticateUser. If the
        // account exists, it is logged in as Robin and the new entries are dropped; otherwise Wren
        // is registered.
        Assert.Equal((calls, name), (stage.Calls, LoginManager.pUserName));
    }

    [Fact]
    public void The_31st_becomes_the_last_day_of_a_shorter_month()
    {
        using var stage = new LoginScreenStage();
        // Set directly in place of a login, because the form for a new child works on the family
        // of a logged-in parent.
        LoginManager.pParentInfo = LoginScreenStage.CreateFamily("Robin");
        UIAddChild screen = LoginScreenStage.Screens._UIAddChild;
        stage.Show(screen);
        // The day is chosen before the month, so that the change of the month has to correct it.
        Choose(screen._DateMenu, "DayItem_31");
        Choose(screen._YearMenu, "YearItem_2012");
        // Items count from 0, so index 1 is February. It has 29 days in the leap year 2012, so the
        // day menu shrinks to 29 items and the chosen 31 becomes 29.
        screen._MonthMenu.pSelectedWidget = screen._MonthMenu._Menu.GetWidgetAt(1);
        Assert.Equal(29, screen._DateMenu._Menu.pChildWidgets.Count);
        screen._TxtChildName.pText = "Marigold";
        stage.SetResponse("RegisterChild", new RegistrationResult());
        stage.Tap(screen._BtnAddPlayer);
        Assert.Equal(new DateTime(2012, 2, 29), stage.GetSentRecord<ChildRegistrationData>("RegisterChild", "childRegistrationData").BirthDate);
        Assert.True(LoginScreenStage.Screens._UIChildLogin.pVisibleInHierarchy);
    }

    /// <summary>The guest's progress, which was played last on this device, now belongs to this child.</summary>
    [Fact]
    public void A_new_child_that_takes_over_the_guest_is_selected()
    {
        using var stage = new LoginScreenStage();
        BecomeGuest();
        stage.SetResponse("LoginParent", LoginScreenStage.CreateFamily("Robin", "Wren"));
        // An older choice, which the takeover of the guest must replace.
        LoginScreenStage.Store.SetText("LastLoginChildparent-id", "robin-id");
        stage.Login("robin@example.com", "feather");
        stage.Tap(LoginScreenStage.Screens._UIChildLogin._BtnAddChild);
        UIAddChild screen = LoginScreenStage.Screens._UIAddChild;
        Choose(screen._YearMenu, "YearItem_2012");
        screen._MonthMenu.pSelectedWidget = screen._MonthMenu._Menu.GetWidgetAt(1);
        Choose(screen._DateMenu, "DayItem_3");
        screen._TxtChildName.pText = "Marigold";
        // CreateFamily turns the name Marigold into the ID "marigold-id", so this ID matches the
        // player in the next LoginParent response and the screen can select it.
        stage.SetResponse("RegisterChild", new RegistrationResult { UserID = "marigold-id" });
        stage.SetResponse("LoginParent", LoginScreenStage.CreateFamily("Robin", "Wren", "Marigold"));
        stage.Tap(screen._BtnAddPlayer);
        Assert.Equal("Marigold", LoginScreenStage.Screens._UIChildLogin.pCurrentChildData!._Info.UserName);
        // The player returns through the title screen, which logs in automatically.
        EngineObject.Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfLoginScreens")!);
        LoginScreenStage.Screens._UILogin.Login();
        stage.WaitForResponses();
        // The new child has also become the remembered player, otherwise this login would go to
        // Robin.
        Assert.Equal("marigold-id", LoginManager.pChildID);
    }

    /// <summary>The services treat a name with combining accents as the same name, and would respond that the player already exists.</summary>
    [Fact]
    public void A_duplicate_player_name_is_refused_however_its_accents_are_written()
    {
        using var stage = new LoginScreenStage();
        LoginManager.pParentInfo = LoginScreenStage.CreateFamily("Zoé");
        UIAddChild screen = LoginScreenStage.Screens._UIAddChild;
        stage.Show(screen);
        Choose(screen._YearMenu, "YearItem_2012");
        screen._MonthMenu.pSelectedWidget = screen._MonthMenu._Menu.GetWidgetAt(1);
        Choose(screen._DateMenu, "DayItem_3");
        // The same name in lower case, with the accent as a separate combining character. A plain
        // comparison of the characters would not find the duplicate.
        screen._TxtChildName.pText = "zoe\u0301";
        stage.SetResponse("RegisterChild", new RegistrationResult());
        stage.Tap(screen._BtnAddPlayer);
        // The message repeats the name as it was typed, not as it is stored in the family.
        Assert.Contains("zoe\u0301 already", LoginScreenStage.DialogText);
        // The duplicate is found on the device, before a request is sent.
        Assert.DoesNotContain("RegisterChild", stage.Calls);
    }

    /// <summary>
    /// Writes the store entries of a device that has a guest account not yet taken over. The store
    /// belongs to the running game, so the stage has to exist before this call.
    /// </summary>
    private static void BecomeGuest()
    {
        LoginScreenStage.Store.SetInt("GUEST_ACCOUNT_CREATED", 1);
        LoginScreenStage.Store.SetInt("GUEST_AGE_CHECK", 1);
        LoginScreenStage.Store.SetInt("GUEST_AGE_OVER_17", 1);
    }

    /// <summary>
    /// Assigns the selection directly, without a tap or a frame in between, so the menu must
    /// contain the item already.
    /// </summary>
    private static void Choose(UIDropDown menu, string item) => menu.pSelectedWidget = menu._Menu.FindWidget(item);
}
