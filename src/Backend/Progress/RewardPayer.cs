using Backend.Pets;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>Gives users what the tables promise.</summary>
internal static class RewardPayer
{
    /// <summary>Pays rewards and tells what was given, with a line for each entry of the inventory that took an item.</summary>
    public static AchievementReward[] Pay(StateStore state, Guid user, IReadOnlyCollection<AchievementReward> promised)
    {
        ItemAmount[] items = [.. promised.Where(IsItem).Select(static reward => new ItemAmount(reward.ItemID, reward.Amount ?? 0))];
        IReadOnlyList<GivenItem> given = Ledger.Grant(state, user, Sum(RewardType.Coins), Sum(RewardType.VCash), items);
        AchievementReward[] others = [.. promised.Where(static reward => !IsItem(reward)).Select(reward => reward.PointTypeID == UserRankType.PetRank ? ForPet(state, user, reward) : reward)];
        foreach (AchievementReward points in others.Where(static reward => reward.PointTypeID is not (RewardType.Coins or RewardType.VCash)))
        {
            Points.Add(state, points.EntityID ?? user, points.PointTypeID ?? RewardType.Points, points.Amount ?? 0);
        }
        return
        [
            .. others,
            .. given.Select(static item => new AchievementReward { Amount = item.Quantity, PointTypeID = RewardType.Item, ItemID = item.ItemId, CommonInventoryID = item.EntryId }),
        ];

        int Sum(int type) => promised.Where(reward => reward.PointTypeID == type).Sum(static reward => reward.Amount ?? 0);
    }

    /// <summary>The chosen pet gets points of pets; they stay with a player who has none.</summary>
    private static AchievementReward ForPet(StateStore state, Guid user, AchievementReward reward) => new()
    {
        Amount = reward.Amount,
        PointTypeID = reward.PointTypeID,
        EntityID = PetStore.FindSelected(state, user),
        EntityTypeID = reward.EntityTypeID,
        RewardID = reward.RewardID,
    };

    private static bool IsItem(AchievementReward reward) => reward.PointTypeID == RewardType.Item;
}
