using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>A friend, or somebody who may become one; the widget's data is the <see cref="Buddy"/>.</summary>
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

    /// <summary>Tells why the friend can't be approved.</summary>
    public UIWidget? _AniFriendFullRAdd;

    private const float NOTICE_SECONDS = 4f;

    private UserRankData? mPlayerLevel;

    /// <summary>Whom the row shows; rows are used for one friend after another.</summary>
    public Buddy? pBuddy => pData as Buddy;

    /// <summary>The friend's creatures; none before they have arrived.</summary>
    public PlayerWumbles? pPlayerWumbles { get; private set; }

    /// <summary>The friend's creature that leads, by its inventory id.</summary>
    public int pActiveWumbleId { get; private set; } = -1;

    /// <summary>The friend's rank, which is the level that others see.</summary>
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
        bool isAsking = buddy.Status == BuddyStatus.PendingApprovalFromSelf;
        SetVisible(_BtnAdd, isAsking);
        SetVisible(_BtnReject, isAsking);
        SetVisible(_FriendsRequestLabel, isAsking);
        SetVisible(_BtnRemove, !isAsking);
        SetVisible(_WaitingForReplyLabel, buddy.Status == BuddyStatus.PendingApprovalFromOther);
        if (pPlayerLevel?.UserID.ToString() != buddy.UserID)
        {
            pPlayerLevel = null;
            UserRankData.GetUserRankByUserID(buddy.UserID, OnRank, buddy);
        }
        LoadWumble(buddy);
    }

    /// <summary>Tells something about this friend for a moment.</summary>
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

    /// <summary>A name that was not known when the friend came into the list arrives later.</summary>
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

    private void OnRank(UserRankData[]? userRankData, object? inUserData)
    {
        if (this != null && IsShowing((Buddy)inUserData!))
        {
            pPlayerLevel = userRankData is [var rank, ..] ? rank : null;
        }
    }

    private bool IsShowing(Buddy buddy) => pBuddy?.UserID == buddy.UserID;
}
