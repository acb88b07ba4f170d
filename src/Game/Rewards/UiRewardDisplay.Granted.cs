/*
 * Opens a display whose setup callback queues granted items and cash through AddGranted and only
 * then starts the redemption, which works through that queue.
 */
using System.Linq;
using Veltrix.Achievement;

namespace Brindlemoor.Screens;

// Rewards that were claimed and counted before the display opened.
public partial class UiRewardDisplay
{
    /// <summary>Shows rewards that the server has already granted; boxes among them are opened.</summary>
    public static void ShowGranted(AchievementReward[] rewards, RewardLootBoxType look, Action? onClosed, RarityType rarity = RarityType.ANY)
    {
        // With nothing to show, no display opens and the callback runs at once, so the caller can
        // still continue.
        if (rewards.Length == 0)
        {
            onClosed?.Invoke();
            return;
        }
        DisplayRewardDrop(
            display =>
            {
                display.OnOkButtonClicked += onClosed;
                display.SetLootBoxRarity(rarity, look);
                display.AddGranted(rewards);
                display.RedeemAllRewards();
            },
            container: null,
            allowSell: true,
            onClosed);
    }

    public void AddGranted(AchievementReward[] rewards)
    {
        foreach (AchievementReward reward in rewards.Where(static reward => reward.PointTypeID == RewardType.Item))
        {
            // A missing amount counts as one item here, whereas SumOf counts it as zero.
            AddItemReward(reward.ItemID, reward.Amount ?? 1, reward.CommonInventoryID);
        }
        AddCashRewards(SumOf(rewards, RewardType.Coins), SumOf(rewards, RewardType.VCash));
    }

    /// <summary>
    /// Coin rewards of 50, null and 25 give 75; without a reward of the type the sum is 0.
    /// </summary>
    private static int SumOf(AchievementReward[] rewards, int type) =>
        rewards.Where(reward => reward.PointTypeID == type).Sum(static reward => reward.Amount ?? 0);
}
