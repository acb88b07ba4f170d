/*
 * Changes the yaw, pitch and distance in the current layer's offset. OnLateFrame calls Turn,
 * TiltAtLowFrameRate and Zoom after it has read the camera position, so their changes show in the
 * next frame. The finger callbacks only record how the gap between two fingers changes, and Zoom
 * uses that up. Turn also notes the time, which holds back the automatic tilt.
 */
using Veltrix.Inputs;

namespace Veltrix.Avatars;

// Lets the player turn and zoom the camera.
public partial class AvatarCamera
{
    private const int RIGHT_BUTTON = 1;
    private const float TURN_SPEED = 0.2f;
    private const float MIN_PITCH = -45f;
    private const float MAX_PITCH = 85f;
    private const float LOW_FRAME_RATE_PITCH = 30f;
    private const float LOW_FRAME_RATE_DELAY = 5f;
    private const float MAX_TILT_PER_FRAME = 5f;
    private const int PINCH_FRAME_COUNT = 5;

    private readonly UserHand mHand = new();
    private bool mEnableCameraControl = true;
    private Vector3 mMousePrev;
    private float mLastTimeCameraWasRotatedByPlayer;
    private float mFingerUpTime;
    private float mCurrent2FingerGap;
    private float mPrev2FingerGap;

    /// <summary>Change of the distance between two fingers, in pixels per frame.</summary>
    private float mFingerGapDt;

    /// <summary>Enables or disables zooming.</summary>
    public void EnableCameraControl(bool isEnabled) => mEnableCameraControl = isEnabled;

    public void OnFingerDown(int finger)
    {
        if (mHand.GetTouchCount() > 1)
        {
            // Equal gaps keep a new pinch from starting with a jump left over from the last one.
            mCurrent2FingerGap = mPrev2FingerGap = mHand.GetGap();
            mFingerGapDt = 0f;
        }
    }

    public void OnFingerMove(int finger)
    {
        if (mHand.GetTouchCount() > 1)
        {
            mCurrent2FingerGap = mHand.GetGap();
            // OnLateFrame advances the previous gap once per frame, so a second call in the same
            // frame still gives the whole change.
            mFingerGapDt = mCurrent2FingerGap - mPrev2FingerGap;
        }
    }

    public void OnFingerUp(int finger)
    {
        if (mHand.GetTouchCount() == 1)
        {
            mFingerGapDt = mHand.GetAvgGap(PINCH_FRAME_COUNT);
        }
        mFingerUpTime = Runtime.Current.Time.Now;
    }

    private void Turn()
    {
        ref CamInterpData orbit = ref pCurrent;
        var movement = new Vector2(VlxInput.GetAxis("CameraRotationX"), VlxInput.GetAxis("CameraRotationY"));
        if (movement == Vector2.Zero)
        {
            movement = UpdateDrag();
        }
        // The right mouse button only counts if neither the axes nor a drag gave any movement.
        bool isByMouse = movement == Vector2.Zero;
        if (AvAvatar.pState == AvatarState.PAUSED
            || (AvAvatar.pState == AvatarState.NONE && !mForceFreeRotate)
            || (isByMouse && !VlxInput.GetMouseButton(RIGHT_BUTTON))
            || orbit.mode == CameraMode.MODE_ABSOLUTE)
        {
            mFreeRotate = false;
            return;
        }
        Vector3 mouse = VlxInput.mousePosition;
        if (!mFreeRotate)
        {
            mFreeRotate = true;
            // The first movement is therefore 0, and the view does not jump by the way the mouse
            // went before.
            mMousePrev = mouse;
        }
        if (isByMouse)
        {
            movement = new Vector2(mouse.X - mMousePrev.X, mouse.Y - mMousePrev.Y);
        }
        float yaw = orbit.offset.X + (movement.X * TURN_SPEED);
        // Keeps the yaw within half a turn: 179 degrees and 10 pixels give 181, which becomes
        // -179.
        orbit.offset.X = yaw > 180f ? yaw - 360f : yaw < -180f ? yaw + 360f : yaw;
        if (AvAvatar.pLevelState is AvatarLevelState.NORMAL or AvatarLevelState.WORLDEVENT)
        {
            orbit.offset.Y = Math.Clamp(orbit.offset.Y - (movement.Y * TURN_SPEED), MIN_PITCH, MAX_PITCH);
        }
        mMousePrev = mouse;
        mLastTimeCameraWasRotatedByPlayer = Runtime.Current.Time.UnscaledNow;
    }

    /// <summary>At a low frame rate, slowly tilts the camera down so that less has to be drawn.</summary>
    private void TiltAtLowFrameRate()
    {
        float now = Runtime.Current.Time.UnscaledNow;
        // In absolute mode the offset is a position and has no pitch.
        if (!GameDataConfig.pIsReady || IsFPSGood() || mCurLayer == CameraLayer.LAYER_FISHING || pCurrent.mode != CameraMode.MODE_RELATIVE)
        {
            // The delay thus starts anew with each frame that needs no tilt.
            mLastTimeCameraWasRotatedByPlayer = now;
            return;
        }
        // There is no tilt for 5 seconds, 2.5 degrees per frame after 7.5 seconds, and the full 5
        // from 10 seconds on.
        float maxTilt = MAX_TILT_PER_FRAME * Math.Clamp((now - mLastTimeCameraWasRotatedByPlayer - LOW_FRAME_RATE_DELAY) / LOW_FRAME_RATE_DELAY, 0f, 1f);
        ref float pitch = ref pCurrent.offset.Y;
        pitch += Math.Clamp(LOW_FRAME_RATE_PITCH - pitch, -maxTilt, maxTilt);
    }

    private void Zoom()
    {
        ref CamInterpData orbit = ref pCurrent;
        if (orbit.mode == CameraMode.MODE_ABSOLUTE || orbit.offset.Z >= 0f)
        {
            return;
        }
        if (mFingerGapDt != 0f && mEnableCameraControl && !mHasFingerOnControls)
        {
            FrameTime time = Runtime.Current.Time;
            // Distances are negative, so a growing gap brings the camera nearer: at speed 0.5, 20
            // pixels in 0.02 seconds turn -4 into -3.8.
            orbit.offset.Z = Math.Clamp(orbit.offset.Z + (_ZoomSpeed * time.Delta * mFingerGapDt), -MAX_DISTANCE, -mMinCameraDistance);
            // After the fingers are lifted, zooming goes on for a moment and slows down.
            float remainingGap = mFingerGapDt * (2f - MathF.Exp((time.Now - mFingerUpTime) * _ZoomDampingForce));
            // With a damping force of 0.8 the factor falls below 0 about 0.87 seconds after the
            // lift; the changed sign then ends the zoom instead of reversing it.
            mFingerGapDt = remainingGap >= 0f == mFingerGapDt >= 0f ? remainingGap : 0f;
        }
        // Brings a distance that was set outside the range back gradually; inside it, nothing
        // changes.
        orbit.offset.Z = float.Lerp(orbit.offset.Z, Math.Clamp(orbit.offset.Z, -MAX_DISTANCE, -mMinCameraDistance), GetSmoothingFactor(mSpeed));
    }
}
