using Brindlemoor.Screens;

namespace Brindlemoor.Events;

/// <summary>Shows the leaderboard of the last titan that the player fought, once its event is over.</summary>
public class UserNotifyLBRewards : UserNotifyBrm
{
    public string _UILBRewardsPath = "RS_DATA/pfuisoloeventlbrewards/PfUISoloEventLBRewards";

    protected override void OnWaitBeginImpl()
    {
        if (GamePairData.pPairData?.KeyExists(DataManager.BOSS_PLAYED_ID) == true && IsLastEventOver())
        {
            HideGear();
            ScreenRequest.Offer(() => ScreenRequest.For<UISoloTitleEventLeaderboard>(
                _UILBRewardsPath, results => results.onCloseRewardsUI += OnWaitEnd, onGivenUp: OnWaitEnd).Send());
        }
        else
        {
            OnWaitEnd();
        }
    }

    /// <summary>Whether the last event in which the player fought is over. False if its end date can't be read.</summary>
    private static bool IsLastEventOver() =>
        BossBattleManager.pInstance != null
            && UISoloTitleEventLeaderboard.FindLastEvent().pEndDate is var end
            && end > DateTime.MinValue
            && ServerTime.pCurrentTime > end;
}
