using System.Linq;

namespace Veltrix.Accounts;

// From a parent's login to the child that plays.
public partial class UILogin
{
    private readonly List<string> mChildren = [];
    private bool mIsChildAdded;

    /// <summary>The player has pressed the button, and can be asked who of the family wants to play.</summary>
    private bool mMayChoose;

    /// <summary>Logs the parent in under the name and password that the login manager has.</summary>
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

    /// <summary>Only a server that has answered without children makes the first one: a lost connection tells nothing about them.</summary>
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
        else if (mMayChoose && HasChoice())
        {
            ShowChildren();
        }
        else
        {
            LoginChild();
        }
    }

    /// <summary>An address stands for the whole family, a player's name for one of it.</summary>
    private static bool HasChoice() =>
        pChildren.Length > (LoginManager.pInstance!._AutoChildLogin ? 1 : 0) && !pChildren.Any(IsNamed);

    /// <summary>Some call their first player by the address, which still stands for all.</summary>
    private static bool IsNamed(UserLoginInfo child) => IsTyped(child.UserName) && !IsTyped(LoginManager.pParentInfo?.Email);

    private static bool IsTyped(string? name) => IsSameName(name, LoginManager.pUserName);

    private void ShowChildren()
    {
        pContainer.pVisible = true;
        pContainer.ShowUI(pContainer._UIChildLogin, showBackButton: false, enableTabs: false);
    }

    /// <summary>Logs in whose name was typed, else who played last on this device, else the first.</summary>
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

    /// <summary>Makes a parent's first child, which is called as the parent has logged in.</summary>
    private void AddPlayer()
    {
        LoginManager manager = LoginManager.pInstance!;
        string name = LoginManager.pUserName;
        if (!IsPlayerName(name))
        {
            RefuseChild(manager.GetMessageByUserStatus(MembershipUserStatus.InvalidChildUserName));
        }
        else if (mChildren.Count >= manager._MaxNumChild)
        {
            RefuseChild(pContainer._UIChildLogin._NumChildError.GetLocalizedString());
        }
        else
        {
            BeginWaiting();
            manager.RegisterChild(ProductConfig.pProductName, LoginManager.pParentInfo!.ApiToken, name, DateTime.MinValue, "Girl", syncGuestAccount: true, suggestAvatarName: true, ChildRegistrationServiceResponse);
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
            RefuseChild(response._Message);
        }
    }

    /// <summary>Who sees the form can change the name; who was to be signed in without being asked begins anew.</summary>
    private void RefuseChild(string? message)
    {
        if (pIsShown)
        {
            Reopen();
        }
        ShowMessage(message, tellsWhenRead: !pIsShown);
    }
}
