namespace Brindlemoor.Battles;

public enum GameMode
{
    NORMAL,
    SOLO_TITAN,
}

public enum GameState
{
    INTRO,
    GAMEPLAY,
    OUTRO,
    BONUS,
    RESULTS,
}

/// <summary>Leads through a battle scene: its stories, the battle, and what comes of it.</summary>
public partial class GameManager : VlxBehaviour
{
    public event Action<GameState>? OnGameStateChanged;

    public UiPowerUp? _UiPowerUp;
    public LevelSounds _LevelSounds = new();
    public float _MusicVolume = 1f;
    public List<LootRarity> _CollectedLootBoxList = [];

    public static GameManager? pInstance { get; private set; }

    /// <summary>The kind of the present or next battle.</summary>
    public static GameMode pGameMode { get; set; }

    public SelectedLevelInfo pCurrentLevelInfo { get; private set; } = new();

    public bool pShowStorySequence { get; private set; }

    public static void Reset() => pInstance = null;

    public void SetState(GameState state) => OnGameStateChanged?.Invoke(state);

    /// <summary>The sounds of a battle; each may be absent.</summary>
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
