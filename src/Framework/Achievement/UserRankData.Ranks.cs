using System.Linq;
using Veltrix.Achievement;

namespace Veltrix.Accounts;

public partial class UserRankData
{
    public static int GetNumRanks() => GetNumRanksByType(UserRankType.UserRank);

    public static int GetNumRanksByType(int rankType) => GetRanks(rankType).Count;

    /// <summary>Returns a player level by its number.</summary>
    public static UserRank GetUserRank(int rank) => GetUserRankByType(UserRankType.UserRank, rank);

    /// <summary>Returns a rank by its number, starting at 1, or an empty rank 1 if the number is unknown.</summary>
    public static UserRank GetUserRankByType(int rankType, int rank) =>
        GetRanks(rankType).ElementAtOrDefault(rank - 1) ?? new UserRank { PointTypeID = rankType, RankID = 1 };

    /// <summary>Returns the logged-in user's rank.</summary>
    public static UserRank GetUserRankByType(int rankType) => GetUserRankByType(mInstance, rankType);

    public static UserRank GetUserRankByType(ArrayOfUserAchievementInfo? userAchievementInfo, int rankType) =>
        GetUserRankByType(userAchievementInfo?.UserAchievementInfo, rankType);

    public static UserRank GetUserRankByType(UserAchievementInfo[]? userAchievementInfo, int rankType) =>
        GetUserRankByType(rankType, GetUserAchievementInfoByType(userAchievementInfo, rankType)?.RankID ?? 1);

    /// <summary>Returns the player level that the points reach.</summary>
    public static UserRank GetUserRankByValue(int value) => GetUserRankByTypeAndValue(UserRankType.UserRank, value);

    public static UserRank GetUserRankByTypeAndValue(int rankType, int value)
    {
        List<UserRank> ranks = GetRanks(rankType);
        // Rank numbers start at 1, so the index of the next rank is the number of the reached one. Without a next rank the last one
        // is reached.
        int next = ranks.FindIndex(Math.Min(1, ranks.Count), rank => rank.Value > value);
        return GetUserRankByType(rankType, next < 0 ? ranks.Count : next);
    }

    public static UserRank GetNextRank(int rank) => GetNextRankByType(UserRankType.UserRank, rank);

    /// <summary>Returns the rank after the given one, or the last rank if there is none after it.</summary>
    public static UserRank GetNextRankByType(int rankType, int rank) => GetUserRankByType(rankType, Math.Min(rank + 1, GetNumRanksByType(rankType)));

    private static List<UserRank> GetRanks(int rankType) => mRanks?.GetValueOrDefault(rankType) ?? [];
}
