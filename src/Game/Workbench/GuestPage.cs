using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A page that is disabled until a player is logged in: one who came through the login, or else the workbench's guest.</summary>
public abstract class GuestPage : UI
{
    public UIWidget _Report;

    protected sealed override IEnumerator OnStartedRoutine()
    {
        pState = WidgetState.DISABLED;
        yield return WorkbenchGuest.LogIn();
        if (WorkbenchGuest.pIsReady)
        {
            yield return LoadContent();
        }
        else
        {
            ShowReport("Nobody is here: the services don't answer.");
        }
    }

    /// <summary>Loads what the page needs, and makes it interactive.</summary>
    protected abstract IEnumerator LoadContent();

    /// <summary>Shows a message, unless the page was closed meanwhile.</summary>
    protected void ShowReport(string text)
    {
        if (this != null)
        {
            _Report.pText = text;
        }
    }
}
