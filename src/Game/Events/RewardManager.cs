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
}
