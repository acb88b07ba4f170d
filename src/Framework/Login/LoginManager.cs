namespace Veltrix.Accounts;

/// <summary>
/// Signs the player in and leads into the game: from the title through the first download to the login screens, and once
/// somebody is signed in, through the start of all that belongs to the user to the scene that the player left.
/// </summary>
public partial class LoginManager : Singleton<LoginManager>
{
    /// <summary>The scene of a player who has left none.</summary>
    public string _StartLevel = "";

    /// <summary>Takes the place of <see cref="_StartLevel"/> when it is set.</summary>
    public string _FirstTimeUserStartLevel = "";

    /// <summary>How many children a parent may have.</summary>
    public int _MaxNumChild = 6;

    /// <summary>Signs in without showing the login screens, as long as nothing speaks against it.</summary>
    public bool _EnableSilentLogin = true;

    /// <summary>A child that was made for a parent signs in at once.</summary>
    public bool _AutoChildLogin = true;

    /// <summary>Asks for the agreement at the first login of each run, not only when the server wants it.</summary>
    public bool _ShowGDPR = true;

    private readonly UserAgreement mUserAgreement = new();

    /// <summary>Told how an operation ended.</summary>
    public delegate void Callback(LoginServiceResponse response);

    /// <summary>The parent account of the last login by name or as a guest.</summary>
    public static ParentLoginInfo? pParentInfo { get; set; }

    public static bool pLoginAsGuest { get; set; }

    public static string pLocale { get; private set; } = "";

    /// <summary>The name of the login under way or made last; it is what gets remembered.</summary>
    public static string pUserName { get; set; } = "";

    public static string pPassword { get; set; } = "";

    /// <summary>The child who plays.</summary>
    public static string pChildID { get; set; } = "";

    public static string pProductName { get; private set; } = "";

    public static bool pShowRegistrationPage { get; set; }

    public static int pRewardForRegistering { get; set; }

    /// <summary>The player has just registered, and the first scene is to reward it.</summary>
    public bool pAchievementOnRegister { get; set; }

    /// <summary>Asks for the agreement at the next login whatever the server says.</summary>
    public bool pTestUserPolicy
    {
        get => mUserAgreement.pTestUserPolicy;
        set => mUserAgreement.pTestUserPolicy = value;
    }

    public bool IsAccountLinked => pParentInfo?.LinkedExternalUserData?.IsAccountLinked ?? false;

    public string GetUserID() => pParentInfo is not null && UserInfo.pInstance is { } user ? user.UserID : GUEST;

    public string GetUserName() => !pLoginAsGuest && pParentInfo is not null && UserInfo.pInstance?.Username is { } name ? name : GUEST;

    /// <summary>Forgets what belongs to one sign-in.</summary>
    public void Reset()
    {
        mGoToGame = false;
        mAchievementSuccessful = false;
        mAchievementTriggered = true;
        mShowPrefetchPermissionDB = true;
    }

    /// <summary>Forgets who was signed in.</summary>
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
        // Whoever does the work: this scene has a title of its own.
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
            // The one that came with an earlier login scene still does the work.
            return;
        }
        LeadToPrefetch();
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

/// <summary>How an operation of the login manager ended.</summary>
public class LoginServiceResponse
{
    public bool _Status;

    /// <summary>What the player is to read; empty or none when there is nothing to say.</summary>
    public string? _Message;

    /// <summary>A registration has made nothing: the name and password belong to an account that was there before.</summary>
    public bool _WasThere;
}
