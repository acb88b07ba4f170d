namespace Brindlemoor.Events;

/// <summary>Announces a new titan. A player who has seen this takes part in its event.</summary>
public class UserNotifySoloTitanEvent : UserNotifyBrm
{
    protected override void OnWaitBeginImpl()
    {
        if (!pIsInMainHub || !HasNewEvent())
        {
            OnWaitEnd();
            return;
        }
        Open(
            UISoloTitanEventNotification.ShowSoloTitanEventNotification,
            static end => UISoloTitanEventNotification.OnExit += end,
            static end => UISoloTitanEventNotification.OnExit -= end);
    }

    /// <summary>Updates the current event. Returns false if there is none, or if the player can't join it or has already done so.</summary>
    private static bool HasNewEvent()
    {
        BossBattleManager? titans = BossBattleManager.pInstance;
        if (titans == null)
        {
            return false;
        }
        if (titans.pActiveBossBattleEvent is not null && !titans.IsBossBattleEventActive())
        {
            titans.ClearBossBattleEvent();
        }
        if (titans.pActiveBossBattleEvent is null)
        {
            titans.GetNewBossBattleEvent();
        }
        return titans.pActiveBossBattleEvent is not null && titans.ShouldTriggerNewEvent();
    }
}
