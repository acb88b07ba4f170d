using Veltrix.Achievement;

namespace Brindlemoor.Events;

public delegate void RedeemRewardHandler(AchievementReward[] achievementRewards);

/// <summary>The login bonus and the promotions.</summary>
public static class DailyBonusAndPromo
{
    public static bool pIsReady => true;

    public static void Init()
    {
    }

    public static void Reset()
    {
    }
}

/// <summary>The rewards that the player can collect.</summary>
public static class RedeemableAchievements
{
    public static bool pIsReady => true;

    /// <summary>How far the player is in each group of achievement tasks.</summary>
    public static List<AchievementTaskInfo> pAchievementTaskInfo { get; } = [];

    public static void GetAchievements()
    {
    }

    public static void Reset() => pAchievementTaskInfo.Clear();

    /// <summary>Collects a reward, and hands over what it was. Until there are such rewards, nobody calls back.</summary>
    public static void RedeemReward(UserAchievementTask task, RedeemRewardHandler inCallback)
    {
    }

    public static AchievementTaskInfo? FindAchievementInfo(int groupId) => pAchievementTaskInfo.Find(info => info.pAchievementTaskGroupID == groupId);
}
