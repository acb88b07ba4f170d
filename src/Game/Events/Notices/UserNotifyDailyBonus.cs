namespace Brindlemoor.Events;

/// <summary>Today's bonus waits.</summary>
public class UserNotifyDailyBonus : UserNotifyBrm
{
    protected override void OnWaitBeginImpl()
    {
        DailyBonusAndPromo.pInstance?.GetDayCount();
        if (DailyBonusAndPromo.pInstance?.GetBonusInfoForToday() is not null && !string.IsNullOrEmpty(GameConfig.GetKeyData("DailyBonusAndPromoFile")) && AreTutorialsCompleted())
        {
            Open(static () => UIDailyBonus.Show(false), static end => UIDailyBonus.OnExit += end, static end => UIDailyBonus.OnExit -= end);
        }
        else
        {
            OnWaitEnd();
        }
    }
}
