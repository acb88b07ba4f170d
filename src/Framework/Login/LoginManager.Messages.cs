using Veltrix.Ui;

namespace Veltrix.Accounts;

// What the player reads when something about an account does not work.
public partial class LoginManager
{
    public LocaleString _NoNetworkTitleMsg = new("Connection Error!");
    public LocaleString _RetryText = new("Try again");
    /// <summary>Takes the place of all messages about connections while there are fewer bytes of free storage than <see cref="_LeastStorage"/>.</summary>
    public LocaleString _StorageFullText = new("There is no room left on this device, so nothing can be saved. Please free some, and try again.");

    public long _LeastStorage = 2_000_000;
    public List<MessageByUserStatus> _MessageByUserStatus = [];
    public List<ConnectivityErrorMessage> _ConnectivityErrorMessage = [];

    /// <summary>Raised when a message is shown: the connection may be the reason.</summary>
    public static event Action? pOnMessageShown;

    public string? GetMessageByUserStatus(MembershipUserStatus status) => _MessageByUserStatus.Find(entry => entry._UserStatus == status)?._Message.GetLocalizedString();

    /// <summary>What failed at a place. Services on this device fail with it when it is full.</summary>
    public string? GetConnectivityErrorMessage(ConnectivityError place) => Runtime.Current.Device.FreeStorage < _LeastStorage
        ? _StorageFullText.GetLocalizedString()
        : _ConnectivityErrorMessage.Find(entry => entry._ErrorLocation == place)?._Message.GetLocalizedString();

    /// <summary>Shows a message with an OK button that sends a message of its own to an object.</summary>
    public static UIGenericDB? ShowMessageDialog(string text, string title, string okMessage, SceneObject? messageObject)
    {
        pOnMessageShown?.Invoke();
        return GameUtilities.DisplayGenericDB("PfUIGenericDB", text, title, messageObject, okMessage);
    }

    /// <summary>Whether the device is online; if not, the player is told.</summary>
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

    /// <summary>Shows, whatever the input, that the player has to wait, and keeps taps away meanwhile.</summary>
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
