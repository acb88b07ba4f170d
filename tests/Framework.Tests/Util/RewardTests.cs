/*
 * Checks that GameUtilities.AddRewards changes the local points and inventory directly, without
 * waiting for any response.
 */
using Veltrix.Achievement;

namespace Framework.Tests.Util;

public sealed class RewardTests
{
    [Fact]
    public void Granted_points_and_items_count_at_once()
    {
        using var process = GameProcess.Begin(new RuntimeOptions(), typeof(UserRankData).Assembly);
        // Points go to the user's rank and items to the common inventory. An item without an
        // amount adds no entry.
        GameUtilities.AddRewards(
        [
            new AchievementReward { PointTypeID = RewardType.Points, Amount = 40 },
            new AchievementReward { PointTypeID = RewardType.Item, ItemID = 7, Amount = 2 },
            new AchievementReward { PointTypeID = RewardType.Item, ItemID = 8, Amount = null },
        ]);
        Assert.Equal(40, UserRankData.pInstance!.AchievementPointTotal);
        Assert.Equal(2, CommonInventoryData.FindItem(7)!.Quantity);
        Assert.Null(CommonInventoryData.FindItem(8));
    }
}
