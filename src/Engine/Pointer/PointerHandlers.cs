namespace Engine;

/// <summary>The pointer came onto the object or something below it.</summary>
public interface IEnterHandler
{
    void OnPointerEnter(PointerEvent pointer);
}

/// <summary>The pointer left the object.</summary>
public interface IExitHandler
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>A button went down on the object.</summary>
public interface IPressHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>The button that went down on the object was released, wherever the pointer is now.</summary>
public interface IReleaseHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Press and release fell on the object without a drag elsewhere in between.</summary>
public interface IClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>The pointer went down where it may begin to drag the object; the handler can stop a movement or do without the threshold.</summary>
public interface IBeforeDragHandler
{
    void OnBeforeDrag(PointerEvent pointer);
}

/// <summary>The pointer was pressed on the object and has left the place of the press.</summary>
public interface IBeginDragHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>The pointer moves while it drags the object.</summary>
public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Something that was dragged was let go over the object.</summary>
public interface IDropHandler
{
    void OnDrop(PointerEvent pointer);
}

/// <summary>The wheel turned over the object.</summary>
public interface IScrollHandler
{
    void OnScroll(PointerEvent pointer);
}

/// <summary>The object got or lost the keyboard.</summary>
public interface ISelectHandler
{
    void OnSelectionChanged(bool isSelected);
}
