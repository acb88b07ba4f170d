namespace Brindlemoor.Battles.Rules;

/// <summary>A fighter of a battle: its state, and everything that can happen to it.</summary>
public sealed partial class Fighter
{
    /// <summary>The turn of the last change to a stat that was full.</summary>
    private int lastFullTurn;

    /// <param name="firstCooldown">The turns until an enemy's first special; -1 leaves them to the special.</param>
    public Fighter(Battle battle, CharacterData data, Team team, int slot = 0, int firstCooldown = -1)
    {
        Battle = battle;
        Data = data;
        Team = team;
        Slot = slot;
        foreach (AbilityData ability in data.pAbilityData)
        {
            var special = new SpecialAbility(this, ability);
            if (team == Team.ENEMY && firstCooldown != -1)
            {
                special.SetCooldown(firstCooldown);
            }
            Specials.Add(special);
        }
        Effects = new StatusEffectsController(this);
    }

    public Battle Battle { get; }

    public CharacterData Data { get; }

    public Team Team { get; }

    public int Slot { get; }

    /// <summary>How well it chooses when nobody plays it.</summary>
    public AIDifficulty Difficulty { get; init; } = AIDifficulty.EASY;

    public IFighterView View { get; set; } = NoFighterView.Instance;

    public List<SpecialAbility> Specials { get; } = [];

    public StatusEffectsController Effects { get; }

    /// <summary>The board modifiers that work on the fighter; only their kinds count.</summary>
    public List<ScoringModifierData> Modifiers { get; } = [];

    public AttackData Attack { get; } = new();

    public bool IsDead { get; private set; }

    public bool HasUsedSpecial { get; private set; }

    /// <summary>Set by control effects, for as long as one of them lasts.</summary>
    public bool IsAbilityDisabled { get; private set; }

    public bool IsAbilityImmune { get; private set; }

    public bool IsForcingTarget { get; private set; }

    public CharacterStats Stats => Data.pStats;

    public ElementType Element => Data.pElementType;

    public List<Fighter> Allies => Battle.TeamOf(Team);

    public List<Fighter> Opponents => Battle.TeamOf(Team == Team.PLAYER ? Team.ENEMY : Team.PLAYER);

    public bool CanAttack => !Carries(ModifierType.FREEZE_ENEMY);

    /// <summary>What its armor leaves of a hit.</summary>
    public float DamageReduction => 100f / (Stats._Armor.pCurrentValue + 100f);

    public bool Carries(ModifierType type) => Modifiers.Exists(modifier => modifier._Type == type);

    /// <summary>Changes a stat by a whole number within its limits, and tells by how much it changed.</summary>
    public float ChangeStat(StatType type, float amount, bool isDisplayed)
    {
        Stat stat = Stats.GetStat(type)!;
        float old = stat.pCurrentValue;
        if (old == stat.pTotalValue)
        {
            lastFullTurn = Battle.TurnCount;
        }
        stat.pCurrentValue = old + MathF.Round(amount, MidpointRounding.ToEven);
        if (type == StatType.HEALTH)
        {
            if (Team == Team.PLAYER && stat.pCurrentValue <= 0f && Carries(ModifierType.INVULNERABILITY))
            {
                stat.pCurrentValue = old;
            }
            LiveOrDie(stat.pCurrentValue);
        }
        float change = stat.pCurrentValue - old;
        View.StatChanged(type, change, isDisplayed);
        return change;
    }

    /// <summary>Takes over the control effects that are on the fighter.</summary>
    internal void SetControls(IEnumerable<ControlEffect> effects)
    {
        (IsAbilityDisabled, IsAbilityImmune, IsForcingTarget) = (false, false, false);
        foreach (ControlEffect effect in effects)
        {
            IsAbilityDisabled |= effect.pDisablesAbility;
            IsAbilityImmune |= effect.pAbilityImmunity;
            IsForcingTarget |= effect.pForceTargeting;
        }
    }

    private void LiveOrDie(float health)
    {
        if (health <= 0f && !IsDead)
        {
            IsDead = true;
            if (Team == Team.ENEMY && lastFullTurn == Battle.TurnCount)
            {
                Battle.CountMission(TaskSubType.ONE_TURN_KILL);
            }
            View.Died();
            if (Battle.ChosenTarget == this)
            {
                Battle.ChosenTarget = null;
            }
        }
        else if (health > 0f && IsDead)
        {
            IsDead = false;
            View.Revived();
        }
    }
}

public enum Team
{
    PLAYER,
    ENEMY,
}
