using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Claims the reward of a full chest.
public partial class UiWorldMap
{
    /// <summary>Its data is the task whose reward can be claimed.</summary>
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

    /// <summary>Shows the claimed rewards, which the player already owns. The array is empty if the claim failed; the player can then try again.</summary>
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
            RetryDialog.Ask(Collect, RetryDialog.JustClose, RetryDialog.RewardText);
        }
    }
}
