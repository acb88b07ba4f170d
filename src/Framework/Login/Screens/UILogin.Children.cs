using System.Linq;

namespace Veltrix.Accounts;

// From the parent's login to the child who plays.
public partial class UILogin
{
    private readonly List<string> mChildren = [];
    private bool mIsChildAdded;

    /// <summary>Whether the player has pressed the login button, and so can be asked which child wants to play.</summary>
    private bool mCanChooseChild;

    /// <summary>Logs the parent in with the name and password from the login manager.</summary>
    public void DoLogin() =>
        LoginManager.pInstance!.LoginParent(LoginManager.pUserName, LoginManager.pPassword, "", "", ParentLoginServiceResponse, null);

    private void ParentLoginServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        if (!response._Status)
        {
            ShowMessage(response._Message);
            return;
        }
        LoginManager manager = LoginManager.pInstance!;
        manager.pAchievementOnRegister = true;
        if (!mIsChildAdded)
        {
            manager.GetChildList(ChildListServiceResponse);
        }
        else if (manager._AutoChildLogin)
        {
            LoginChild();
        }
        else
        {
            ShowChildren();
        }
    }

    /// <summary>
    /// Continues with the parent's children. The first child is only created if the server has answered that there are none, not if
    /// the call failed.
    /// </summary>
    private void ChildListServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        if (response is { _Status: false, _Message: "" })
        {
            AddPlayer();
        }
        else if (!response._Status)
        {
            ShowMessage(response._Message);
        }
        else if (mCanChooseChild && ShouldChooseChild())
        {
            ShowChildren();
        }
        else
        {
            LoginChild();
        }
    }

    /// <summary>Whether the player has to choose a child. An email address stands for the whole family, a player's name for a single child.</summary>
    private static bool ShouldChooseChild() =>
        pChildren.Length > (LoginManager.pInstance!._AutoChildLogin ? 1 : 0) && !pChildren.Any(IsNamed);

    /// <summary>Whether this child's name was typed. A child may be named like the parent's email address, which still stands for the whole family.</summary>
    private static bool IsNamed(UserLoginInfo child) => IsTyped(child.UserName) && !IsTyped(LoginManager.pParentInfo?.Email);

    private static bool IsTyped(string? name) => IsSameName(name, LoginManager.pUserName);

    private void ShowChildren()
    {
        pContainer.pVisible = true;
        pContainer.ShowUI(pContainer._UIChildLogin, showBackButton: false, enableTabs: false);
    }

    /// <summary>Logs in the child whose name was typed, else the one who played last on this device, else the first.</summary>
    private void LoginChild()
    {
        UserLoginInfo? child = pChildren.FirstOrDefault(IsNamed) ?? UIChildLogin.FindLastPlayed() ?? pChildren.FirstOrDefault();
        if (child is null)
        {
            ShowMessage(LoginManager.pInstance!.GetConnectivityErrorMessage(ConnectivityError.SERVER_ERROR));
            return;
        }
        LoginManager.pInstance!.LoginChild(LoginManager.pParentInfo!.ApiToken, child.UserID, LoginManager.pLocale, null, ChildLoginServiceResponse);
    }

    private void ChildLoginServiceResponse(LoginServiceResponse response)
    {
        if (!response._Status)
        {
            ShowMessage(response._Message);
            return;
        }
        VlxDebug.Log("Child logged in successfully");
    }

    /// <summary>Creates a parent's first child, with the name that was used to log in.</summary>
    private void AddPlayer()
    {
        LoginManager manager = LoginManager.pInstance!;
        string name = LoginManager.pUserName;
        if (!IsPlayerName(name))
        {
            ShowChildError(manager.GetMessageByUserStatus(MembershipUserStatus.InvalidChildUserName));
        }
        else if (mChildren.Count >= manager._MaxNumChild)
        {
            ShowChildError(pContainer._UIChildLogin._NumChildError.GetLocalizedString());
        }
        else
        {
            BeginWaiting();
            manager.RegisterChild(
                ProductConfig.pProductName,
                LoginManager.pParentInfo!.ApiToken,
                name,
                DateTime.MinValue,
                "Girl",
                syncGuestAccount: true,
                suggestAvatarName: true,
                ChildRegistrationServiceResponse);
        }
    }

    private void ChildRegistrationServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        if (response._Status)
        {
            mChildren.Add(LoginManager.pUserName);
            mIsChildAdded = true;
            DoLogin();
        }
        else
        {
            ShowChildError(response._Message);
        }
    }

    /// <summary>Reports that no child was created. If the form is shown, the player can change the name; an automatic login starts again.</summary>
    private void ShowChildError(string? message)
    {
        if (pIsShown)
        {
            Reopen();
        }
        ShowMessage(message, callsOnDBClose: !pIsShown);
    }
}
