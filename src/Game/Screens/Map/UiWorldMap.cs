/*
 * Builds one banner for each land and opens the level selection for the one clicked. Setup empties
 * the menu first, so it can run again to show new progress. Each banner carries its land as data,
 * which OnClick passes on with the new state.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The lands of the world. Those that the player has not reached yet are closed.</summary>
public class UiWorldMap : UI
{
    public UIMenu _Menu;

    /// <summary>One sign for each land, in their order.</summary>
    public List<Sprite> _Signs = [];

    public Sprite _ClosedSign;

    public void Setup()
    {
        PlayerProgress? progress = PlayerProgress.GetPlayerProgress();
        _Menu.ClearChildren();
        foreach (LandData land in GameData.pInstance!._LandData)
        {
            UIWidget banner = _Menu.AddWidget(land._Name)!;
            banner.pText = land._Name;
            banner.pData = land;
            // Without progress only the first land is open. Open lands share the signs in turn:
            // with 4 signs, index 5 takes sign 1.
            bool isOpen = progress?.IsLandUnlocked(land) ?? land == GameData.pInstance._LandData[0];
            ((UIButton)banner).pIconSprite = isOpen ? _Signs[_Menu.FindWidgetIndex(banner) % _Signs.Count] : _ClosedSign;
            banner.pState = isOpen ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            StateManager.pInstance!.SetState(HubState.MAIN);
        }
        else if (widget.pData is LandData land)
        {
            StateManager.pInstance!.SetState(HubState.LEVEL_SELECTION, land);
        }
    }
}
