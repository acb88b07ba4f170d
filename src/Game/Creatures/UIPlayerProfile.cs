/*
 * Holds the widgets and texts of a player's profile and the static entry points for showing it.
 * The shorter DisplayPlayerProfile overloads only fill in arguments and end in the one with three
 * parameters. Without a signed-in user the id passed on is an empty string, not null.
 */
using Veltrix.Profile;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>A player's profile: the own one, or another player's.</summary>
public partial class UIPlayerProfile : UI
{
    public const string mAssetPath = "RS_DATA/pfuiplayerprofile/PfUIPlayerProfile";

    /// <summary>
    /// The widgets that aren't nullable get no value here, so they must be assigned before anything
    /// reads them.
    /// </summary>
    public UIWidget _PlayerName;
    public UIWidget _PlayerID;
    public UIWidget _PlayerLevel;
    public UIButton _BtnAddFriend;
    public UIProgressBar? _XpProgressBar;
    public LocaleString _MaxLevelText = new("Max");
    public UIBadgesMenu _UIBadgesMenu;
    public UIPlayerWumblesMenu _UIPlayerWumblesMenu;
    public UIWidget _WumbleLevel;
    public UIWidget _WumbleName;
    public UIWidget _WumbleHealth;
    public UIWidget _WumbleAttack;
    public UIWidget _WumbleDefence;
    public List<WumbleAbilityWidget> _WumbleAbilityList = [];
    public LocaleString _LevelText = new("Lv.");
    /// <summary>
    /// May be null, like the other nullable widgets, so check it before use.
    /// </summary>
    public UIWidget? _StarTemplate;
    public UIWidget? _StarsParent;
    public UiSpecialAbilityPopup? _UiSpecialAbilityPopUp;

    /// <summary>Opens the profile of the signed-in player.</summary>
    public static void DisplayPlayerProfile() => DisplayPlayerProfile(UserInfo.pInstance?.UserID ?? "");

    /// <summary>
    /// The two nulls mean that neither the creatures nor the profile is known beforehand.
    /// </summary>
    public static void DisplayPlayerProfile(string userId) => DisplayPlayerProfile(userId, null, null);

    /// <summary>Opens a profile of which a part is known already.</summary>
    public static void DisplayPlayerProfile(string userId, PlayerWumbles? playerWumbles, UserProfile? userProfile)
    {
    }
}
