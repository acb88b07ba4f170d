using System.Linq;
using Veltrix.Achievement;

namespace Veltrix.Accounts;

public partial class UserRankData
{
    public static int GetNumRanks() => GetNumRanksByType(UserRankType.UserRank);

    public static int GetNumRanksByType(int rankType) => RanksOf(rankType).Count;

    /// <summary>A player level by its number.</summary>
    public static UserRank GetUserRank(int rank) => GetUserRankByType(UserRankType.UserRank, rank);

    /// <summary>A rank by its number, the first being 1; a number that no rank has gives an empty first one.</summary>
    public static UserRank GetUserRankByType(int rankType, int rank) =>
        RanksOf(rankType).ElementAtOrDefault(rank - 1) ?? new UserRank { PointTypeID = rankType, RankID = 1 };

    /// <summary>The user's rank.</summary>
    public static UserRank GetUserRankByType(int rankType) => GetUserRankByType(mInstance, rankType);

    public static UserRank GetUserRankByType(ArrayOfUserAchievementInfo? userAchievementInfo, int rankType) =>
        GetUserRankByType(userAchievementInfo?.UserAchievementInfo, rankType);

    public static UserRank GetUserRankByType(UserAchievementInfo[]? userAchievementInfo, int rankType) =>
        GetUserRankByType(rankType, GetUserAchievementInfoByType(userAchievementInfo, rankType)?.RankID ?? 1);

    /// <summary>The player level that so many points reach.</summary>
    public static UserRank GetUserRankByValue(int value) => GetUserRankByTypeAndValue(UserRankType.UserRank, value);

    public static UserRank GetUserRankByTypeAndValue(int rankType, int value)
    {
        List<UserRank> ranks = RanksOf(rankType);
        // The last one has no successor that could be out of reach.
        int next = ranks.FindIndex(Math.Min(1, ranks.Count), rank => rank.Value > value);
        return GetUserRankByType(rankType, next < 0 ? ranks.Count : next);
    }

    public static UserRank GetNextRank(int rank) => GetNextRankByType(UserRankType.UserRank, rank);

    /// <summary>The rank after one; the last stays the last.</summary>
    public static UserRank GetNextRankByType(int rankType, int rank) => GetUserRankByType(rankType, Math.Min(rank + 1, GetNumRanksByType(rankType)));

    private static List<UserRank> RanksOf(int rankType) => mRanks?.GetValueOrDefault(rankType) ?? [];
}
