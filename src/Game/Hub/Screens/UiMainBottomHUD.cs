using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar of tabs that leads to the places of the hub.</summary>
public class UiMainBottomHUD : UI
{
    public UIToggleButton _Store;
    public UIToggleButton _Main;
    public UIToggleButton _Team;
    public UIToggleButton _Summons;
    public UIToggleButton _Friends;

    private GraphPlayer? mAnimator;
    private bool mIsTraining;

    /// <summary>Marks the tab of a state; a state without one marks the hub's.</summary>
    public void SetToggleButton(HubState state)
    {
        (UIToggleButton tab, string motion) = Find(state);
        tab.pChecked = true;
        if (mAnimator != null)
        {
            mAnimator.SetTrigger(motion);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mAnimator = Get<GraphPlayer>();
        TrainingTutorialManager.PointAt(_Team);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mIsTraining != (TrainingTutorialManager.pInstance != null))
        {
            mIsTraining = !mIsTraining;
            LetTabsRest(mIsTraining);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _Team && CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.ResetUncompleteParty();
        }
        if (widget == _Team && StateManager.pInstance!.pState != HubState.INVENTORY)
        {
            TrainingTutorialManager.PointAt(null);
        }
        if (widget == _Store)
        {
            AnalyticAgent.LogMonetizationEvent(EngineMonetizationEvent.STORE_OPENED, CurrencyKind.Premium, CurrencyKind.Premium, "", 0f, "", "", "", "");
        }
        foreach (HubState state in (ReadOnlySpan<HubState>)[HubState.MAIN, HubState.STORE, HubState.INVENTORY, HubState.SUMMONS, HubState.FRIENDS])
        {
            if (widget == Find(state).Tab)
            {
                StateManager.pInstance!.SetState(state);
            }
        }
    }

    /// <summary>The lesson in training leads to the team; the other tabs rest until it is over.</summary>
    private void LetTabsRest(bool rest)
    {
        foreach (UIToggleButton tab in (ReadOnlySpan<UIToggleButton>)[_Store, _Main, _Summons, _Friends])
        {
            tab.pState = rest ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
    }

    /// <summary>The tab of a state, and what moves when it is marked.</summary>
    private (UIToggleButton Tab, string Motion) Find(HubState state) => state switch
    {
        HubState.STORE => (_Store, "Store"),
        HubState.INVENTORY => (_Team, "Inventory"),
        HubState.SUMMONS => (_Summons, "Summons"),
        HubState.FRIENDS => (_Friends, "Friends"),
        _ => (_Main, "Main"),
    };
}
