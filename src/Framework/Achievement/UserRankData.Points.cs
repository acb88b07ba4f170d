/*
 * Keeps the user's point records in step with points granted during play. AddPoints finds or
 * creates the record of a type, raises its total, derives the rank from the rank table and
 * announces a rise to missions and OnRankUpdate listeners. The lookups return the live record, so
 * changes made by callers take effect at once.
 */
using System.Linq;
using Veltrix.Achievement;

namespace Veltrix.Accounts;

public partial class UserRankData
{
    /// <summary>Adds player points locally that the server has already granted.</summary>
    public static void AddPoints(int points) => AddPoints(UserRankType.UserRank, points);

    /// <summary>Adds points locally that the server has already granted, and announces a new rank if they reach one.</summary>
    public static void AddPoints(int rankType, int points)
    {
        if (!pIsReady)
        {
            return;
        }
        if (rankType == UserRankType.PetRank)
        {
            VlxDebug.LogError("Pet XP should be added using PetRankData.AddPoints()");
            return;
        }
        if (GetUserAchievementInfoByType(rankType) is not { } record)
        {
            record = new UserAchievementInfo { PointTypeID = rankType, RankID = 1 };
            // The list is null if the server has sent no records.
            mInstance!.UserAchievementInfo = [.. mInstance.UserAchievementInfo ?? [], record];
        }
        // With ranks at 0, 100 and 250 points, a total of 90 plus 20 gives 110, which reaches rank
        // 2.
        record.AchievementPointTotal += points;
        int rank = GetUserRankByTypeAndValue(rankType, record.AchievementPointTotal ?? 0).RankID;
        // The rank only rises here. A gain that passes several ranks is announced once, with the
        // last one reached.
        if (rank > record.RankID)
        {
            record.RankID = rank;
            UserAchievementTask.FetchMessages();
            SceneObject? missions = Finder.ByName("PfMissionManager");
            if (missions != null)
            {
                missions.Send("OnNextRank", rank);
            }
            OnRankUpdate?.Invoke(rank);
        }
        // Runs without a new rank as well, since the total may have changed.
        NotifyToolbar();
    }

    public static UserAchievementInfo? GetUserAchievementInfoByType(int rankType) => GetUserAchievementInfoByType(mInstance, rankType);

    public static UserAchievementInfo? GetUserAchievementInfoByType(ArrayOfUserAchievementInfo? userAchievementInfo, int rankType) =>
        GetUserAchievementInfoByType(userAchievementInfo?.UserAchievementInfo, rankType);

    public static UserAchievementInfo? GetUserAchievementInfoByType(UserAchievementInfo[]? userAchievementInfo, int rankType) =>
        userAchievementInfo?.FirstOrDefault(info => info.PointTypeID == rankType);
}
