using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Opens the login screens above a running game, so that a guest can register or another player log in.</summary>
public class LoginPopup : UI
{
    /// <summary>The login screens that lie in the pop-up.</summary>
    public UILoginRegisterCommon _Screens;

    /// <summary>Who is told that the player went back to the game, and by which message.</summary>
    public SceneObject? _MessageObject;

    public string _MessageName = "";

    /// <summary>Begins with the log-in, for somebody who has an account; otherwise with the registration.</summary>
    public bool pBeginsWithLogin { get; set; }

    private bool mHasGame;

    /// <summary>The pop-up has ended, in whatever way.</summary>
    public static event Action? OnExit;

    /// <summary>The open pop-up.</summary>
    public static LoginPopup? pInstance { get; private set; }

    /// <summary>The player goes back to the game.</summary>
    public void OnLoginDone()
    {
        if (mHasGame && ProductConfig.pToken.Length == 0)
        {
            // A parent has logged in and no child, and the game behind has ended. Its guest begins anew, unless an account has taken it over.
            GameUtilities.LogOutAndReload(deleteCredential: !LoginManager.CheckGuestAccountSynchedStatus);
            return;
        }
        if (_MessageObject != null)
        {
            _MessageObject.Send(_MessageName);
        }
        Destroy(Owner);
    }

    /// <summary>Ends the game of who played so far: the new player's begins anew.</summary>
    public void DestroyStateManager()
    {
        PlayerPairData.Reset();
        GamePairData.Reset();
        foreach (Subject subject in GameUtilities.pSubjects)
        {
            subject.End?.Invoke();
        }
    }

    /// <summary>Has the next scene reward the registration.</summary>
    public void SetRegisterAchievement() => LoginManager.pInstance!.pAchievementOnRegister = true;

    protected override void OnCreated()
    {
        pInstance = this;
        base.OnCreated();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
        mHasGame = ProductConfig.pToken.Length > 0;
        _Screens.pVisible = true;
        _Screens.ShowUI(pBeginsWithLogin ? _Screens._UILogin : _Screens._UIRegister, showBackButton: true, enableTabs: true);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance._EnableSilentLogin = true;
        }
        OnExit?.Invoke();
    }
}
