using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>The numbers and tables by which the game is balanced.</summary>
public partial class DataManager : Singleton<DataManager>
{
    /// <summary>Always there in the hub and in battles, and from the first of them on.</summary>
    public static new DataManager pInstance
    {
        get
        {
            DataManager? found = Singleton<DataManager>.pInstance;
            return found != null ? found : throw new InvalidOperationException("There is no DataManager: put the template PfDataManager into the scene or the page.");
        }
    }

    /// <summary>Cards that one training can use up.</summary>
    public int _MaxCardsToTrain = 5;
    public int _MaxRuneSlots;
    public List<PlayerRewards> _PlayerRewards = [];
    public List<StarLevelUpData> _StarLevelUpData = [];
    public List<StarXPFeedMultiplier> _XPFeedMultiplier = [];
    /// <summary>By wave number, then by the number of enemies.</summary>
    public List<EnemyWeights> _WaveWeights = [];
    public float _FirstEnemyAttackFactor;
    public float _TotalPowerControlFactor;
    public int _RoundedTo = 25;
    public int _TrainCostMultiplier = 100;
    public int _RuneUpgradeCostMultiplier;
    public float _SameElementXPBonus = 0.1f;
    public float _SameItemXPBonus = 0.25f;

    /// <summary>The chances of a higher ability level, in percent, when training and when evolving; cards of the same element or character add to them.</summary>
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
    /// <summary>Seconds for each unit of energy.</summary>
    public int _ReplenishTime = 300;
    public List<EnergyData> _EnergyFeedData = [];
    public List<SoloTokensData> _SoloTokensData = [];

    /// <summary>Deals that a player can have only once in a lifetime.</summary>
    public List<DealConfig> _DealConfigs = [];

    public List<RewardLootBoxDetails> _RewardsLootBoxDetails = [];
    public List<DailyRewardLootBoxDetails> _DailyRewardLootBoxDetails = [];
    public int _BaseActiveMissionsCount = 1;
    /// <summary>Player levels for each further mission.</summary>
    public int _MissionCountIncrementerByLevel = 3;
    public int _MaxActiveMissionsCount = 5;
    /// <summary>In seconds, as the next.</summary>
    public int _DailyTaskSwapRefreshTime = 14400;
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

    /// <summary>How much each stat counts in a character's power.</summary>
    public float _AttackStatMultiplier;
    public float _HealthStatMultiplier;
    public float _ArmorStatMultiplier;
    /// <summary>Seconds between two skipped levels.</summary>
    public int _SkipTicketCooldownTimer = 300;
}
