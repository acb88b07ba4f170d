using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A row with a possible ally: a story character or another player's creature.</summary>
public partial class UiPreBattleAllyDetails : UIWidget
{
    public UiCardThumbnail _Card;
    public UIWidget[] _AbilityIconList = [];
    public UIToggleButton _Toggle;

    /// <summary>Shown for a story character.</summary>
    public UIWidget _TeamUpLabel;

    /// <summary>The other player's level.</summary>
    public UIWidget _Level;

    public UIWidget _Name;
    public UIWidget _FriendLabel;

    /// <summary>Shows how long a friend's creature is still on cooldown.</summary>
    public UIWidget _LockWidget;

    private UserRankData? mUserRankData;

    /// <summary>Seconds until the ally is available again.</summary>
    private float mUnlockIntervalTimer;
    private DateTime mCooldownEnd;

    /// <summary>The friend of the row; an empty record in all other rows.</summary>
    public Buddy pBuddy { get; set; } = new();

    /// <summary>The suggested player of the row, or null.</summary>
    public SuggestFriendListResult? pSuggestFriend { get; set; }

    /// <summary>ID of the player who owns the ally; empty for story characters.</summary>
    public string pUserId { get; private set; } = "";

    /// <summary>Called when the loaded ally is on cooldown.</summary>
    public Action<UiPreBattleAllyDetails>? pOnCooldown { get; set; }

    /// <summary>Called when another player's creature is loaded and available.</summary>
    public Action<UiPreBattleAllyDetails>? pOnReady { get; set; }

    /// <summary>The ally, or null until it is loaded.</summary>
    public CharacterData? pCharacter => pData as CharacterData;

    public UserRankData? pUserRankData
    {
        get => mUserRankData;
        set
        {
            mUserRankData = value;
            _Level.pVisible = true;
            RankProgress.ShowLevel(_Level, value?.CurrentRank?.RankID ?? 1);
        }
    }

    /// <summary>Clears the card and hides the toggle until an ally is loaded.</summary>
    public void Clear()
    {
        _Card.ResetCardThumbnail();
        _Toggle.pVisible = false;
    }

    /// <summary>Fills the row. An empty ID stands for a story character; another player's creature is loaded first if its data isn't given.</summary>
    public void SetDetails(string userId, PairData? buddyPairData)
    {
        if (userId.Length == 0)
        {
            _TeamUpLabel.pVisible = true;
            _Level.pVisible = false;
            if (pCharacter is { } character)
            {
                ShowCharacter(character, null);
                _Name.pText = character.pName;
            }
            return;
        }
        pUserId = userId;
        if (buddyPairData is not null)
        {
            _Name.pText = pSuggestFriend?.userDisplayName ?? "";
            LoadWumble(buddyPairData);
            return;
        }
        _FriendLabel.pVisible = true;
        _Name.pText = pBuddy.DisplayName;
        UserService.GetKeyValuePairByUserID(userId, PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, ServiceEventHandler, null);
    }

    /// <summary>Shows the icons of the character's abilities, as many as there is room for.</summary>
    public void SetUpSpecialAbilityIcon(CharacterData character)
    {
        string[] icons = character.pInfo?._AbilityIconNameList ?? [];
        for (int i = 0; i < _AbilityIconList.Length; i++)
        {
            bool isShown = i < character.pAbilityData.Count && i < icons.Length && icons[i].Length > 0;
            _AbilityIconList[i].Owner.IsActive = isShown;
            if (isShown)
            {
                CharacterInfo.SetImage(_AbilityIconList[i], icons[i]);
            }
        }
    }

    protected override void OnFrame()
    {
        if (mUnlockIntervalTimer > 0f)
        {
            UpdateRemainingCooldown();
            ShowCooldown();
        }
    }

    private void ShowCharacter(CharacterData character, WumbleData? wumble)
    {
        _Card.Setup(character, wumble, showFullMask: false);
        SetUpSpecialAbilityIcon(character);
        _Toggle.pVisible = true;
    }

    /// <summary>Calculates the remaining cooldown from the clock, because no frames pass while the device sleeps.</summary>
    private void UpdateRemainingCooldown() => mUnlockIntervalTimer = (float)ServerTime.GetSecondsLeft(mCooldownEnd);

    private void ShowCooldown()
    {
        bool isOnCooldown = mUnlockIntervalTimer > 0f;
        pState = isOnCooldown ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        _LockWidget.pVisible = isOnCooldown;
        _Toggle.pVisible = !isOnCooldown;
        if (isOnCooldown)
        {
            _LockWidget.pText = ServerTime.FormatTimeLeft(mCooldownEnd);
        }
    }
}
