/*
 * Counts each customization once for the missions, provided that a RewardManager exists.
 */
namespace Brindlemoor.Creatures;

public partial class CustomizationManager
{
    partial void CountForMissions()
    {
        if (RewardManager.pInstance != null)
        {
            RewardManager.pInstance.UpdateMissionTask(TaskSubType.CUSTOMIZATION, 1, "");
        }
    }
}
