/*
 * Makes room in the hub by setting empty content, then has RewardManager load its screen on the
 * daily tab; leaving the state calls that manager's Destroy.
 */
namespace Brindlemoor.GameFlow;

public class RewardState : TabbedState
{
    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.SetContent(null, instantiate: false);
        RewardManager.pInstance!.LoadUI(RewardTab.DAILY);
        ShowTab(HubState.REWARDS);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        RewardManager.pInstance!.Destroy();
    }
}
