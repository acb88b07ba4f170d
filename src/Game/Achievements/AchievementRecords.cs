using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Events;

/// <summary>How far the user is in one group of achievement tasks. Each fetch makes new ones.</summary>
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

    /// <summary>The levels that are done; -1 when there is no further one.</summary>
    public int pLevel { get; set; } = -1;

    public int pCounter { get; set; } = -1;

    public int pCountRemForNext { get; set; } = -1;

    /// <summary>What the next level brings, if anything.</summary>
    public AchievementTaskReward[]? pRewards { get; set; }

    /// <summary>The count that completes the next level.</summary>
    public int pTargetValue => pCounter + pCountRemForNext;
}

public enum RedeemStatus
{
    NotAvailable,
    Available,
    Redeemed,
}

/// <summary>Whether the reward of one level waits for the user.</summary>
public class RedeemInfo
{
    public int _AchievementInfoID;
    public bool _IsRedeemAvailable;
    public AchievementTaskReward[]? _AchievementRewards;
}

/// <summary>The task by which an achievement is reported.</summary>
public class AchievementData
{
    public AchievementType _Achievement;
    public int _TaskID;
}

/// <summary>A group of tasks as the list of achievements shows it.</summary>
public class AchievementTitleInfo
{
    /// <summary>The group's id; -1 where there is none yet.</summary>
    public int _ID = -1;
    public Sprite? _Icon;

    /// <summary>One for each level.</summary>
    public AchievementInfoData[] _AchievementInfoData = [];
    public bool _Enable = true;

    /// <summary>Points for the large loot box when its reward is fetched.</summary>
    public int _LootBoxXp;

    public AchievementTaskInfo? pAchievementTaskInfo { get; set; }

    /// <summary>The level that the player is told of: the one whose reward waits, or else the one that comes next.</summary>
    public AchievementInfoData? GetShownLevel()
    {
        int? waiting = RedeemableAchievements.FindWaitingReward(_ID)?._AchievementInfoID;
        return Array.Find(_AchievementInfoData, level => level._AchievementInfoID == waiting)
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
    SPELL_WORDS,
    BUY_SUMMON,
    REGISTER,
    CODEX_COMMON,
    CODEX_RARE,
    CODEX_EPIC,
    CODEX_LEGENDARY,
    CODEX_COMPLETION,
}
