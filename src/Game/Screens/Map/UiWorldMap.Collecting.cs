using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Takes the reward out of a full chest.
public partial class UiWorldMap
{
    /// <summary>Its data is the task whose reward waits.</summary>
    public UIWidget _BtnCollect;

    private void Collect()
    {
        if (_BtnCollect.pData is UserAchievementTask task)
        {
            _BtnCollect.pVisible = false;
            _BtnCollect.pData = null;
            UICursorManager.ShowExclusiveLoadingGear(true);
            RedeemableAchievements.RedeemReward(task, OnRedeemWorldChest);
        }
    }

    /// <summary>The rewards are the player's already; they are only shown. There are none when the services did not answer, and then the chest waits on.</summary>
    private void OnRedeemWorldChest(AchievementReward[] rewards)
    {
        UICursorManager.ShowExclusiveLoadingGear(false);
        mWorldChestSet = false;
        if (rewards.Length > 0)
        {
            UiRewardDisplay.DisplayRewardDrop(display => OnRewardDisplayLoaded(display, rewards), container: null, allowSell: true);
        }
        else if (this != null)
        {
            ShowChest();
            RetryDialog.Ask(Collect, static () => { });
        }
    }

    private static void OnRewardDisplayLoaded(UiRewardDisplay display, AchievementReward[] rewards)
    {
        int coins = 0;
        int gems = 0;
        foreach (AchievementReward reward in rewards)
        {
            switch (reward.PointTypeID)
            {
                case RewardType.Item:
                    // It may still be on its way into the inventory; the display waits for it, and opens it where it is a box.
                    display.AddItemReward(reward.ItemID, reward.Amount ?? 1);
                    break;
                case RewardType.VCash:
                    gems += reward.Amount ?? 0;
                    break;
                case RewardType.Coins:
                    coins += reward.Amount ?? 0;
                    break;
            }
        }
        display.AddCashRewards(coins, gems);
        display.SetLootBoxRarity(RarityType.EPIC, RewardLootBoxType.GAMEPLAY);
        display.RedeemAllRewards();
    }
}
