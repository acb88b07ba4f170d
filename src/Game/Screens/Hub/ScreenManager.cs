/*
 * Keeps one request and one screen at a time: opening first closes what is there, and a request
 * that is given up leads back to the hub's main state.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A manager with one screen, which it loads when it is opened.</summary>
public abstract class ScreenManager<T> : Singleton<T> where T : ScreenManager<T>
{
    public string _ScreenPath = "";

    private ScreenRequest? mRequest;
    private UI? mScreen;

    protected void OpenScreen()
    {
        CloseScreen();
        mRequest = ScreenRequest.For<UI>(_ScreenPath, screen => mScreen = screen, onGivenUp: () => StateManager.pInstance!.SetState(HubState.MAIN));
        // Sent only once it is stored, so that CloseScreen can drop it.
        mRequest.Send();
    }

    protected void CloseScreen()
    {
        mRequest?.Drop();
        mRequest = null;
        if (mScreen != null)
        {
            Destroy(mScreen.Owner);
        }
        mScreen = null;
    }
}
