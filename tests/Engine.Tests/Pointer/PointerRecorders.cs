/*
 * Provides components that turn pointer callbacks into short texts, so that tests can compare
 * whole sequences of events; the derived recorders inherit enter and exit and pass their own
 * events to the same Record method.
 */
namespace Engine.Tests.Pointer;

/// <summary>Records the pointer events of its object, in a list that several objects can share.</summary>
internal class HoverRecorder : Component, IEnterHandler, IExitHandler
{
    public List<string> Events = [];
    public Action<string>? EventReceived;

    public void OnPointerEnter(PointerEvent pointer) => Record("enter");

    public void OnPointerExit(PointerEvent pointer) => Record("exit");

    protected void Record(string eventName)
    {
        // The entry is added before the callback runs, so a subscriber already finds it in the
        // list. The list entry starts with the object's name, while the subscriber gets the event
        // name alone.
        Events.Add($"{Name} {eventName}");
        EventReceived?.Invoke(eventName);
    }
}

internal class ClickRecorder : HoverRecorder, IPressHandler, IReleaseHandler, IClickHandler
{
    public void OnPointerDown(PointerEvent pointer) => Record("press");

    public void OnPointerUp(PointerEvent pointer) => Record("release");

    /// <summary>
    /// Only repeated clicks carry their number: "click", then "click 2".
    /// </summary>
    public void OnPointerClick(PointerEvent pointer) => Record(pointer.ClickCount == 1 ? "click" : $"click {pointer.ClickCount}");
}

internal sealed class DragRecorder : HoverRecorder, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public void OnBeginDrag(PointerEvent pointer) => Record("begin drag");

    public void OnDrag(PointerEvent pointer) => Record("drag");

    public void OnEndDrag(PointerEvent pointer) => Record("end drag");
}

internal sealed class DropRecorder : HoverRecorder, IDropHandler
{
    /// <summary>
    /// Relies on a drop always having a dragged object.
    /// </summary>
    public void OnDrop(PointerEvent pointer) => Record($"drop of {pointer.Dragged!.Name}");
}
