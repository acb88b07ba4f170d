namespace Brindlemoor.Events;

public enum RewardTab
{
    DAILY,
    ACHIEVEMENT,
    BADGES,
}

/// <summary>The player's missions, the daily chest and the screen of rewards.</summary>
public partial class RewardManager : Screens.ScreenManager<RewardManager>
{
    public ActiveDailyMissionTasks? pActiveMissions { get; set; }

    public void LoadUI(RewardTab tab) => OpenScreen();

    public void Destroy() => CloseScreen();

    /// <summary>Counts for the player's missions, and tells whether one went on.</summary>
    public bool UpdateMissionTask(TaskSubType task, int count, string attribute) => false;

    /// <summary>Adds to the large loot box.</summary>
    public void UpdateParentLootBoxPoints(int points)
    {
    }

    /// <summary>How much waits for the player on the screen of rewards.</summary>
    public int GetClaimableRewardsCount() => 0;
}
