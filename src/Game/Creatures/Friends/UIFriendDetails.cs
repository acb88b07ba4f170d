using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Row for a friend or a friend request; the widget's data is the <see cref="Buddy"/>.</summary>
public partial class UIFriendDetails : UIWidget
{
    public UIPlayerWumble _PlayerWumble;
    public UIWidget _WumbleLevel;
    public UIButton? _BtnAdd;
    public UIButton? _BtnReject;
    public UIButton? _BtnRemove;
    public UIWidget? _FriendsRequestLabel;
    public UIWidget? _WaitingForReplyLabel;
    public UIWidget _PlayerName;
    public UIWidget _PlayerLevel;

    /// <summary>Shows why the request can't be accepted.</summary>
    public UIWidget? _AniFriendFullRAdd;

    private const float NOTICE_SECONDS = 4f;

    private UserRankData? mPlayerLevel;

    /// <summary>The friend shown now; rows are reused for other friends.</summary>
    public Buddy? pBuddy => pData as Buddy;

    /// <summary>The friend's creatures; null until they are loaded.</summary>
    public PlayerWumbles? pPlayerWumbles { get; private set; }

    /// <summary>Inventory id of the creature that leads the friend's party; -1 if unknown.</summary>
    public int pActiveWumbleId { get; private set; } = -1;

    /// <summary>The friend's rank, which is shown as the player's level.</summary>
    public UserRankData? pPlayerLevel
    {
        get => mPlayerLevel;
        set
        {
            mPlayerLevel = value;
            RankProgress.ShowLevel(_PlayerLevel, value?.CurrentRank?.RankID ?? 1);
        }
    }

    public void SetDetails()
    {
        HideNotificationBubble();
        if (pBuddy is not { } buddy)
        {
            return;
        }
        _PlayerName.pText = buddy.DisplayName;
        bool isRequest = buddy.Status == BuddyStatus.PendingApprovalFromSelf;
        SetVisible(_BtnAdd, isRequest);
        SetVisible(_BtnReject, isRequest);
        SetVisible(_FriendsRequestLabel, isRequest);
        SetVisible(_BtnRemove, !isRequest);
        SetVisible(_WaitingForReplyLabel, buddy.Status == BuddyStatus.PendingApprovalFromOther);
        if (pPlayerLevel?.UserID.ToString() != buddy.UserID)
        {
            pPlayerLevel = null;
            UserRankData.GetUserRankByUserID(buddy.UserID, OnRankLoaded, buddy);
        }
        LoadWumble(buddy);
    }

    /// <summary>Shows a message about this friend for <see cref="NOTICE_SECONDS"/> seconds.</summary>
    public void ShowNotificationBubble(string text)
    {
        if (_AniFriendFullRAdd != null)
        {
            _AniFriendFullRAdd.Owner.IsActive = true;
            SetText(_AniFriendFullRAdd, text, visible: true);
            CancelCalls(nameof(HideNotificationBubble));
            CallLater(nameof(HideNotificationBubble), NOTICE_SECONDS);
        }
    }

    /// <summary>Fills in the name if it is loaded after the friend was added to the list.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (pBuddy is { DisplayName.Length: > 0 } buddy && _PlayerName.pText.Length == 0)
        {
            _PlayerName.pText = buddy.DisplayName;
        }
    }

    private void HideNotificationBubble()
    {
        if (_AniFriendFullRAdd != null)
        {
            _AniFriendFullRAdd.pVisible = false;
            _AniFriendFullRAdd.Owner.IsActive = false;
        }
    }

    private void OnRankLoaded(UserRankData[]? userRankData, object? inUserData)
    {
        if (this != null && IsShowing((Buddy)inUserData!))
        {
            pPlayerLevel = userRankData is [var rank, ..] ? rank : null;
        }
    }

    private bool IsShowing(Buddy buddy) => pBuddy?.UserID == buddy.UserID;
}
