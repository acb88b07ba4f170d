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

    /// <summary>The friend's creatures; none before they have arrived.</summary>
    public PlayerWumbles? pPlayerWumbles { get; private set; }

    /// <summary>The friend's creature that leads, by its inventory id.</summary>
    public int pActiveWumbleId { get; private set; } = -1;

    /// <summary>The friend's rank, which is the level that others see.</summary>
    public UserRankData? pPlayerLevel { get; set; }

    public void SetDetails()
    {
    }

    public void ShowNotificationBubble(string text)
    {
    }
}
