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

    /// <summary>A special is announced.</summary>
    public static event Action<Character>? SpecialStarted;

    public static event Action? SpecialEnded;

    /// <summary>Raised with whether the enemies begin.</summary>
    public static event Action<bool>? WaveStarted;

    public static event Action? WaveEnded;

    /// <summary>Raised with whether the battle was won.</summary>
    public static event Action<bool>? BattleEnded;

    public static event Action? BattleRevived;

    public UiBattle? _UiBattle;
    public float _TimeBetweenAttacks = 1f;
    public float _TimeBetweenTeamAttacks = 1f;
    public float _TimeBetweenFloatingTexts = 1f;
    public float _ScoringModifierStageTime = 2f;
    public float _ScoringModifierLerpTime = 1f;

    public static BattleManager? pInstance { get; private set; }

    /// <summary>The rules' side of the battle.</summary>
    public Battle pBattle { get; private set; } = null!;

    /// <summary>By slot, as <see cref="_EnemyCharacters"/>.</summary>
    public List<Character> _UserCharacters { get; } = [];

    public List<Character> _EnemyCharacters { get; } = [];

    public BattleConfig pBattleConfig { get; private set; } = new();

    /// <summary>The wave's place in the level.</summary>
    public int pCurrentWave { get; private set; }

    /// <summary>Whose special waits for its target.</summary>
    public Character? pActiveAbilityCharacter { get; private set; }

    /// <summary>Which of the announced fighter's specials is on its way.</summary>
    public int pActiveAbilityIndex { get; private set; }

    /// <summary>The player's own word is being played.</summary>
    public bool pNormalPlayActive { get; set; }

    /// <summary>The present turn is played for the player.</summary>
    public bool pAutoplayActive { get; set; }

    /// <summary>And so are the next ones.</summary>
    public bool pAutoplayLoop { get; set; }
}
