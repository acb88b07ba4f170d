using Brindlemoor.Screens;

namespace Brindlemoor.Events;

/// <summary>The last titan that the player fought is gone: these were the best.</summary>
public class UserNotifyLBRewards : UserNotifyBrm
{
    public string _UILBRewardsPath = "RS_DATA/pfuisoloeventlbrewards/PfUISoloEventLBRewards";

    protected override void OnWaitBeginImpl()
    {
        if (GamePairData.pPairData?.KeyExists(DataManager.BOSS_PLAYED_ID) == true && IsLastEventOver())
        {
            ScreenRequest.Offer(() => ScreenRequest.For<UISoloTitleEventLeaderboard>(_UILBRewardsPath, results => results.onCloseRewardsUI += OnWaitEnd, onGivenUp: OnWaitEnd).Send());
        }
        else
        {
            OnWaitEnd();
        }
    }

    /// <summary>False when nothing is known of the event.</summary>
    private static bool IsLastEventOver() =>
        BossBattleManager.pInstance != null && UISoloTitleEventLeaderboard.FindLastEvent().pEndDate is var end && end > DateTime.MinValue && ServerTime.pCurrentTime > end;
}
