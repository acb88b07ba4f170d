using Veltrix.Inputs;

namespace Veltrix.Ui;

public partial class UiScrollMenu
{
    private const string WHEEL_AXIS = "Mouse ScrollWheel";

    /// <summary>The share of its speed that a flung list still has after a second.</summary>
    private const float mUpdateRate = 0.135f;

    private float mVelocity;
    private bool mMouseDown;
    private Vector3 mPreviousMousePosition;

    private bool pCanScroll => _VerticalScrollbar != null && _VerticalScrollbar.Owner.ActiveInHierarchy;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!pInteractableInHierarchy)
        {
            mMouseDown = false;
            return;
        }
        Vector3 mouse = VlxInput.mousePosition;
        if (pCanScroll && _ViewPortRectTransform!.WorldRect.Contains(new Vector2(mouse.X, mouse.Y)))
        {
            TurnWheel(Runtime.Current.Input.Axis(WHEEL_AXIS));
            if (VlxInput.GetMouseButtonDown(0))
            {
                mMouseDown = true;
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
