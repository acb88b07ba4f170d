namespace Brindlemoor.Battles.Rules;

/// <summary>What the board hands to the battle: how much the words of a turn are worth, and what lay beneath them.</summary>
/// <param name="HasWords">False after a power-up that ends the turn: then nobody of the party attacks.</param>
/// <param name="AttackShare">The share of its attack that each fighter of the party adds.</param>
/// <param name="Modifiers">The pieces of the board under the scoring tiles, each once.</param>
/// <param name="Autoplay">How well the party chooses its own specials; none where the player chose.</param>
public sealed record PlayedTurn(bool HasWords, float AttackShare, IReadOnlyList<BoardModifier> Modifiers, AIDifficulty? Autoplay = null);
