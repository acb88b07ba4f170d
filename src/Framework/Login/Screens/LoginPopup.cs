using Veltrix.Sounds;
using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Opens the login screens over a running game, so that a guest can register or another player can log in.</summary>
public class LoginPopup : UI
{
    /// <summary>The login screens in the pop-up.</summary>
    public UILoginRegisterCommon _Screens;

    /// <summary>Receives the message <see cref="_MessageName"/> when the player returns to the game.</summary>
    public SceneObject? _MessageObject;

    public string _MessageName = "";

    /// <summary>Name of the scene behind the login screens after the game below has ended.</summary>
    public string _StandIn = "";

    /// <summary>A question that is asked first; the registration opens only if the player accepts. Without it, the registration opens at once.</summary>
    public UIWidget? _Offer;

    public UIButton? _BtnAccept;
    public UIButton? _BtnDecline;

    /// <summary>Whether to begin with the login screen instead of the registration.</summary>
    public bool pBeginsWithLogin { get; set; }

    private bool mHasLeftGame;

    /// <summary>Raised when the pop-up has closed, for whatever reason.</summary>
    public static event Action? OnExit;

    /// <summary>The open pop-up.</summary>
    public static LoginPopup? pInstance { get; private set; }

    /// <summary>Called when the player returns to the game.</summary>
    public void OnLoginDone()
    {
        if (mHasLeftGame)
        {
            // A parent has logged in, but no child. The previous guest starts again, unless an account has taken it over.
            GameUtilities.LogOutAndReload(deleteCredential: !LoginManager.CheckGuestAccountSynchedStatus);
            return;
        }
        if (_MessageObject != null)
        {
            _MessageObject.Send(_MessageName);
        }
        Destroy(Owner);
    }

    /// <summary>Ends the scene below while its player is still logged in. The screens stay until another scene begins to load.</summary>
    public IEnumerator LeaveGame()
    {
        if (mHasLeftGame || ProductConfig.pToken.Length == 0)
        {
            yield break;
        }
        mHasLeftGame = true;
        SoundChannel.KillAll();
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        ResourceManager.LeaveLevel(_StandIn);
        // Not sooner, because loading the stand-in scene must not close the screens.
        ResourceManager.LoadLevelStarted += OnNextScene;
        yield return Wait.While(static () => Runtime.Current.Scenes.IsChanging);
        // The new scene has its own cursors, so the loading indicator is shown again.
        LoginManager.ShowWaiting(true);
    }

    /// <summary>Removes the objects that the game below has left outside its scene, so that the new player starts without them.</summary>
    public void DestroyStateManager() => GameUtilities.RemoveLastingObjects();

    /// <summary>Makes the next scene reward the registration.</summary>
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
        if (_Offer == null)
        {
            ShowScreens();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnAccept)
        {
            _Offer!.pVisible = false;
            ShowScreens();
        }
        else if (widget == _BtnDecline)
        {
            OnLoginDone();
        }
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

    private void ShowScreens()
    {
        _Screens.pVisible = true;
        _Screens.ShowUI(pBeginsWithLogin ? _Screens._UILogin : _Screens._UIRegister, showBackButton: true, enableTabs: true);
    }

    private void OnNextScene(string scene) => Destroy(Owner);
}
