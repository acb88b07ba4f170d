namespace Brindlemoor.Events;

/// <summary>The main kinds of missions.</summary>
public enum TaskType
{
    DEFEAT_ENEMY,
    WORDS,
    USE_ABILITIES,
    USE_WUMBLES,
    OPEN_LOOTBOX,
    ENERGY,
    COLLECTION,
    CUSTOMIZATION,
    PLAY_LEVELS,
}

/// <summary>What a mission counts.</summary>
public enum TaskSubType
{
    DEFEAT,
    DEFEAT_WITHOUT_MODIFIER,
    DEFEAT_WITHOUT_ANY_POWERUP,
    DEFEAT_MONSTER,
    DEFEAT_MONSTER_WITH_FULL_PARTY,
    DEFEAT_MONSTER_WITH_FRIEND,
    DEFEAT_WAVE_WITHOUT_FRIENDLY_LOSS,
    DEFEAT_BOSSLEVEL_WITHOUT_FRIENDLY_LOSS,
    DEAL_DAMAGE_BOSS,
    DEAL_DAMAGE_ENEMIES,
    DAMAGE_WITH_BOMB_MODIFIER,
    /// <summary>Words with exactly as many letters as the mission's attribute says.</summary>
    MAKE_LETTER_COUNT,
    MAKE_WORDS_WITH_LETTER,
    MAKE_COMBO_WORDS,
    EXTEND_WORDS,
    MAKE_WORDS_WITH_CONSONANTS,
    MAKE_WORDS_WITH_VOWELS,
    ABILITY_STUNNER,
    ABILITY_TOXIC,
    ABILITY_HEALER,
    ABILITY_BOOSTER,
    ABILITY_ENCHANTRESS,
    ABILITY_BOARD_MODIFIER,
    ABILITY_DAMAGE,
    ABILITY_SELF_HEAL,
    ABILITY_AOE_HEAL,
    ABILITY_AOE_DAMAGE,
    ONE_TURN_KILL,
    USE_WUMBLES,
    USE_ONLY_LEADER,
    CONSUME_ENERGY_INSESSION,
    FEED_FOOD,
    COLLECTION,
    CUSTOMIZATION,
    OPEN_LOOTBOX,
    LEVEL_DIFFICULTY,
}

public enum MissionCategory
{
    NONE,
    /// <summary>Daily missions; in the table of the challenges, those of ordinary weeks.</summary>
    DAILY_MISSION,
    /// <summary>Challenges of every fourth week; see <c>CrossOverCalendar.IsRewardWeek</c>.</summary>
    CROSSOVER_MISSION,
}

public enum TaskDifficulty
{
    EASY,
    MEDIUM,
    HARD,
}
