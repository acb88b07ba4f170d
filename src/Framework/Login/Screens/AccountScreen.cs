using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Base of the account screens, with what they share: waiting for responses, showing messages and checking input.</summary>
public abstract class AccountScreen : UI
{
    /// <summary>Name of the widget below an edit box that explains what may be typed there.</summary>
    private const string NOTE = "Note";

    private protected static readonly Color CorrectColor = new(0f, 1f, 0f);
    private protected static readonly Color InvalidColor = new(1f, 0f, 0f);

    /// <summary>The children of the logged-in parent; empty if the response had no list.</summary>
    protected static UserLoginInfo[] pChildren => LoginManager.pParentInfo?.ChildList ?? [];

    /// <summary>Called when the player has closed a message that this screen showed.</summary>
    public abstract void OnDBClose();

    /// <summary>Shows a message in the generic dialog; if there is no text, shows a general error.</summary>
    protected void ShowMessage(string? text, bool callsOnDBClose = true)
    {
        if (string.IsNullOrEmpty(text))
        {
            text = LoginManager.pInstance!.GetConnectivityErrorMessage(ConnectivityError.DEFAULT);
        }
        LoginManager.ShowMessageDialog(text ?? "", "", nameof(OnDBClose), callsOnDBClose ? Owner : null);
    }

    protected void ShowMessage(MembershipUserStatus status, bool callsOnDBClose = true) =>
        ShowMessage(LoginManager.pInstance!.GetMessageByUserStatus(status), callsOnDBClose);

    /// <summary>Disables the screen and shows the loading indicator while a call is running.</summary>
    protected void BeginWaiting()
    {
        pState = WidgetState.DISABLED;
        LoginManager.ShowWaiting(true);
    }

    protected static WidgetState UsableIf(bool isUsable) => isUsable ? WidgetState.INTERACTIVE : WidgetState.DISABLED;

    protected static bool IsFilledIn(UIEditBox box) => box.pText.Length > 0 && box.IsValidText;

    /// <summary>Colours the typed text, and shows the explanation below while the text is not valid.</summary>
    protected static void ShowValidity(UIEditBox box, bool isValid, Color correct, Color invalid)
    {
        box.pTextColor = isValid ? correct : invalid;
        UIWidget? note = box.FindWidget(NOTE);
        if (note != null)
        {
            note.pVisible = !isValid && box.pText.Length > 0;
        }
    }

    /// <summary>Offers to take over the guest account of this device, if there is one that no account has taken over yet.</summary>
    protected static void OfferGuest(UIToggleButton toggle)
    {
        bool hasGuest = !LoginManager.CheckGuestAccountSynchedStatus;
        toggle.pChecked = hasGuest;
        toggle.pVisible = hasGuest;
    }

    /// <summary>Whether two names are the same for the server, which ignores upper and lower case and the way in which accents are encoded.</summary>
    protected static bool IsSameName(string? name, string? otherName) => string.Equals(name, otherName, StringComparison.InvariantCultureIgnoreCase);

    /// <summary>Whether a player can have this name. It has to be a single word, because it is also used to log in.</summary>
    protected static bool IsPlayerName(string name) => name.Length > 0 && !name.Any(char.IsWhiteSpace);

    protected static void ClosePopup()
    {
        if (LoginPopup.pInstance != null)
        {
            LoginPopup.pInstance.OnLoginDone();
        }
    }
}
