/*
 * Ties a modifier to a board cell; type and variation together match the fields that identify a
 * ScoringModifierData.
 */
namespace Brindlemoor.Battles;

/// <summary>A modifier placed on the letter board.</summary>
public class ScoringModifierInfo
{
    public ModifierType _Type;
    public int _Variation;
    public GridPosition _GridPosition;
}

/// <summary>
/// Numbered from 0 in this order, so an inserted value shifts those after it.
/// </summary>
public enum ModifierType
{
    HEALTH_POTION,
    BOMB_ATTACK,
    LOOT_CHEST,
    FREEZE_ENEMY,
    RANDOM,
    DOUBLE_DAMAGE,
    WORD_MULTIPLIER,
    MAGIC_MISSILE,
    CURSED,
    MARKED,
    HEX,
    DOUBLE_ATTACK,
    INVULNERABILITY,
}
