namespace Brindlemoor.Battles;

/// <summary>Shows a fighter on the screen. Its <see cref="Fighter"/> decides what happens to it; this component shows that and raises events.</summary>
public partial class Character : VlxBehaviour
{
    private const string SPAWN = "tSpawn";

    public static event Action<Character>? CharacterCreated;

    /// <summary>Raised when a fighter dies.</summary>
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

    /// <summary>The fighter's card, if it belongs to the player's team.</summary>
    public UiCharacterCard? pCharacterCard { get; set; }

    /// <summary>Returns the component that shows the fighter.</summary>
    public static Character Of(Fighter fighter) => (Character)fighter.View;

    /// <summary>Creates the fighter of a character. If it has an entrance animation, it stays hidden until <see cref="Spawn"/>.</summary>
    /// <param name="firstCooldown">Turns until an enemy's first special; -1 uses the value of the special.</param>
    /// <param name="abilityNumber">Not used.</param>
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
            _UiCharacterBattle.pVisible = !HasAnimationParameter(SPAWN);
        }
        CharacterCreated?.Invoke(this);
    }

    /// <summary>Plays the fighter's entrance animation, if it has one.</summary>
    public void Spawn()
    {
        if (HasAnimationParameter(SPAWN))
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

    /// <summary>Changes a stat by a whole number within its limits, and returns the actual change.</summary>
    public float TakeStatChange(StatType type, float amount, bool display) => pFighter.ChangeStat(type, amount, display);

    /// <summary>Counts up an increase of the attack on the fighter's card.</summary>
    public void ShowAttackIncrease(float value)
    {
        if (pCharacterCard != null)
        {
            pCharacterCard.ShowIncrementalIncrease(StatType.ATTACK, value);
        }
    }

    /// <summary>Resets the attack counter on the fighter's card.</summary>
    public void ResetIncrementer()
    {
        if (pCharacterCard != null)
        {
            pCharacterCard.ResetIncrementer();
        }
    }
}

/// <summary>A position on the battlefield for one fighter.</summary>
public class CharacterSlot : VlxBehaviour
{
    public int _Id;
    public Character? _Character;

    public void SetCharacter(Character? character) => _Character = character;
}
