namespace Veltrix.Accounts;

// The players' credentials on this device, encrypted with the secret of this installation.
public partial class LoginManager
{
    internal const string REM_USER_NAME = "REM_USER_NAME";
    internal const string REM_PASSWORD = "REM_PASSWORD";

    /// <summary>A new password for which the server's response is missing; it may be the valid one already.</summary>
    private const string REM_WANTED_PASSWORD = "REM_WANTED_PASSWORD";

    /// <summary>The name in a registration for which the server's response is missing; the guest's progress may belong to that account already.</summary>
    private const string REM_NEW_NAME = "REM_NEW_NAME";
    private const string REM_NEW_PASSWORD = "REM_NEW_PASSWORD";

    private const string HAS_LOGGED_OUT = "HAS_LOGGED_OUT";

    /// <summary>Id of this device, which is also the name of its guest.</summary>
    public static string pMacAddress => TripleDES.EncryptUnicode(ProductConfig.pApiKey + MobileUtilities.GetUniqueID(), ProductConfig.pSecret)!;

    /// <summary>Whether a player with an account has logged out on this device, and nobody has logged in since.</summary>
    public static bool pHasLoggedOut => Runtime.Current.Store.GetInt(HAS_LOGGED_OUT) != 0;

    /// <summary>Loads the stored name and password, and returns whether there are any. Unreadable ones are deleted.</summary>
    public bool IsUserInfoSaved()
    {
        if (!Runtime.Current.Store.Has(REM_USER_NAME))
        {
            return false;
        }
        if (LoadEncrypted(REM_USER_NAME) is { } name && LoadEncrypted(REM_PASSWORD) is { } password)
        {
            (pUserName, pPassword) = (name, password);
            return true;
        }
        DeleteUserCredentials();
        return false;
    }

    public void SaveUserCredentials()
    {
        StoreEncrypted(REM_USER_NAME, pUserName);
        StoreEncrypted(REM_PASSWORD, pPassword);
        Runtime.Current.Store.Remove(REM_WANTED_PASSWORD);
        Runtime.Current.Store.Remove(HAS_LOGGED_OUT);
        DeletePendingRegistration();
    }

    public static void DeleteUserCredentials()
    {
        if (Runtime.Current.Store.Has(REM_USER_NAME))
        {
            Runtime.Current.Store.SetInt(HAS_LOGGED_OUT, 1);
        }
        Runtime.Current.Store.Remove(REM_USER_NAME);
        Runtime.Current.Store.Remove(REM_PASSWORD);
        Runtime.Current.Store.Remove(REM_WANTED_PASSWORD);
    }

    /// <summary>Returns the name and password of a registration for which the server's response is missing.</summary>
    internal static (string Name, string Password)? LoadPendingRegistration() =>
        Runtime.Current.Store.Has(REM_NEW_NAME) && LoadEncrypted(REM_NEW_NAME) is { } name && LoadEncrypted(REM_NEW_PASSWORD) is { } password
            ? (name, password)
            : null;

    internal static void DeletePendingRegistration()
    {
        Runtime.Current.Store.Remove(REM_NEW_NAME);
        Runtime.Current.Store.Remove(REM_NEW_PASSWORD);
    }

    /// <summary>
    /// Switches from the stored password to the new one that the server has not confirmed. Returns false if there is none. The new
    /// one stays stored until a login succeeds, because this try may also fail, or come while the account is locked.
    /// </summary>
    private static bool TryUnconfirmedPassword()
    {
        DeviceStore store = Runtime.Current.Store;
        if (!store.Has(REM_WANTED_PASSWORD) || pPassword != LoadEncrypted(REM_PASSWORD) || pUserName != LoadEncrypted(REM_USER_NAME)
            || LoadEncrypted(REM_WANTED_PASSWORD) is not { } newPassword || newPassword == pPassword)
        {
            return false;
        }
        pPassword = newPassword;
        return true;
    }

    private static void StoreEncrypted(string key, string text) =>
        Runtime.Current.Store.SetText(key, TripleDES.EncryptUnicode(text, ProductConfig.pSecret) ?? "");

    private static string? LoadEncrypted(string key)
    {
        try
        {
            return TripleDES.DecryptUnicode(Runtime.Current.Store.GetText(key), ProductConfig.pSecret);
        }
        catch (ArgumentException failure)
        {
            EngineLog.Info("exception = " + failure);
            return null;
        }
    }
}
