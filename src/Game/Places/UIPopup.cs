using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>A screen that is modal while it is shown and hidden by its back button.</summary>
public class UIPopup : UIModal
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            pVisible = false;
        }
    }
}
