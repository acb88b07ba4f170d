using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>A screen that is modal while it is shown and hidden by its back button.</summary>
public class UIPopup : UI
{
    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (newVisible)
        {
            SetExclusive();
        }
        else
        {
            RemoveExclusive();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            pVisible = false;
        }
    }
}
