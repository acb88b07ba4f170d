using Veltrix.Inputs;

namespace Veltrix.Avatars;

// How the player turns the camera and brings it nearer.
public partial class AvatarCamera
{
    private const int RIGHT_BUTTON = 1;
    private const float TURN_SPEED = 0.2f;
    private const float LOWEST_PITCH = -45f;
    private const float HIGHEST_PITCH = 85f;
    private const float SLOW_PITCH = 30f;
    private const float SLOW_PAUSE = 5f;
    private const float MOST_LEANING = 5f;
    private const int FRAMES_OF_A_PINCH = 5;

    private readonly UserHand mHand = new();
    private bool mEnableCameraControl = true;
    private Vector3 mMousePrev;
    private float mLastTimeCameraWasRotatedByPlayer;
    private float mFingerUpTime;
    private float mCurrent2FingerGap;
    private float mPrev2FingerGap;

    /// <summary>How fast two fingers part, in pixels a frame.</summary>
    private float mFingerGapDt;

    /// <summary>Lets the player zoom, or not.</summary>
    public void EnableCameraControl(bool isEnabled) => mEnableCameraControl = isEnabled;

    public void OnFingerDown(int finger)
    {
        if (mHand.GetTouchCount() > 1)
        {
            mCurrent2FingerGap = mPrev2FingerGap = mHand.GetGap();
            mFingerGapDt = 0f;
        }
    }

    public void OnFingerMove(int finger)
    {
        if (mHand.GetTouchCount() > 1)
        {
            mCurrent2FingerGap = mHand.GetGap();
            mFingerGapDt = mCurrent2FingerGap - mPrev2FingerGap;
        }
    }

    public void OnFingerUp(int finger)
    {
        if (mHand.GetTouchCount() == 1)
        {
            mFingerGapDt = mHand.GetAvgGap(FRAMES_OF_A_PINCH);
        }
        mFingerUpTime = Runtime.Current.Time.Now;
    }

    private void Turn()
    {
        ref CamInterpData orbit = ref pCurrent;
        var by = new Vector2(VlxInput.GetAxis("CameraRotationX"), VlxInput.GetAxis("CameraRotationY"));
        if (by == Vector2.Zero)
        {
            by = FollowDrag();
        }
        bool isByMouse = by == Vector2.Zero;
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
            mMousePrev = mouse;
        }
        if (isByMouse)
        {
            by = new Vector2(mouse.X - mMousePrev.X, mouse.Y - mMousePrev.Y);
        }
        float yaw = orbit.offset.X + (by.X * TURN_SPEED);
        orbit.offset.X = yaw > 180f ? yaw - 360f : yaw < -180f ? yaw + 360f : yaw;
        if (AvAvatar.pLevelState is AvatarLevelState.NORMAL or AvatarLevelState.WORLDEVENT)
        {
            orbit.offset.Y = Math.Clamp(orbit.offset.Y - (by.Y * TURN_SPEED), LOWEST_PITCH, HIGHEST_PITCH);
        }
        mMousePrev = mouse;
        mLastTimeCameraWasRotatedByPlayer = Runtime.Current.Time.UnscaledNow;
    }

    /// <summary>Where frames are slow, the camera comes to look down, so that less has to be drawn.</summary>
    private void LeanWhenSlow()
    {
        float now = Runtime.Current.Time.UnscaledNow;
        // In the absolute mode there is no pitch, but a place.
        if (!GameDataConfig.pIsReady || IsFPSGood() || mCurLayer == CameraLayer.LAYER_FISHING || pCurrent.mode != CameraMode.MODE_RELATIVE)
        {
            mLastTimeCameraWasRotatedByPlayer = now;
            return;
        }
        float most = MOST_LEANING * Math.Clamp((now - mLastTimeCameraWasRotatedByPlayer - SLOW_PAUSE) / SLOW_PAUSE, 0f, 1f);
        ref float pitch = ref pCurrent.offset.Y;
        pitch += Math.Clamp(SLOW_PITCH - pitch, -most, most);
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
            orbit.offset.Z = Math.Clamp(orbit.offset.Z + (_ZoomSpeed * time.Delta * mFingerGapDt), -MAX_DISTANCE, -mMinCameraDistance);
            float left = mFingerGapDt * (2f - MathF.Exp((time.Now - mFingerUpTime) * _ZoomDampingForce));
            mFingerGapDt = left >= 0f == mFingerGapDt >= 0f ? left : 0f;
        }
        orbit.offset.Z = float.Lerp(orbit.offset.Z, Math.Clamp(orbit.offset.Z, -MAX_DISTANCE, -mMinCameraDistance), Math.Min(1f, mSpeed * cFixedRate));
    }
}
