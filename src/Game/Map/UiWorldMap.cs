/*
 * Opens the map screen, connects its action bar and the star updates, and sends clicks to the
 * chest, its reward, its loot or the way back. Setup makes the connections, OnFrame then polls the
 * chest, and OnDestroyed detaches both subscriptions.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The map of the world: a page for each land, and the chest that the stars of all lands fill.</summary>
public partial class UiWorldMap : UI
{
    /// <summary>Prefab of the bar below the map, which has the back button.</summary>
    public UI _WorldMapActionBar;
    public UILandMenu _LandsMenu;

    private UI? mWorldMapActionBar;

    public void Setup()
    {
        _LootMenu.pVisible = false;
        _LandsMenu.Init();
        mWorldMapActionBar = StateManager.pInstance!.SetBottomActionBar(_WorldMapActionBar, instantiate: true);
        mWorldMapActionBar!.pEventReceiver.OnClick += OnClick;
        StartStarUpdates();
        LevelSelectTutorialManager? tutorial = LevelSelectTutorialManager.pInstance;
        if (tutorial != null)
        {
            _BtnWorldChest.pVisible = false;
            // Needs at least one land in the menu, since the tutorial step is given the first.
            tutorial.StartStepAt(LevelSelectTutorialManager.LAND, _LandsMenu.pChildWidgets[0]);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopStarUpdates();
        if (mWorldMapActionBar != null)
        {
            mWorldMapActionBar.pEventReceiver.OnClick -= OnClick;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        CloseLootOnOutsideTap();
        // Polled because achievements can arrive later; it returns at once until they are ready,
        // and again after the chest has been filled, until a new fetch resets mWorldChestSet.
        ShowChest();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (mWorldMapActionBar != null && widget == mWorldMapActionBar._BackButton)
        {
            // An open loot list takes the first press; only the next one leaves for the main
            // state.
            if (_LootMenu.pVisible)
            {
                _LootMenu.pVisible = false;
                return;
            }
            StateManager.pInstance!.SetBottomActionBar(null, instantiate: false);
            StateManager.pInstance.SetState(HubState.MAIN);
        }
        else if (widget == _BtnWorldChest)
        {
            ShowLoot();
        }
        else if (widget == _BtnCollect)
        {
            Collect();
        }
        else if (widget.pParentUI == _LootMenu && widget.pData is ItemData item)
        {
            ShowCharacter(item);
        }
    }
}
