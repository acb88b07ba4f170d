namespace Brindlemoor.Battles.Rules;

/// <summary>What the board passes to the battle: the value of a turn's words, and the modifiers under them.</summary>
/// <param name="HasWords">False after a power-up that ends the turn; the party doesn't attack then.</param>
/// <param name="AttackBonusFraction">The bonus for each fighter of the party, as a fraction of its attack.</param>
/// <param name="Modifiers">The board modifiers under the scoring tiles, each listed once.</param>
/// <param name="Autoplay">How well the computer chooses the party's specials, or null if the player chooses them.</param>
public sealed record PlayedTurn(bool HasWords, float AttackBonusFraction, IReadOnlyList<BoardModifier> Modifiers, AIDifficulty? Autoplay = null);
