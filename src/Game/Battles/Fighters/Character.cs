namespace Brindlemoor.Battles;

/// <summary>A fighter on the screen. What happens to it is decided by its <see cref="Fighter"/>; this shows it and tells others.</summary>
public partial class Character : VlxBehaviour
{
    public static event Action<Character>? CharacterCreated;

    public static event Action<Character>? Death;

    public event Action<StatType, float>? StatChangedEvent;

    public event Action? SpecialChangedEvent;

    public event Action? ReviveEvent;

    public UiCharacterBattle? _UiCharacterBattle;

    public Fighter pFighter { get; private set; } = null!;

    public CharacterData pCharacterData => pFighter.Data;

    public CharacterStats pCurrentStats => pFighter.Stats;

    public Team pTeam => pFighter.Team;

    public bool pIsDead => pFighter.IsDead;

    public CharacterSlot? pSlot { get; private set; }

    /// <summary>The card of a fighter of the player's team.</summary>
    public UiCharacterCard? pCharacterCard { get; set; }

    /// <summary>True from the start of an attack until its hit lands.</summary>
    public bool pAttackAnim { get; private set; }

    /// <summary>The component that shows a fighter.</summary>
    public static Character Of(Fighter fighter) => (Character)fighter.View;
}

/// <summary>A place where a fighter stands.</summary>
public class CharacterSlot : VlxBehaviour
{
    public int _Id;
    public Character? _Character;

    public void SetCharacter(Character? character) => _Character = character;
}
