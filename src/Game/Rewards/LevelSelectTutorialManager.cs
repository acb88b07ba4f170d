using Brindlemoor.Screens;

namespace Brindlemoor.Tutorials;

// The lesson counts as done when the first rewards of a victory are shown.
public partial class LevelSelectTutorialManager
{
    /// <summary>A battle has been won: the lesson is done as soon as its rewards are there.</summary>
    public static void MarkTutorialComplete()
    {
        ForgetVictory();
        UiRewardDisplay.OnRewardsReady += OnRewardsReady;
    }

    /// <summary>The player has left before the rewards came.</summary>
    public static void ForgetVictory() => UiRewardDisplay.OnRewardsReady -= OnRewardsReady;

    private static void OnRewardsReady()
    {
        ForgetVictory();
        string key = GameData.pInstance!._LevelSelectTutorialKey;
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, key, 0);
        UserState.AddTutorial(key);
    }
}
