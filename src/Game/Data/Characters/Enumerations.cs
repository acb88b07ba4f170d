namespace Brindlemoor.Characters;

public enum StatType
{
    NONE = -1,
    ACCURACY,
    ARMOR,
    ARMORPIERCE,
    ATTACK,
    CRITICALCHANCE,
    CRITICALDAMAGE,
    DODGE,
    HEALTH,
    LEECH,
    REGEN,
    SPEED,
}

public enum StatFilter
{
    ALL,
    PRIMARY,
    SECONDARY,
}

/// <summary>Pictures and the sources of characters call EARTH "nature" and LIGHTNING "storm".</summary>
public enum ElementType
{
    ALL,
    EARTH,
    FIRE,
    LIGHTNING,
    WATER,
}

public enum RarityType
{
    ANY,
    COMMON,
    RARE,
    EPIC,
    LEGENDARY,
}

public enum StarLevel
{
    STAR_1 = 1,
    STAR_2,
    STAR_3,
    STAR_4,
    STAR_5,
    STAR_6,
}

/// <summary>How strongly a character's stats grow with its level.</summary>
public enum CharacterType
{
    WEAK,
    AVERAGE,
    STRONG,
    WEAKAI,
    AVERAGEAI,
    STRONGAI,
    SOLOTITAN,
}

/// <summary>Which of a character's stats grow most.</summary>
public enum CharacterSubType
{
    BALANCED,
    ANTI_TANK,
    NUKER,
    TANK,
    NORMAL,
    GLASS_CANNON,
    EVADER,
    FAST,
    ACCURATE,
    CRIT_HITTER,
    UTILITY,
    BOSS_NORMAL,
    BOSS_TANK,
    BOSS_ANTITANK,
    BOSS_EVADER,
    BOSS_BALANCED,
    BOSS_UTILITY,
    BOSS_ACCURATE,
    BOSS_CRITHITTER,
    BOSS_NUKER,
    BOSS_FAST,
    BOSS_GLASSCANNON,
}
