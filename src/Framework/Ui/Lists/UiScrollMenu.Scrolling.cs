using Veltrix.Inputs;

namespace Veltrix.Ui;

public partial class UiScrollMenu
{
    private const string WHEEL_AXIS = "Mouse ScrollWheel";

    /// <summary>The share of its speed that a flung list still has after a second.</summary>
    private const float mUpdateRate = 0.135f;

    /// <summary>How fast a flung list still moves; 0 at rest.</summary>
    protected float mVelocity;

    private bool mMouseDown;
    private Vector2 mGrabbed;
    private Vector3 mPreviousMousePosition;

    private bool pCanScroll => _VerticalScrollbar != null && _VerticalScrollbar.Owner.ActiveInHierarchy;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!pInteractableInHierarchy || (mMouseDown && !IsOnTop(mGrabbed)))
        {
            mMouseDown = false;
            return;
        }
        Vector3 mouse = VlxInput.mousePosition;
        var place = new Vector2(mouse.X, mouse.Y);
        float notches = Runtime.Current.Input.Axis(WHEEL_AXIS);
        bool isGrabbed = VlxInput.GetMouseButtonDown(0);
        if ((notches != 0f || isGrabbed) && pCanScroll && _ViewPortRectTransform!.WorldRect.Contains(place) && IsOnTop(place))
        {
            TurnWheel(notches);
            if (isGrabbed)
            {
                mMouseDown = true;
                mGrabbed = place;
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
        mVelocity = Math.Abs(mVelocity) < 1f ? 0f : mVelocity * MathF.Pow(mUpdateRate, Runtime.Current.Time.UnscaledDelta);
        Scroll(mVelocity);
    }

    /// <summary>Whether nothing covers the list at a place: what lies there is part of it or of a screen that holds it, not of a dialog.</summary>
    private bool IsOnTop(Vector2 place)
    {
        SceneObject? top = Runtime.Current.Pointer.CastTop(place).Target;
        UI? screen = top == null ? null : top.Transform.GetAbove<UI>();
        return screen == null || Transform.IsBelow(screen.Transform) || screen.Transform.IsBelow(Transform);
    }

    private void TurnWheel(float notches)
    {
        if (notches != 0f)
        {
            Scroll(-notches * _ScrollStep);
            StopFling();
        }
    }

    private void Drag(Vector3 mouse)
    {
        float way = mouse.Y - mPreviousMousePosition.Y;
        mPreviousMousePosition = mouse;
        Scroll(way);
        float seconds = Runtime.Current.Time.UnscaledDelta;
        if (seconds > 0f)
        {
            mVelocity = float.Lerp(mVelocity, way / seconds * 0.01f, Math.Min(1f, seconds * 10f));
        }
    }

    private void Scroll(float way)
    {
        if (pCanScroll && mScrollContentHeight > 0f)
        {
            _VerticalScrollbar!.Value += way / mScrollContentHeight;
        }
    }

    private void StopFling() => mVelocity = 0f;

    private void SetUpBars()
    {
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
