using Backend.Pets;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>Gives users the rewards that are defined in the tables.</summary>
internal static class RewardPayer
{
    /// <summary>Pays rewards and returns what was given, with one line for each inventory entry that got an item.</summary>
    public static AchievementReward[] Pay(StateStore state, Guid user, IReadOnlyCollection<AchievementReward> rewards)
    {
        ItemAmount[] items = [.. rewards.Where(IsItem).Select(static reward => new ItemAmount(reward.ItemID, reward.Amount ?? 0))];
        IReadOnlyList<GivenItem> givenItems = Ledger.Grant(state, user, Sum(RewardType.Coins), Sum(RewardType.VCash), items);
        AchievementReward[] nonItemRewards = [.. rewards
            .Where(static reward => !IsItem(reward))
            .Select(reward => reward.PointTypeID == UserRankType.PetRank ? AssignToPet(state, user, reward) : reward)];
        foreach (AchievementReward points in nonItemRewards.Where(static reward => reward.PointTypeID is not (RewardType.Coins or RewardType.VCash)))
        {
            Points.Add(state, points.EntityID ?? user, points.PointTypeID ?? RewardType.Points, points.Amount ?? 0);
        }
        return
        [
            .. nonItemRewards,
            .. givenItems.Select(static item => new AchievementReward
            {
                Amount = item.Quantity,
                PointTypeID = RewardType.Item,
                ItemID = item.ItemId,
                CommonInventoryID = item.EntryId,
            }),
        ];

        int Sum(int type) => rewards.Where(reward => reward.PointTypeID == type).Sum(static reward => reward.Amount ?? 0);
    }

    /// <summary>Gives pet points to the player's selected pet. A player without a pet keeps them.</summary>
    private static AchievementReward AssignToPet(StateStore state, Guid user, AchievementReward reward) => new()
    {
        Amount = reward.Amount,
        PointTypeID = reward.PointTypeID,
        EntityID = PetStore.FindSelected(state, user),
        EntityTypeID = reward.EntityTypeID,
        RewardID = reward.RewardID,
    };

    private static bool IsItem(AchievementReward reward) => reward.PointTypeID == RewardType.Item;
}
