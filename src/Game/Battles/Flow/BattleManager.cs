namespace Brindlemoor.Battles;

/// <summary>The referee on the scene: it plays the battle's steps, and tells everyone what happens.</summary>
public partial class BattleManager : VlxBehaviour
{
    /// <summary>Raised with the enemy that the player chose, or with none when it is gone.</summary>
    public static event Action<Character?>? TargetCharacterSelected;

    public static event Action? AttackStarted;

    public static event Action? AttackEnded;

    public static event Action? UserTurnStarted;

    public static event Action? EnemyAttackPhaseStarted;

    /// <summary>A special waits for its target.</summary>
    public static event Action<Character>? SpecialInitiated;

    /// <summary>A special is announced. <see cref="SpecialEnded"/> always follows.</summary>
    public static event Action<Character>? SpecialStarted;

    /// <summary>A special is over, or the one that waited for its target was given up.</summary>
    public static event Action? SpecialEnded;

    /// <summary>Raised with whether the enemies begin.</summary>
    public static event Action<bool>? WaveStarted;

    public static event Action? WaveEnded;

    /// <summary>Raised with whether the battle was won.</summary>
    public static event Action<bool>? BattleEnded;

    public static event Action? BattleRevived;

    public ElementEffects[] _ElementEffects = [];
    public StatChangeEffects[] _StatChangeEffects = [];
    public UiBattle? _UiBattle;
    public UiCharacterDetailsPopup? _UiCharacterDetails;

    /// <summary>The numbers of the fights.</summary>
    public BattleRulesConfig? _BattleRules;
    public float _TimeBetweenAttacks = 1f;
    public float _TimeBetweenTeamAttacks = 1f;
    public float _TimeBetweenFloatingTexts = 1f;
    public float _ScoringModifierStageTime = 2f;
    public float _ScoringModifierLerpTime = 1f;
    public float _InitialWaitTimeBeforeEnemySpawm = 1f;
    public float _InitialWaitTimeBeforeEnemyAttack = 1.5f;

    public static BattleManager? pInstance { get; private set; }

    /// <summary>The rules' side of the battle.</summary>
    public Battle pBattle { get; private set; } = null!;

    /// <summary>By slot, as <see cref="_EnemyCharacters"/>.</summary>
    public List<Character> _UserCharacters { get; } = [];

    public List<Character> _EnemyCharacters { get; } = [];

    public BattleConfig pBattleConfig { get; private set; } = new();

    /// <summary>The wave's place in the level.</summary>
    public int pCurrentWave { get; private set; }

    /// <summary>The player's own word is being played.</summary>
    public bool pNormalPlayActive { get; set; }

    /// <summary>The present turn is played for the player.</summary>
    public bool pAutoplayActive { get; set; }

    /// <summary>And so are the next ones.</summary>
    public bool pAutoplayLoop { get; set; }

    /// <summary>What such a turn is worth where a developer wants it otherwise than the design.</summary>
    public float? pAutoplayWordMultiplier { get; set; }

    /// <summary>How well the party chooses its specials then, where a developer has said so.</summary>
    public AIDifficulty? pAutoplayAIDifficulty { get; set; }

    private LevelData pLevel { get; set; } = new();

    private static GameManager.LevelSounds pSounds => GameManager.pInstance == null ? new() : GameManager.pInstance._LevelSounds;

    /// <summary>Ends what is left of the battle, and lets nobody of it hear of the next one.</summary>
    public static void Reset()
    {
        BattleManager? last = pInstance;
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
        if (last != null)
        {
            last.StopAllRoutines();
            last.CancelCalls();
            last.pBattle.Guard.TryEnd();
        }
    }

    /// <summary>Begins the battle; called when the board is laid.</summary>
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
            _BattleRules = Runtime.Current.Assets.Load<BattleRulesConfig>("BattleRules");
        }
        BattleRulesConfig rules = _BattleRules == null ? new BattleRulesConfig() : _BattleRules;
        var settings = new BattleSettings
        {
            PositiveCounter = rules._PositiveCounterModifier,
            NegativeCounter = rules._NegativeCounterModifier,
            Ai = rules._AIConfig,
            EffectsOf = static (caster, ability) => DataManager.pInstance.GetCharacterStatusEffects(caster, ability) ?? [],
            IsTitanBattle = GameManager.pGameMode == GameMode.SOLO_TITAN,
            Modifiers = rules._ScoringModifierData,
        };
        pBattle = new Battle(settings, new GameRandom())
        {
            // The bombs of the first battle belong to its lesson.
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
