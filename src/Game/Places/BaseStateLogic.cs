using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Runs one state of the hub: opens its screens when it is entered and clears them away when it is left.</summary>
public class BaseStateLogic : Component
{
    /// <summary>Screens of the state that are destroyed when it is left.</summary>
    protected readonly List<UI?> mAdditionalUI = [];

    public List<object?> pStateParams { get; protected set; } = [];

    /// <summary>Paths of the assets that are unloaded when the state is left.</summary>
    public List<string> pLoadedAssets { get; set; } = [];

    protected static StateManager pStateManager => StateManager.pInstance!;

    public virtual void Initialize(List<object?> stateParams)
    {
        Owner.IsActive = true;
        pStateParams = stateParams;
        pLoadedAssets = [];
    }

    public virtual void DeInitialize()
    {
        Owner.IsActive = false;
        for (int i = mAdditionalUI.Count - 1; i >= 0; i--)
        {
            UI? ui = mAdditionalUI[i];
            if (ui != null)
            {
                Destroy(ui.Owner);
            }
        }
        mAdditionalUI.Clear();
        pLoadedAssets.ForEach(path => ResourceManager.Unload(path, splitURL: true));
        pLoadedAssets.Clear();
    }

    public virtual void ShowAdditionalUI(UI ui)
    {
    }

    /// <summary>Removes the bottom bar if it belongs to the state's screen; the hub's own bar stays for the next state.</summary>
    protected static void RemoveActionBar()
    {
        if (pStateManager.pBottomHud is not UiMainBottomHUD)
        {
            pStateManager.SetBottomActionBar(null, instantiate: false);
        }
    }
}
