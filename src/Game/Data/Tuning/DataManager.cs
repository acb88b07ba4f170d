using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>Balancing values and tables of the game.</summary>
public partial class DataManager : Singleton<DataManager>
{
    /// <summary>The instance, which exists from the first hub or battle scene on. Throws if there is none yet.</summary>
    public static new DataManager pInstance
    {
        get
        {
            DataManager? instance = Singleton<DataManager>.pInstance;
            return instance != null
                ? instance
                : throw new InvalidOperationException("There is no DataManager: add the prefab PfDataManager to the scene or the workbench page.");
        }
    }

    /// <summary>Maximum number of cards for one training.</summary>
    public int _MaxCardsToTrain = 5;
    public int _MaxRuneSlots;
    public List<PlayerRewards> _PlayerRewards = [];
    public List<StarLevelUpData> _StarLevelUpData = [];
    public List<StarXPFeedMultiplier> _XPFeedMultiplier = [];
    /// <summary>By wave, then by the number of enemies.</summary>
    public List<EnemyWeights> _WaveWeights = [];
    public float _FirstEnemyAttackFactor;
    public float _TotalPowerControlFactor;
    public int _RoundedTo = 25;
    public int _TrainCostMultiplier = 100;
    public int _RuneUpgradeCostMultiplier;
    public float _SameElementXPBonus = 0.1f;
    public float _SameItemXPBonus = 0.25f;

    /// <summary>
    /// Highest ability level. The fields below are the chances in percent of a higher ability level when training and when evolving;
    /// cards of the same element or character add to them.
    /// </summary>
    public int _MaxAbilityLevel = 10;
    public int _AbilityLevelUpBaseChance = 20;
    public int _AbiltyLevelUpElementTypeChance = 10;
    public int _AbilityLevelUpSameItemChance = 15;
    public int _AbilityEvolveBaseChance = 20;
    public int _AbilityEvolveElementTypeChance = 10;
    public int _AbilityEvolveSameItemChance = 15;

    public List<EvolveRequirements> _EvolveRequirements = [];
    public List<StatConfig> _StatsConfig = [];
    public List<RuneUpgradeProbability> _RuneUpgradeProbability = [];
    public int _BasePartySize = 15;
    public List<CharacterSizeData> _CharacterSizeData = [];
    public int _BaseEnergy = 15;
    /// <summary>Seconds until the player gets another unit of energy.</summary>
    public int _ReplenishTime = 300;
    public List<EnergyData> _EnergyFeedData = [];
    public List<SoloTokensData> _SoloTokensData = [];

    /// <summary>Deals that a player can buy only once.</summary>
    public List<DealConfig> _DealConfigs = [];

    public List<RewardLootBoxDetails> _RewardsLootBoxDetails = [];
    public List<DailyRewardLootBoxDetails> _DailyRewardLootBoxDetails = [];
    public int _BaseActiveMissionsCount = 1;
    /// <summary>Number of player levels for each additional mission.</summary>
    public int _MissionCountIncrementerByLevel = 3;
    public int _MaxActiveMissionsCount = 5;
    /// <summary>Half of the pause between two swaps of missions, in seconds.</summary>
    public int _DailyTaskSwapRefreshTime = 14400;
    /// <summary>In seconds.</summary>
    public int _DailyRewardLootBoxRefreshTime = 86400;

    public CharacterStatsImport? _CharacterStatData;
    public LevelXPImport? _LevelXPData;
    public LevelUpStatsImport? _LevelUpStatsData;
    public RuneStatsImport? _RuneStatsData;
    public DailyRewardsStatsImport? _DailyRewardStatsData;
    public CrossOverEventsImport? _CrossOverEventImportData;
    public AbilityImport? _AbilityImportData;
    public StatusConditionsDataConfig? _StatusConditionsDataConfig;
    public StatStatusEffectsImport? _StatStatusEffectsImport;
    public List<ScoringModifierMap> _ScoringModifierPresets = [];
    public DropsConfigImport? _DropsConfigData;
    public EventData? _EventData;

    /// <summary>Weight of each stat in a character's power.</summary>
    public float _AttackStatMultiplier;
    public float _HealthStatMultiplier;
    public float _ArmorStatMultiplier;
    /// <summary>Seconds to wait between two skipped levels.</summary>
    public int _SkipTicketCooldownTimer = 300;
}
