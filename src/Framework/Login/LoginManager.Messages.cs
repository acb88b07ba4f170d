using Veltrix.Ui;

namespace Veltrix.Accounts;

// Messages for the player about problems with an account.
public partial class LoginManager
{
    public LocaleString _NoNetworkTitleMsg = new("Connection Error!");
    public LocaleString _RetryText = new("Try again");
    /// <summary>Replaces all connection messages while the device has fewer bytes of free storage than <see cref="_MinFreeStorage"/>.</summary>
    public LocaleString _StorageFullText = new("There is no room left on this device, so nothing can be saved. Please free some, and try again.");

    public long _MinFreeStorage = 2_000_000;
    public List<MessageByUserStatus> _MessageByUserStatus = [];
    public List<ConnectivityErrorMessage> _ConnectivityErrorMessage = [];

    /// <summary>Raised when a message is shown, because the connection may be the reason.</summary>
    public static event Action? pOnMessageShown;

    public string? GetMessageByUserStatus(MembershipUserStatus status) =>
        _MessageByUserStatus.Find(entry => entry._UserStatus == status)?._Message.GetLocalizedString();

    /// <summary>
    /// Returns the message for a connection error. If the device's storage is full, it returns that message, because services on the
    /// device fail for this reason.
    /// </summary>
    public string? GetConnectivityErrorMessage(ConnectivityError place) => Runtime.Current.Device.FreeStorage < _MinFreeStorage
        ? _StorageFullText.GetLocalizedString()
        : _ConnectivityErrorMessage.Find(entry => entry._ErrorLocation == place)?._Message.GetLocalizedString();

    /// <summary>Shows a message with an OK button that sends <paramref name="okMessage"/> to an object.</summary>
    public static UIGenericDB? ShowMessageDialog(string text, string title, string okMessage, SceneObject? messageObject)
    {
        pOnMessageShown?.Invoke();
        return GameUtilities.DisplayGenericDB("PfUIGenericDB", text, title, messageObject, okMessage);
    }

    /// <summary>Whether the device is online; if not, shows a message.</summary>
    public static bool CheckForConnection(ConnectivityError place)
    {
        if (Utilities.IsConnectedToWWW())
        {
            return true;
        }
        if (pInstance != null)
        {
            ShowMessageDialog(pInstance.GetConnectivityErrorMessage(place) ?? "", pInstance._NoNetworkTitleMsg.GetLocalizedString(), "OnDBClose", null);
        }
        return false;
    }

    /// <summary>Shows or hides the loading indicator, which blocks all taps.</summary>
    public static void ShowWaiting(bool isWaiting)
    {
        UICursorManager.SetCursor(isWaiting ? "Loading" : "Arrow", false);
        UICursorManager.ShowExclusiveLoadingGear(isWaiting);
    }
}

public class MessageByUserStatus
{
    public MembershipUserStatus _UserStatus;
    public LocaleString _Message = new();
}

public class ConnectivityErrorMessage
{
    public ConnectivityError _ErrorLocation;
    public LocaleString _Message = new();
}

/// <summary>Where a connection failed.</summary>
public enum ConnectivityError
{
    APPLICATION_FIRST_LAUNCH,
    PARENT_LOGIN,
    LOGIN_SCENE,
    REGISTER_SCENE,
    SERVER_ERROR,
    DEFAULT,
}
