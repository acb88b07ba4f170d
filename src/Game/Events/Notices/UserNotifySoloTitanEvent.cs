namespace Brindlemoor.Events;

/// <summary>Another titan has come. The player who hears of it takes part from now on.</summary>
public class UserNotifySoloTitanEvent : UserNotifyBrm
{
    protected override void OnWaitBeginImpl()
    {
        BossBattleManager? titans = BossBattleManager.pInstance;
        if (titans == null || !pIsAtHome)
        {
            OnWaitEnd();
            return;
        }
        if (titans.pActiveBossBattleEvent is not null && !titans.IsBossBattleEventActive())
        {
            titans.ClearBossBattleEvent();
        }
        if (titans.pActiveBossBattleEvent is null)
        {
            titans.GetNewBossBattleEvent();
        }
        if (titans.pActiveBossBattleEvent is null || !titans.ShouldTriggerNewEvent())
        {
            OnWaitEnd();
            return;
        }
        titans.SetupNewSoloTitanEvent();
        Open(UISoloTitanEventNotification.ShowSoloTitanEventNotification, static end => UISoloTitanEventNotification.OnExit += end, static end => UISoloTitanEventNotification.OnExit -= end);
    }
}
