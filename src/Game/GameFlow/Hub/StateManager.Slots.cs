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
    private bool mHasContentGear;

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
    public UI? SetContent(UI? ui, bool instantiate)
    {
        ShowContentGear(false);
        return mContentSlot.Fill(ui, instantiate);
    }

    public void SetContent(string uiAssetPath, bool showLoadingGear, OnUIAssetInstantiated? callback, object? userData = null)
    {
        ShowContentGear(showLoadingGear);
        if (pCurrentStateLogic != null)
        {
            pCurrentStateLogic.pLoadedAssets.Add(uiAssetPath);
        }
        mContentSlot.Load(uiAssetPath, ui =>
        {
            ShowContentGear(false);
            if (ui != null)
            {
                callback?.Invoke(SetContent(ui, instantiate: true), userData);
            }
            else if (mState != HubState.MAIN)
            {
                SetState(HubState.MAIN);
            }
        });
    }

    public UI? SetBottomActionBar(UI? ui, bool instantiate) => mBottomSlot.Fill(ui, instantiate);

    public void SetBottomActionBar(string uiAssetPath, OnUIAssetInstantiated? callback, object? userData = null) =>
        mBottomSlot.Load(uiAssetPath, ui =>
        {
            if (ui != null)
            {
                UI bar = SetBottomActionBar(ui, instantiate: true)!;
                BundleUser.Add(bar.Owner, uiAssetPath);
                callback?.Invoke(bar, userData);
            }
        });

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
            if (ui != null)
            {
                UI hud = mTopSlot.Fill(ui, instantiate: true)!;
                BundleUser.Add(hud.Owner, _TopHudPrefabPath);
                hud.pVisible = show;
                callback?.Invoke(pTopHud, show);
            }
        });
    }

    /// <summary>What a state has asked for is not to appear in the next one. The top bar belongs to all of them.</summary>
    private void DropRequests()
    {
        ShowContentGear(false);
        mContentSlot.DropRequest();
        mBottomSlot.DropRequest();
    }

    /// <summary>The gear turns as long as the content is on its way, and no longer.</summary>
    private void ShowContentGear(bool show)
    {
        if (show || mHasContentGear)
        {
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
        mHasContentGear = show;
    }

    /// <summary>One of the hub's places. Only the latest request fills it: the answer to an older one comes too late.</summary>
    private sealed class Slot
    {
        private int mRequest;

        public UI? Screen { get; set; }

        public void DropRequest() => mRequest++;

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

        public void Load(string path, Action<UI?> onLoaded)
        {
            int request = ++mRequest;
            ResourceManager.LoadAssetFromBundle(
                path,
                (_, loadEvent, _, loaded, _) =>
                {
                    if (!loadEvent.IsFinal())
                    {
                        return;
                    }
                    if (request == mRequest)
                    {
                        onLoaded(loaded is SceneObject template ? template.Get<UI>() : null);
                    }
                },
                typeof(SceneObject));
        }
    }
}
