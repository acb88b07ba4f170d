namespace Brindlemoor.Battles;

/// <summary>Runs the battle in its scene: shows the steps that the rules produce, and raises the battle's events.</summary>
public partial class BattleManager : VlxBehaviour
{
    /// <summary>Raised with the enemy that the player has chosen as target, or null if there is none.</summary>
    public static event Action<Character?>? TargetCharacterSelected;

    public static event Action? AttackStarted;

    public static event Action? AttackEnded;

    public static event Action? UserTurnStarted;

    public static event Action? EnemyAttackPhaseStarted;

    /// <summary>Raised when a special waits for its target.</summary>
    public static event Action<Character>? SpecialInitiated;

    /// <summary>Raised when a special is announced. <see cref="SpecialEnded"/> always follows.</summary>
    public static event Action<Character>? SpecialStarted;

    /// <summary>Raised when a special has ended, or was cancelled while it waited for its target.</summary>
    public static event Action? SpecialEnded;

    /// <summary>Raised with whether the enemies attack first.</summary>
    public static event Action<bool>? WaveStarted;

    public static event Action? WaveEnded;

    /// <summary>Raised with whether the battle was won.</summary>
    public static event Action<bool>? BattleEnded;

    public static event Action? BattleRevived;

    public ElementEffects[] _ElementEffects = [];
    public StatChangeEffects[] _StatChangeEffects = [];
    public UiBattle? _UiBattle;
    public UiCharacterDetailsPopup? _UiCharacterDetails;

    /// <summary>Configuration of the battle rules; loaded from the game's assets if null.</summary>
    public BattleRulesConfig? _BattleRules;
    public float _TimeBetweenAttacks = 1f;
    public float _TimeBetweenTeamAttacks = 1f;
    public float _TimeBetweenFloatingTexts = 1f;
    public float _ScoringModifierStageTime = 2f;
    public float _ScoringModifierLerpTime = 1f;
    public float _InitialWaitTimeBeforeEnemySpawm = 1f;
    public float _InitialWaitTimeBeforeEnemyAttack = 1.5f;

    public static BattleManager? pInstance { get; private set; }

    /// <summary>The battle as the rules see it.</summary>
    public Battle pBattle { get; private set; } = null!;

    /// <summary>Sorted by slot, like <see cref="_EnemyCharacters"/>.</summary>
    public List<Character> _UserCharacters { get; } = [];

    public List<Character> _EnemyCharacters { get; } = [];

    public BattleConfig pBattleConfig { get; private set; } = new();

    /// <summary>Index of the current wave in the level.</summary>
    public int pCurrentWave { get; private set; }

    /// <summary>Whether a turn that the player made is being played.</summary>
    public bool pNormalPlayActive { get; set; }

    /// <summary>Whether the current turn is played by autoplay.</summary>
    public bool pAutoplayActive { get; set; }

    /// <summary>Whether autoplay also plays the following turns.</summary>
    public bool pAutoplayLoop { get; set; }

    /// <summary>For developers: value of an autoplay turn; null uses the game data.</summary>
    public float? pAutoplayWordMultiplier { get; set; }

    /// <summary>For developers: how well the party chooses its specials during autoplay; null uses the game data.</summary>
    public AIDifficulty? pAutoplayAIDifficulty { get; set; }

    private LevelData pLevel { get; set; } = new();

    private static GameManager.LevelSounds pSounds => GameManager.pInstance == null ? new() : GameManager.pInstance._LevelSounds;

    /// <summary>Stops what is left of the battle and removes all subscribers of its events.</summary>
    public static void Reset()
    {
        BattleManager? previous = pInstance;
        pInstance = null;
        TargetCharacterSelected = null;
        AttackStarted = null;
        AttackEnded = null;
        UserTurnStarted = null;
        EnemyAttackPhaseStarted = null;
        SpecialInitiated = null;
        SpecialStarted = null;
        SpecialEnded = null;
        WaveStarted = null;
        WaveEnded = null;
        BattleEnded = null;
        BattleRevived = null;
        if (previous != null)
        {
            previous.StopAllRoutines();
            previous.CancelCalls();
            previous.pBattle.Guard.TryEnd();
        }
    }

    /// <summary>Starts the battle. Called when the board is ready.</summary>
    public void Initialize()
    {
        if (StateManager.FindParam<SelectedLevelInfo>() is { } selected && StateManager.FindParam<BattleConfig>() is { } config)
        {
            pBattleConfig = config;
            pLevel = selected._Level ?? pLevel;
        }
        SubscribeToEvents();
        pCurrentWave = 0;
        mWordScoreList.Clear();
        mModifierCount = ScrabbleManager.pInstance!.pScoringModifiers.Count;
        ShowBackground();
        StartWave();
    }

    protected override void OnCreated()
    {
        if (pInstance != null)
        {
            Destroy(Owner);
            return;
        }
        pInstance = this;
        if (_BattleRules == null)
        {
            _BattleRules = Runtime.Current.Assets.LoadBuiltIn<BattleRulesConfig>("BattleRules");
        }
        BattleRulesConfig rules = _BattleRules == null ? new BattleRulesConfig() : _BattleRules;
        var settings = new BattleSettings
        {
            StrongElementFactor = rules._PositiveCounterModifier,
            WeakElementFactor = rules._NegativeCounterModifier,
            Ai = rules._AIConfig,
            CreateEffects = static (caster, ability) => DataManager.pInstance.GetCharacterStatusEffects(caster, ability) ?? [],
            IsTitanBattle = GameManager.pGameMode == GameMode.SOLO_TITAN,
            Modifiers = rules._ScoringModifierData,
        };
        pBattle = new Battle(settings, new GameRandom())
        {
            // Bombs in the tutorial of the first battle do not count for missions.
            MissionCounter = static (task, count, attribute) => RewardManager.pInstance != null
                && (task != TaskSubType.DAMAGE_WITH_BOMB_MODIFIER || GameData.pIsFirstBattleDone)
                && RewardManager.pInstance.UpdateMissionTask(task, count, attribute),
        };
    }

    protected override void OnDestroyed()
    {
        UnsubscribeFromEvents();
        if (ReferenceEquals(pInstance, this))
        {
            Reset();
        }
    }

    private void SubscribeToEvents()
    {
        ScrabbleManager.TurnSubmitted += OnTurnSubmitted;
        UiAbilityDisplay.AnimationFinished += OnAbilityAnimationFinished;
        Character.Death += OnCharacterDeath;
        PowerUp.Initiated += OnPowerUpInitiated;
        PowerUp.Used += OnPowerUpCancelled;
        PowerUp.Cancelled += OnPowerUpCancelled;
        UiWaveWipe.WaveReachedHalfway += OnWaveWipeHalfway;
        UiWaveWipe.WaveWipeEnd += OnWaveWipeEnd;
        if (_UiBattle != null)
        {
            _UiBattle.CharacterClicked += OnCharacterClicked;
            _UiBattle.CharacterCardClicked += OnCharacterCardClicked;
            _UiBattle.CharacterHoldPressed += OnCharactersToolTip;
            _UiBattle.Initialize();
        }
    }

    private void UnsubscribeFromEvents()
    {
        ScrabbleManager.TurnSubmitted -= OnTurnSubmitted;
        UiAbilityDisplay.AnimationFinished -= OnAbilityAnimationFinished;
        Character.Death -= OnCharacterDeath;
        PowerUp.Initiated -= OnPowerUpInitiated;
        PowerUp.Used -= OnPowerUpCancelled;
        PowerUp.Cancelled -= OnPowerUpCancelled;
        UiWaveWipe.WaveReachedHalfway -= OnWaveWipeHalfway;
        UiWaveWipe.WaveWipeEnd -= OnWaveWipeEnd;
        if (_UiBattle != null)
        {
            _UiBattle.CharacterClicked -= OnCharacterClicked;
            _UiBattle.CharacterCardClicked -= OnCharacterCardClicked;
            _UiBattle.CharacterHoldPressed -= OnCharactersToolTip;
            _UiBattle.OnUserTurnTextShown -= OnUserTurnTextShown;
        }
    }
}
