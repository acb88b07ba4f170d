/*
 * Shows a player's name, level, badges and creatures, and lets the viewer send a friend request.
 * Init separates two cases: the logged-in player's data is read at once in ShowOwn, while another
 * player's profile is requested and then polled in OnFrame until it is ready or has failed. The
 * creatures of another player come from the caller or are loaded separately, so they can appear
 * before or after the name and level. The menu reports the current creature through events, which
 * Init connects.
 */
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Profile;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Profile screen of the logged-in player or another one.</summary>
public partial class UIPlayerProfile : UI
{
    public const string mAssetPath = "RS_DATA/pfuiplayerprofile/PfUIPlayerProfile";

    public UIWidget _PlayerName;
    public UIWidget? _PlayerID;
    public UIWidget _PlayerLevel;
    public UIButton _BtnAddFriend;
    public UIProgressBar? _XpProgressBar;
    public LocaleString _MaxLevelText = new("Max");
    public UIBadgesMenu _UIBadgesMenu;

    /// <summary>The other player's profile, which may still be loading; null for the logged-in player.</summary>
    private UserProfile? mUserProfile;

    /// <summary>
    /// True once the other player's profile has been dealt with, whether it was shown or failed, so
    /// that OnFrame acts on it only once.
    /// </summary>
    private bool mUserProfileReady;

    /// <summary>Opens the profile of the logged-in player.</summary>
    public static void DisplayPlayerProfile() => DisplayPlayerProfile(UserInfo.pInstance?.UserID ?? "");

    public static void DisplayPlayerProfile(string userId) => DisplayPlayerProfile(userId, null, null);

    /// <summary>Opens a profile; data that is already loaded can be passed, the rest is loaded.</summary>
    public static void DisplayPlayerProfile(string userId, PlayerWumbles? playerWumbles, UserProfile? userProfile) =>
        ScreenRequest.For<UIPlayerProfile>(mAssetPath, profile => profile.Init(userId, playerWumbles, userProfile), onGivenUp: RetryDialog.JustClose).Send();

    protected override void OnFrame()
    {
        base.OnFrame();
        // For the logged-in player mUserProfile is null, so neither branch applies.
        if (!mUserProfileReady && mUserProfile is { pIsReady: true } profile)
        {
            mUserProfileReady = true;
            ShowOther(profile);
        }
        else if (!mUserProfileReady && mUserProfile is { pIsError: true })
        {
            mUserProfileReady = true;
            FriendErrorMessages.ShowRequestFailed();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Dismiss();
        }
        else if (widget == _BtnAddFriend)
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            _BtnAddFriend.pState = WidgetState.DISABLED;
            // The profile can't be null here: the button is hidden in Init and only ShowOther,
            // which needs a loaded profile, makes it visible.
            BuddyManagerBrm.pInstance!.ValidateAndAddFriend(mUserProfile!.UserID, "", OnFriendRequestSent);
        }
        else if (widget is WumbleAbilityWidget { pData: CharacterData character, pAbilityData: { pID: > 0 } ability } && _UiSpecialAbilityPopUp != null)
        {
            // The popup gets the ability's position in the character's list, not its id.
            Instantiate(_UiSpecialAbilityPopUp).SetUpSpecialAbilityDetails(character, character.pAbilityData.IndexOf(ability));
        }
    }

    private void Init(string userId, PlayerWumbles? playerWumbles, UserProfile? userProfile)
    {
        SetExclusive();
        _UIBadgesMenu.LoadItems();
        // Hidden until ShowOther knows whether the player is already a friend; on the own profile
        // it stays hidden.
        _BtnAddFriend.pVisible = false;
        // The events must be connected before a menu is loaded, because LoadMenu can raise the
        // first selection before it returns, and that creature would then not be shown.
        _UIPlayerWumblesMenu.OnItemSelected += ShowOwnWumble;
        _UIPlayerWumblesMenu.OnWumbleSelected += ShowWumble;
        if (userId == UserInfo.pInstance?.UserID)
        {
            ShowOwn();
            return;
        }
        // The bar needs the player's points, of which only the level is shown for others.
        SetVisible(_XpProgressBar, visible: false);
        // A friend's name is known from the list and fills the time until the profile is loaded;
        // for anybody else the field is empty until then.
        _PlayerName.pText = BuddyList.pInstance?.GetBuddy(userId)?.DisplayName ?? "";
        mUserProfile = userProfile ?? UserProfile.LoadUserProfile(userId);
        if (playerWumbles is not null)
        {
            _UIPlayerWumblesMenu.LoadMenu(playerWumbles);
        }
        else
        {
            LoadWumbles(userId);
        }
    }

    private void ShowOwn()
    {
        // An empty display name counts as missing, so the username takes its place.
        _PlayerName.pText = UserProfile.pProfileData?.AvatarInfo?.AvatarData?.DisplayName is { Length: > 0 } name ? name : UserInfo.pInstance?.Username ?? "";
        // Without rank data or points, the level and the bar are left as they are.
        if (UserRankData.pIsReady && UserRankData.pInstance?.AchievementPointTotal is { } points)
        {
            ShowLevel(RankProgress.Show(points, _XpProgressBar, _MaxLevelText));
        }
        // No entries at all become an empty array, for which the menu clears itself and raises no
        // event.
        _UIPlayerWumblesMenu.LoadMenu(CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) ?? []);
    }

    private void ShowOther(UserProfile profile)
    {
        _PlayerName.pText = profile.AvatarInfo?.AvatarData?.DisplayName is { Length: > 0 } name ? name : profile.AvatarInfo?.UserInfo?.Username ?? "";
        // Missing achievements count as 0 points, so the level is the one that belongs to 0.
        int points = UserRankData.GetUserAchievementInfoByType(profile.AvatarInfo?.Achievements, UserRankType.UserRank)?.AchievementPointTotal ?? 0;
        ShowLevel(UserRankData.GetUserRankByValue(points).RankID);
        // The button appears only for a player who isn't in the friend list yet.
        _BtnAddFriend.pVisible = !Array.Exists(BuddyList.pList, buddy => buddy.UserID == profile.UserID);
    }

    private void ShowLevel(int level) => RankProgress.ShowLevel(_PlayerLevel, level);

    private void OnFriendRequestSent(string inType, object? inResult)
    {
        // The gear must go even if the screen has been closed in the meantime, so this precedes
        // the check.
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (this == null)
        {
            return;
        }
        if (inResult is not BuddyActionResult response)
        {
            // No usable answer came, so the button is enabled for another try.
            _BtnAddFriend.pState = WidgetState.INTERACTIVE;
            FriendErrorMessages.ShowRequestFailed();
            return;
        }
        if (response.Result == BuddyActionResultType.Success)
        {
            _BtnAddFriend.pVisible = false;
            GameData texts = GameData.pInstance!;
            GameUtilities.ShowMessage(texts._FriendAddedTxt.GetLocalizedString(), texts._FriendAddedTitleTxt.GetLocalizedString());
        }
        else
        {
            FriendErrorMessages.ShowIfListFull(response.Result);
        }
    }
}
