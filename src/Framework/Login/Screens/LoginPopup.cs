using Veltrix.Sounds;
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

    /// <summary>The scene that lies behind the screens once they have ended the game below.</summary>
    public string _StandIn = "";

    /// <summary>Begins with the log-in, for somebody who has an account; otherwise with the registration.</summary>
    public bool pBeginsWithLogin { get; set; }

    private bool mHasLeftGame;

    /// <summary>The pop-up has ended, in whatever way.</summary>
    public static event Action? OnExit;

    /// <summary>The open pop-up.</summary>
    public static LoginPopup? pInstance { get; private set; }

    /// <summary>The player goes back to the game.</summary>
    public void OnLoginDone()
    {
        if (mHasLeftGame)
        {
            // A parent has logged in and no child. The guest of before begins anew, unless an account has taken it over.
            GameUtilities.LogOutAndReload(deleteCredential: !LoginManager.CheckGuestAccountSynchedStatus);
            return;
        }
        if (_MessageObject != null)
        {
            _MessageObject.Send(_MessageName);
        }
        Destroy(Owner);
    }

    /// <summary>Ends the place below while its player is still there. The screens stay until another scene is on its way.</summary>
    public IEnumerator LeaveGame()
    {
        if (mHasLeftGame || ProductConfig.pToken.Length == 0)
        {
            yield break;
        }
        mHasLeftGame = true;
        SoundChannel.KillAll();
        Runtime.Current.Scenes.Keep(Owner);
        ResourceManager.LeaveLevel(_StandIn);
        // Not sooner: the stand-in is no reason to go.
        ResourceManager.LoadLevelStarted += OnNextScene;
        yield return Wait.While(static () => Runtime.Current.Scenes.IsChanging);
        // The new scene has its own cursors.
        LoginManager.ShowWaiting(true);
    }

    /// <summary>Ends what the game below has left beyond its scene: the new player's begins anew.</summary>
    public void DestroyStateManager() => GameUtilities.EndSubjects();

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
        _Screens.pVisible = true;
        _Screens.ShowUI(pBeginsWithLogin ? _Screens._UILogin : _Screens._UIRegister, showBackButton: true, enableTabs: true);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ResourceManager.LoadLevelStarted -= OnNextScene;
        if (LoginManager.pInstance != null)
        {
            LoginManager.pInstance._EnableSilentLogin = true;
        }
        OnExit?.Invoke();
    }

    private void OnNextScene(string scene) => Destroy(Owner);
}
