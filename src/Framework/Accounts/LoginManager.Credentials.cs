namespace Veltrix.Accounts;

/// <summary>What this device remembers of its players, enciphered with the secret of this installation.</summary>
public partial class LoginManager
{
    internal const string REM_USER_NAME = "REM_USER_NAME";
    internal const string REM_PASSWORD = "REM_PASSWORD";

    /// <summary>A new password for which the server's answer is not there yet, or was lost: it may be the right one by now.</summary>
    private const string REM_WANTED_PASSWORD = "REM_WANTED_PASSWORD";

    /// <summary>The id of this device, which is the name of its guest.</summary>
    public static string pMacAddress => TripleDES.EncryptUnicode(ProductConfig.pApiKey + MobileUtilities.GetUniqueID(), ProductConfig.pSecret)!;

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
    }

    public static void DeleteUserCredentials()
    {
        Runtime.Current.Store.Remove(REM_USER_NAME);
        Runtime.Current.Store.Remove(REM_PASSWORD);
        Runtime.Current.Store.Remove(REM_WANTED_PASSWORD);
    }

    /// <summary>Puts the password that the player wanted in place of the remembered one, when that is the one refused.</summary>
    private static bool TurnToWantedPassword()
    {
        DeviceStore store = Runtime.Current.Store;
        if (!store.Has(REM_WANTED_PASSWORD) || pPassword != Recall(REM_PASSWORD) || pUserName != Recall(REM_USER_NAME) || Recall(REM_WANTED_PASSWORD) is not { } wanted)
        {
            return false;
        }
        store.Remove(REM_WANTED_PASSWORD);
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
