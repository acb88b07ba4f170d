using Veltrix.Achievement;

namespace Veltrix.Accounts;

/// <summary>A user's rank, as the server tells it of others.</summary>
public partial class UserRankData
{
    public Guid UserID;
    public int Points;
    public UserRank? CurrentRank;
    public UserRank? MemberRank;
    public UserRank? NextRank;
}

/// <summary>The signed-in user's points and ranks.</summary>
public partial class UserRankData
{
    public static bool pIsReady => true;

    /// <summary>The user's points as a player.</summary>
    public static UserAchievementInfo? pInstance { get; set; } = new();

    /// <summary>The player levels, the lowest first.</summary>
    public static List<UserRank> pRanks { get; } = [new UserRank { RankID = 1 }];

    /// <summary>The player level that so many points reach.</summary>
    public static UserRank GetUserRankByValue(int value) => pRanks.FindLast(rank => rank.Value <= value) ?? pRanks[0];

    public static void Init()
    {
    }

    /// <summary>Counts points that the server has given already; those of the player are the only ones kept yet.</summary>
    public static void AddPoints(int pointType, int points)
    {
        if (pointType == RewardType.Points && pInstance is not null)
        {
            pInstance.AchievementPointTotal = (pInstance.AchievementPointTotal ?? 0) + points;
        }
    }

    public static void Reset() => pInstance = new UserAchievementInfo();
}
