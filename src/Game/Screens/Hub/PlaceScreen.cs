using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A place of the hub whose own screen is yet to come: it tells where the player is and leads back.</summary>
public class PlaceScreen : UI
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            StateManager.pInstance!.SetState(HubState.MAIN);
        }
    }
}
