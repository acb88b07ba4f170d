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
        if (!pIsInMainHub || !JoinNewEvent())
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
        if (pIsOnMap && JoinNewEvent())
        {
            ScreenRequest.Offer(UISoloTitanEventNotification.ShowSoloTitanEventNotification);
        }
    }

    /// <summary>Joins the current event. Returns false if there is none, or if the player can't join it or has already done so.</summary>
    private static bool JoinNewEvent()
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
        if (titans.pActiveBossBattleEvent is null || !titans.ShouldTriggerNewEvent())
        {
            return false;
        }
        titans.SetupNewSoloTitanEvent();
        return true;
    }
}
