using Brindlemoor.Battles;

namespace Brindlemoor;

/// <summary>The game's design data: the world and the values that all screens share. It is loaded once and then kept.</summary>
public partial class GameData : VlxBehaviour
{
    public string _LevelSelectTutorialKey = "";
    public string _SummonsTutorialTutorialKey = "";
    /// <summary>Key of the tutorial in the scripted first battle. A player who hasn't completed it is new.</summary>
    public string _LevelFTUEKey = "";
    public string _FirstWumbleCreationKey = "";
    public string _TrainingTutorialKey = "";
    public string _EvolveTutorialKey = "";
    public string _PowerUpGameTutorialKey = "";
    public string _PowerUpSelectionTutorialKey = "";

    public int _WorldStarsAchievementTaskId;
    public int _WorldStarsAchievementTaskGroupId;
    public AchievementTaskInfoMap[] _AchievementTaskInfoMap = [];

    public int _FriendsListInitialCap = 15;
    public LocaleString _FriendAddedTitleTxt = new("[Review] Friend Added");
    public LocaleString _AlreadyFriendTitleTxt = new("[Review] Already A Friend");
    public LocaleString _FriendFriendsListFullTitleTxt = new("[Review] Buddy's List Full");
    public LocaleString _FriendsListFullTitleTxt = new("[Review] Friends List Full");
    public LocaleString _FriendAddedTxt = new("[Review] Friend has been added successfully");
    public LocaleString _AlreadyAddedFriendCodeTxt = new("[Review] Friend is already in your list");
    public LocaleString _FriendFriendsListFullTxt = new("[Review] Your buddy's friends list is full");
    public LocaleString _FriendsListFullTxt = new("[Review] Your friends list or pending friends list seems to be full.");
    public LocaleString _AllCharacterFullHealth = new("[Review] All Characters have full health");
    public LocaleString _CharacterFullHealth = new("[Review] This character has full health");
    public int _SuggestedFriendLevelBuffer = 5;
    public int _MaxSuggestedAllyShown = 10;
    public int _FriendAllyCharacterCoolDownInSeconds;
    /// <summary>Minutes for which a player whose creature was an ally is not suggested again.</summary>
    public int _SuggestedFriendAllyCharacterCoolDownInMinuets;

    public int _WumblesCategoryId = 624;
    public int _DefaultPaintBrushCatID = 622;
    /// <summary>Ids of the items that pay for the first, second, ... revival in a battle.</summary>
    public List<int> _ReviveCostItemIDs = [];
    public ElementData[] _ElementData = [];
    public CharactersConfig? _CharactersConfig;
    public CharacterTierData[] _CharacterTierData = [];
    public LandData[] _LandData = [];
    public int _MaxPowerUps = 3;
    public PowerUp[] _PowerUps = [];
    public List<RarityColor> _RarityColorData = [];
    public Color _AscendMaterialColor;

    public Notification[] _FTUEIncompleteAppIdleNotifications = [];
    public Notification[] _FirstSessionAppIdleNotifications = [];
    public Notification _DailyRewardNotification = new();
    public Notification _DailyMissionNotification = new();
    public Notification _BossBattleEventNotification = new();
    public float _MinimumThresholdEnergyForNotifTrigger;
    public Notification _EnergyFullNotification = new();
    public float _MinimumThresholdMonsterKeysForNotifTrigger;
    public Notification _MonsterKeysFullNotification = new();

    public int _CurrentXp;
    public AIDifficulty _AutoAttackAIDifficulty;
    /// <summary>Multiplier for words that are played automatically; without a value above 0 there is no automatic play.</summary>
    public float _AutoAttackWordMultiplier;
    public GameplaySpeed[] _GameplaySpeeds = [];

    public List<RaritySprites> _GameplayLootBoxSprites = [];
    public List<RaritySprites> _DailyRewardsLootBoxSprites = [];
    public List<RaritySprites> _ParentLootBoxSprites = [];
    public List<RaritySprites> _AchievementsLootBoxSprites = [];
    public Veltrix.News.News? _News;
    /// <summary>Seconds from claiming a daily task until the next one.</summary>
    public int DailyAchievementTaskRefreshTime = 43200;

    private static GameData? mInstance;
    private static bool mIsLoading;

    public static GameData? pInstance => mInstance;

    public static bool pIsReady => mInstance != null;

    /// <summary>Whether the player has completed the first battle, which is a tutorial.</summary>
    public static bool pIsFirstBattleDone => UserState.TutorialComplete(mInstance!._LevelFTUEKey);

    /// <summary>Returns the current news in the order in which they are shown.</summary>
    public static List<Veltrix.News.Message> GetNews() => mInstance == null || mInstance._News == null ? [] : mInstance._News.GetSortedMessageList();

    /// <summary>Loads the design data, unless it is already loaded or loading.</summary>
    public static void Init()
    {
        if (!pIsReady && !mIsLoading && GameConfig.GetKeyData("PfGameData") is { } path)
        {
            // A path that doesn't consist of folder, bundle and asset is not loaded and never calls back, so it must not count as
            // loading.
            mIsLoading = path.Split('/').Length == 3;
            ResourceManager.LoadAssetFromBundle(path, OnGameDataLoaded, typeof(SceneObject), inDontDestroy: true);
        }
    }

    /// <summary>Creates the design data from its loaded prefab.</summary>
    public static void OnGameDataLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        mIsLoading = false;
        if (pIsReady)
        {
            return;
        }
        if (inObject is not SceneObject template)
        {
            // The game can't run without this data, so the player can only retry.
            Screens.RetryDialog.Ask(Init, goBack: null);
        }
        else
        {
            SceneObject data = Instantiate(template);
            mInstance = data.Get<GameData>();
            Runtime.Current.Scenes.KeepOnSceneChange(data);
            if (mInstance != null && mInstance._News != null)
            {
                mInstance._News.SubscribeToUserState();
            }
        }
    }

    protected override void OnDestroyed()
    {
        if (_News != null)
        {
            _News.UnsubscribeFromUserState();
        }
    }
}
