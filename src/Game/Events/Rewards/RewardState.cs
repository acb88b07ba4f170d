/*
 * Opens the rewards screen of the hub once the achievement request is answered. Initialize
 * subscribes Open, shows the loading gear and sends the request. Open then loads the screen or, if
 * the redeemable rewards are still null, shows a message and returns to the main state.
 */
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Hub state with the rewards. The screen opens once the server has reported which rewards the player can claim.</summary>
public class RewardState : TabbedState
{
    public LocaleString _QuestUnavailable = new("Quests not available now! Please try again");

    private bool mIsWaiting;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.SetContent(null, instantiate: false);
        ShowTab(HubState.REWARDS);
        mIsWaiting = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        // Subscribed before the request, so that an answer raised within the call isn't missed.
        RedeemableAchievements.OnGetAchievmentStatus += Open;
        RedeemableAchievements.GetAchievements();
    }

    public override void DeInitialize()
    {
        StopWaiting();
        base.DeInitialize();
        RewardManager.pInstance!.Destroy();
    }

    private void StopWaiting()
    {
        RedeemableAchievements.OnGetAchievmentStatus -= Open;
        // Open and DeInitialize both come here; the flag hides the gear once per wait.
        if (mIsWaiting)
        {
            mIsWaiting = false;
            UICursorManager.ShowExclusiveLoadingGear(false);
        }
    }

    private void Open()
    {
        StopWaiting();
        if (RedeemableAchievements.pRedeemableRewards is not null)
        {
            RewardManager.pInstance!.LoadUI(RewardTab.DAILY);
            return;
        }
        ConnectivityMonitor.ForceCheck();
        GameUtilities.ShowMessage(_QuestUnavailable.GetLocalizedString());
        pStateManager.SetState(HubState.MAIN);
    }
}
