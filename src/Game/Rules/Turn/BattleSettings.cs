namespace Brindlemoor.Battles.Rules;

/// <summary>The values and rules for one battle.</summary>
public sealed class BattleSettings
{
    /// <summary>Factor for the damage of an attacker whose element is strong against the target's.</summary>
    public float StrongElementFactor { get; init; } = 1.5f;

    /// <summary>Factor for the damage of an attacker whose element is weak against the target's.</summary>
    public float WeakElementFactor { get; init; } = 0.5f;

    /// <summary>Settings for fighters that the computer plays.</summary>
    public AIConfig Ai { get; init; } = new();

    /// <summary>Creates the status effects for one use of an ability.</summary>
    public required Func<Fighter, AbilityData, IReadOnlyList<StatusEffect>> CreateEffects { get; init; }

    public bool IsTitanBattle { get; init; }

    /// <summary>All board modifiers; the random one draws from them.</summary>
    public IReadOnlyList<ScoringModifierData> Modifiers { get; init; } = [];
}
