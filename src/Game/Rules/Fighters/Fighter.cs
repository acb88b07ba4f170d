namespace Brindlemoor.Battles.Rules;

/// <summary>A fighter of a battle: its state, and everything that can happen to it.</summary>
public sealed partial class Fighter
{
    /// <summary>The last turn in which a stat changed that was at its full value. An enemy that dies in that turn counts as killed in one turn.</summary>
    private int lastFullStatTurn;

    /// <param name="firstCooldown">Turns until an enemy's specials are ready for the first time; -1 for the specials' own cooldown.</param>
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

    /// <summary>How well the computer plays the fighter.</summary>
    public AIDifficulty Difficulty { get; init; } = AIDifficulty.EASY;

    public IFighterView View { get; set; } = NoFighterView.Instance;

    public List<SpecialAbility> Specials { get; } = [];

    public StatusEffectsController Effects { get; }

    /// <summary>The board modifiers that affect the fighter; only their types are used.</summary>
    public List<ScoringModifierData> Modifiers { get; } = [];

    public AttackData Attack { get; } = new();

    public bool IsDead { get; private set; }

    public bool HasUsedSpecial { get; private set; }

    /// <summary>Whether a control effect disables the fighter's specials.</summary>
    public bool IsAbilityDisabled { get; private set; }

    public bool IsAbilityImmune { get; private set; }

    public bool IsForcingTarget { get; private set; }

    public CharacterStats Stats => Data.pStats;

    public ElementType Element => Data.pElementType;

    public List<Fighter> Allies => Battle.GetTeam(Team);

    public List<Fighter> Opponents => Battle.GetTeam(Team == Team.PLAYER ? Team.ENEMY : Team.PLAYER);

    public bool CanAttack => !HasModifier(ModifierType.FREEZE_ENEMY);

    /// <summary>The fraction of a hit's damage that the fighter's armor lets through if the attacker can't pierce armor.</summary>
    public float ArmorFactor => 100f / (Stats._Armor.pCurrentValue + 100f);

    public bool HasModifier(ModifierType type) => Modifiers.Exists(modifier => modifier._Type == type);

    /// <summary>Changes a stat by a rounded amount within its limits, and returns the actual change.</summary>
    public float ChangeStat(StatType type, float amount, bool isDisplayed)
    {
        Stat stat = Stats.GetStat(type)!;
        float old = stat.pCurrentValue;
        if (old == stat.pTotalValue)
        {
            lastFullStatTurn = Battle.TurnCount;
        }
        stat.pCurrentValue = old + MathF.Round(amount, MidpointRounding.ToEven);
        if (type == StatType.HEALTH)
        {
            if (Team == Team.PLAYER && stat.pCurrentValue <= 0f && HasModifier(ModifierType.INVULNERABILITY))
            {
                stat.pCurrentValue = old;
            }
            UpdateDeath(stat.pCurrentValue);
        }
        float change = stat.pCurrentValue - old;
        View.StatChanged(type, change, isDisplayed);
        return change;
    }

    /// <summary>Updates what the control effects on the fighter cause.</summary>
    internal void ApplyControlEffects(IEnumerable<ControlEffect> effects)
    {
        (IsAbilityDisabled, IsAbilityImmune, IsForcingTarget) = (false, false, false);
        foreach (ControlEffect effect in effects)
        {
            IsAbilityDisabled |= effect.pDisablesAbility;
            IsAbilityImmune |= effect.pAbilityImmunity;
            IsForcingTarget |= effect.pForceTargeting;
        }
    }

    private void UpdateDeath(float health)
    {
        if (health <= 0f && !IsDead)
        {
            IsDead = true;
            if (Team == Team.ENEMY && lastFullStatTurn == Battle.TurnCount)
            {
                Battle.UpdateMission(TaskSubType.ONE_TURN_KILL);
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
