namespace Brindlemoor.Accounts;

/// <summary>Signs the player in. For now a local player is signed in by itself.</summary>
public partial class LoginManager : Singleton<LoginManager>
{
    public bool EnableSilentLogin;

    public static object? pParentInfo { get; set; }

    public static bool pShowRegistrationPage { get; set; }

    public static bool pRewardForRegistering { get; set; }

    public static bool pTestUserPolicy { get; set; }

    /// <summary>Forgets what belongs to one sign-in.</summary>
    public void Reset()
    {
    }

    /// <summary>Starts the download of what the game needs; on this device nobody has to be asked.</summary>
    public void ShowPrefetchPermissionDB() => PrefetchManager.StartPrefetch();
}
