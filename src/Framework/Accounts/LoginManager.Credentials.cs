namespace Veltrix.Accounts;

/// <summary>What this device remembers of its players, enciphered with the secret of this installation.</summary>
public partial class LoginManager
{
    internal const string REM_USER_NAME = "REM_USER_NAME";
    internal const string REM_PASSWORD = "REM_PASSWORD";

    /// <summary>The id of this device, which is the name of its guest.</summary>
    public static string pMacAddress => TripleDES.EncryptUnicode(ProductConfig.pApiKey + MobileUtilities.GetUniqueID(), ProductConfig.pSecret)!;

    /// <summary>Fetches the remembered name and password, if there are any. What can't be read is deleted.</summary>
    public bool IsUserInfoSaved()
    {
        DeviceStore store = Runtime.Current.Store;
        if (!store.Has(REM_USER_NAME))
        {
            return false;
        }
        try
        {
            string? name = TripleDES.DecryptUnicode(store.GetText(REM_USER_NAME), ProductConfig.pSecret);
            string? password = TripleDES.DecryptUnicode(store.GetText(REM_PASSWORD), ProductConfig.pSecret);
            if (name is not null && password is not null)
            {
                (pUserName, pPassword) = (name, password);
                return true;
            }
        }
        catch (ArgumentException failure)
        {
            EngineLog.Info("exception = " + failure);
        }
        DeleteUserCredentials();
        return false;
    }

    public void SaveUserCredentials()
    {
        DeviceStore store = Runtime.Current.Store;
        store.SetText(REM_USER_NAME, TripleDES.EncryptUnicode(pUserName, ProductConfig.pSecret) ?? "");
        store.SetText(REM_PASSWORD, TripleDES.EncryptUnicode(pPassword, ProductConfig.pSecret) ?? "");
    }

    public static void DeleteUserCredentials()
    {
        Runtime.Current.Store.Remove(REM_USER_NAME);
        Runtime.Current.Store.Remove(REM_PASSWORD);
    }
}
