using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Leads into the scenes of the player's figure. They open for a player; the workbench's guest is one until it is back.</summary>
public class AvatarsPage : UI
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        StartRoutine(Enter(widget.Name));
    }

    private IEnumerator Enter(string scene)
    {
        pState = WidgetState.DISABLED;
        yield return WorkbenchGuest.Enter(scene);
        pState = WidgetState.INTERACTIVE;
    }
}
