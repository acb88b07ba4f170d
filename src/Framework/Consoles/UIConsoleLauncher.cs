/*
 * Opens the console window on a click, moves with the pointer, or turns the console off through
 * its close button. A press stores the start positions, and dragging computes the new position
 * from them. OnClick reads the flag that OnDrag sets, to tell a click from the end of a drag.
 */
using Veltrix.Ui;

namespace Veltrix.Consoles;

/// <summary>A small button that is shown while the console window is closed. It can be dragged out of the way.</summary>
public class UIConsoleLauncher : UI
{
    public UIWidget? _LaunchConsoleButton;
    public UIButton? _CloseButton;

    private Vector2 mPointerDragStartPos;
    private Vector3 mInitialWindowPos;
    private bool mIsMovingWindow;
    private bool mDragStarted;

    protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData)
    {
        base.OnPress(widget, isPressed, eventData);
        mPointerDragStartPos = eventData.Position;
        if (widget == _CloseButton)
        {
            return;
        }
        // A press clears the flag, while a release leaves it as it is. A click reported after the
        // release can therefore still see that the button was dragged, and does not open the
        // window.
        mDragStarted &= !isPressed;
        mIsMovingWindow = isPressed;
        mInitialWindowPos = pLocalPosition;
    }

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnDrag(widget, eventData);
        if (mIsMovingWindow)
        {
            Vector3 scale = Transform.WorldScale;
            Vector2 movement = eventData.Position - mPointerDragStartPos;
            pLocalPosition = mInitialWindowPos + new Vector3(movement.X / scale.X, movement.Y / scale.Y, 0f);
            mDragStarted = true;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _LaunchConsoleButton && !mDragStarted)
        {
            VlxConsole.pConsoleWindowVisible = true;
        }
        else if (widget == _CloseButton)
        {
            VlxConsole.pConsoleEnabled = false;
        }
    }
}
