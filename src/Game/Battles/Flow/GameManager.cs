using Veltrix.Ui;

namespace Brindlemoor.Battles;

public enum GameState
{
    INTRO,
    GAMEPLAY,
    OUTRO,
    BONUS,
    RESULTS,
}

/// <summary>Controls the course of a battle scene: the stories, the battle and the results.</summary>
[Requires(typeof(ObjectStatus))]
public partial class GameManager : VlxBehaviour
{
    /// <summary>
    /// Raised after each change of state with the state that is current by then. If a state is skipped at once, the last state is
    /// reported twice.
    /// </summary>
    public event Action<GameState>? OnGameStateChanged;

    public UiPowerUp? _UiPowerUp;

    /// <summary>ID of the player's leader. The bonus story is shown only if this leader and the friend's survive.</summary>
    public int _UserLeaderId;
    public int _FriendLeaderId;
    public GameFlow.TutorialManager? _TutorialManager;
    public string _PowerUpGameplayTutorialPrefabPath = "";
    public string _ResultScreenPrefabPath = "RS_DATA/pfuiresultscreen/PfUiResultScreen";
    public LevelSounds _LevelSounds = new();
    public float _MusicVolume = 1f;
    public float _LevelEndMusicFadeDuration = 1f;

    [RunTime]
    public bool _BonusObjectiveCompleted;

    [RunTime]
    public List<LootRarity> _CollectedLootBoxList = [];

    private GameState mCurrentGameState;

    public GameState pState => mCurrentGameState;

    public SelectedLevelInfo pCurrentLevelInfo { get; private set; } = new();

    public bool pIsFirstAttempt { get; private set; } = true;

    private LevelData pLevel => pCurrentLevelInfo._Level ?? new LevelData();

    public static void Reset() => pInstance = null;

    public void SetState(GameState state)
    {
        mCurrentGameState = state;
        switch (state)
        {
            case GameState.INTRO:
                // Errors that do not concern the battle must not interrupt it. Where the battle itself needs the server, it shows
                // its own retry dialogs.
                UIErrorHandler.pHandleErrors = false;
                if (UIErrorHandler.pInstance != null)
                {
                    // This error occurred before the battle, and its button leads back to the login.
                    UIErrorHandler.pInstance.CloseWithoutAnswer();
                }
                PlayStory(pLevel._IntroStorySequencePath, () => SetState(GameState.GAMEPLAY));
                break;
            case GameState.GAMEPLAY:
                StartGame();
                break;
            case GameState.OUTRO:
                PlayStory(GetEndingPath(pLevel._OutroPrefabs), () => SetState(GameState.BONUS));
                break;
            case GameState.BONUS:
                PlayStory(_BonusObjectiveCompleted ? GetEndingPath(pLevel._BonusPrefabs) : "", () => SetState(GameState.RESULTS));
                break;
            default:
                GameSettings.EnableGameSettings(false);
                ShowResults();
                break;
        }
        OnGameStateChanged?.Invoke(mCurrentGameState);
    }

    /// <summary>Shows the pictures that explain the board.</summary>
    public void ShowTutorial()
    {
        if (_TutorialManager != null)
        {
            _TutorialManager.ShowTutorial();
        }
    }

    protected override void OnCreated()
    {
        if (pInstance != null)
        {
            Destroy(Owner);
            return;
        }
        pInstance = this;
        if (StateManager.FindParam<SelectedLevelInfo>() is { } selected)
        {
            pCurrentLevelInfo = selected;
            pShowStorySequence = ShouldShowStories(selected);
            Preload();
        }
        else
        {
            // The player chose another destination while this scene was loading. The scene must still report that it is ready.
            Get<ObjectStatus>()!.pIsReady = true;
        }
    }

    protected override void OnStarted()
    {
        if (pCurrentLevelInfo._Land != null
            && pCurrentLevelInfo is { _Difficulty: { } difficulty, _Level: { } level }
            && GameData.pIsFirstBattleDone
            && pGameMode == GameMode.NORMAL)
        {
            pIsFirstAttempt = PlayerProgress.GetPlayerProgress()?.IsLevelCompleted(pCurrentLevelInfo._Land, difficulty, level) != true;
        }
        BattleManager.SpecialStarted += OnCharacterAbilityStarted;
        BattleManager.SpecialEnded += OnCharacterAbilityEnded;
        BattleManager.BattleEnded += OnBattleEnded;
        BattleManager.BattleRevived += OnBattleRevived;
        if (pBattleScreen != null)
        {
            pBattleScreen.OnGameEndTriggered += OnGameEndTriggered;
        }
    }

    protected override void OnDestroyed()
    {
        BattleManager.SpecialStarted -= OnCharacterAbilityStarted;
        BattleManager.SpecialEnded -= OnCharacterAbilityEnded;
        BattleManager.BattleEnded -= OnBattleEnded;
        BattleManager.BattleRevived -= OnBattleRevived;
        if (pBattleScreen != null)
        {
            pBattleScreen.OnGameEndTriggered -= OnGameEndTriggered;
        }
        UIErrorHandler.pHandleErrors = true;
        ShowGear(false);
        mResultRequest?.Cancel();
        if (ReferenceEquals(pInstance, this))
        {
            Reset();
        }
    }

    /// <summary>Sounds of a battle; each may be null.</summary>
    public class LevelSounds
    {
        public AudioClip? _HealthRegenSFX;
        public AudioClip? _AbilityTargetSelectSFX;
        public AudioClip? _AbilityAvailableSFX;
        public AudioClip? _AttackIncrementSFX;
        public AudioClip? _ValidWordSFX;
        public AudioClip? _InvalidWordSFX;
        public AudioClip? _VictorySFX;
        public AudioClip? _DefeatSFX;
        public AudioClip? _ReviveSFX;
    }
}
