/*
 * Checks that granted rewards reach the local points and inventory without waiting for a server,
 * and that an item's coin or gem value is read from its attributes. The first test sets up ranks,
 * the item cache and an empty inventory before AddRewards, which changes that static state.
 */
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Framework.Tests.Reward;

public sealed class GrantedRewardTests
{
    [Fact]
    public void Granted_points_and_items_count_at_once()
    {
        using var process = GameProcess.Begin(new RuntimeOptions(), typeof(UserRankData).Assembly);
        UserRankData.Init([new UserAchievementInfo { PointTypeID = RewardType.Points }]);
        UserRankData.InitRanks();
        UserRankData.InitRankAttributeData();
        // Item 7 is known before the reward is granted. Item 8 is left out of the cache and its
        // reward has no amount, so it must not appear in the inventory.
        ItemData.AddToCache(new ItemData { ItemID = 7 });
        CommonInventoryData.Init(new CommonInventoryData());
        GameUtilities.AddRewards(
        [
            new AchievementReward { PointTypeID = RewardType.Points, Amount = 40 },
            new AchievementReward { PointTypeID = RewardType.Item, ItemID = 7, Amount = 2, CommonInventoryID = 31 },
            new AchievementReward { PointTypeID = RewardType.Item, ItemID = 8, Amount = null },
        ]);
        Assert.Equal(40, UserRankData.pInstance!.AchievementPointTotal);
        Assert.Equal(2, CommonInventoryData.pInstance.FindItemByUserInventoryID(31)!.Quantity);
        Assert.Null(CommonInventoryData.pInstance.FindItem(8));
    }

    /// <summary>
    /// The attribute's key decides the kind of value, and -1 means that the item is not of that
    /// kind. A value that is no number, such as "many", still makes it a gem item, worth 0.
    /// </summary>
    [Theory]
    [InlineData("CoinRedemptionValue", "250", 250, -1)]
    [InlineData("VCashRedemptionValue", "5", -1, 5)]
    [InlineData("VCashRedemptionValue", "many", -1, 0)]
    [InlineData("Color", "5", -1, -1)]
    public void The_value_of_an_item_in_coins_or_gems_is_an_attribute(string attribute, string value, int coins, int gems)
    {
        var item = new ItemData { Attribute = [new() { Key = attribute, Value = value }] };
        Assert.Equal((coins >= 0, gems >= 0, coins, gems), (item.IsCoin(), item.IsVCash(), item.GetCoinValue(), item.GetVCashValue()));
    }
}
