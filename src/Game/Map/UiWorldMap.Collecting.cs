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
            UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.GAMEPLAY, onClosed: null, RarityType.EPIC);
        }
        else if (this != null)
        {
            ShowChest();
            RetryDialog.Ask(Collect, static () => { }, RetryDialog.RewardText);
        }
    }
}
