using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>A page that rests until somebody is signed in: a player who has come through the login, else the workbench's guest.</summary>
public abstract class GuestPage : UI
{
    public UIWidget _Report;

    protected sealed override IEnumerator OnStartedRoutine()
    {
        pState = WidgetState.DISABLED;
        yield return WorkbenchGuest.SignIn();
        if (WorkbenchGuest.pIsReady)
        {
            yield return Enter();
        }
        else
        {
            Tell("Nobody is here: the services don't answer.");
        }
    }

    /// <summary>Fetches what the page needs, and makes it interactive.</summary>
    protected abstract IEnumerator Enter();

    /// <summary>An answer can come when the page is closed already.</summary>
    protected void Tell(string text)
    {
        if (this != null)
        {
            _Report.pText = text;
        }
    }
}
