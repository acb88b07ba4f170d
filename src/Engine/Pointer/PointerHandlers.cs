namespace Engine;

/// <summary>Called when the pointer enters the object or something below it in the hierarchy.</summary>
public interface IEnterHandler
{
    void OnPointerEnter(PointerEvent pointer);
}

/// <summary>Called when the pointer leaves the object.</summary>
public interface IExitHandler
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>Called when a button is pressed on the object.</summary>
public interface IPressHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Called when the button that was pressed on the object is released, wherever the pointer is then.</summary>
public interface IReleaseHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Called when a button is pressed and released on the object, unless something else was dragged in between.</summary>
public interface IClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>
/// Called when the pointer is pressed where it may begin to drag the object. The handler can stop a movement or switch off the drag
/// threshold.
/// </summary>
public interface IBeforeDragHandler
{
    void OnBeforeDrag(PointerEvent pointer);
}

/// <summary>Called when the pressed pointer has moved far enough to begin dragging the object.</summary>
public interface IBeginDragHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>Called when the pointer moves while it drags the object.</summary>
public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Called when something that was dragged is released over the object.</summary>
public interface IDropHandler
{
    void OnDrop(PointerEvent pointer);
}

/// <summary>Called when the mouse wheel is turned over the object.</summary>
public interface IScrollHandler
{
    void OnScroll(PointerEvent pointer);
}

/// <summary>Called when the object gets or loses the keyboard focus.</summary>
public interface ISelectHandler
{
    void OnSelectionChanged(bool isSelected);
}
