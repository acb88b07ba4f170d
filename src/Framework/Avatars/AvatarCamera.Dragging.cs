using Veltrix.Inputs;

namespace Veltrix.Avatars;

// Turns the camera when a finger or the mouse is dragged outside all controls.
public partial class AvatarCamera
{
    private const int NO_POINTER = -1;
    private const int MOUSE = -2;

    /// <summary>ID of the finger that turns the camera; MOUSE for the mouse, NO_POINTER for none.</summary>
    private int mDragPointerID = NO_POINTER;

    /// <summary>Last position of the finger or mouse that turns the camera.</summary>
    private Vector2 mDragPosition;

    /// <summary>Whether a finger has touched a control since the first one touched the screen; then two fingers do not zoom.</summary>
    private bool mHasFingerOnControls;

    /// <summary>Number of fingers that can zoom. It is 1 if any finger has touched a control, because zooming needs two.</summary>
    private int mZoomFingerCount;

    private bool mIsDragged;

    /// <summary>Whether the press that continues or ends in this frame is a click on the world: it began there and has not turned the camera.</summary>
    public bool pIsClick => mDragPointerID != NO_POINTER && !mIsDragged;

    private static bool IsOnControls(Vector2 pointerPosition) => Runtime.Current.Pointer.CastTop(pointerPosition).Caster is CanvasRaycaster;

    /// <summary>Returns how far the view was dragged in this frame.</summary>
    private Vector2 UpdateDrag()
    {
        if (!UpdateDragPointer(out Vector2 pointerPosition))
        {
            mDragPointerID = NO_POINTER;
            mIsDragged = false;
            return Vector2.Zero;
        }
        if (mZoomFingerCount > 1)
        {
            // Two fingers zoom instead of turning the camera.
            (mIsDragged, mDragPosition) = (true, pointerPosition);
        }
        Vector2 movement = pointerPosition - mDragPosition;
        if (!mIsDragged && movement.Length() < Runtime.Current.Pointer.DragThreshold)
        {
            return Vector2.Zero;
        }
        // The movement up to the drag threshold is ignored, or the view would jump.
        movement = mIsDragged ? movement : Vector2.Zero;
        mIsDragged = true;
        mDragPosition = pointerPosition;
        return movement;
    }

    /// <summary>Updates which pointer drags the camera, and how many fingers zoom. Returns whether the camera is dragged.</summary>
    private bool UpdateDragPointer(out Vector2 pointerPosition)
    {
        Vector3 mouse = VlxInput.mousePosition;
        pointerPosition = new Vector2(mouse.X, mouse.Y);
        if (VlxInput.touchCount == 0)
        {
            mHasFingerOnControls = false;
            mZoomFingerCount = 0;
            if (VlxInput.GetMouseButtonDown(0) && !IsOnControls(pointerPosition))
            {
                (mDragPointerID, mDragPosition) = (MOUSE, pointerPosition);
            }
            return mDragPointerID == MOUSE && VlxInput.GetMouseButton(0);
        }
        bool isFound = false;
        int fingerCount = 0;
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            Finger finger = VlxInput.GetTouch(i);
            if (finger.Phase == FingerPhase.Began)
            {
                bool isOnControls = IsOnControls(finger.Position);
                mHasFingerOnControls |= isOnControls;
                if (!isOnControls && mDragPointerID == NO_POINTER)
                {
                    (mDragPointerID, mDragPosition) = (finger.Id, finger.Position);
                }
            }
            fingerCount += finger.HasEnded ? 0 : 1;
            if (finger.Id == mDragPointerID && !finger.HasEnded)
            {
                pointerPosition = finger.Position;
                isFound = true;
            }
        }
        mZoomFingerCount = mHasFingerOnControls ? 1 : fingerCount;
        return isFound;
    }
}
