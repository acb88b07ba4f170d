/*
 * Translates the achievement types that the game reports into task IDs and sets those tasks for
 * the player. Neither a reward display nor a callback is requested, so callers of SetAchievement
 * learn nothing of the outcome.
 */
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>Reports the game's fixed achievements.</summary>
public partial class AchievementManager : Singleton<AchievementManager>
{
    /// <summary>
    /// The first entry of a type counts; a type without an entry is ignored silently.
    /// </summary>
    public List<AchievementData> _AchievementDataList = [];

    /// <summary>Reports the task of an achievement; one without a task is none.</summary>
    public void SetAchievement(AchievementType type)
    {
        if (_AchievementDataList.Find(data => data._Achievement == type) is { } achievement)
        {
            UserAchievementTask.Set(achievement._TaskID, "", displayRewards: false, achievementInfoID: 0, callback: null, userdata: null);
        }
    }
}

public class AchievementData
{
    public AchievementType _Achievement;
    public int _TaskID;
}

/// <summary>
/// The values follow from the order, starting with NONE as 0, so a name inserted in between shifts
/// those after it.
/// </summary>
public enum AchievementType
{
    NONE,
    COMPLETE_TUTORIAL,
    FIRSTCHARACTER_LEVELUP,
    CHARACTER_ASCENSION,
    FIRSTTIME_FEEDER,
    COLLECT_RARE,
    COMPLETE_LAND,
    DEFEAT_ENEMIES,
    SPELL_WORDS,
    BUY_SUMMON,
    REGISTER,
    CODEX_COMMON,
    CODEX_RARE,
    CODEX_EPIC,
    CODEX_LEGENDARY,
    CODEX_COMPLETION,
}
