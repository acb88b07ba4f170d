/*
 * Uses a key in the player's data to show the new week's screen once, and ends the wait at once if
 * the key exists or the data are missing.
 */
namespace Brindlemoor.Events;

/// <summary>Tells the player once that a new week of challenges has begun.</summary>
public class UserNotifyCrossOverNewWeek : UserNotifyBrm
{
    protected override void OnWaitBeginImpl()
    {
        if (CrossOverEventManager.pInstance != null && CrossOverEventManager.pInstance.IsEventStarted()
            && GamePairData.pPairData?.KeyExists(CrossOverEventManager.NOTICE_KEY) == false && AreTutorialsCompleted())
        {
            Open(
                UICrossOverEventNotification.ShowNotification,
                static end => UICrossOverEventNotification.OnExit += end,
                static end => UICrossOverEventNotification.OnExit -= end);
            // Written right after the request, without waiting for the screen to close; if Open
            // throws, the key stays unset.
            GamePairData.pPairData.SetValueAndSave(CrossOverEventManager.NOTICE_KEY, "true");
        }
        else
        {
            OnWaitEnd();
        }
    }
}
