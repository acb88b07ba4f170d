using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Gets the name of the place to which the player goes on.</summary>
public delegate void OnInviteSent(string nextState);

/// <summary>Asks whether a suggested player is to become a friend. Until friends can be invited, nobody is asked.</summary>
public class UiBuddyInvitePopup : UI
{
    public const string RES_PATH = "PfUiInviteBuddyPopup";

    public UIWidget _LastOnlineWidget;
    public UIWidget _XpLevel;
    public UIWidget _ProfileName;
    public UIPlayerWumble _WumbleContainer;
    public UIButton _BtnInvite;
    public UIButton _BtnClose;

    public static UiBuddyInvitePopup? Show(SuggestFriendListResult suggestFriend, OnInviteSent callback, string nextState)
    {
        callback(nextState);
        return null;
    }
}
