using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar at the top of the hub: what the player has, and the way to the settings.</summary>
public class UITopHud : UI
{
    public UIButton _BtnSettings;
    public List<UIButton> _BtnStore = [];

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnSettings)
        {
            GameSettings.DisplaySettings(isInBattle: false);
        }
        else if (widget is UIButton button && _BtnStore.Contains(button))
        {
            StateManager.pInstance!.SetState(HubState.STORE);
        }
    }
}
