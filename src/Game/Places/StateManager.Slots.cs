using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Receives a screen that was loaded into one of the hub's slots.</summary>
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

    /// <summary>Replaces the current content with a screen, or with a copy of it.</summary>
    public UI? SetContent(UI? ui, bool instantiate) => mContentSlot.Fill(ui, instantiate);

    /// <summary>Loads the content. If that fails, the player can retry or return to the main screen.</summary>
    public void SetContent(string uiAssetPath, bool showLoadingGear, OnUIAssetInstantiated? callback, object? userData = null) =>
        mContentSlot.Load(uiAssetPath, ui => callback?.Invoke(ui, userData), mState == HubState.MAIN ? null : () => SetState(HubState.MAIN), showLoadingGear);

    public UI? SetBottomActionBar(UI? ui, bool instantiate) => mBottomSlot.Fill(ui, instantiate);

    /// <summary>Loads the bottom bar. If that fails, the player can retry, or go back if <paramref name="onGivenUp"/> is set.</summary>
    public void SetBottomActionBar(
        string uiAssetPath, OnUIAssetInstantiated? callback, object? userData = null, Action? onGivenUp = null, bool showLoadingGear = false) =>
        mBottomSlot.Load(uiAssetPath, ui => callback?.Invoke(ui, userData), onGivenUp, showLoadingGear);

    /// <summary>Shows or hides the top bar, which is loaded on first use.</summary>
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

    /// <summary>Cancels the screens that the old state has requested. The top bar is shared by all states.</summary>
    private void CancelRequests()
    {
        mContentSlot.CancelRequest();
        mBottomSlot.CancelRequest();
    }

    /// <summary>Holds one screen of the hub. A new request cancels the previous one.</summary>
    private sealed class Slot
    {
        private ScreenRequest? mRequest;

        public UI? Screen { get; set; }

        public void CancelRequest()
        {
            mRequest?.Cancel();
            mRequest = null;
        }

        public UI? Fill(UI? ui, bool instantiate)
        {
            CancelRequest();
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
            CancelRequest();
            mRequest = ScreenRequest.For<UI>(path, ui => onLoaded(Fill(ui, instantiate: false)!), onGivenUp, showGear);
            mRequest.Send();
        }
    }
}
