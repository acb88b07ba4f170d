/*
 * Lets the pointer move or resize the console window. A press stores the pointer position together
 * with the window's size or position, and its flag chooses the mode until the release clears it.
 * Each drag event then computes the result from these start values, not from the previous event,
 * so steps do not add up.
 */
using Veltrix.Ui;

namespace Veltrix.Consoles;

public partial class UIConsole
{
    public Vector2 _MinimumSize = new(300f, 200f);
    public UIButton? _ResizeButton;

    private Vector2 mPointerDragStartPos;
    private Vector2 mInitialWindowSize;
    private Vector3 mInitialWindowPos;
    private bool mIsResizingWindow;
    private bool mIsMovingWindow;

    protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData)
    {
        base.OnPress(widget, isPressed, eventData);
        mPointerDragStartPos = eventData.Position;
        if (widget == _ResizeButton)
        {
            mIsResizingWindow = isPressed;
            mInitialWindowSize = pSize;
        }
        else if (widget != _CloseButton)
        {
            mIsMovingWindow = isPressed;
            mInitialWindowPos = pLocalPosition;
        }
    }

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnDrag(widget, eventData);
        Vector3 scale = Transform.WorldScale;
        // Dividing by the world scale turns pointer distance into the window's own units: at a
        // scale of 2, a pointer movement of 100 changes the window by 50.
        Vector2 movement = (eventData.Position - mPointerDragStartPos) / new Vector2(scale.X, scale.Y);
        if (mIsResizingWindow)
        {
            // The window's pivot is in the middle of its top edge, so the width grows on both sides.
            pSize = Vector2.Max(mInitialWindowSize + new Vector2(2f * movement.X, -movement.Y), _MinimumSize);
        }
        else if (mIsMovingWindow)
        {
            pLocalPosition = new Vector3(mInitialWindowPos.X + movement.X, mInitialWindowPos.Y + movement.Y, 0f);
        }
    }
}
