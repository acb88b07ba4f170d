namespace Brindlemoor.Events;

public enum RewardTab
{
    DAILY,
}

/// <summary>Opens the rewards.</summary>
public class RewardManager : Screens.ScreenManager<RewardManager>
{
    public void LoadUI(RewardTab tab) => OpenScreen();

    public void Destroy() => CloseScreen();

    /// <summary>Counts for the player's missions, and tells whether one went on. Until there are missions, none does.</summary>
    public bool UpdateMissionTask(TaskSubType task, int count, string attribute) => false;
}
