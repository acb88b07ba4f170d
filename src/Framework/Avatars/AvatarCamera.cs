using Veltrix.Inputs;

namespace Veltrix.Avatars;

/// <summary>
/// Follows the player's figure; the player can turn the camera around it. Each layer has its own orbit, and one layer is active.
/// Obstacles between camera and figure push the camera forwards.
/// </summary>
public partial class AvatarCamera : VlxBehaviour
{
    public const float mMinCameraDistance = 2f;

    /// <summary>The part of the remaining distance that the camera covers in one smoothing step, before its speed and other factors.</summary>
    public const float cFixedRate = 0.05f;

    /// <summary>Additional distance of the camera while the wings beat.</summary>
    public static float _AccelRadius = 3f;

    /// <summary>How fast the camera follows; from 4 on, without delay.</summary>
    public float _Speed = 1f;

    public bool _IgnoreCollision;

    /// <summary>Whether the player may turn the camera.</summary>
    public bool _FreeRotate = true;

    public float _CollisionRadius = 0.25f;
    public float _DefaultPitch = 25f;
    public float _DefaultDistance = 4f;
    public float _MinZoomDist = 0.05f;
    public float _ZoomSpeed = 0.5f;
    public float _ZoomDampingForce = 0.8f;

    /// <summary>Factor for the distance up to which objects are drawn.</summary>
    public float _OptimizationFarClipScaleFactor = 1f;

    private const float MAX_DISTANCE = 12f;
    private const float LERP_MOD = 6f;
    private const float SMOOTHING_STEPS_PER_SECOND = 60f;
    private const float RELATIVE_LOOK_AT_HEIGHT = 1.4f;

    /// <summary>Additional height at which the camera looks while the figure flies.</summary>
    private const float FLYING_HEIGHT_OFFSET = 1f;
    private const string PLAYERS_FIGURE = "PfAvatar";

    private readonly CamInterpData[] mCamData = new CamInterpData[(int)CameraLayer.LAYER_COUNT];
    private CameraLayer mCurLayer;
    private bool mHasBegun;

    /// <summary>Whether the next frame places the camera without smoothing.</summary>
    private bool mNoLerp;

    private bool mForceFreeRotate;
    private bool mFreeRotate;
    private float mSpeed;

    public enum CameraLayer
    {
        LAYER_AVATAR = 0,
        LAYER_FLYING = 1,
        LAYER_ENGAGEMENT = 2,
        LAYER_FISHING = 3,
        LAYER_COUNT = 4,
    }

    public enum CameraMode
    {
        /// <summary>Orbits its target.</summary>
        MODE_RELATIVE = 0,

        /// <summary>Stays at a fixed position.</summary>
        MODE_ABSOLUTE = 1,

        MODE_SHAKE = 2,
    }

    private ref CamInterpData pCurrent => ref mCamData[(int)mCurLayer];

    /// <summary>Sets the target that the camera follows; with null the camera stops.</summary>
    /// <param name="lookAt">The target.</param>
    /// <param name="pitchBone">If set, the camera takes over the pitch of this bone.</param>
    /// <param name="relativePitch">Degrees added to the pitch of the bone.</param>
    public void SetLookAt(Transform? lookAt, Transform? pitchBone, float relativePitch)
    {
        if (lookAt == null)
        {
            foreach (ref CamInterpData layer in mCamData.AsSpan())
            {
                layer.lookAt = null;
            }
            return;
        }
        float height = lookAt.TryGet(out CapsuleMover? mover) ? mover.Height * RELATIVE_LOOK_AT_HEIGHT : 0f;
        ref CamInterpData current = ref pCurrent;
        current.pitchBone = pitchBone;
        current.relativePitch = relativePitch;
        current.lookAtController = lookAt.Get<AvatarController>();
        current.Follow(lookAt, height);
        foreach (ref CamInterpData layer in mCamData.AsSpan())
        {
            if (layer.lookAt == null)
            {
                layer.Follow(lookAt, height);
            }
        }
    }

    /// <summary>Moves the camera to the right position at once, without smoothing.</summary>
    public void ResetCamera()
    {
        pCurrent.Reset();
        mNoLerp = true;
    }

    /// <param name="offset">Yaw, pitch and distance; in absolute mode a position.</param>
    /// <param name="focusHeight">Height at which the camera looks if <paramref name="lookAtHeight"/> is 0.</param>
    /// <param name="newT">Has no effect.</param>
    /// <param name="lookAtHeight">Height above the target at which the camera looks.</param>
    public void SetPosition(Vector3 offset, float focusHeight, float newT, float lookAtHeight) => SetOrbit(mCurLayer, offset, focusHeight, lookAtHeight);

    public void SetPosition(CameraLayer layer, Vector3 offset, float focusHeight, float newT) => SetOrbit(layer, offset, focusHeight, 0f);

    public void SetYaw(float yaw) => pCurrent.SetYaw(yaw);

    public void SetPitch(float pitch) => pCurrent.SetPitch(pitch);

    /// <summary>Sets the distance to the target; below 0 the camera is behind it.</summary>
    public void SetDistance(float distance) => pCurrent.SetDistance(distance);

    public void SetLayer(CameraLayer layer, float newT) => mCurLayer = layer;

    /// <summary>Copies the orbit of another layer to the current one.</summary>
    public void CopyLayer(CameraLayer layer) => pCurrent = mCamData[(int)layer];

    public void SetSpeed(float aSpeed) => pCurrent.speed = aSpeed;

    public void ResetSpeed() => pCurrent.speed = _Speed;

    public void SetMode(CameraMode aMode) => pCurrent.mode = aMode;

    public void ResetLookAt() => pCurrent.ResetLookAt();

    public CamInterpData GetCurrentLayer() => pCurrent;

    public Vector3 GetOffset() => pCurrent.offset;

    public Vector3 GetWorldPosition() => pCurrent.mCurWorldPos;

    /// <summary>Selects the layer for a figure's sub-state: flights have their own.</summary>
    /// <param name="newParams">Has no effect.</param>
    /// <param name="subState">The new sub-state.</param>
    public void SetAvatarCamParams(AvatarCamParams newParams, AvatarSubState subState)
    {
        if (mShaken is not null)
        {
            return;
        }
        mCurLayer = subState == AvatarSubState.FLYING ? CameraLayer.LAYER_FLYING : CameraLayer.LAYER_AVATAR;
        if (subState == AvatarSubState.FLYING)
        {
            CopyLayer(CameraLayer.LAYER_AVATAR);
            pCurrent.lookAtHeight += FLYING_HEIGHT_OFFSET;
            pCurrent.postLerp = false;
        }
    }

    /// <summary>Lets the player turn the camera whatever the figure does.</summary>
    public void ForceFreeRotate(bool force) => mForceFreeRotate = force;

    public bool AllowFreeRotate() =>
        mForceFreeRotate
        || (AvAvatar.pSubState != AvatarSubState.WALLCLIMB
            && !IsSteeredByStick()
            && _FreeRotate
            && (AvAvatar.pState is AvatarState.IDLE or AvatarState.MOVING || mFreeRotate));

    /// <summary>Whether the frame rate is high enough for a long viewing distance.</summary>
    public bool IsFPSGood() => GrFPS.pFrameRate > (GameDataConfig.pInstance?.OptimizationData?.GoodFPS ?? 0);

    protected override void OnStarted()
    {
        mSpeed = _Speed;
        var offset = new Vector3(0f, _DefaultPitch, -_DefaultDistance);
        Array.Fill(
            mCamData,
            new CamInterpData
            {
                speed = _Speed,
                offset = offset,
                lookQuat = Quaternion.Identity,
                postLerp = true,
                mDesWorldPos = offset,
                mCurWorldPos = offset,
            });
        mHasBegun = true;
        SceneObject? figure = AvAvatar.pObject == null ? Finder.ByName(PLAYERS_FIGURE) : AvAvatar.pObject;
        if (figure != null)
        {
            SetLookAt(figure.Transform, null, 0f);
            AvAvatar.pAvatarCam = Owner;
        }
        ResetCamera();
        if (TryGet(out ColliderRaycaster? pointer))
        {
            // The figure's collider for projectiles is on this layer and much wider than the figure. Taps must reach the objects
            // behind it.
            pointer.LayerMask &= ~Utilities.GetLayerMask("Ignore Raycast");
        }
        if (GameDataConfig.pIsReady && camera != null)
        {
            camera.FarPlane *= _OptimizationFarClipScaleFactor;
        }
        mHand.pFingerDownPntr = OnFingerDown;
        mHand.pFingerUpPntr = OnFingerUp;
        mHand.pFingerMovedPntr = OnFingerMove;
    }

    protected override void OnLateFrame()
    {
        if (!mHasBegun || UpdateShaking() || pCurrent.lookAt == null)
        {
            return;
        }
        mHand.UpdateTouch();
        mPrev2FingerGap = mCurrent2FingerGap;
        foreach (ref CamInterpData layer in mCamData.AsSpan())
        {
            layer.Update();
        }
        Vector3 cameraPosition = pCurrent.mCurWorldPos;
        Turn();
        TiltAtLowFrameRate();
        Zoom();
        Vector3 lookAtPoint = pCurrent.GetLookAt();
        Vector3 obstacleOffset = AvoidObstacles(lookAtPoint, cameraPosition);
        if (mCurLayer == CameraLayer.LAYER_FLYING)
        {
            // The nearer a wall pushes the camera, the lower it has to look, or a flying figure would disappear below the picture.
            lookAtPoint.Y -= FLYING_HEIGHT_OFFSET * Math.Min(
                1f, obstacleOffset.Length() / Math.Max(0.01f, Vector3.Distance(cameraPosition, pCurrent.GetLookAt())));
        }
        MoveCamera(lookAtPoint, cameraPosition + obstacleOffset);
    }

    /// <summary>Returns the part of the remaining distance to cover in this frame, so that the camera is equally fast at every frame rate.</summary>
    private static float GetSmoothingFactor(float speed) =>
        1f - MathF.Pow(1f - Math.Clamp(speed * cFixedRate, 0f, 1f), Runtime.Current.Time.UnscaledDelta * SMOOTHING_STEPS_PER_SECOND);

    private static bool IsSteeredByStick() => Platform.IsMobile && Array.Exists(Enum.GetValues<JoystickPosition>(), static position =>
    {
        UIJoystick? stick = VlxInput.GetJoystick(position);
        return stick != null && stick.pIsPressed;
    });

    private void SetOrbit(CameraLayer layer, Vector3 offset, float focusHeight, float lookAtHeight)
    {
        ref CamInterpData orbit = ref mCamData[(int)layer];
        (orbit.offset, orbit.focusHeight, orbit.lookAtHeight) = (offset, focusHeight, lookAtHeight);
        orbit.Reset();
    }

    private void MoveCamera(Vector3 lookAtPoint, Vector3 cameraPosition)
    {
        float lerpFactor = mNoLerp || !pCurrent.postLerp ? 1f : GetSmoothingFactor(mSpeed * LERP_MOD);
        mDampLookAt = Vector3.Lerp(mDampLookAt, lookAtPoint, lerpFactor);
        transform.Position = Vector3.Lerp(transform.Position, cameraPosition, lerpFactor);
        transform.LookAt(mDampLookAt);
        mNoLerp = false;
    }
}
