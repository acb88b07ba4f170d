namespace Brindlemoor.Battles.Rules;

/// <summary>The numbers that one battle is played with.</summary>
public sealed class BattleSettings
{
    public float PositiveCounter { get; init; } = 1.5f;

    public float NegativeCounter { get; init; } = 0.5f;

    /// <summary>How fighters without a player choose.</summary>
    public AIConfig Ai { get; init; } = new();

    /// <summary>Makes what one use of an ability leaves on fighters.</summary>
    public required Func<Fighter, AbilityData, IReadOnlyList<StatusEffect>> EffectsOf { get; init; }

    public bool IsTitanBattle { get; init; }

    /// <summary>All modifiers that the board knows; a random one is drawn from them.</summary>
    public IReadOnlyList<ScoringModifierData> Modifiers { get; init; } = [];
}
