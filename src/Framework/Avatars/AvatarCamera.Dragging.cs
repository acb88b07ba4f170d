using Veltrix.Inputs;

namespace Veltrix.Avatars;

// Lets one finger, or the mouse, turn the camera when it goes down beside all controls.
public partial class AvatarCamera
{
    /// <summary>So far a finger may slip without turning anything: it still taps.</summary>
    private const float SLIP = 20f;

    private const int NOBODY = -1;
    private const int MOUSE = -2;

    /// <summary>The finger that turns the camera.</summary>
    private int mDragger = NOBODY;

    /// <summary>Where it was last.</summary>
    private Vector2 mDragPlace;

    /// <summary>Who holds the stick or a button with one finger does not zoom with two.</summary>
    private bool mHasFingerOnControls;

    /// <summary>How many fingers rest beside all controls.</summary>
    private int mFreeFingers;

    private bool mIsDragged;

    /// <summary>Whether the press that goes on, or ends in this frame, is a click on the world: it began there, and has not turned the camera.</summary>
    public bool pIsClick => mDragger != NOBODY && !mIsDragged;

    private static bool IsOnControls(Vector2 place) => Runtime.Current.Pointer.CastTop(place).Caster is CanvasRaycaster;

    /// <summary>How far the view was dragged in this frame.</summary>
    private Vector2 FollowDrag()
    {
        if (!FindDragger(out Vector2 place))
        {
            mDragger = NOBODY;
            mIsDragged = false;
            return Vector2.Zero;
        }
        if (mFreeFingers > 1)
        {
            // Two fingers zoom.
            (mIsDragged, mDragPlace) = (true, place);
        }
        Vector2 way = place - mDragPlace;
        if (!mIsDragged && way.Length() < SLIP)
        {
            return Vector2.Zero;
        }
        // The slip itself is no way, or the view would jump.
        way = mIsDragged ? way : Vector2.Zero;
        mIsDragged = true;
        mDragPlace = place;
        return way;
    }

    private bool FindDragger(out Vector2 place)
    {
        Vector3 mouse = VlxInput.mousePosition;
        place = new Vector2(mouse.X, mouse.Y);
        if (VlxInput.touchCount == 0)
        {
            mHasFingerOnControls = false;
            mFreeFingers = 0;
            if (VlxInput.GetMouseButtonDown(0) && !IsOnControls(place))
            {
                (mDragger, mDragPlace) = (MOUSE, place);
            }
            return mDragger == MOUSE && VlxInput.GetMouseButton(0);
        }
        bool isFound = false;
        int held = 0;
        for (int i = 0; i < VlxInput.touchCount; i++)
        {
            Finger finger = VlxInput.GetTouch(i);
            if (finger.Phase == FingerPhase.Began)
            {
                bool isOnControls = IsOnControls(finger.Position);
                mHasFingerOnControls |= isOnControls;
                if (!isOnControls && mDragger == NOBODY)
                {
                    (mDragger, mDragPlace) = (finger.Id, finger.Position);
                }
            }
            held += finger.IsGone ? 0 : 1;
            if (finger.Id == mDragger && !finger.IsGone)
            {
                place = finger.Position;
                isFound = true;
            }
        }
        mFreeFingers = mHasFingerOnControls ? 1 : held;
        return isFound;
    }
}
