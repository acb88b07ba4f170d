using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Screen with the player's friends, received and sent friend requests, and the ways to add friends.</summary>
public partial class UIFriends : UI
{
    public UIWidget _FriendsListTab;
    public UIWidget _AddFriendsTab;
    public UIButton _BtnFriends;
    public UIButton _BtnAddFriends;

    /// <summary>Shows the number of friends and the maximum.</summary>
    public UIWidget _FriendsListSize;

    public UiScrollMenu _UIFriendsMenu;

    /// <summary>Friend requests that the player has sent.</summary>
    public UiScrollMenu _UIPendingRequestsMenu;

    /// <summary>Input field for another player's friend code.</summary>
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

    /// <summary>Shown if the list of friends is empty.</summary>
    public UIWidget? _NoFriends;

    /// <summary>Shown if the player has sent no requests.</summary>
    public UIWidget? _NoRequests;

    private const string APPROVE = "BtnApproveFriend";
    private const string REJECT = "BtnRejectFriend";
    private const string REMOVE = "BtnRemoveFriend";

    private bool mHasGear;

    /// <summary>The player's own friend code; empty until it is loaded, and beginning with "?" if that failed.</summary>
    private string mPlayerBodyCode = "";

    /// <summary>Loaded data about the friends by user id, kept while the screen is open.</summary>
    public static Dictionary<string, BuddyData> pBuddyDatas { get; private set; } = [];

    public void PlayerBuddyCodeEventHandler(string code)
    {
        if (this != null)
        {
            mPlayerBodyCode = code;
            // A code beginning with "?" means that loading failed; opening the tab again repeats the request.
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
        UpdateSubmitButton();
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
        UpdateSubmitButton();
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
            RequestOwnCode();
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
        // The lists are separate screens and not children of the tabs, so they are shown and hidden here too.
        _FriendsListTab.Owner.IsActive = _UIFriendsMenu.pVisible = !isAdding;
        _AddFriendsTab.Owner.IsActive = _UIPendingRequestsMenu.pVisible = isAdding;
    }

    private void ClearCode()
    {
        _BuddyCode.pText = "";
        UpdateSubmitButton();
    }

    private void UpdateSubmitButton() =>
        _BtnSubmitBuddyCode.pState = _BuddyCode.pText.Trim().Length >= _BuddyCodeMinLength ? WidgetState.INTERACTIVE : WidgetState.DISABLED;

    private void RequestOwnCode()
    {
        if (UserInfo.pHasBuddyCodeFailed)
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

    /// <summary>Hides the loading gear, and tells the player if the response was lost.</summary>
    private void StopWaiting(bool isLost)
    {
        bool isAwaited = mHasGear;
        ShowGear(false);
        if (isAwaited && isLost)
        {
            FriendErrorMessages.ShowRequestFailed();
        }
    }

    /// <summary>Shows or hides the loading gear. It covers everything, so it must be hidden when the screen closes.</summary>
    private void ShowGear(bool show)
    {
        if (mHasGear != show)
        {
            mHasGear = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }
}
