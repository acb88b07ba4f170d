/*
 * Opens the bonus screen only if today has a bonus, the configuration has a value for the promo
 * file and the tutorials allow it; otherwise the wait ends immediately, so that the hub isn't held
 * up.
 */
namespace Brindlemoor.Events;

/// <summary>Offers today's login bonus if it wasn't claimed yet.</summary>
public class UserNotifyDailyBonus : UserNotifyBrm
{
    protected override void OnWaitBeginImpl()
    {
        DailyBonusAndPromo.pInstance?.GetDayCount();
        if (DailyBonusAndPromo.pInstance?.GetBonusInfoForToday() is not null
            && !string.IsNullOrEmpty(GameConfig.GetKeyData("DailyBonusAndPromoFile"))
            && AreTutorialsCompleted())
        {
            Open(static () => UIDailyBonus.Show(false), static end => UIDailyBonus.OnExit += end, static end => UIDailyBonus.OnExit -= end);
        }
        else
        {
            OnWaitEnd();
        }
    }
}
