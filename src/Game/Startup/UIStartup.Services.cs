using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class UIStartup
{
    /// <summary>Seconds to wait for the services before the player is told that they are slow.</summary>
    private const float SERVICES_TIMEOUT = 15f;

    private static readonly LocaleString SlowServicesText = new(
        "Your saved progress is taking a long time to open. The game goes on by itself as soon as it is there. "
        + "If that takes more than a few minutes, close the game, restart your computer and try again.");

    private float mServicesWaitTime;

    /// <summary>The message that the services are slow, or null.</summary>
    private UIErrorHandler? mSlownessDialog;

    /// <summary>
    /// Whether the services can be called. If this takes too long, the player is told. They may start slowly if they have to load a
    /// large saved state or repair a damaged one.
    /// </summary>
    private bool AreServicesAvailable()
    {
        if (LaunchSettings.pAreServicesKnown)
        {
            if (mSlownessDialog != null)
            {
                mSlownessDialog.ExitDB();
                UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
            }
            return true;
        }
        mServicesWaitTime += Runtime.Current.Time.UnscaledDelta;
        if (mServicesWaitTime > SERVICES_TIMEOUT)
        {
            mServicesWaitTime = 0f;
            if (Utilities.ShowServerError(SlowServicesText, KeepWaiting, destroyOnClick: true))
            {
                mSlownessDialog = UIErrorHandler.pInstance;
            }
        }
        return false;
    }

    private void KeepWaiting()
    {
        mServicesWaitTime = 0f;
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
    }
}
