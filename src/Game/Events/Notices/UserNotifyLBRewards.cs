using Brindlemoor.Screens;

namespace Brindlemoor.Events;

/// <summary>The last titan that the player fought is gone: these were the best.</summary>
public class UserNotifyLBRewards : UserNotifyBrm
{
    public string _UILBRewardsPath = "RS_DATA/pfuisoloeventlbrewards/PfUISoloEventLBRewards";

    protected override void OnWaitBeginImpl()
    {
        if (GamePairData.pPairData?.KeyExists("bossplayedID") == true && FindEnd() is { } end && ServerTime.pCurrentTime > end)
        {
            ScreenRequest.Offer(() => ScreenRequest.For<UISoloTitleEventLeaderboard>(_UILBRewardsPath, results => results.onCloseRewardsUI += OnWaitEnd, onGivenUp: OnWaitEnd).Send());
        }
        else
        {
            OnWaitEnd();
        }
    }

    /// <summary>When the event was over; none when nothing is known of it.</summary>
    private static DateTime? FindEnd()
    {
        if (BossBattleManager.pInstance == null)
        {
            return null;
        }
        DateTime end = BossBattleManager.pInstance.GetBossEventByID(GamePairData.pPairData!.GetIntValue("bossplayedID", -1))?.pEndDate
            ?? BossBattleManager.pInstance.pParticipateBossBattleDates._EndDate;
        return end > DateTime.MinValue ? end : null;
    }
}
