using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>The user's progress in one group of achievement tasks. Each load creates new instances.</summary>
public class AchievementTaskInfo
{
    public AchievementTaskInfo()
    {
    }

    public AchievementTaskInfo(UserAchievementTask task)
    {
        pAchievementTaskGroupID = task.AchievementTaskGroupID;
        pLevel = (task.NextLevel ?? 0) - 1;
        pCounter = task.AchievedQuantity ?? 0;
        pCountRemForNext = task.QuantityRequired ?? 0;
        pRewards = task.NextLevelAchievementRewards is { Length: > 0 } rewards ? rewards : null;
    }

    public int pAchievementTaskGroupID { get; set; } = -1;

    /// <summary>Number of completed levels; -1 if there is no next level.</summary>
    public int pLevel { get; set; } = -1;

    public int pCounter { get; set; } = -1;

    public int pCountRemForNext { get; set; } = -1;

    /// <summary>Rewards of the next level, or null if it has none.</summary>
    public AchievementTaskReward[]? pRewards { get; set; }

    /// <summary>Count at which the next level is completed.</summary>
    public int pTargetValue => pCounter + pCountRemForNext;
}

public enum RedeemStatus
{
    NotAvailable,
    Available,
    Redeemed,
}

/// <summary>The reward of one level, and whether it can be claimed.</summary>
public class RedeemInfo
{
    public int _AchievementInfoID;
    public bool _IsRedeemAvailable;
    public AchievementTaskReward[]? _AchievementRewards;
}

/// <summary>Maps an achievement to the task with which the server counts it.</summary>
public class AchievementData
{
    public AchievementType _Achievement;
    public int _TaskID;
}

/// <summary>A group of tasks as the achievement list shows it.</summary>
public class AchievementTitleInfo
{
    /// <summary>ID of the task group; -1 if there is none yet.</summary>
    public int _ID = -1;
    public Sprite? _Icon;

    /// <summary>One entry for each level.</summary>
    public AchievementInfoData[] _AchievementInfoData = [];
    public bool _Enable = true;

    /// <summary>Points added to the large loot box when the reward is claimed.</summary>
    public int _LootBoxXp;

    public AchievementTaskInfo? pAchievementTaskInfo { get; set; }

    /// <summary>Returns the level to show: the one whose reward can be claimed, otherwise the next one, or the last if all are completed.</summary>
    public AchievementInfoData? GetShownLevel()
    {
        int? claimableLevelID = RedeemableAchievements.FindClaimableReward(_ID)?._AchievementInfoID;
        return Array.Find(_AchievementInfoData, level => level._AchievementInfoID == claimableLevelID)
            ?? _AchievementInfoData.ElementAtOrDefault(pAchievementTaskInfo?.pLevel ?? 0)
            ?? _AchievementInfoData.LastOrDefault();
    }
}

public class AchievementInfoData
{
    public int _AchievementInfoID;
    public LocaleString _TitleText = new();
    public LocaleString _DescriptionText = new();
}

/// <summary>The achievements that the game reports by name.</summary>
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

    /// <summary>Counts the turns in which the player has played words, not the words.</summary>
    SPELL_WORDS,

    BUY_SUMMON,
    REGISTER,
    CODEX_COMMON,
    CODEX_RARE,
    CODEX_EPIC,
    CODEX_LEGENDARY,
    CODEX_COMPLETION,
}
