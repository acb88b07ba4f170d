using Veltrix.Achievement;

namespace Veltrix.Util;

public static partial class GameUtilities
{
    /// <summary>Counts here what the server has granted already. Currencies are left out where the reward manager counts them.</summary>
    public static void AddRewards(AchievementReward[] rewards, bool inUseRewardManager = true, bool inImmediateShow = true, string moduleType = "", string playerLevel = "")
    {
        foreach (AchievementReward reward in rewards)
        {
            if (reward.Amount is not { } amount)
            {
                continue;
            }
            switch (reward.PointTypeID)
            {
                case RewardType.Points or 9 or 10 or 12:
                    UserRankData.AddPoints(reward.PointTypeID.Value, amount);
                    break;
                case RewardType.Coins when !inUseRewardManager:
                    Money.AddToGameCurrency(amount);
                    break;
                case RewardType.VCash when !inUseRewardManager:
                    Money.AddToCashCurrency(amount);
                    AnalyticAgent.LogMonetizationEvent(EngineMonetizationEvent.IAP_ITEM_ACQUIRED, CurrencyKind.Premium, CurrencyKind.Premium, moduleType, amount, "0", "0", playerLevel, "0");
                    break;
                case RewardType.Item when CommonInventoryData.pIsReady:
                    CommonInventoryData.pInstance.AddGrantedItem(reward.ItemID, reward.CommonInventoryID, amount);
                    break;
            }
        }
    }

    /// <summary>Reads what the player has by now of granted rewards that may be counted here already.</summary>
    public static void RecountRewards(AchievementReward[] rewards)
    {
        Money.UpdateMoneyFromServer();
        AchievementService.GetUserAchievements(UserRankData.WsGetEventHandler, null);
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.Recount(Array.ConvertAll(rewards, static reward => reward.CommonInventoryID));
        }
    }
}
