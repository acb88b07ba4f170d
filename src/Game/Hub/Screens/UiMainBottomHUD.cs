/*
 * Turns clicks on the tabs into states of the hub, and marks the tab that belongs to a state.
 * FindTab holds the mapping for both directions: SetToggleButton looks up the tab of a state,
 * while OnClick tries the states until one yields the clicked tab. OnFrame watches for the
 * training tutorial and locks the other tabs while it exists.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The tab bar for the main states of the hub.</summary>
public class UiMainBottomHUD : UI
{
    public UIToggleButton _Store;
    public UIToggleButton _Main;
    public UIToggleButton _Team;
    public UIToggleButton _Summons;
    public UIToggleButton _Friends;

    private GraphPlayer? mAnimator;
    private bool mIsTutorialRunning;

    /// <summary>Marks the tab of a state; states without a tab mark the main one.</summary>
    public void SetToggleButton(HubState state)
    {
        (UIToggleButton tab, string trigger) = FindTab(state);
        tab.pChecked = true;
        if (mAnimator != null)
        {
            mAnimator.SetTrigger(trigger);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mAnimator = Get<GraphPlayer>();
        // Reaches only a tutorial that exists by now, which is why MainHubState loads the tutorial
        // before it requests this bar.
        TrainingTutorialManager.PointAt(_Team);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // True only in the frame after the tutorial has appeared or gone, so the tab states aren't
        // rewritten each frame. The flag starts as false, so a tutorial that is already running is
        // noticed too.
        if (mIsTutorialRunning != (TrainingTutorialManager.pInstance != null))
        {
            mIsTutorialRunning = !mIsTutorialRunning;
            SetTabsDisabled(mIsTutorialRunning);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _Team && CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.ResetUncompleteParty();
        }
        // Stops the pointing once the player follows it to the team. This has to come before the
        // loop below, because SetState may change pState.
        if (widget == _Team && StateManager.pInstance!.pState != HubState.INVENTORY)
        {
            TrainingTutorialManager.PointAt(null);
        }
        if (widget == _Store)
        {
            AnalyticAgent.LogMonetizationEvent(EngineMonetizationEvent.STORE_OPENED, CurrencyKind.Premium, CurrencyKind.Premium, "", 0f, "", "", "", "");
        }
        // Each state listed needs a tab of its own. FindTab returns _Main for a state without one,
        // so adding such a state would make one click on _Main set two states.
        foreach (HubState state in (ReadOnlySpan<HubState>)[HubState.MAIN, HubState.STORE, HubState.INVENTORY, HubState.SUMMONS, HubState.FRIENDS])
        {
            if (widget == FindTab(state).Tab)
            {
                StateManager.pInstance!.SetState(state);
            }
        }
    }

    /// <summary>Disables the other tabs during the training tutorial, which leads to the team.</summary>
    private void SetTabsDisabled(bool isDisabled)
    {
        foreach (UIToggleButton tab in (ReadOnlySpan<UIToggleButton>)[_Store, _Main, _Summons, _Friends])
        {
            // The end of the tutorial makes all four interactive, whatever their state was before.
            tab.pState = isDisabled ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
    }

    /// <summary>Returns the tab of a state and the trigger of its animation.</summary>
    private (UIToggleButton Tab, string Motion) FindTab(HubState state) => state switch
    {
        HubState.STORE => (_Store, "Store"),
        HubState.INVENTORY => (_Team, "Inventory"),
        HubState.SUMMONS => (_Summons, "Summons"),
        HubState.FRIENDS => (_Friends, "Friends"),
        _ => (_Main, "Main"),
    };
}
