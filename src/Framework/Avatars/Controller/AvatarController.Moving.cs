using Veltrix.Inputs;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// Moves the figure in each frame: along a spline, or by steering and gravity over the ground.
public partial class AvatarController
{
    private const string HORIZONTAL = "Horizontal";
    private const string VERTICAL = "Vertical";
    internal const string JUMP = "Jump";
    private const string WATER = "Water";

    /// <summary>Minimum upward component of a ground normal to which a rider tilts.</summary>
    private const float MIN_TILT_NORMAL_Y = 0.707f;

    /// <summary>Seconds in the air between two checks whether there is any ground below.</summary>
    private const float SECONDS_BETWEEN_FALL_CHECKS = 1f;

    private const float MAX_GROUND_DISTANCE = 10000f;

    private Sides mCollisionSides;
    private float mLastFallCheck;
    private Vector3 mPushVelocity;
    private float mPushTimer;
    private bool mIsVelocityLocked;
    private Vector3 mLockedVelocity;

    /// <summary>Whether a jump may begin.</summary>
    public bool pCanJump { get; private set; }

    /// <summary>Whether the figure keeps its current velocity, however it is steered.</summary>
    public bool pLockVelocity
    {
        set
        {
            mIsVelocityLocked = value;
            mLockedVelocity = pVelocity;
        }
    }

    private Vector3 pEffectiveVelocity => mIsVelocityLocked ? mLockedVelocity : pVelocity;

    /// <summary>Horizontal direction in which the figure faces.</summary>
    private Vector3 pHorizontalForward
    {
        get
        {
            Vector3 forward = transform.Forward with { Y = 0f };
            return forward.LengthSquared() > 1e-8f ? Vector3.Normalize(forward) : Vector3.Zero;
        }
    }

    public bool OnGround() => pCurrentStateData is not null && (mCollisionSides & Sides.Below) != 0;

    /// <summary>Steers and moves this figure for one frame, and sets its state accordingly.</summary>
    public void DoUpdate()
    {
        float seconds = Runtime.Current.Time.Delta;
        if (_MainRoot == null && _MainRootName.Length > 0)
        {
            _MainRoot = Utilities.FindChildTransform(Owner, _MainRootName);
        }
        UpdateHealthAndAir(seconds);
        // A position where only the figure's edge touches the ground is not remembered: put back there, it would fall again.
        if (OnGround() && float.IsFinite(Utilities.GetGroundHeight(transform.Position + Vector3.UnitY, _GroundSnapThreshold + 2f)))
        {
            pLastPositionOnGround = transform.Position;
        }
        UpdateImmunity();
        UpdateFlashing(seconds);
        if (UpdateExternalMovement(seconds))
        {
            return;
        }
        ApplyGravity(seconds);
        Steer(seconds);
        TurnWithCamera(seconds);
        if (mTriggerJump)
        {
            BeginJump();
        }
        if (mState is AvatarState.NONE or >= AvatarState.PAUSED)
        {
            return;
        }
        Move(seconds);
        if (mState == AvatarState.ATTACK)
        {
            if (OnGround())
            {
                JumpBack();
            }
            return;
        }
        UpdateMovementState();
        if (pIsCurrentPlayer)
        {
            AvAvatar.mNetworkVelocity = pEffectiveVelocity;
        }
        UpdateWaterSplash();
        UpdateGlideButtons();
    }

    /// <summary>Pushes the figure; on foot, it also jumps. After <paramref name="time"/> seconds, about a third of the push is left.</summary>
    public void OnEffectPush(Vector3 direction, float strength, float time)
    {
        if (IsFlyingOrGliding())
        {
            mPushVelocity = direction * strength;
        }
        else
        {
            mTriggerJump = true;
            mPushVelocity = direction with { Y = 0f } * (strength * 0.5f);
        }
        mPushTimer = time;
    }

    public bool IsGoingUpOnRamp()
    {
        float horizontalSpeed = (pVelocity with { Y = 0f }).Length();
        return pVelocity.Y >= 0f && OnGround() && horizontalSpeed >= 4f && float.RadiansToDegrees(MathF.Atan2(pVelocity.Y, horizontalSpeed)) >= 40f;
    }

    /// <summary>Moves a figure that fell through the ground back onto it.</summary>
    public void GroundFallThroughCheck(Vector3 oldPos)
    {
        if (float.IsFinite(Utilities.GetGroundHeight(transform.Position, MAX_GROUND_DISTANCE)))
        {
            return;
        }
        VlxDebug.LogError("Ground returned NegativeInfinity moved Avatar to previous");
        float lift = GrFPS.pFrameRate < 10f ? 5f : 1f;
        if (!TryPutBack(0f, "Previous Position", "Avatar fall through reset to previous position")
            && !TryPutBack(10f, "Previous Position + 10m", "Avatar fall through reset to 10 feet above previous position"))
        {
            VlxDebug.LogError("Utilities.GetGroundHeight retuned NegativeInfinity ");
        }

        bool TryPutBack(float heightOffset, string startName, string successMessage)
        {
            float ground = Utilities.GetGroundHeight(oldPos + new Vector3(0f, heightOffset, 0f), MAX_GROUND_DISTANCE);
            VlxDebug.LogError($"Utilities.GetGroundHeight {startName} returned {ground}");
            if (!float.IsFinite(ground))
            {
                return false;
            }
            SetPosition(oldPos with { Y = ground + lift });
            VlxDebug.LogError(successMessage);
            return true;
        }
    }

    protected override void OnFrame()
    {
        if (pIsCurrentPlayer)
        {
            SetUpHealth();
            UpdateFlightData();
            DoUpdate();
        }
        else
        {
            UpdateRemotePitchAndRoll();
        }
    }

    private static bool IsOnSpline(AvatarState state) =>
        state is AvatarState.ZIPLINE or AvatarState.SLIDING or AvatarState.DIVING or AvatarState.CANNON or AvatarState.ONSPLINE or AvatarState.SPRINGBOARD;

    /// <summary>
    /// Handles states in which the player does not steer the figure, such as a ride on a spline or a pause. Returns whether it is in
    /// such a state.
    /// </summary>
    private bool UpdateExternalMovement(float seconds)
    {
        if (mState is AvatarState.NONE or >= AvatarState.PAUSED)
        {
            ClearSpline();
            return true;
        }
        if (!IsOnSpline(mState))
        {
            return false;
        }
        if (mState == AvatarState.SPRINGBOARD && _ControlMode is AvatarControlMode.KEYBOARD or AvatarControlMode.BOTH)
        {
            pRotation = VlxInput.GetAxis(HORIZONTAL) * (pCurrentStateData?._RotSpeed ?? 0f) * seconds;
            Rotate(pRotation);
        }
        if (mSpline is null)
        {
            // A pause has removed the spline, and nothing else would end this state.
            pState = AvatarState.IDLE;
        }
        else if (TryFinishSpline())
        {
            pState = mState is AvatarState.CANNON or AvatarState.ONSPLINE ? AvatarState.PAUSED : AvatarState.IDLE;
        }
        return true;
    }

    /// <summary>Moves the figure along the spline. At the end it notifies <see cref="pEndSplineMessageObject"/> and returns true.</summary>
    private bool TryFinishSpline()
    {
        base.OnFrame();
        if (!mEndReached)
        {
            return false;
        }
        SceneObject? listener = pEndSplineMessageObject;
        pEndSplineMessageObject = null;
        if (listener != null)
        {
            listener.Send("OnSplineEnded", Owner);
        }
        return true;
    }

    private void Rotate(float degrees) => transform.Rotate(new Vector3(0f, degrees, 0f));

    private void ApplyGravity(float seconds)
    {
        float gravity = pGravity * pGravityMultiplier;
        if (pIsCurrentPlayer && mSubState == AvatarSubState.GLIDING)
        {
            // At the start of a glide, the figure may still rise.
            float rising = mFlyingState == FlyingState.TakeOffGliding ? pVelocity.Y + (gravity * seconds) : gravity;
            pVelocity = pVelocity with { Y = Math.Max(gravity, rising) };
        }
        else if (mState != AvatarState.SPIN)
        {
            pVelocity += new Vector3(0f, gravity * seconds, 0f);
        }
    }

    private void Steer(float seconds)
    {
        if (pIsCurrentPlayer && !AvAvatar.pAcceptsInput)
        {
            if (mSpline is null)
            {
                SlowDown(seconds);
            }
            else if (TryFinishSpline())
            {
                if (AvAvatar.pInputEnabled)
                {
                    // Only a modal window is open. The clicked object is activated after the window is closed.
                    pVelocity = new Vector3(0f, pVelocity.Y, 0f);
                    return;
                }
                ClearSpline();
                AvAvatar.SetUIActive(true);
                AvAvatar.pInputEnabled = true;
                if (FindCamera(out AvatarCamera? camera))
                {
                    camera._IgnoreCollision = false;
                }
            }
            return;
        }
        if (_ControlMode is AvatarControlMode.MOUSE or AvatarControlMode.BOTH)
        {
            MouseUpdate();
        }
        if (_ControlMode == AvatarControlMode.BOTH
            && mSpline is not null
            && (VlxInput.GetAxis(HORIZONTAL) != 0f || VlxInput.GetAxis(VERTICAL) != 0f || VlxInput.GetButton(JUMP)))
        {
            ClearSpline();
        }
        if (_ControlMode == AvatarControlMode.KEYBOARD || (_ControlMode == AvatarControlMode.BOTH && mSpline is null))
        {
            KeyboardUpdate();
        }
        else if (_ControlMode == AvatarControlMode.NONE && pIsCurrentPlayer)
        {
            VelocityUpdate(0f);
            if (IsFlyingOrGliding())
            {
                UpdateFlying(0f, 0f);
            }
        }
    }

    /// <summary>Slows down a figure that the player can't steer now; otherwise it would run on forever.</summary>
    private void SlowDown(float seconds)
    {
        if (IsFlyingOrGliding())
        {
            UpdateFlying(0f, 0f);
            return;
        }
        if (mState is not (AvatarState.IDLE or AvatarState.MOVING))
        {
            return;
        }
        pRotation = 0f;
        if (mSubState == AvatarSubState.WALLCLIMB)
        {
            SteerOnWall(0f, 0f, seconds);
        }
        VelocityUpdate(0f);
    }

    /// <summary>Turns a moving figure into the direction of the camera. Not on a wall, where it would turn away and fall.</summary>
    private void TurnWithCamera(float seconds)
    {
        if (mSubState == AvatarSubState.WALLCLIMB
            || !FindCamera(out AvatarCamera? camera)
            || camera.GetCurrentLayer().mode != AvatarCamera.CameraMode.MODE_RELATIVE)
        {
            return;
        }
        float yaw = camera.GetOffset().X;
        if (IsFlyingOrGliding())
        {
            if (!VlxInput.GetMouseButton(1))
            {
                camera.SetYaw(float.Lerp(yaw, 0f, Math.Min(1f, seconds * 3f)));
            }
        }
        else if ((OnGround() ? pVelocity with { Y = 0f } : pVelocity).Length() > 0.5f)
        {
            Rotate(yaw);
            camera.SetYaw(0f);
            camera.ResetLookAt();
        }
    }

    private void Move(float seconds)
    {
        Vector3 movement = (pEffectiveVelocity + mPushVelocity) * seconds;
        // The push fades exponentially: mPushTimer is not counted down.
        mPushVelocity = mPushTimer > float.Epsilon ? Vector3.Lerp(mPushVelocity, Vector3.Zero, Math.Min(1f, seconds / mPushTimer)) : Vector3.Zero;
        mForwardCollisionNormal = mGroundCollisionNormal = Vector3.Zero;
        if (!mIsBouncing)
        {
            if (pController.Owner.ActiveInHierarchy)
            {
                mCollisionSides = pIsDragging ? MoveWhileDragging(movement) : pController.Move(movement);
                SnapToGround();
            }
            else
            {
                VlxDebug.LogError("ERROR: MOVE ON INACTIVE CONTROLLER: " + pController.Name);
            }
        }
        if (mIsBouncing)
        {
            // Checked again because the move may have started a bounce, which puts the figure in the air.
            mCollisionSides = Sides.None;
        }
        if ((mCollisionSides & Sides.Above) != 0 && pVelocity.Y > 0f)
        {
            pVelocity = pVelocity with { Y = 0f };
            pCurrentAnim = "";
        }
        if (OnGround())
        {
            UpdateOnGround(seconds);
        }
        else
        {
            UpdateInAir(seconds);
        }
    }

    /// <summary>Moves the figure down a small step instead of letting it fall.</summary>
    private void SnapToGround()
    {
        if (pVelocity.Y > SPLINE_EXIT_UPWARD_SPEED
            || mState == AvatarState.FALLING
            || IsFlyingOrGliding()
            || mSubState is AvatarSubState.SWIMMING or AvatarSubState.UWSWIMMING
            || (mCollisionSides & Sides.Below) != 0)
        {
            return;
        }
        // A wading figure must reach the bottom, not the surface of the water.
        int layers = Utilities.GetGroundRayCheckLayers() & ~Utilities.GetLayerMask(WATER);
        if (Runtime.Current.Colliders.CastDown(transform.Position + Vector3.UnitY, out RayHit ground, _GroundSnapThreshold + 2f, layers)
            && transform.Position.Y - ground.Point.Y is var gap && gap <= _GroundSnapThreshold)
        {
            mCollisionSides = pController.Move(new Vector3(0f, -(gap + 0.2f), 0f)) | Sides.Below;
            pVelocity = pVelocity with { Y = 0f };
        }
        else
        {
            // A figure with only one foot on an edge would otherwise fall and land again and again.
            Vector3 previousPosition = transform.Position;
            mCollisionSides = pController.Move(new Vector3(0f, -pController.StepHeight, 0f));
            if ((mCollisionSides & Sides.Below) == 0)
            {
                transform.Position = previousPosition;
            }
        }
    }

    private void UpdateOnGround(float seconds)
    {
        TiltToSlope(mGroundCollisionNormal.Y > MIN_TILT_NORMAL_Y ? mGroundCollisionNormal : Vector3.UnitY, seconds);
        pLastTimeOnGround = Runtime.Current.Time.Now;
        mHasJumpedOffWall = false;
        if (!pCanJump && pCurrentStateData?._JumpValues._JumpAnim.Length > 0)
        {
            pCanJump = true;
            NotifyPetOfJump(isJump: false);
        }
        switch (mSubState)
        {
            case AvatarSubState.SWIMMING:
                StopSwimmingInShallowWater();
                break;
            case AvatarSubState.FLYING or AvatarSubState.GLIDING when pIsCurrentPlayer:
                LandIfPossible();
                break;
            case AvatarSubState.WALLCLIMB:
                pSubState = AvatarSubState.NORMAL;
                break;
        }
    }

    private void UpdateInAir(float seconds)
    {
        if (transform.Parent != null)
        {
            SetParent(null);
        }
        if (!IsFlyingOrGliding() && mSubState != AvatarSubState.UWSWIMMING)
        {
            TiltToSlope(Vector3.UnitY, seconds);
        }
        if (mSubState == AvatarSubState.WALLCLIMB)
        {
            Climb();
        }
        float now = Runtime.Current.Time.Now;
        if ((mState == AvatarState.FALLING || IsFlyingOrGliding())
            && IsValidLastPositionOnGround()
            && now - Math.Max(pLastTimeOnGround, mLastFallCheck) > SECONDS_BETWEEN_FALL_CHECKS)
        {
            mLastFallCheck = now;
            GroundFallThroughCheck(pLastPositionOnGround);
        }
    }

    /// <summary>Tilts a rider with the slope below the pet.</summary>
    private void TiltToSlope(Vector3 n, float seconds)
    {
        if (pPlayerMounted && _FlyingBone != null && n.LengthSquared() > 0f && Vector3.Dot(transform.Forward, n) < 1f)
        {
            Vector3 forward = Vector3.Cross(Vector3.Cross(n, transform.Forward), n);
            _FlyingBone.Rotation = Quaternion.Slerp(_FlyingBone.Rotation, Rotations.FromDirection(forward, n), Math.Min(1f, seconds * 5f));
        }
    }

    private void NotifyPetOfJump(bool isJump)
    {
        if (pPlayerMounted && FindPet(out SanctuaryPet? pet))
        {
            pet.TriggerJumpEvent(isJump);
        }
    }

    private void UpdateMovementState()
    {
        bool isOnFoot = mSubState is AvatarSubState.NORMAL or AvatarSubState.DIVESUIT or AvatarSubState.SKATING;
        if (isOnFoot && !OnGround())
        {
            if (mState is not (AvatarState.JUMPBACK or AvatarState.TAKEHIT or AvatarState.SPIN or AvatarState.FALLING))
            {
                AvatarJump? jump = pCurrentStateData?._JumpValues;
                if (jump is not null && jump._JumpAnim != pCurrentAnim && GetRandomNoJumpAnimData() is { } clips)
                {
                    (jump._FallAnim, jump._LandAnim) = (clips._FallAnim, clips._LandAnim);
                }
                pState = AvatarState.FALLING;
            }
            return;
        }
        if (isOnFoot && pVelocity.Y < 0f && mForwardCollisionNormal == Vector3.Zero)
        {
            pVelocity = pVelocity with { Y = 0f };
        }
        if (mSubState == AvatarSubState.FLYING)
        {
            return;
        }
        if (pVelocity.Length() > (pCurrentStateData?._RestThreshold ?? 0f) || pRotation != 0f)
        {
            pState = AvatarState.MOVING;
        }
        else if (mState != AvatarState.IDLE)
        {
            pState = AvatarState.IDLE;
        }
        if (mSubState == AvatarSubState.SWIMMING)
        {
            RiseToSurface();
        }
    }
}
