using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The player's friends, those who ask, those who were asked, and the ways to new ones.</summary>
public partial class UIFriends : UI
{
    public UIWidget _FriendsListTab;
    public UIWidget _AddFriendsTab;
    public UIButton _BtnFriends;
    public UIButton _BtnAddFriends;

    /// <summary>Tells how many friends there are, and how many there may be.</summary>
    public UIWidget _FriendsListSize;

    public UiScrollMenu _UIFriendsMenu;

    /// <summary>Those whom the player has asked.</summary>
    public UiScrollMenu _UIPendingRequestsMenu;

    /// <summary>For another player's code.</summary>
    public UIEditBox _BuddyCode;

    public UIWidget _PlayerBuddyCode;
    public UIButton _BtnSubmitBuddyCode;
    public UIButton _BtnInviteFriends;
    public int _BuddyCodeMinLength = 4;

    public LocaleString _CannotAddSelfTitleTxt = new("[Review] Error!");
    public LocaleString _FriendInvitedTitleTxt = new("[Review] Friend Invited");
    public LocaleString _InvalidFriendCodeTitleTxt = new("[Review] Invalid Code");
    public LocaleString _RejectFriendTitleTxt = new("[Review] Reject Request?");
    public LocaleString _RemoveFriendTitleTxt = new("[Review] Remove Friend?");
    public LocaleString _CannotAddSelfTxt = new("[Review] You cannot add yourself as a friend");
    public LocaleString _InvalidFriendCodeTxt = new("[Review] The code you entered is invalid");
    public LocaleString _AlreadyAddedFriendCodeTxt = new("[Review] Friend is already in your list");
    public LocaleString _FriendCodeAddedTxt = new("[Review] Friend has been added through buddy code");
    public LocaleString _RejectFriendTxt = new("[Review] Would you like to reject the friend request from");
    public LocaleString _RemoveFriendTxt = new("[Review] Would you like to remove your friend");

    /// <summary>What is known of the friends, by their user ids.</summary>
    public static Dictionary<string, BuddyData> pBuddyDatas { get; private set; } = [];

    /// <summary>Shows the friends as they stand now.</summary>
    public void UpdateFriendsList()
    {
    }
}
