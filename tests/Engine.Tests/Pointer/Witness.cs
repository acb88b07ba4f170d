/*
 * Turns pointer callbacks into entries such as "Button press", so that tests can compare the order
 * of events across objects. The handlers all go through Write, and the derived classes only add
 * further kinds of events to entering and leaving.
 */
namespace Engine.Tests.Pointer;

/// <summary>Records the pointer events of its object, in a list that several objects can share.</summary>
internal class HoverWitness : Component, IEnterHandler, IExitHandler
{
    public List<string> Events = [];
    public Action<string>? Heard;

    public void OnPointerEnter(PointerEvent pointer) => Write("enter");

    public void OnPointerExit(PointerEvent pointer) => Write("exit");

    /// <summary>
    /// Adds the entry before calling back, so it stays in the list even if the callback throws or
    /// destroys the object.
    /// </summary>
    protected void Write(string eventName)
    {
        Events.Add($"{Name} {eventName}");
        Heard?.Invoke(eventName);
    }
}

internal class ClickWitness : HoverWitness, IPressHandler, IReleaseHandler, IClickHandler
{
    public void OnPointerDown(PointerEvent pointer) => Write("press");

    public void OnPointerUp(PointerEvent pointer) => Write("release");

    /// <summary>
    /// A second quick click reads "click 2", which tells it from two single ones.
    /// </summary>
    public void OnPointerClick(PointerEvent pointer) => Write(pointer.ClickCount == 1 ? "click" : $"click {pointer.ClickCount}");
}

internal sealed class DragWitness : HoverWitness, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public void OnBeginDrag(PointerEvent pointer) => Write("begin drag");

    public void OnDrag(PointerEvent pointer) => Write("drag");

    public void OnEndDrag(PointerEvent pointer) => Write("end drag");
}

internal sealed class DropWitness : HoverWitness, IDropHandler
{
    public void OnDrop(PointerEvent pointer) => Write($"drop of {pointer.Dragged!.Name}");
}
