namespace Brindlemoor.Battles;

/// <summary>A fighter on the screen. What happens to it is decided by its <see cref="Fighter"/>; this shows it and tells others.</summary>
public partial class Character : VlxBehaviour
{
    private const string SPAWN = "tSpawn";

    public static event Action<Character>? CharacterCreated;

    /// <summary>Raised when a living fighter falls.</summary>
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

    public List<SpecialAbility> pSpecialAbilities => pFighter.Specials;

    public CharacterSlot? pSlot { get; private set; }

    /// <summary>The card of a fighter of the player's team.</summary>
    public UiCharacterCard? pCharacterCard { get; set; }

    /// <summary>The component that shows a fighter.</summary>
    public static Character Of(Fighter fighter) => (Character)fighter.View;

    /// <summary>Makes the fighter of a character. One that has an entrance is hidden until it comes in.</summary>
    /// <param name="firstCooldown">The turns until an enemy's first special; -1 leaves them to the special.</param>
    public void Initialize(CharacterData characterData, CharacterSlot? slot, Team team, int firstCooldown, int abilityNumber = 0)
    {
        BattleManager battle = BattleManager.pInstance!;
        pSlot = slot;
        mAnimator = Get<GraphPlayer>();
        pFighter = new Fighter(battle.pBattle, characterData, team, slot == null ? 0 : slot._Id, firstCooldown)
        {
            Difficulty = battle.GetAIDifficulty(characterData),
            View = this,
        };
        if (_UiCharacterBattle != null)
        {
            _UiCharacterBattle.Setup(this);
            _UiCharacterBattle.pVisible = !HasMotion(SPAWN);
        }
        CharacterCreated?.Invoke(this);
    }

    /// <summary>Lets the fighter come in.</summary>
    public void Spawn()
    {
        if (HasMotion(SPAWN))
        {
            if (_UiCharacterBattle != null)
            {
                _UiCharacterBattle.pVisible = true;
            }
            mAnimator!.SetTrigger(SPAWN);
        }
    }

    public SpecialAbility? GetSpecialAbility(int index) => index >= 0 && index < pSpecialAbilities.Count ? pSpecialAbilities[index] : null;

    public bool IsSpecialAvailable(SpecialAbility? special) => pFighter.IsSpecialAvailable(special);

    public void UseSpecial(Character target, int specialIndex) => pFighter.UseSpecial(target.pFighter, specialIndex);

    /// <summary>Changes a stat by a whole number within its limits, and tells by how much it changed.</summary>
    public float TakeStatChange(StatType type, float amount, bool display) => pFighter.ChangeStat(type, amount, display);

    /// <summary>Lets the fighter's card count up what is added to its attack.</summary>
    public void ShowIncrease(float value)
    {
        if (pCharacterCard != null)
        {
            pCharacterCard.ShowIncrementalIncrease(StatType.ATTACK, value);
        }
    }

    /// <summary>Puts the counter on the fighter's card back.</summary>
    public void ResetIncrementer()
    {
        if (pCharacterCard != null)
        {
            pCharacterCard.ResetIncrementer();
        }
    }
}

/// <summary>A place where a fighter stands.</summary>
public class CharacterSlot : VlxBehaviour
{
    public int _Id;
    public Character? _Character;

    public void SetCharacter(Character? character) => _Character = character;
}
