namespace Veltrix.Accounts;

/// <summary>
/// Signs the player in and starts the game: from the title and the first download to the login screens, then loads the user's data
/// and the scene that the player left.
/// </summary>
public partial class LoginManager : Singleton<LoginManager>
{
    /// <summary>The scene for players without a saved one.</summary>
    public string _StartLevel = "";

    /// <summary>Used instead of <see cref="_StartLevel"/> if set.</summary>
    public string _FirstTimeUserStartLevel = "";

    /// <summary>Key of the tutorial that new players play first, in a scene of its own after the first one; empty if there is none.</summary>
    public string _FirstTutorialKey = "";

    /// <summary>How many children a parent may have.</summary>
    public int _MaxNumChild = 6;

    /// <summary>Whether to log in without showing the login screens; turned off if that fails.</summary>
    public bool _EnableSilentLogin = true;

    /// <summary>Whether a parent's new or only child logs in at once, without a choice.</summary>
    public bool _AutoChildLogin = true;

    /// <summary>Whether the first login after each start asks for the agreement, and not only when the server requires it.</summary>
    public bool _ShowGDPR = true;

    private readonly UserAgreement mUserAgreement = new();

    /// <summary>Receives the result of an operation.</summary>
    public delegate void Callback(LoginServiceResponse response);

    /// <summary>The parent account of the last login by name or as a guest.</summary>
    public static ParentLoginInfo? pParentInfo { get; set; }

    public static bool pLoginAsGuest { get; set; }

    public static string pLocale { get; private set; } = "";

    /// <summary>User name of the current or last login; this is the one that gets stored.</summary>
    public static string pUserName { get; set; } = "";

    public static string pPassword { get; set; } = "";

    /// <summary>User id of the child who plays.</summary>
    public static string pChildID { get; set; } = "";

    public static string pProductName { get; private set; } = "";

    public static bool pShowRegistrationPage { get; set; }

    public static int pRewardForRegistering { get; set; }

    /// <summary>Whether the player has just registered and is to be rewarded in the first scene.</summary>
    public bool pAchievementOnRegister { get; set; }

    /// <summary>Whether the next login asks for the agreement, whatever the server says.</summary>
    public bool pTestUserPolicy
    {
        get => mUserAgreement.pTestUserPolicy;
        set => mUserAgreement.pTestUserPolicy = value;
    }

    public bool IsAccountLinked => pParentInfo?.LinkedExternalUserData?.IsAccountLinked ?? false;

    public string GetUserID() => pParentInfo is not null && UserInfo.pInstance is { } user ? user.UserID : GUEST;

    public string GetUserName() => !pLoginAsGuest && pParentInfo is not null && UserInfo.pInstance?.Username is { } name ? name : GUEST;

    /// <summary>Resets the state of a login.</summary>
    public void Reset()
    {
        mGoToGame = false;
        mAchievementSuccessful = false;
        mAchievementTriggered = true;
        mShowPrefetchPermissionDB = true;
    }

    /// <summary>Clears the accounts and credentials of the last login.</summary>
    internal static void ForgetPlayer()
    {
        pParentInfo = null;
        pLoginAsGuest = false;
        pUserName = pPassword = pChildID = "";
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        PrefetchManager.pOnPrefetchingDone += OnPrefetchDone;
        pLocale = Utilities.GetLocaleLanguage();
        pProductName = ProductSettings.pInstance == null ? "" : ProductSettings.pInstance._ProductName;
        pTestUserPolicy = _ShowGDPR;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // The instance may come from an earlier login scene, but this scene has its own title.
        pInstance!.mShowPrefetchPermissionDB = true;
        SetActive(_ActivateOnPrefetchDone);
        PrefetchManager.Init();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PrefetchManager.pOnPrefetchingDone -= OnPrefetchDone;
    }

    protected override void OnFrame()
    {
        if (pInstance != this)
        {
            // The manager from an earlier login scene still does the work.
            return;
        }
        UpdatePrefetch();
        TriggerAchievements();
        if (CheckComponentInitCompletion())
        {
            PrefetchManager.Kill();
            GoToGame();
        }
        else
        {
            WatchComponents();
        }
    }
}

/// <summary>The result of an operation of the login manager.</summary>
public class LoginServiceResponse
{
    public bool _Status;

    /// <summary>Message for the player; null or empty if there is none.</summary>
    public string? _Message;

    /// <summary>Whether a registration has created nothing, because the name and password belong to an existing account.</summary>
    public bool _HasExistingAccount;
}
