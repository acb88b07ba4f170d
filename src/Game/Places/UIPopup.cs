using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>A modal screen that its back button hides.</summary>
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
