using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Base of the screens about accounts: how they wait for an answer, and how they tell what went wrong.</summary>
public abstract class AccountScreen : UI
{
    /// <summary>Marks the line below a box that tells what may be typed there.</summary>
    private const string NOTE = "Note";

    private protected static readonly Color Correct = new(0f, 1f, 0f);
    private protected static readonly Color Invalid = new(1f, 0f, 0f);

    /// <summary>The children of the parent who is logged in; an answer without any has no list at all.</summary>
    protected static UserLoginInfo[] pChildren => LoginManager.pParentInfo?.ChildList ?? [];

    /// <summary>The player has read a message that this screen showed.</summary>
    public abstract void OnDBClose();

    /// <summary>Tells something in the generic dialog. Where nobody has a text for a failure, a general one takes its place.</summary>
    protected void ShowMessage(string? text, bool tellsWhenRead = true)
    {
        if (string.IsNullOrEmpty(text))
        {
            text = LoginManager.pInstance!.GetConnectivityErrorMessage(ConnectivityError.DEFAULT);
        }
        LoginManager.ShowMessageDialog(text ?? "", "", nameof(OnDBClose), tellsWhenRead ? Owner : null);
    }

    protected void ShowMessage(MembershipUserStatus status, bool tellsWhenRead = true) =>
        ShowMessage(LoginManager.pInstance!.GetMessageByUserStatus(status), tellsWhenRead);

    /// <summary>Takes no input until the answer to a call is there.</summary>
    protected void BeginWaiting()
    {
        pState = WidgetState.DISABLED;
        LoginManager.ShowWaiting(true);
    }

    protected static WidgetState UsableIf(bool isUsable) => isUsable ? WidgetState.INTERACTIVE : WidgetState.DISABLED;

    protected static bool IsFilledIn(UIEditBox box) => box.pText.Length > 0 && box.IsValidText;

    /// <summary>Colours what is typed, and shows the line below while it can't be right.</summary>
    protected static void Judge(UIEditBox box, bool isRight, Color correct, Color invalid)
    {
        box.pTextColor = isRight ? correct : invalid;
        UIWidget? note = box.FindWidget(NOTE);
        if (note != null)
        {
            note.pVisible = !isRight && box.pText.Length > 0;
        }
    }

    /// <summary>Offers to take over the guest of this device, when there is one that nobody has taken yet.</summary>
    protected static void OfferGuest(UIToggleButton toggle)
    {
        bool hasGuest = !LoginManager.CheckGuestAccountSynchedStatus;
        toggle.pChecked = hasGuest;
        toggle.pVisible = hasGuest;
    }

    /// <summary>Whether two names are one for the services, however their letters and accents are written.</summary>
    protected static bool IsSameName(string? name, string? other) => string.Equals(name, other, StringComparison.InvariantCultureIgnoreCase);

    /// <summary>A player's name is one word: it is also the name to log in with.</summary>
    protected static bool IsPlayerName(string name) => name.Length > 0 && !name.Any(char.IsWhiteSpace);

    protected static void ClosePopup()
    {
        if (LoginPopup.pInstance != null)
        {
            LoginPopup.pInstance.OnLoginDone();
        }
    }
}
