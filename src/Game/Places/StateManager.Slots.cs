using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Called with a screen that was loaded into one of the hub's places.</summary>
public delegate void OnUIAssetInstantiated(UI? ui, object? userData);

public partial class StateManager
{
    public string _TopHudPrefabPath = "";

    private readonly Slot mContentSlot = new();
    private readonly Slot mBottomSlot = new();
    private readonly Slot mTopSlot = new();

    public UI? pTopHud
    {
        get => mTopSlot.Screen;
        set => mTopSlot.Screen = value;
    }

    public UI? pBottomHud
    {
        get => mBottomSlot.Screen;
        set => mBottomSlot.Screen = value;
    }

    /// <summary>Puts a screen, or a copy of it, in place of the present content.</summary>
    public UI? SetContent(UI? ui, bool instantiate) => mContentSlot.Fill(ui, instantiate);

    /// <summary>Loads the content. Who doesn't get it, and doesn't want to wait, goes home.</summary>
    public void SetContent(string uiAssetPath, bool showLoadingGear, OnUIAssetInstantiated? callback, object? userData = null) =>
        mContentSlot.Load(uiAssetPath, ui => callback?.Invoke(ui, userData), mState == HubState.MAIN ? null : () => SetState(HubState.MAIN), showLoadingGear);

    public UI? SetBottomActionBar(UI? ui, bool instantiate) => mBottomSlot.Fill(ui, instantiate);

    /// <summary>Loads the bottom bar. With something to do when the player gives up waiting, there is a way back.</summary>
    public void SetBottomActionBar(string uiAssetPath, OnUIAssetInstantiated? callback, object? userData = null, Action? onGivenUp = null, bool showLoadingGear = false) =>
        mBottomSlot.Load(uiAssetPath, ui => callback?.Invoke(ui, userData), onGivenUp, showLoadingGear);

    /// <summary>Shows or hides the top bar, which is loaded when it is first asked for.</summary>
    public void ShowTopHud(bool show, OnUIAssetInstantiated? callback = null)
    {
        if (pTopHud != null)
        {
            pTopHud.pVisible = show;
            callback?.Invoke(pTopHud, null);
            return;
        }
        mTopSlot.Load(_TopHudPrefabPath, ui =>
        {
            ui.pVisible = show;
            callback?.Invoke(ui, show);
        });
    }

    /// <summary>What a state has asked for is not to appear in the next one. The top bar belongs to all of them.</summary>
    private void DropRequests()
    {
        mContentSlot.DropRequest();
        mBottomSlot.DropRequest();
    }

    /// <summary>One of the hub's places. Only the latest request fills it.</summary>
    private sealed class Slot
    {
        private ScreenRequest? mRequest;

        public UI? Screen { get; set; }

        public void DropRequest()
        {
            mRequest?.Drop();
            mRequest = null;
        }

        public UI? Fill(UI? ui, bool instantiate)
        {
            DropRequest();
            if (Screen != null && Screen != ui)
            {
                Destroy(Screen.Owner);
            }
            Screen = ui;
            if (ui != null && instantiate)
            {
                SceneObject copy = Instantiate(ui.Owner);
                copy.Name = ui.Owner.Name;
                Screen = copy.Get<UI>();
            }
            return Screen;
        }

        public void Load(string path, Action<UI> onLoaded, Action? onGivenUp = null, bool showGear = false)
        {
            DropRequest();
            mRequest = ScreenRequest.For<UI>(path, ui => onLoaded(Fill(ui, instantiate: false)!), onGivenUp, showGear);
            mRequest.Send();
        }
    }
}
