using Veltrix.Achievement;
using Veltrix.Pet;

namespace Veltrix.Store;

public partial class StoreItemData
{
    /// <summary>
    /// Whether the player's points or rank don't reach the item yet, and which ones it needs; 0 for an item that needs none. Those
    /// of pets are the present pet's.
    /// </summary>
    /// <param name="rankType">The kind of points, where the item names none.</param>
    public bool IsRankLocked(out int rid, int rankType)
    {
        int type = _ItemData.RewardTypeID > 0 ? _ItemData.RewardTypeID : rankType;
        bool isForPets = type == UserRankType.PetRank;
        if (_ItemData.Points is > 0 and var points)
        {
            rid = points;
            UserAchievementInfo? reached = isForPets ? PetRankData.GetUserAchievementInfo(SanctuaryManager.pCurPetData) : UserRankData.GetUserAchievementInfoByType(type);
            return !(reached?.AchievementPointTotal >= points);
        }
        rid = Math.Max(0, _ItemData.RankId ?? 0);
        UserRank rank = isForPets ? PetRankData.GetUserRank(SanctuaryManager.pCurPetData) : UserRankData.GetUserRankByType(type);
        return rid > 0 && rank.RankID < rid;
    }

    /// <summary>Whether the player's level doesn't reach the item yet.</summary>
    public bool IsRankLocked(out int rid)
    {
        rid = _ItemData.RankId ?? 0;
        return UserRankData.pInstance?.RankID < rid;
    }
}
