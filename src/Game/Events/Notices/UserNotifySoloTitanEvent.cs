using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Announces a new titan. A player who has seen this takes part in its event.</summary>
public class UserNotifySoloTitanEvent : UserNotifyBrm
{
    private static bool pIsOnMap => StateManager.pInstance != null && StateManager.pInstance.pState == HubState.LEVEL_SELECTION;

    protected override void OnStarted()
    {
        base.OnStarted();
        StartRoutine(AnnounceFirstTitan());
    }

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

    /// <summary>
    /// Announces the first titan on the map if the scene opens there: the victory that unlocks the titans often leads to the map, and the
    /// player may not return to the forest for a long time.
    /// </summary>
    private static IEnumerator AnnounceFirstTitan()
    {
        yield return Wait.While(static () => ResourceManager.pLevelLoadingScreen);
        if (!pIsOnMap || BossBattleManager.pInstance == null || BossBattleManager.pInstance.pBossEventProgress.EventID >= 0)
        {
            yield break;
        }
        yield return Wait.While(static () => UI._GlobalExclusiveUI != null);
        if (pIsOnMap && HasNewEvent())
        {
            ScreenRequest.Offer(UISoloTitanEventNotification.ShowSoloTitanEventNotification);
        }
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
