using System.Linq;
using Veltrix.Achievement;

namespace Veltrix.Accounts;

public partial class UserRankData
{
    /// <summary>Counts points of the player that the server has given already.</summary>
    public static void AddPoints(int points) => AddPoints(UserRankType.UserRank, points);

    /// <summary>Counts points that the server has given already, and tells of a higher rank.</summary>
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
            // An answer without records leaves none, not even an empty list.
            mInstance!.UserAchievementInfo = [.. mInstance.UserAchievementInfo ?? [], record];
        }
        record.AchievementPointTotal += points;
        int rank = GetUserRankByTypeAndValue(rankType, record.AchievementPointTotal ?? 0).RankID;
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
        TellToolbar();
    }

    public static UserAchievementInfo? GetUserAchievementInfoByType(int rankType) => GetUserAchievementInfoByType(mInstance, rankType);

    public static UserAchievementInfo? GetUserAchievementInfoByType(ArrayOfUserAchievementInfo? userAchievementInfo, int rankType) =>
        GetUserAchievementInfoByType(userAchievementInfo?.UserAchievementInfo, rankType);

    public static UserAchievementInfo? GetUserAchievementInfoByType(UserAchievementInfo[]? userAchievementInfo, int rankType) =>
        userAchievementInfo?.FirstOrDefault(info => info.PointTypeID == rankType);
}
