/*
 * Requests the dialog only if the player's progress yields a trigger and the tutorials are
 * completed; otherwise ends the wait at once.
 */
using Brindlemoor.Screens;

namespace Brindlemoor.Events;

/// <summary>Asks the player at certain levels how they like the game.</summary>
public class UserNotifyRateTheGame : UserNotifyBrm
{
    public string _UIRateTheGameDBPath = "RS_DATA/pfuiratethegamedb/PfUIRateTheGameDB";

    protected override void OnWaitBeginImpl()
    {
        (int land, int level) = PlayerProgress.GetProgressIndices();
        if (RateTheGame.GetTrigger(land + 1, level) is not { } trigger || !AreTutorialsCompleted())
        {
            OnWaitEnd();
            return;
        }
        ScreenRequest.Offer(() => ScreenRequest.For<UIRateTheGameDB>(
            _UIRateTheGameDBPath,
            dialog =>
            {
                // OnExit is static and would keep its handler after the dialog is gone, hence the
                // second delegate to unsubscribe.
                Open(dialog.Init, static end => UIRateTheGameDB.OnExit += end, static end => UIRateTheGameDB.OnExit -= end);
                // Called only with a dialog at hand, so giving up leaves the trigger unreported.
                RateTheGame.Triggered(trigger);
            },
            onGivenUp: OnWaitEnd).Send());
    }
}
