using Veltrix.Achievement;

namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>Adds rewards that the server has already granted to the local data. Currencies are left out if the reward manager adds them.</summary>
    public static void AddRewards(
        AchievementReward[] rewards, bool inUseRewardManager = true, bool inImmediateShow = true, string moduleType = "", string playerLevel = "")
    {
        foreach (AchievementReward reward in rewards)
        {
            if (reward.Amount is not { } amount)
            {
                continue;
            }
            switch (reward.PointTypeID)
            {
                // The numbers are rank points of other products on the same server.
                case RewardType.Points or 9 or 10 or 12:
                    UserRankData.AddPoints(reward.PointTypeID.Value, amount);
                    break;
                case RewardType.Coins when !inUseRewardManager:
                    Money.AddToGameCurrency(amount);
                    break;
                case RewardType.VCash when !inUseRewardManager:
                    Money.AddToCashCurrency(amount);
                    AnalyticAgent.LogMonetizationEvent(
                        EngineMonetizationEvent.IAP_ITEM_ACQUIRED, CurrencyKind.Premium, CurrencyKind.Premium, moduleType, amount, "0", "0", playerLevel, "0");
                    break;
                case RewardType.Item when CommonInventoryData.pIsReady:
                    CommonInventoryData.pInstance.AddGrantedItem(reward.ItemID, reward.CommonInventoryID, amount);
                    break;
            }
        }
    }

    /// <summary>Loads the player's current amounts from the server, because the granted rewards may already be included in the local data.</summary>
    public static void ReloadRewardAmounts(AchievementReward[] rewards)
    {
        Money.UpdateMoneyFromServer();
        UserRankData.LoadPoints();
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.AddMissingUnits(Array.ConvertAll(rewards, static reward => reward.CommonInventoryID));
        }
    }
}
