namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    // Attributes of inventory items.
    public const string STAR_LEVEL = "StarLevel";
    public const string LEVEL = "Level";
    /// <summary>The experience that is still missing to complete the level, not the experience gained.</summary>
    public const string CHARACTER_XP = "CharacterXP";
    public const string ABILITY_LEVEL = "AbilityLevel";
    public const string RUNE_EQUIPPED_CHARACTER = "EquippedCharacter";
    public const string CURRENT_ENERGY = "CurrentEnergy";
    public const string WUMBLE_DATA = "wumbleData";
    /// <summary>The user ID of the friend who owns an ally. Formerly also the key under which the cooldowns of all friends' creatures were stored.</summary>
    public const string PLAYERLASTPLAYED = "PlayerLastPlayed";
    /// <summary>The suggested player who owns an ally, as JSON.</summary>
    public const string SUGGESTED_FRIEND = "SuggestedFriend";
    public const string DROP_TIME = "droptime";

    // The user's "SharedGameData" group, which other players can read.
    public const string ACTIVE_WUMBLE = "activeWumble";
    public const string PLAYER_WUMBLES = "playerWumbles";
    public const string PLAYER_WUMBLE_IDS = "playerWumbleIDs";
    public const string WUMBLE_DATA_VERSION = "wumbleDataVersion";
    /// <summary>Followed by an id.</summary>
    public const string ACHIEVEMENT_TASK_CLAIM = "achievementtaskclaiminfo";

    // The user's "GameData" group.
    public const string FAVORITE_ITEMS = "favoriteItems";
    public const string PLAYER_PROGRESS = "playerProgress";
    public const string SELECTED_POWERUPS = "selectedPowerUps";
    public const string DAILYDEALS_PURCHASED_ITEM = "dailyDealsPurchase";
    /// <summary>True if stories are not shown again when a level is repeated.</summary>
    public const string TOGGLE_STORYSEQUENCE = "repeatstorysequence";
    /// <summary>True if the player has turned reminders off.</summary>
    public const string TOGGLE_LOCAL_NOTIF = "toggleLocalNotification";
    public const string SKIP_TICKET_CDKEY = "skipticketcdkey";
    public const string BOSS_PLAYED_ID = "bossplayedID";
    public const string CROSSOVER_PROGRESSION = "crossoverprogression";
    public const string CROSSOVER_SWAP_TASK = "coswaptask";
    public const string SHOW_CROSSOVER_NOTIFYDB = "cosshownotifydb";

    // Settings stored on this device.
    /// <summary>Followed by the user's id.</summary>
    public const string LAST_PLAYED_LAND = "lastPlayedLand";
    public const string FIRST_SESSION_KEY = "firstSession";
}
