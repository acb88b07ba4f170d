/*
 * Starts the embedded creature display and turns clicks on the buttons into a new hub state, a
 * screen or a call to an event manager. MainHubState loads this screen and lets the level select
 * tutorial point at _BtnWorld.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Centre of the hub, with the buttons for the world map, the events and the codex.</summary>
public class UiMainHub : UI
{
    /// <summary>Shows the player's creature, and rewards, news and offers.</summary>
    public UIWumbleMainHud? _UIDisplay;
    public UIButton? _BtnWorld;
    public UIWidget? _BtnSoloTitanBattle;
    public UIButton? _BtnCharacterCodex;
    public UIWidget? _BtnCrossOver;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (_UIDisplay != null)
        {
            // Must run once only for each display, because a second call would subscribe its
            // handlers again and start another routine that polls every second.
            _UIDisplay.Init();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnWorld)
        {
            StateManager.pInstance!.SetState(HubState.WORLD_MAP);
        }
        else if (widget == _BtnCharacterCodex)
        {
            UICharacterCodex.ShowCharacterCodex();
        }
        else if (widget == _BtnCrossOver && CrossOverEventManager.pInstance != null && CrossOverEventManager.pInstance.IsEventActive())
        {
            // Reached only while the event is active; otherwise the click has no effect here.
            CrossOverEventManager.pInstance.OnClickCrossOverEvent();
        }
        else if (widget == _BtnSoloTitanBattle && BossBattleManager.pInstance != null)
        {
            BossBattleManager.pInstance.OnMonsterButtonClicked();
        }
    }
}
