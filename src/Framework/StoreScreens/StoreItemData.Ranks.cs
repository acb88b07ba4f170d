using Veltrix.Achievement;
using Veltrix.Pet;

namespace Veltrix.Store;

public partial class StoreItemData
{
    /// <summary>
    /// Whether the player's points or rank are too low for the item. <paramref name="rid"/> receives the points or rank that it
    /// needs, or 0. For pet ranks, those of the current pet count.
    /// </summary>
    /// <param name="rankType">Type of points to use if the item names none.</param>
    public bool IsRankLocked(out int rid, int rankType)
    {
        int type = _ItemData.RewardTypeID > 0 ? _ItemData.RewardTypeID : rankType;
        bool isForPets = type == UserRankType.PetRank;
        if (_ItemData.Points is > 0 and var points)
        {
            rid = points;
            UserAchievementInfo? achievementInfo = isForPets
                ? PetRankData.GetUserAchievementInfo(SanctuaryManager.pCurPetData)
                : UserRankData.GetUserAchievementInfoByType(type);
            return !(achievementInfo?.AchievementPointTotal >= points);
        }
        rid = Math.Max(0, _ItemData.RankId ?? 0);
        UserRank rank = isForPets ? PetRankData.GetUserRank(SanctuaryManager.pCurPetData) : UserRankData.GetUserRankByType(type);
        return rid > 0 && rank.RankID < rid;
    }

    /// <summary>Whether the player's level is too low for the item.</summary>
    public bool IsRankLocked(out int rid)
    {
        rid = _ItemData.RankId ?? 0;
        return UserRankData.pInstance?.RankID < rid;
    }
}
