using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// Opens the scenes of the player's figure. They need a player, so the workbench's guest stays logged in until the workbench is
/// opened again.
/// </summary>
public class AvatarsPage : UI
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        StartRoutine(EnterScene(widget.Name));
    }

    private IEnumerator EnterScene(string scene)
    {
        pState = WidgetState.DISABLED;
        yield return WorkbenchGuest.LoadGameScene(scene);
        pState = WidgetState.INTERACTIVE;
    }
}
