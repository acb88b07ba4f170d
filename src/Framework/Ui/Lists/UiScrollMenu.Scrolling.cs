/*
 * Turns the mouse wheel, drags and flings into changes of the vertical scrollbar, whose change
 * event runs LayOutVertically to place the rows. OnFrame reads the mouse and, while the button is
 * held, calls Drag, which moves the list and tracks its speed in mVelocity. After the release,
 * OnLateFrame moves the list on with that speed until it rests. SetUpBars and ReleaseBars connect
 * and disconnect the layout methods.
 */
using Veltrix.Inputs;

namespace Veltrix.Ui;

public partial class UiScrollMenu
{
    private const string WHEEL_AXIS = "Mouse ScrollWheel";

    /// <summary>Fraction of its speed that a flung list keeps per second.</summary>
    private const float mUpdateRate = 0.135f;

    /// <summary>Distance that a flung list moves in 1/60 second; 0 at rest.</summary>
    protected float mVelocity;

    private bool mMouseDown;

    /// <summary>Whether the pressed mouse has moved far enough to drag the list, and not just trembled during a click.</summary>
    private bool mIsDragged;

    private Vector2 mPressPosition;
    private Vector3 mPreviousMousePosition;

    /// <summary>
    /// Setup activates the bar only when the rows are higher than the viewport, so its active state
    /// tells whether there is anything to scroll. A menu without the bar does not scroll.
    /// </summary>
    private bool pCanScroll => _VerticalScrollbar != null && _VerticalScrollbar.Owner.ActiveInHierarchy;

    protected override void OnFrame()
    {
        base.OnFrame();
        // Tests the press position, not the current one: a drag may leave the list, but ends when
        // something opens over the place where it began.
        if (!pInteractableInHierarchy || (mMouseDown && !IsOnTop(mPressPosition)))
        {
            mMouseDown = false;
            return;
        }
        Vector3 mouse = VlxInput.mousePosition;
        var position = new Vector2(mouse.X, mouse.Y);
        float notches = Runtime.Current.Input.GetAxis(WHEEL_AXIS);
        bool isGrabbed = VlxInput.GetMouseButtonDown(0);
        if ((notches != 0f || isGrabbed) && pCanScroll && _ViewPortRectTransform!.WorldRect.Contains(position) && IsOnTop(position))
        {
            ScrollByWheel(notches);
            if (isGrabbed)
            {
                mMouseDown = true;
                mIsDragged = false;
                mPressPosition = position;
                mPreviousMousePosition = mouse;
            }
        }
        if (VlxInput.GetMouseButtonUp(0))
        {
            mMouseDown = false;
        }
        else if (mMouseDown)
        {
            Drag(mouse);
        }
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (mMouseDown || mVelocity == 0f)
        {
            return;
        }
        if (!pCanScroll)
        {
            StopFling();
            return;
        }
        float seconds = Runtime.Current.Time.UnscaledDelta;
        // A velocity of 100 falls to 13.5 within a second. Below 1 it is cut to 0, because the
        // decay alone would take very long to get there.
        mVelocity = Math.Abs(mVelocity) < 1f ? 0f : mVelocity * MathF.Pow(mUpdateRate, seconds);
        Scroll(mVelocity * seconds * 60f);
    }

    /// <summary>Whether the list is not covered at this position, for example by a dialog.</summary>
    private bool IsOnTop(Vector2 position)
    {
        SceneObject? top = Runtime.Current.Pointer.CastTop(position).Target;
        UI? screen = top == null ? null : top.Transform.GetAbove<UI>();
        // A hit on a row or on an enclosing screen shares a branch of the hierarchy with the menu
        // and passes; a dialog beside it does not.
        return screen == null || Transform.IsSameOrBelow(screen.Transform) || screen.Transform.IsSameOrBelow(Transform);
    }

    private void ScrollByWheel(float notches)
    {
        if (notches != 0f)
        {
            Scroll(-notches * _ScrollStep);
            StopFling();
        }
    }

    private void Drag(Vector3 mouse)
    {
        float threshold = Runtime.Current.Pointer.DragThreshold;
        float movement = mouse.Y - mPressPosition.Y;
        if (!mIsDragged && Math.Abs(movement) >= threshold)
        {
            mIsDragged = true;
            // Takes the threshold out of the first step, so the list does not jump: pressed at 100
            // with a threshold of 10, a mouse at 112 moves it by 2.
            mPreviousMousePosition.Y = mPressPosition.Y + MathF.CopySign(threshold, movement);
        }
        float distance = mIsDragged ? mouse.Y - mPreviousMousePosition.Y : 0f;
        mPreviousMousePosition = mouse;
        Scroll(distance);
        float seconds = Runtime.Current.Time.UnscaledDelta;
        // Skips a frame without duration, which would divide by zero. Dragging at 1200 units per
        // second aims at a velocity of 12; a frame of 1/60 second covers a sixth of the gap, so a
        // list at rest gets 2.
        if (seconds > 0f)
        {
            // Smoothed over about a tenth of a second, because the movement varies from frame to frame.
            mVelocity = float.Lerp(mVelocity, distance / seconds * 0.01f, Math.Min(1f, seconds * 10f));
        }
    }

    private void Scroll(float distance)
    {
        if (pCanScroll && mScrollContentHeight > 0f)
        {
            // The bar's value is a fraction of the hidden height: 150 units of 1500 add 0.1.
            _VerticalScrollbar!.Value += distance / mScrollContentHeight;
        }
    }

    private void StopFling() => mVelocity = 0f;

    private void SetUpBars()
    {
        // Initialize can run more than once, and a layout method that is registered twice would
        // run twice per change.
        ReleaseBars();
        if (_HorizontalScrollbar != null)
        {
            _HorizontalScrollbar.Size = _ViewPortRectTransform!.Size.X / mContentWidth;
            _HorizontalScrollbar.Changed.Add(LayOutHorizontally);
            _HorizontalScrollbar.Value = 0f;
            _HorizontalScrollbar.Owner.IsActive = _HorizontalScrollbar.Size < 1f;
        }
        if (_VerticalScrollbar != null)
        {
            _VerticalScrollbar.Changed.Add(LayOutVertically);
            _VerticalScrollbar.Owner.IsActive = false;
        }
    }

    private void ReleaseBars()
    {
        if (_HorizontalScrollbar != null)
        {
            _HorizontalScrollbar.Changed.Remove(LayOutHorizontally);
        }
        if (_VerticalScrollbar != null)
        {
            _VerticalScrollbar.Changed.Remove(LayOutVertically);
        }
    }
}
