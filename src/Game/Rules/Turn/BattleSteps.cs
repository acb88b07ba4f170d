namespace Brindlemoor.Battles.Rules;

/// <summary>
/// One thing to be shown of a turn. Whoever walks the turn shows the step as long as it likes; an animation may let it land. It
/// does its work once, at the latest when the walk goes on.
/// </summary>
public abstract class BattleStep
{
    private bool hasLanded;

    public void Land()
    {
        if (!hasLanded)
        {
            hasLanded = true;
            Work();
        }
    }

    protected virtual void Work()
    {
    }
}

/// <summary>A moment of the turn that only needs to be shown.</summary>
public sealed class MomentStep(TurnMoment moment) : BattleStep
{
    public TurnMoment Moment { get; } = moment;
}

public enum TurnMoment
{
    TURN_BEGINS,
    /// <summary>All modifiers of the turn are on their way.</summary>
    MODIFIERS_SETTLE,
    /// <summary>The party gathers its strength and the word's.</summary>
    PARTY_GATHERS,
    PARTY_IS_DONE,
    ENEMIES_BEGIN,
    /// <summary>The turn is over; the player is next while an enemy lives.</summary>
    TURN_ENDS,
    WAVE_IS_CLEARED,
    PARTY_IS_DEFEATED,
}

/// <summary>A piece of the board flies to whom it aims at.</summary>
public sealed class ModifierStep(Battle battle, BoardModifier modifier) : BattleStep
{
    public BoardModifier Modifier { get; } = modifier;

    protected override void Work() => Modifier.Release(battle);
}

/// <summary>A fighter without a player uses a special. Whom it takes is decided when the announcement is over.</summary>
public sealed class SpecialStep(SpecialAbility special, AIAbilityTargetSettings settings, AIDifficulty difficulty) : BattleStep
{
    public SpecialAbility Special { get; } = special;

    public Fighter Caster => Special.pOwner;

    public bool HasFoundTarget { get; private set; }

    protected override void Work()
    {
        Fighter? target = settings.GetBestTarget(Special, difficulty);
        HasFoundTarget = target is not null;
        bool isCursedHealing = Caster.Team == Team.ENEMY && Special.pData.pType == AbilityType.HEAL && Caster.Carries(ModifierType.CURSED);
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

    /// <summary>A fast fighter strikes again at once.</summary>
    public bool IsSecond { get; } = isSecond;

    protected override void Work() => Attacker.Strike();
}
