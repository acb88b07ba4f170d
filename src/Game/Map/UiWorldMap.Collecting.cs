using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Claims the reward of a full chest.
public partial class UiWorldMap
{
    /// <summary>Its data is the task whose reward can be claimed.</summary>
    public UIWidget _BtnCollect;

    /// <summary>Claims the chest like any other achievement, so that its points count for the large box.</summary>
    private void Collect()
    {
        if (_BtnCollect.pData is UserAchievementTask task
            && AchievementManager.pInstance!.FindAchievementInfo(task.AchievementTaskGroupID) is { } achievement)
        {
            RewardClaims.Claim(achievement, () => mWorldChestSet = false, RewardLootBoxType.GAMEPLAY, RarityType.EPIC);
        }
    }
}
