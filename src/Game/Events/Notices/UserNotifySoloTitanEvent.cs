namespace Brindlemoor.Events;

/// <summary>Announces a new titan. A player who has seen this takes part in its event.</summary>
public class UserNotifySoloTitanEvent : UserNotifyBrm
{
    protected override void OnWaitBeginImpl()
    {
        BossBattleManager? titans = BossBattleManager.pInstance;
        if (titans == null || !pIsInMainHub)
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
        Open(
            UISoloTitanEventNotification.ShowSoloTitanEventNotification,
            static end => UISoloTitanEventNotification.OnExit += end,
            static end => UISoloTitanEventNotification.OnExit -= end);
    }
}
