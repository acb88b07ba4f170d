/*
 * Turns pointer events into the pressed and hovering flags, from which SelectEffect picks the
 * widget's look, and reports them to pEventTarget. The handlers update flags and effects first and
 * notify the target last, so the target sees the new state. OnFrame uses the same flags to repeat
 * a press while it is held, and moves a widget that AttachToPointer has bound to a finger or the
 * mouse.
 */
using Veltrix.Inputs;

namespace Veltrix.Ui;

public partial class UIWidget : IDropHandler, IClickHandler, IPressHandler, IReleaseHandler, IEnterHandler, IExitHandler
{
    private const int MOUSE = -1;

    private bool mIsHovering;
    private bool mIsPressed;
    private Vector2 mPointerAttachOffset;
    private int mFingerIDAttachedTo = MOUSE;
    private bool mPreviousCanReceiveInput;

    public bool pIsAttachedToPointer { get; private set; }

    /// <summary>Whether the widget is being dragged; a drag must not end in a click.</summary>
    protected bool pIsDragging { get; private set; }

    public virtual void OnPointerDown(PointerEvent eventData)
    {
        if (!IsPointerValid(eventData) || !pInteractableInHierarchy)
        {
            return;
        }
        mIsPressed = true;
        // While the widget was not interactive, it ignored a pointer that moved onto it.
        mIsHovering |= Runtime.Current.Pointer.IsOver(Owner);
        PlayOneTimeEffect(_PressEffects);
        SelectEffect();
        if (pEventTarget is not null)
        {
            IgnoreClick = false;
            pEventTarget.TriggerOnPress(this, true, eventData);
        }
    }

    public virtual void OnPointerUp(PointerEvent eventData)
    {
        if (!IsPointerValid(eventData))
        {
            return;
        }
        // Cleared even if the widget stopped being interactive during the press, or it would stay
        // pressed; only the target's notification depends on that.
        mIsPressed = false;
        StopOneTimeEffectIfPlaying(_PressEffects);
        SelectEffect();
        if (pInteractableInHierarchy)
        {
            pEventTarget?.TriggerOnPress(this, false, eventData);
        }
    }

    public virtual void OnPointerClick(PointerEvent eventData)
    {
        if (!IsPointerValid(eventData) || IgnoreClick || !pInteractableInHierarchy || pIsDragging)
        {
            return;
        }
        PlayOneTimeEffect(_ClickEffects);
        if (pEventTarget is not null)
        {
            // Blocks further clicks until a press clears the flag; set before the call, so it
            // already holds while the target handles this click.
            IgnoreClick = true;
            pEventTarget.TriggerOnClick(this, eventData);
        }
    }

    public virtual void OnPointerEnter(PointerEvent eventData)
    {
        if (!pInteractableInHierarchy)
        {
            // The flag stays false even if the widget becomes interactive under the pointer; the
            // next press makes up for that in OnPointerDown.
            return;
        }
        mIsHovering = true;
        PlayOneTimeEffect(_HoverEffects);
        SelectEffect();
        pEventTarget?.TriggerOnHover(this, true, eventData);
    }

    public virtual void OnPointerExit(PointerEvent eventData)
    {
        mIsHovering = false;
        StopOneTimeEffectIfPlaying(_HoverEffects);
        SelectEffect();
        if (pInteractableInHierarchy)
        {
            pEventTarget?.TriggerOnHover(this, false, eventData);
        }
    }

    public virtual void OnDrop(PointerEvent eventData)
    {
        if (IsPointerValid(eventData) && pInteractableInHierarchy)
        {
            pEventTarget?.TriggerOnDrop(this, eventData);
        }
    }

    /// <summary>Whether the event comes from a finger or from the primary mouse button.</summary>
    public bool IsPointerValid(PointerEvent eventData) => eventData.Button == 0;

    public void SetDragging(bool isDragging) => pIsDragging = isDragging;

    public void AttachToPointer(int fingerID = MOUSE) => AttachToPointer(Vector2.Zero, fingerID);

    /// <summary>Makes the widget follow a finger or the mouse. Meanwhile, elements below it receive the pointer.</summary>
    public void AttachToPointer(Vector2 offset, int fingerID = MOUSE)
    {
        if (!pIsAttachedToPointer)
        {
            // Saved only on the first attach: a second one would save the false written below, and
            // detaching would then leave the widget without input.
            mPreviousCanReceiveInput = pCanReceiveInput;
        }
        pIsAttachedToPointer = true;
        mFingerIDAttachedTo = fingerID;
        mPointerAttachOffset = offset;
        pCanReceiveInput = false;
    }

    public void DetachFromPointer()
    {
        // Without an attach, the saved value may still be its default false, and restoring it
        // would switch off the widget's input.
        if (pIsAttachedToPointer)
        {
            pCanReceiveInput = mPreviousCanReceiveInput;
        }
        pIsAttachedToPointer = false;
        mFingerIDAttachedTo = MOUSE;
    }

    /// <summary>Converts a screen position to a world position on the widget's screen.</summary>
    public Vector2 ScreenToUIPoint(Vector3 pointerPosition)
    {
        // Needs an owning screen, so a widget must not follow the pointer while pParentUI is null.
        Vector3 point = pParentUI!.pCanvas.ScreenToWorld(new Vector2(pointerPosition.X, pointerPosition.Y));
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Resets the pointer state, because a disabled widget receives no event when the pointer is released, leaves it or ends a drag.</summary>
    protected override void OnEnabled()
    {
        pIsDragging = false;
        if (mIsPressed || mIsHovering)
        {
            mIsPressed = false;
            mIsHovering = false;
            StopOneTimeEffectIfPlaying(_PressEffects);
            StopOneTimeEffectIfPlaying(_HoverEffects);
            SelectEffect();
        }
    }

    protected override void OnFrame()
    {
        if (_RotationPerSecond != Vector3.Zero)
        {
            Transform.Rotate(_RotationPerSecond * Runtime.Current.Time.Delta);
        }
        EndExpiredEffect();
        // Without a position for the finger, the widget stays attached and keeps its place.
        if (pIsAttachedToPointer && VlxInput.GetFingerOrMousePos(mFingerIDAttachedTo) is { } pointer)
        {
            pPosition = new Vector3(ScreenToUIPoint(pointer) + mPointerAttachOffset, 0f);
        }
        // Repeats in each frame of a held press; sliding off the widget pauses it, and sliding
        // back on resumes it without a new press.
        if (mIsPressed && mIsHovering && pInteractableInHierarchy)
        {
            pEventTarget?.TriggerOnPressRepeated(this);
        }
    }
}
