/*
 * Forwards drag events to the widget's event target and keeps the widget's dragging flag up to
 * date. Events that arrive before OnStarted has found the widget have no effect.
 */
namespace Veltrix.Ui;

/// <summary>Makes a widget draggable: its screen receives the drag events, and a drag does not end in a click.</summary>
public class UIWidgetDraggable : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private UIWidget? mWidget;

    public void OnBeginDrag(PointerEvent pointer) => GetEventTarget(pointer)?.TriggerOnBeginDrag(mWidget!, pointer);

    public void OnDrag(PointerEvent pointer)
    {
        GetEventTarget(pointer)?.TriggerOnDrag(mWidget!, pointer);
        SetDragging(pointer, true);
    }

    /// <summary>
    /// The flag is cleared after the event, so handlers of the drag's end run before the widget
    /// leaves its dragging state.
    /// </summary>
    public void OnEndDrag(PointerEvent pointer)
    {
        GetEventTarget(pointer)?.TriggerOnEndDrag(mWidget!, pointer);
        SetDragging(pointer, false);
    }

    protected override void OnStarted() => mWidget = Get<UIWidget>();

    private UIEvents? GetEventTarget(PointerEvent pointer) =>
        mWidget != null && mWidget.IsPointerValid(pointer) && mWidget.pInteractableInHierarchy ? mWidget.pEventTarget : null;

    /// <summary>
    /// Unlike GetEventTarget, this does not require an interactable widget, so the flag is also
    /// cleared if the widget was disabled during the drag.
    /// </summary>
    private void SetDragging(PointerEvent pointer, bool isDragging)
    {
        if (mWidget != null && mWidget.IsPointerValid(pointer))
        {
            mWidget.SetDragging(isDragging);
        }
    }
}
