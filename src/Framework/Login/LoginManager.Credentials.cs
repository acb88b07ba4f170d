namespace Veltrix.Accounts;

// What this device remembers of its players, enciphered with the secret of this installation.
public partial class LoginManager
{
    internal const string REM_USER_NAME = "REM_USER_NAME";
    internal const string REM_PASSWORD = "REM_PASSWORD";

    /// <summary>A new password for which the server's answer is not there yet, or was lost: it may be the right one by now.</summary>
    private const string REM_WANTED_PASSWORD = "REM_WANTED_PASSWORD";

    /// <summary>The registration for which the answer is not there yet, or was lost: the guest's game may lie in that account by now.</summary>
    private const string REM_NEW_NAME = "REM_NEW_NAME";
    private const string REM_NEW_PASSWORD = "REM_NEW_PASSWORD";

    private const string HAS_LOGGED_OUT = "HAS_LOGGED_OUT";

    /// <summary>The id of this device, which is the name of its guest.</summary>
    public static string pMacAddress => TripleDES.EncryptUnicode(ProductConfig.pApiKey + MobileUtilities.GetUniqueID(), ProductConfig.pSecret)!;

    /// <summary>Somebody who had an account has logged out here, and nobody has logged in since.</summary>
    public static bool pHasLoggedOut => Runtime.Current.Store.GetInt(HAS_LOGGED_OUT) != 0;

    /// <summary>Fetches the remembered name and password, if there are any. What can't be read is deleted.</summary>
    public bool IsUserInfoSaved()
    {
        if (!Runtime.Current.Store.Has(REM_USER_NAME))
        {
            return false;
        }
        if (Recall(REM_USER_NAME) is { } name && Recall(REM_PASSWORD) is { } password)
        {
            (pUserName, pPassword) = (name, password);
            return true;
        }
        DeleteUserCredentials();
        return false;
    }

    public void SaveUserCredentials()
    {
        Remember(REM_USER_NAME, pUserName);
        Remember(REM_PASSWORD, pPassword);
        Runtime.Current.Store.Remove(REM_WANTED_PASSWORD);
        Runtime.Current.Store.Remove(HAS_LOGGED_OUT);
        ForgetRegistration();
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

    /// <summary>The name and password of a registration that may have counted, though nobody has heard of it.</summary>
    internal static (string Name, string Password)? RecallRegistration() =>
        Runtime.Current.Store.Has(REM_NEW_NAME) && Recall(REM_NEW_NAME) is { } name && Recall(REM_NEW_PASSWORD) is { } password ? (name, password) : null;

    internal static void ForgetRegistration()
    {
        Runtime.Current.Store.Remove(REM_NEW_NAME);
        Runtime.Current.Store.Remove(REM_NEW_PASSWORD);
    }

    /// <summary>
    /// Puts the password that the player wanted in place of the remembered one, when that is the one refused. It stays known until
    /// somebody has logged in: this try can get lost, too, or come while the account rests.
    /// </summary>
    private static bool TurnToWantedPassword()
    {
        DeviceStore store = Runtime.Current.Store;
        if (!store.Has(REM_WANTED_PASSWORD) || pPassword != Recall(REM_PASSWORD) || pUserName != Recall(REM_USER_NAME)
            || Recall(REM_WANTED_PASSWORD) is not { } wanted || wanted == pPassword)
        {
            return false;
        }
        pPassword = wanted;
        return true;
    }

    private static void Remember(string key, string text) => Runtime.Current.Store.SetText(key, TripleDES.EncryptUnicode(text, ProductConfig.pSecret) ?? "");

    private static string? Recall(string key)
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
