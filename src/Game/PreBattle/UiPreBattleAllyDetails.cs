using Brindlemoor.Creatures;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A possible ally: a character of the story, or another player's creature.</summary>
public partial class UiPreBattleAllyDetails : UIWidget
{
    public UiCardThumbnail _Card;
    public UIWidget[] _AbilityIconList = [];
    public UIToggleButton _Toggle;

    /// <summary>Marks a character of the story.</summary>
    public UIWidget _TeamUpLabel;

    /// <summary>The other player's level.</summary>
    public UIWidget _Level;

    public UIWidget _Name;
    public UIWidget _FriendLabel;

    /// <summary>Tells how long a friend's creature still rests.</summary>
    public UIWidget _LockWidget;

    private UserRankData? mUserRankData;

    /// <summary>The seconds that the ally still rests.</summary>
    private float mUnlockIntervalTimer;
    private DateTime mRestsUntil;

    /// <summary>The friend; an empty record in all other rows.</summary>
    public Buddy pBuddy { get; set; } = new();

    /// <summary>The stranger of the row.</summary>
    public SuggestFriendListResult? pSuggestFriend { get; set; }

    /// <summary>The player to whom the ally belongs; empty for the story's characters.</summary>
    public string pUserId { get; private set; } = "";

    /// <summary>Told when the ally turns out to rest.</summary>
    public Action<UiPreBattleAllyDetails>? pOnCooldown { get; set; }

    /// <summary>Told when another player's creature has arrived and can come along.</summary>
    public Action<UiPreBattleAllyDetails>? pOnReady { get; set; }

    /// <summary>The ally; none until it is known.</summary>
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

    /// <summary>As long as nobody is known who could come along, there is nothing to choose.</summary>
    public void Clear()
    {
        _Card.ResetCardThumbnail();
        _Toggle.pVisible = false;
    }

    /// <summary>Fills the row: for a story's character as it is, for a player by what is known or has to be asked.</summary>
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

    /// <summary>Shows what the character can do, as far as there is room.</summary>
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
            CountRest();
            ShowRest();
        }
    }

    private void ShowCharacter(CharacterData character, WumbleData? wumble)
    {
        _Card.Setup(character, wumble, showFullMask: false);
        SetUpSpecialAbilityIcon(character);
        _Toggle.pVisible = true;
    }

    /// <summary>The frames stand still while the machine sleeps, so they don't tell how much time has passed.</summary>
    private void CountRest() => mUnlockIntervalTimer = (float)Math.Max(0, (mRestsUntil - ServerTime.pCurrentTime).TotalSeconds);

    private void ShowRest()
    {
        bool isResting = mUnlockIntervalTimer > 0f;
        pState = isResting ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        _LockWidget.pVisible = isResting;
        _Toggle.pVisible = !isResting;
        if (isResting)
        {
            _LockWidget.pText = ServerTime.GetTimeLeft(mRestsUntil);
        }
    }
}
