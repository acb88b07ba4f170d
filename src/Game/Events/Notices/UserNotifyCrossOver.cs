/*
 * Opens the reward screen if the event has started, the tutorials allow it and a claimable
 * challenge is found; otherwise it ends the wait at once. After opening, the screen's OnExit ends
 * it.
 */
namespace Brindlemoor.Events;

/// <summary>Offers the unclaimed reward of a challenge.</summary>
public class UserNotifyCrossOver : UserNotifyBrm
{
    protected override void OnWaitBeginImpl()
    {
        if (CrossOverEventManager.pInstance != null && CrossOverEventManager.pInstance.IsEventStarted() && AreTutorialsCompleted()
            && CrossOverEventManager.pInstance.FindClaimableChallenge() is { } challenge)
        {
            Open(
                () => UICrossOverRewards.ShowRewardDB(challenge, skipclaim: false),
                static end => UICrossOverRewards.OnExit += end,
                static end => UICrossOverRewards.OnExit -= end);
        }
        else
        {
            OnWaitEnd();
        }
    }
}
