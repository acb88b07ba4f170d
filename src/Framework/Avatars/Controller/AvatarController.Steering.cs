using Veltrix.Inputs;
using Veltrix.Pet;
using Veltrix.Sounds;

namespace Veltrix.Avatars;

// Control by keyboard and joystick, and jumps.
public partial class AvatarController
{
    /// <summary>Seconds after a rider's jump in which a second one starts a flight; a little longer than a jump.</summary>
    private const float MAX_SECONDS_BETWEEN_JUMPS = 1f;

    private float mLastRiderJumpTime = float.NegativeInfinity;
    private float mCurSpeed;
    private float mSkateSpeed;
    private ISound? mJumpSound;

    public static float GetHorizontalFromInput() => VlxInput.GetAxis(HORIZONTAL);

    public static float GetVerticalFromInput() => VlxInput.GetAxis(VERTICAL);

    /// <summary>Steers the figure by the inputs "Horizontal", "Vertical" and "Jump", whichever device drives them.</summary>
    public void KeyboardUpdate()
    {
        CheckIsCurrentPlayer(nameof(KeyboardUpdate));
        float seconds = Runtime.Current.Time.Delta;
        float horizontal = GetHorizontalFromInput();
        float vertical = GetVerticalFromInput();
        if ((horizontal != 0f || vertical != 0f) && !pPlayerMounted)
        {
            ResetRootRotation();
        }
        if (mSubState == AvatarSubState.GLIDING)
        {
            TiltGlider(horizontal, vertical);
        }
        pRotation = horizontal * (pCurrentStateData?._RotSpeed ?? 1f) * (pCurrentStateData is null ? 1f : seconds);
        if (pIsDragging)
        {
            TurnWhileDragging();
        }
        else if (!IsFlyingOrGliding() && mSubState != AvatarSubState.UWSWIMMING)
        {
            Rotate(pRotation);
        }
        float speed = GetTargetSpeed(vertical, seconds);
        if (mIsBouncing)
        {
            SteerBounce((pHorizontalForward * speed) with { Y = pGravity * pGravityMultiplier } * seconds);
        }
        else if (mSubState == AvatarSubState.WALLCLIMB)
        {
            SteerOnWall(horizontal, speed, seconds);
        }
        VelocityUpdate(speed);
        HandleActions(horizontal, vertical);
    }

    /// <summary>Brings the forward speed closer to the target speed.</summary>
    public void VelocityUpdate(float targetSpeed)
    {
        // On a wall this would cancel the sideways movement.
        if (IsFlyingOrGliding() || mSubState == AvatarSubState.WALLCLIMB)
        {
            return;
        }
        mCurSpeed = float.Lerp(mCurSpeed, targetSpeed, Math.Clamp((pCurrentStateData?._Acceleration ?? 0f) * Runtime.Current.Time.Delta, 0f, 1f));
        pVelocity = (pHorizontalForward * mCurSpeed) with { Y = pVelocity.Y };
    }

    /// <summary>Requests a jump of the usual height, with a sound. It begins in <see cref="DoUpdate"/>, if the figure can jump then.</summary>
    public void Jump(ISound? inSound)
    {
        if (!mTriggerJump)
        {
            mTriggerJump = true;
            mJumpSound = inSound;
        }
    }

    public void JumpBack()
    {
        pState = AvatarState.JUMPBACK;
        Vector3 jump = pCurrentStateData?._JumpBack ?? Vector3.Zero;
        pVelocity = new Vector3(0f, GetJumpVelocity(jump.Y), 0f) + (transform.Forward * jump.Z);
    }

    /// <summary>Returns the upward speed that is needed to reach a height.</summary>
    public float GetJumpVelocity(float height) => MathF.Sqrt(2f * MathF.Abs(pGravity * pGravityMultiplier) * Math.Max(0f, height));

    public JumpAnimData? GetRandomJumpAnimData() => PickRandom(pCurrentStateData?._JumpValues._JumpAnimData);

    /// <summary>Returns random animations for a fall without a jump.</summary>
    public JumpAnimData? GetRandomNoJumpAnimData() => PickRandom(pCurrentStateData?._JumpValues._NoJumpAnimData);

    public JumpAnimData? GetRandomSuperJumpAnimData() => PickRandom(pCurrentStateData?._JumpValues._SuperJumpAnimData);

    private static JumpAnimData? PickRandom(JumpAnimData[]? clips) => clips is { Length: > 0 } ? clips[Runtime.Current.Random.Range(0, clips.Length)] : null;

    /// <summary>Returns the speed at which the figure should move. While it skates, this also changes its speed.</summary>
    private float GetTargetSpeed(float vertical, float seconds)
    {
        if (pCurrentStateData is not { } stateData || IsFlyingOrGliding())
        {
            return vertical;
        }
        if (mSubState == AvatarSubState.SKATING)
        {
            return UpdateSkateSpeed(vertical, stateData, seconds);
        }
        bool isOnFoot = mSubState is AvatarSubState.NORMAL or AvatarSubState.DIVESUIT;
        float speed = vertical * (vertical > 0f ? stateData._MaxForwardSpeed : stateData._MaxBackwardSpeed);
        speed *= isOnFoot && pPlayerCarrying && vertical > 0f ? 0.5f : 1f;
        return isOnFoot && pPlayerMounted && FindPet(out SanctuaryPet? pet) ? speed * pet.GetMountedSpeedModifer() : speed;
    }

    /// <summary>Returns the speed on skates, which changes slowly; the joystick only gives the direction.</summary>
    private float UpdateSkateSpeed(float vertical, AvatarStateData stateData, float seconds)
    {
        float speed = (pVelocity with { Y = 0f }).Length();
        float speedChange = stateData._Acceleration * seconds;
        if (vertical != 0f)
        {
            mSkateSpeed = vertical > 0f
                ? Math.Min(speed + speedChange, stateData._MaxForwardSpeed)
                : -Math.Min(speed + speedChange, stateData._MaxBackwardSpeed);
        }
        else if (mSkateSpeed != 0f)
        {
            mSkateSpeed = MathF.CopySign(Math.Max(0f, speed - speedChange), mSkateSpeed);
        }
        return mSkateSpeed;
    }

    private void HandleActions(float horizontal, float vertical)
    {
        switch (mSubState)
        {
            case AvatarSubState.FLYING or AvatarSubState.GLIDING:
                UpdateFlying(horizontal, vertical);
                break;
            case AvatarSubState.WALLCLIMB or AvatarSubState.SCUBA:
                if (pIsCurrentPlayer && AvAvatar.pToolbar != null)
                {
                    AvAvatar.pToolbar.Send("DisableFireButton");
                }
                if (VlxInput.GetButtonDown(JUMP) && mSubState == AvatarSubState.WALLCLIMB)
                {
                    mHasJumpedOffWall = true;
                    pSubState = AvatarSubState.NORMAL;
                }
                else if (VlxInput.GetButtonDown(JUMP) && mState != AvatarState.ATTACK)
                {
                    ResetRootRotation();
                }
                break;
            case not AvatarSubState.UWSWIMMING when AvAvatar.pAcceptsInput
                && !VlxInput.GetButtonUp("FerrunMount")
                && (VlxInput.GetButtonDown(FLAP) || VlxInput.GetButtonDown(JUMP)):
                OnJumpPressed();
                break;
        }
    }

    private void OnJumpPressed()
    {
        bool canFly = pPlayerMounted && FindPet(out SanctuaryPet? pet) && !pet.pIsFlightless;
        // The second of two jumps starts a flight even if the first has not begun yet, or has just ended.
        bool isSecondJump = canFly && Runtime.Current.Time.Now - mLastRiderJumpTime < MAX_SECONDS_BETWEEN_JUMPS;
        if (!isSecondJump && ((OnGround() && pCanJump) || (!pPlayerMounted && mSubState == AvatarSubState.SWIMMING)))
        {
            mLastRiderJumpTime = Runtime.Current.Time.Now;
            Jump(null);
            return;
        }
        if (!isSecondJump && mState != AvatarState.FALLING && mSubState != AvatarSubState.SWIMMING)
        {
            return;
        }
        if (canFly)
        {
            mLastRiderJumpTime = float.NegativeInfinity;
            mTriggerJump = false;
            SendBelow("StartGliding");
            pSubState = AvatarSubState.FLYING;
        }
        if (Array.IndexOf(_AvatarAttackingAreas, ResourceManager.pCurrentLevel) >= 0)
        {
            pState = AvatarState.SPIN;
        }
    }

    /// <summary>Performs the requested jump, if the figure is on the ground or swimming.</summary>
    private void BeginJump()
    {
        ISound? sound = mJumpSound;
        mTriggerJump = false;
        mJumpSound = null;
        bool isSwimming = mSubState == AvatarSubState.SWIMMING;
        if (!isSwimming && !(OnGround() && pCanJump && !mIsBouncing && !pPlayerDragging))
        {
            return;
        }
        pCanJump = false;
        NotifyPetOfJump(isJump: true);
        if (isSwimming)
        {
            pSubState = AvatarSubState.NORMAL;
        }
        pVelocity = pVelocity with { Y = GetJumpVelocity((pCurrentStateData?._JumpValues._MinJumpHeight ?? 0f) * (pPlayerCarrying ? 0.25f : 1f)) };
        pState = AvatarState.FALLING;
        ChooseJumpClips();
        ResetRootRotation();
        sound?.Play(force: true);
    }

    private void ChooseJumpClips()
    {
        if (GetRandomJumpAnimData() is { } clips && pCurrentStateData?._JumpValues is { } jump)
        {
            (jump._JumpAnim, jump._FallAnim, jump._LandAnim) = (clips._JumpAnim, clips._FallAnim, clips._LandAnim);
        }
    }
}
