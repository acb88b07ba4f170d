namespace Engine;

/// <summary>Tracks one pointer, a mouse button or a finger, and sends its events to the objects under it.</summary>
internal sealed class PointerTracker(PointerSystem system, PointerEvent pointer)
{
    /// <summary>Maximum seconds between two clicks on the same object that count as a series, such as a double click.</summary>
    private const float MultiClickSeconds = 0.35f;

    /// <summary>Seconds that a player needs at least to react to a new screen.</summary>
    private const float ReactionSeconds = 0.2f;

    private List<SceneObject> entered = [];
    private List<SceneObject> enteredBefore = [];
    private SceneObject? clickTarget;
    private float lastClickTime = float.NegativeInfinity;
    private float lastReleaseTime = float.NegativeInfinity;
    private bool isHeld;
    private bool hasMoved;

    /// <summary>Whether the current press is meant for another canvas.</summary>
    private bool isIgnored;

    public int Id => pointer.PointerId;

    /// <summary>
    /// Whether a new press belongs to a series of quick clicks on another canvas, which the first click has closed or covered. The player
    /// can't have seen yet what is there now.
    /// </summary>
    private bool IsMeantForOtherCanvas
    {
        get
        {
            // The press may have happened at the beginning of a long frame.
            float frameStart = Runtime.Current.Time.UnscaledNow - Runtime.Current.Time.UnscaledDelta;
            return frameStart - lastReleaseTime < ReactionSeconds
                && pointer.PressHit.Caster is { } previous
                && !ReferenceEquals(previous, pointer.Hit.Caster)
                && Vector2.Distance(pointer.Position, pointer.PressPosition) < system.DragThreshold;
        }
    }

    public bool IsOver(SceneObject target) => entered.ContainsReference(target);

    public void MoveTo(Vector2 position, in PointerHit hit)
    {
        pointer.Delta = hasMoved ? position - pointer.Position : Vector2.Zero;
        pointer.Position = position;
        pointer.Hit = hit;
        hasMoved = true;
    }

    /// <summary>
    /// Calls the exit and enter handlers of the objects that the pointer has left or entered. It is over the topmost object and all
    /// objects above that in the hierarchy.
    /// </summary>
    public void Enter(SceneObject? target)
    {
        pointer.Hovered = target;
        if (IsEntered(target))
        {
            return;
        }
        (entered, enteredBefore) = (enteredBefore, entered);
        entered.Clear();
        for (Transform? current = target?.Transform; current is not null; current = current.Parent)
        {
            entered.Add(current.Owner);
        }
        foreach (SceneObject leftObject in enteredBefore)
        {
            if (!entered.ContainsReference(leftObject))
            {
                leftObject.CallHandlers<IExitHandler, PointerEvent>(pointer, static (handler, e) => handler.OnPointerExit(e));
            }
        }
        foreach (SceneObject enteredObject in entered)
        {
            if (!enteredBefore.ContainsReference(enteredObject))
            {
                enteredObject.CallHandlers<IEnterHandler, PointerEvent>(pointer, static (handler, e) => handler.OnPointerEnter(e));
            }
        }
        enteredBefore.Clear();
    }

    /// <summary>Called when the pointer is no longer on the screen: releases everything.</summary>
    public void Leave()
    {
        UpdatePress(false);
        Enter(null);
        hasMoved = false;
    }

    /// <summary>Presses, drags or releases, depending on whether the pointer is down now and was down before.</summary>
    public void UpdatePress(bool isDown)
    {
        if (isDown && !isHeld)
        {
            isHeld = true;
            Press();
        }
        else if (isHeld)
        {
            Drag();
            if (!isDown)
            {
                isHeld = false;
                Release();
            }
        }
    }

    /// <summary>Cancels the press: it ends without a click or drop.</summary>
    public void Cancel()
    {
        pointer.CanClick = false;
        ReleasePressed();
        EndDrag();
    }

    public void Scroll(Vector2 delta)
    {
        pointer.ScrollDelta = delta;
        pointer.Hovered.FindHandler<IScrollHandler>().CallHandlers<IScrollHandler, PointerEvent>(pointer, static (handler, e) => handler.OnScroll(e));
        pointer.ScrollDelta = Vector2.Zero;
    }

    private bool IsEntered(SceneObject? target)
    {
        int i = 0;
        Transform? current = target?.Transform;
        while (current is not null && i < entered.Count && ReferenceEquals(entered[i], current.Owner))
        {
            current = current.Parent;
            i++;
        }
        return current is null && i == entered.Count;
    }

    private void Press()
    {
        isIgnored = IsMeantForOtherCanvas;
        pointer.PressPosition = pointer.Position;
        if (isIgnored)
        {
            return;
        }
        SceneObject? target = pointer.Hit.Target;
        pointer.PressHit = pointer.Hit;
        pointer.IsDragging = false;
        pointer.CanClick = true;
        pointer.UsesDragThreshold = true;
        CountClicks(target.FindHandler<IClickHandler>());
        if (pointer.Button == 0)
        {
            system.Select(target.FindHandler<ISelectHandler>());
        }
        pointer.Dragged = target.FindHandler<IDragHandler>();
        SceneObject? pressTarget = target.FindHandler<IPressHandler>();
        pointer.Pressed = pressTarget is null ? clickTarget : pressTarget;
        pressTarget.CallHandlers<IPressHandler, PointerEvent>(pointer, static (handler, e) => handler.OnPointerDown(e));
        pointer.Dragged.CallHandlers<IBeforeDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnBeforeDrag(e));
    }

    private void CountClicks(SceneObject? target)
    {
        bool isSeries = target is not null && ReferenceEquals(target, clickTarget) && Runtime.Current.Time.UnscaledNow - lastClickTime < MultiClickSeconds;
        pointer.ClickCount = isSeries ? pointer.ClickCount + 1 : 1;
        clickTarget = target;
    }

    private void Drag()
    {
        if (pointer.Dragged == null || pointer.Delta == Vector2.Zero)
        {
            return;
        }
        if (!pointer.IsDragging)
        {
            if (pointer.UsesDragThreshold && Vector2.Distance(pointer.Position, pointer.PressPosition) < system.DragThreshold)
            {
                return;
            }
            pointer.IsDragging = true;
            pointer.Dragged.CallHandlers<IBeginDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnBeginDrag(e));
            if (!ReferenceEquals(pointer.Pressed, pointer.Dragged))
            {
                pointer.CanClick = false;
                ReleasePressed();
            }
        }
        pointer.Dragged.CallHandlers<IDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnDrag(e));
    }

    private void Release()
    {
        SceneObject? topTarget = pointer.Hit.Target;
        lastReleaseTime = pointer.CanClick || isIgnored ? Runtime.Current.Time.UnscaledNow : lastReleaseTime;
        ReleasePressed();
        if (pointer.CanClick && clickTarget != null && ReferenceEquals(clickTarget, topTarget.FindHandler<IClickHandler>()))
        {
            lastClickTime = Runtime.Current.Time.UnscaledNow;
            clickTarget.CallHandlers<IClickHandler, PointerEvent>(pointer, static (handler, e) => handler.OnPointerClick(e));
        }
        if (pointer.IsDragging && pointer.Dragged != null)
        {
            topTarget.FindHandler<IDropHandler>().CallHandlers<IDropHandler, PointerEvent>(pointer, static (handler, e) => handler.OnDrop(e));
        }
        EndDrag();
        pointer.CanClick = false;
    }

    private void ReleasePressed()
    {
        SceneObject? pressed = pointer.Pressed;
        pressed.CallHandlers<IReleaseHandler, PointerEvent>(pointer, static (handler, e) => handler.OnPointerUp(e));
        pointer.Pressed = null;
    }

    private void EndDrag()
    {
        if (pointer.IsDragging)
        {
            pointer.Dragged.CallHandlers<IEndDragHandler, PointerEvent>(pointer, static (handler, e) => handler.OnEndDrag(e));
        }
        pointer.IsDragging = false;
        pointer.Dragged = null;
    }
}
