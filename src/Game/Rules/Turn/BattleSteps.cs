namespace Brindlemoor.Battles.Rules;

/// <summary>A step of a turn. It takes effect only once: when its animation calls <see cref="ApplyOnce"/>, or at the latest before the next step.</summary>
public abstract class BattleStep
{
    private bool isApplied;

    public void ApplyOnce()
    {
        if (!isApplied)
        {
            isApplied = true;
            ApplyEffect();
        }
    }

    protected virtual void ApplyEffect()
    {
    }
}

/// <summary>A moment of the turn that is only shown and changes nothing.</summary>
public sealed class MomentStep(TurnMoment moment) : BattleStep
{
    public TurnMoment Moment { get; } = moment;
}

public enum TurnMoment
{
    TURN_BEGINS,
    /// <summary>All board modifiers of the turn have taken effect.</summary>
    MODIFIERS_SETTLE,
    /// <summary>The party prepares to attack with the word's bonus.</summary>
    PARTY_GATHERS,
    PARTY_IS_DONE,
    ENEMIES_BEGIN,
    /// <summary>The turn is over. If an enemy is still alive, the player is next.</summary>
    TURN_ENDS,
    WAVE_IS_CLEARED,
    PARTY_IS_DEFEATED,
}

/// <summary>A board modifier flies to its targets.</summary>
public sealed class ModifierStep(Battle battle, BoardModifier modifier) : BattleStep
{
    public BoardModifier Modifier { get; } = modifier;

    protected override void ApplyEffect() => Modifier.Activate(battle);
}

/// <summary>A fighter that the computer plays uses a special. The target is chosen only when the step takes effect, after the announcement.</summary>
public sealed class SpecialStep(SpecialAbility special, AIAbilityTargetSettings settings, AIDifficulty difficulty) : BattleStep
{
    public SpecialAbility Special { get; } = special;

    public Fighter Caster => Special.pOwner;

    public bool HasFoundTarget { get; private set; }

    protected override void ApplyEffect()
    {
        Fighter? target = settings.GetBestTarget(Special, difficulty);
        HasFoundTarget = target is not null;
        bool isCursedHealing = Caster.Team == Team.ENEMY && Special.pData.pType == AbilityType.HEAL && Caster.HasModifier(ModifierType.CURSED);
        if (target is not null && !isCursedHealing)
        {
            Caster.UseSpecial(target, Caster.Specials.IndexOf(Special));
        }
    }
}

/// <summary>A prepared basic attack.</summary>
public sealed class StrikeStep(Fighter attacker, bool isSecond) : BattleStep
{
    public Fighter Attacker { get; } = attacker;

    /// <summary>Whether this is the fighter's second attack in the turn.</summary>
    public bool IsSecond { get; } = isSecond;

    // Does nothing if the animation has already applied the hit.
    protected override void ApplyEffect() => Attacker.Strike();
}
