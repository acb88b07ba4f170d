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

    /// <summary>Says that there are no friends.</summary>
    public UIWidget? _NoFriends;

    /// <summary>Says that nobody was asked.</summary>
    public UIWidget? _NoRequests;

    private const string APPROVE = "BtnApproveFriend";
    private const string REJECT = "BtnRejectFriend";
    private const string REMOVE = "BtnRemoveFriend";

    private bool mHasGear;

    /// <summary>The player's own code, as it last came.</summary>
    private string mPlayerBodyCode = "";

    /// <summary>What is known of the friends, by their user ids, as long as the screen is open.</summary>
    public static Dictionary<string, BuddyData> pBuddyDatas { get; private set; } = [];

    public void PlayerBuddyCodeEventHandler(string code)
    {
        if (this != null)
        {
            mPlayerBodyCode = code;
            // What begins with it names a failure; the next look at the code asks again.
            _PlayerBuddyCode.pText = code.StartsWith('?') ? "?" : code;
            StopWaiting(isLost: code.StartsWith('?'));
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        ShowGear(true);
        pBuddyDatas = [];
        _UIFriendsMenu.pInitializeEvent.Add(FillRow);
        _UIPendingRequestsMenu.pInitializeEvent.Add(FillRow);
        AllowSubmit();
        ShowTab(isAdding: false);
        BuddyList.ReInit(UpdateFriendsList);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        BuddyList.RemoveSyncBuddyListEventHandler(UpdateFriendsList);
        pBuddyDatas = [];
        ShowGear(false);
    }

    protected override void OnValueChanged(UIEditBox editBox, string text)
    {
        base.OnValueChanged(editBox, text);
        AllowSubmit();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        mBuddy = null;
        if (widget.GetAbove<UIFriendDetails>(includeInactive: true) is var row && row != null && row.pBuddy is { } buddy)
        {
            OnRowClick(row, buddy, widget);
        }
        else if (widget == _BtnFriends)
        {
            ShowTab(isAdding: false);
        }
        else if (widget == _BtnAddFriends)
        {
            ShowTab(isAdding: true);
            ClearCode();
            AskForOwnCode();
        }
        else if (widget == _BtnSubmitBuddyCode)
        {
            ShowGear(true);
            BuddyManagerBrm.pInstance!.ValidateAndAddFriendByCode(_BuddyCode.pText, BuddyListHandler);
        }
        else if (widget == _BtnInviteFriends)
        {
            UIInviteFriends.Show();
        }
    }

    private void OnRowClick(UIFriendDetails row, Buddy buddy, UIWidget widget)
    {
        if (widget == row)
        {
            UIPlayerProfile.DisplayPlayerProfile(buddy.UserID, null, null);
        }
        else if (widget is UIPlayerWumble creature)
        {
            OtherPlayer.ShowCard(creature.pWumble, row.pActiveWumble);
        }
        else if (widget.Name == APPROVE)
        {
            Approve(buddy, row.pPlayerLevel);
        }
        else if (widget.Name == REJECT)
        {
            AskToRemove(buddy, _RejectFriendTxt, _RejectFriendTitleTxt);
        }
        else if (widget.Name == REMOVE)
        {
            AskToRemove(buddy, _RemoveFriendTxt, _RemoveFriendTitleTxt);
        }
    }

    private void ShowTab(bool isAdding)
    {
        // The lists are screens of their own, which no widget can hold.
        _FriendsListTab.Owner.IsActive = _UIFriendsMenu.pVisible = !isAdding;
        _AddFriendsTab.Owner.IsActive = _UIPendingRequestsMenu.pVisible = isAdding;
    }

    private void ClearCode()
    {
        _BuddyCode.pText = "";
        AllowSubmit();
    }

    private void AllowSubmit() => _BtnSubmitBuddyCode.pState = _BuddyCode.pText.Trim().Length >= _BuddyCodeMinLength ? WidgetState.INTERACTIVE : WidgetState.DISABLED;

    private void AskForOwnCode()
    {
        if (UserInfo.pIsBuddyCodeLost)
        {
            ShowGear(true);
            UserInfo.ForceGetBuddyCode(PlayerBuddyCodeEventHandler);
        }
        else if (mPlayerBodyCode.Length == 0)
        {
            ShowGear(true);
            UserInfo.GetBuddyCode(PlayerBuddyCodeEventHandler);
        }
    }

    /// <summary>What was to be read has come, or is lost.</summary>
    private void StopWaiting(bool isLost)
    {
        bool isAwaited = mHasGear;
        ShowGear(false);
        if (isAwaited && isLost)
        {
            FriendAnswers.TellLost();
        }
    }

    /// <summary>The gear covers everything, so it must not outlast the screen.</summary>
    private void ShowGear(bool show)
    {
        if (mHasGear != show)
        {
            mHasGear = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }
}
