/*
 * Drives the password change and password recovery screens against faked services and checks which
 * dialog the player ends up with. Both tests open a screen on a LoginScreenStage, fill in its text
 * fields, tap submit, and then compare the recorded service calls and the dialog text. The
 * response has to be registered before the tap, because the tap is what sends the request.
 */
namespace Framework.Tests.Login.Screens;

public sealed class PasswordTests
{
    [Theory]
    [InlineData(MembershipUserStatus.Success, "acorns")]
    [InlineData(MembershipUserStatus.InvalidPassword, "feather")]
    public void Only_a_changed_password_is_remembered(MembershipUserStatus status, string remembered)
    {
        using var stage = new LoginScreenStage();
        (LoginManager.pUserName, LoginManager.pPassword) = ("Robin", "feather");
        // The old login is stored first, so the end of the test can show that it is still saved
        // and that pPassword changes only on success: "acorns" after Success, still "feather"
        // after InvalidPassword.
        stage.Manager.SaveUserCredentials();
        stage.Services.Responses["UpdateParent"] = _ => $"<MembershipUserStatus>{status}</MembershipUserStatus>";
        UIChangePassword screen = LoginScreenStage.Create<UIChangePassword>("pfuichangepassword", "PfUiChangePassword");
        screen._TxtOldPassword.pText = "feather";
        screen._TxtNewPassword.pText = "acorns";
        screen._TxtConfirmPassword.pText = "Acorns";
        stage.Tap(screen._BtnSubmit);
        // "Acorns" and "acorns" differ only in case, which is enough to keep the request from
        // being sent.
        Assert.Equal("", stage.Services.CalledMethods);
        screen._TxtConfirmPassword.pText = "acorns";
        stage.Tap(screen._BtnSubmit);
        Assert.Equal("UpdateParent", stage.Services.CalledMethods);
        Assert.Equal(
            (status == MembershipUserStatus.Success ? screen._ChangePasswordSuccess : screen._ChangePasswordFailed)._Text, LoginScreenStage.DialogText);
        Assert.True(stage.Manager.IsUserInfoSaved());
        Assert.Equal(remembered, LoginManager.pPassword);
        stage.CloseDialog();
        // The variable still holds a reference here, so this relies on the overloaded == that
        // treats a destroyed screen as equal to null; Assert.Null would fail.
        Assert.True(screen == null);
    }

    [Theory]
    [InlineData("robin", null, "")]
    [InlineData("robin@example.com", MembershipUserStatus.Success, "RecoverPassword")]
    [InlineData("robin@example.com", MembershipUserStatus.InvalidEmail, "RecoverPassword")]
    public void Password_recovery_shows_its_result(string email, MembershipUserStatus? status, string calls)
    {
        using var stage = new LoginScreenStage();
        stage.Services.Responses["RecoverPassword"] = _ => $"<MembershipUserStatus>{status}</MembershipUserStatus>";
        UIPasswordRecover screen = LoginScreenStage.Screens._UIPasswordRecover;
        stage.Show(screen);
        screen._TxtEmail.pText = email;
        screen._TxtUserName.pText = "Robin";
        stage.Tap(screen._BtnSubmit);
        // For "robin" the list stays empty: the address is refused before a request is made, with
        // the message that InvalidEmail maps to, so the null status is never sent as a response.
        Assert.Equal(calls, stage.Services.CalledMethods);
        Assert.Equal(
            status switch
            {
                null => stage.Manager.GetMessageByUserStatus(MembershipUserStatus.InvalidEmail),
                MembershipUserStatus.Success => screen._PasswodRecoverSuccess._Text.Replace("{0}", Runtime.Current.UserFolder.Root, StringComparison.Ordinal),
                _ => screen._PasswodRecoverFailed._Text,
            },
            LoginScreenStage.DialogText);
        stage.CloseDialog();
        Assert.True(screen._BtnSubmit.pInteractableInHierarchy);
    }
}
