namespace Veltrix.Accounts;

/// <summary>
/// Leads from the title into the game: downloads what is missing and then loads the player's scene. As long as nobody can
/// sign in, the one player of this device is signed in by itself.
/// </summary>
public class LoginManager : Singleton<LoginManager>
{
    /// <summary>The scene of a player who has left none.</summary>
    public string _FirstScene = "";

    public bool EnableSilentLogin;

    private bool mStartsPrefetch;

    public static ParentLoginInfo? pParentInfo { get; set; }

    public static bool pShowRegistrationPage { get; set; }

    public static bool pRewardForRegistering { get; set; }

    /// <summary>The player has just registered, and the first scene is to reward it.</summary>
    public bool pAchievementOnRegister { get; set; }

    public static bool pTestUserPolicy { get; set; }

    /// <summary>Forgets what belongs to one sign-in.</summary>
    public void Reset() => mStartsPrefetch = false;

    /// <summary>The player wants to begin: asks whether what is missing may be downloaded.</summary>
    public void ShowPrefetchPermissionDB()
    {
        if (PrefetchManager.pInstance == null || !PrefetchManager.pInstance.CanShowPermissionDB(Owner))
        {
            OnPrefetchPermissionAccepted();
        }
    }

    public void OnPrefetchPermissionAccepted() => mStartsPrefetch = true;

    public void OnPrefetchPermissionRejected()
    {
        Veltrix.Ui.UI? title = Finder.OfType<UITapToStart>(includeInactive: true);
        if (title != null)
        {
            title.pVisible = true;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        PrefetchManager.pOnPrefetchingDone += EnterGame;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        ResourceManager.DestroyLoadScreen();
        PrefetchManager.Init();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PrefetchManager.pOnPrefetchingDone -= EnterGame;
    }

    protected override void OnFrame()
    {
        if (mStartsPrefetch && PrefetchManager.pIsVersionDownloadComplete)
        {
            mStartsPrefetch = false;
            PrefetchManager.ShowDownloadProgress();
            PrefetchManager.StartPrefetch();
        }
    }

    /// <summary>An update can have taken a scene away; and who stood before the title wants to go on.</summary>
    private static bool CanReturnTo(string scene) => scene != ResourceManager.pCurrentLevel && ResourceManager.HasLevel(scene);

    private void EnterGame()
    {
        PrefetchManager.Kill();
        UserState.Init();
        string saved = UserState.GetSavedScene() ?? "";
        ResourceManager.LoadLevel(CanReturnTo(saved) ? saved : _FirstScene);
    }
}
