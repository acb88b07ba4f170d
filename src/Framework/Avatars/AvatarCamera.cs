using Veltrix.Inputs;

namespace Veltrix.Avatars;

/// <summary>
/// Follows the player's figure, round which the player can turn it. Each layer has an orbit of its own, and the camera is on one
/// of them; whatever comes between it and the figure pushes it forwards.
/// </summary>
public partial class AvatarCamera : VlxBehaviour
{
    public const float mMinCameraDistance = 2f;

    public const float cFixedRate = 0.05f;

    /// <summary>How much farther away the camera is while the wings beat.</summary>
    public static float _AccelRadius = 3f;

    /// <summary>How fast it follows; from 4 on, at once.</summary>
    public float _Speed = 1f;

    public bool _IgnoreCollision;

    /// <summary>Whether the player may turn it.</summary>
    public bool _FreeRotate = true;

    public float _CollisionRadius = 0.25f;
    public float _DefaultPitch = 25f;
    public float _DefaultDistance = 4f;
    public float _MinZoomDist = 0.05f;
    public float _ZoomSpeed = 0.5f;
    public float _ZoomDampingForce = 0.8f;

    /// <summary>How much of the far distance is drawn.</summary>
    public float _OptimizationFarClipScaleFactor = 1f;

    private const float MAX_DISTANCE = 12f;
    private const float LERP_MOD = 6f;
    private const float LOOK_AT_SHARE = 1.4f;

    /// <summary>How much higher the camera looks while the figure flies.</summary>
    private const float ABOVE_FLYER = 1f;
    private const string PLAYERS_FIGURE = "PfAvatar";

    private readonly CamInterpData[] mCamData = new CamInterpData[(int)CameraLayer.LAYER_COUNT];
    private CameraLayer mCurLayer;
    private bool mHasBegun;

    /// <summary>The next frame places the camera at once.</summary>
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
        /// <summary>Round about its target.</summary>
        MODE_RELATIVE = 0,

        /// <summary>At one place.</summary>
        MODE_ABSOLUTE = 1,

        MODE_SHAKE = 2,
    }

    private ref CamInterpData pCurrent => ref mCamData[(int)mCurLayer];

    /// <summary>Chooses what the camera follows; none lets it rest.</summary>
    /// <param name="lookAt">The target.</param>
    /// <param name="pitchBone">Where it is set, the camera leans with it.</param>
    /// <param name="relativePitch">By how many degrees it leans more.</param>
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
        float height = lookAt.TryGet(out CapsuleMover? mover) ? mover.Height * LOOK_AT_SHARE : 0f;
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

    /// <summary>Places the camera where it belongs, without a way there.</summary>
    public void ResetCamera()
    {
        pCurrent.Reset();
        mNoLerp = true;
    }

    /// <param name="offset">Yaw, pitch and distance; in the absolute mode a place.</param>
    /// <param name="focusHeight">How high it looks where the next height is 0.</param>
    /// <param name="newT">Has no effect.</param>
    /// <param name="lookAtHeight">How high above its target it looks.</param>
    public void SetPosition(Vector3 offset, float focusHeight, float newT, float lookAtHeight) => Place(mCurLayer, offset, focusHeight, lookAtHeight);

    public void SetPosition(CameraLayer layer, Vector3 offset, float focusHeight, float newT) => Place(layer, offset, focusHeight, 0f);

    public void SetYaw(float yaw) => pCurrent.SetYaw(yaw);

    public void SetPitch(float pitch) => pCurrent.SetPitch(pitch);

    /// <summary>Below 0 the camera is behind its target.</summary>
    public void SetDistance(float distance) => pCurrent.SetDistance(distance);

    public void SetLayer(CameraLayer layer, float newT) => mCurLayer = layer;

    /// <summary>Takes over the orbit of another layer.</summary>
    public void CopyLayer(CameraLayer layer) => pCurrent = mCamData[(int)layer];

    public void SetSpeed(float aSpeed) => pCurrent.speed = aSpeed;

    public void ResetSpeed() => pCurrent.speed = _Speed;

    public void SetMode(CameraMode aMode) => pCurrent.mode = aMode;

    public void ResetLookAt() => pCurrent.ResetLookAt();

    public CamInterpData GetCurrentLayer() => pCurrent;

    public Vector3 GetOffset() => pCurrent.offset;

    public Vector3 GetWorldPosition() => pCurrent.mCurWorldPos;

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
            pCurrent.lookAtHeight += ABOVE_FLYER;
            pCurrent.postLerp = false;
        }
    }

    /// <summary>Lets the player turn the camera, whatever the figure does.</summary>
    public void ForceFreeRotate(bool force) => mForceFreeRotate = force;

    public bool AllowFreeRotate() =>
        mForceFreeRotate
        || (AvAvatar.pSubState != AvatarSubState.WALLCLIMB && !IsSteeredByStick() && _FreeRotate && (AvAvatar.pState is AvatarState.IDLE or AvatarState.MOVING || mFreeRotate));

    /// <summary>Whether there are enough frames for a look into the distance.</summary>
    public bool IsFPSGood() => GrFPS.pFrameRate > (GameDataConfig.pInstance?.OptimizationData?.GoodFPS ?? 0);

    protected override void OnStarted()
    {
        mSpeed = _Speed;
        var offset = new Vector3(0f, _DefaultPitch, -_DefaultDistance);
        Array.Fill(mCamData, new CamInterpData { speed = _Speed, offset = offset, lookQuat = Quaternion.Identity, postLerp = true, mDesWorldPos = offset, mCurWorldPos = offset });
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
            // Taps reach what stands behind the figure: what it is hit by lies wide around it.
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
        if (!mHasBegun || ShowShaking() || pCurrent.lookAt == null)
        {
            return;
        }
        mHand.UpdateTouch();
        mPrev2FingerGap = mCurrent2FingerGap;
        foreach (ref CamInterpData layer in mCamData.AsSpan())
        {
            layer.Update();
        }
        Vector3 place = pCurrent.mCurWorldPos;
        Turn();
        LeanWhenSlow();
        Zoom();
        Vector3 look = pCurrent.GetLookAt();
        Vector3 way = AvoidObstacles(look, place);
        if (mCurLayer == CameraLayer.LAYER_FLYING)
        {
            // The nearer a wall pushes the camera, the farther a figure in the air would sink below the picture.
            look.Y -= ABOVE_FLYER * Math.Min(1f, way.Length() / Math.Max(0.01f, Vector3.Distance(place, pCurrent.GetLookAt())));
        }
        Place(look, place + way);
    }

    private static bool IsSteeredByStick() => Platform.IsMobile && Array.Exists(Enum.GetValues<JoystickPosition>(), static position =>
    {
        UIJoystick? stick = VlxInput.GetJoystick(position);
        return stick != null && stick.pIsPressed;
    });

    private void Place(CameraLayer layer, Vector3 offset, float focusHeight, float lookAtHeight)
    {
        ref CamInterpData orbit = ref mCamData[(int)layer];
        (orbit.offset, orbit.focusHeight, orbit.lookAtHeight) = (offset, focusHeight, lookAtHeight);
        orbit.Reset();
    }

    private void Place(Vector3 look, Vector3 place)
    {
        float share = mNoLerp || !pCurrent.postLerp ? 1f : Math.Min(1f, mSpeed * cFixedRate * LERP_MOD);
        mDampLookAt = Vector3.Lerp(mDampLookAt, look, share);
        transform.Position = Vector3.Lerp(transform.Position, place, share);
        transform.LookAt(mDampLookAt);
        mNoLerp = false;
    }
}
