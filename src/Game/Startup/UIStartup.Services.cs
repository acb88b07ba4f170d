using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class UIStartup
{
    /// <summary>For so many seconds the player waits for the services without a word.</summary>
    private const float SERVICES_PATIENCE = 15f;

    private static readonly LocaleString SlowServicesText = new("Your saved progress is taking a long time to open. The game goes on by itself as soon as it is there. If that takes more than a few minutes, close the game, restart your computer and try again.");

    private float mServicesAwaited;

    /// <summary>What the player reads who has waited long for the services.</summary>
    private UIErrorHandler? mSlownessDialog;

    /// <summary>Whether the services can be called. They may start slowly: a large state is being read, or a damaged one mended.</summary>
    private bool AreServicesKnown()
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
        mServicesAwaited += Runtime.Current.Time.UnscaledDelta;
        if (mServicesAwaited > SERVICES_PATIENCE)
        {
            mServicesAwaited = 0f;
            if (Utilities.ShowServerError(SlowServicesText, WaitOn, destroyOnClick: true))
            {
                mSlownessDialog = UIErrorHandler.pInstance;
            }
        }
        return false;
    }

    private void WaitOn()
    {
        mServicesAwaited = 0f;
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
    }
}
