using Backend.State;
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
        foreach (AchievementReward points in promised.Where(static reward => !IsItem(reward) && reward.PointTypeID is not (RewardType.Coins or RewardType.VCash)))
        {
            Points.Add(state, user, points.PointTypeID ?? RewardType.Points, points.Amount ?? 0);
        }
        return
        [
            .. promised.Where(static reward => !IsItem(reward)),
            .. given.Select(static item => new AchievementReward { Amount = item.Quantity, PointTypeID = RewardType.Item, ItemID = item.ItemId, CommonInventoryID = item.EntryId }),
        ];

        int Sum(int type) => promised.Where(reward => reward.PointTypeID == type).Sum(static reward => reward.Amount ?? 0);
    }

    private static bool IsItem(AchievementReward reward) => reward.PointTypeID == RewardType.Item;
}
