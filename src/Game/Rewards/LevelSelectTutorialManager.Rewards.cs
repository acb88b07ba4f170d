using Brindlemoor.Screens;

namespace Brindlemoor.Tutorials;

// The tutorial is completed when the first rewards of a victory are shown.
public partial class LevelSelectTutorialManager
{
    /// <summary>Completes the tutorial as soon as the rewards of the won battle are shown.</summary>
    public static void MarkTutorialComplete()
    {
        StopWaitingForRewards();
        UiRewardDisplay.OnRewardsReady += OnRewardsReady;
    }

    /// <summary>Stops waiting for the rewards, because the player has left before they were shown.</summary>
    public static void StopWaitingForRewards() => UiRewardDisplay.OnRewardsReady -= OnRewardsReady;

    private static void OnRewardsReady()
    {
        StopWaitingForRewards();
        string key = GameData.pInstance!._LevelSelectTutorialKey;
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, key, 0);
        UserState.AddTutorial(key);
    }
}
