using Veltrix.Inputs;
using Veltrix.Pet;
using Veltrix.Sounds;

namespace Veltrix.Avatars;

// What the stick and the buttons do, and jumps.
public partial class AvatarController
{
    /// <summary>How soon after a rider's jump the next one takes off, in seconds: a jump lasts a little less.</summary>
    private const float SECOND_JUMP = 1f;

    private float mRiderJumpedAt = float.NegativeInfinity;
    private float mCurSpeed;
    private float mSkateSpeed;
    private ISound? mJumpSound;

    public static float GetHorizontalFromInput() => VlxInput.GetAxis(HORIZONTAL);

    public static float GetVerticalFromInput() => VlxInput.GetAxis(VERTICAL);

    public void KeyboardUpdate()
    {
        DemandPlayers(nameof(KeyboardUpdate));
        float seconds = Runtime.Current.Time.Delta;
        float horizontal = GetHorizontalFromInput();
        float vertical = GetVerticalFromInput();
        if ((horizontal != 0f || vertical != 0f) && !pPlayerMounted)
        {
            Straighten();
        }
        if (mSubState == AvatarSubState.GLIDING)
        {
            TiltGlider(horizontal, vertical);
        }
        pRotation = horizontal * (pCurrentStateData?._RotSpeed ?? 1f) * (pCurrentStateData is null ? 1f : seconds);
        if (pIsDragging)
        {
            TurnDragging();
        }
        else if (!IsFlyingOrGliding() && mSubState != AvatarSubState.UWSWIMMING)
        {
            Rotate(pRotation);
        }
        float speed = GetTargetSpeed(vertical, seconds);
        if (mIsBouncing)
        {
            SteerBounce((pFlatForward * speed) with { Y = pGravity * pGravityMultiplier } * seconds);
        }
        else if (mSubState == AvatarSubState.WALLCLIMB)
        {
            SteerOnWall(horizontal, speed, seconds);
        }
        VelocityUpdate(speed);
        Act(horizontal, vertical);
    }

    /// <summary>Comes nearer to a speed ahead.</summary>
    public void VelocityUpdate(float targetSpeed)
    {
        // On a wall it would undo the steps to the sides.
        if (IsFlyingOrGliding() || mSubState == AvatarSubState.WALLCLIMB)
        {
            return;
        }
        mCurSpeed = float.Lerp(mCurSpeed, targetSpeed, Math.Clamp((pCurrentStateData?._Acceleration ?? 0f) * Runtime.Current.Time.Delta, 0f, 1f));
        pVelocity = (pFlatForward * mCurSpeed) with { Y = pVelocity.Y };
    }

    /// <summary>Asks for a jump in the next step, with its sound.</summary>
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

    /// <summary>The speed upwards that reaches a height.</summary>
    public float GetJumpVelocity(float height) => MathF.Sqrt(2f * MathF.Abs(pGravity * pGravityMultiplier) * Math.Max(0f, height));

    public JumpAnimData? GetRandomJumpAnimData() => Draw(pCurrentStateData?._JumpValues._JumpAnimData);

    /// <summary>For a fall without a jump.</summary>
    public JumpAnimData? GetRandomNoJumpAnimData() => Draw(pCurrentStateData?._JumpValues._NoJumpAnimData);

    public JumpAnimData? GetRandomSuperJumpAnimData() => Draw(pCurrentStateData?._JumpValues._SuperJumpAnimData);

    private static JumpAnimData? Draw(JumpAnimData[]? clips) => clips is { Length: > 0 } ? clips[Runtime.Current.Random.Range(0, clips.Length)] : null;

    private float GetTargetSpeed(float vertical, float seconds)
    {
        if (pCurrentStateData is not { } record || IsFlyingOrGliding())
        {
            return vertical;
        }
        if (mSubState == AvatarSubState.SKATING)
        {
            return Skate(vertical, record, seconds);
        }
        bool isOnFoot = mSubState is AvatarSubState.NORMAL or AvatarSubState.DIVESUIT;
        float speed = vertical * (vertical > 0f ? record._MaxForwardSpeed : record._MaxBackwardSpeed);
        speed *= isOnFoot && pPlayerCarrying && vertical > 0f ? 0.5f : 1f;
        return isOnFoot && pPlayerMounted && FindPet(out SanctuaryPet? pet) ? speed * pet.GetMountedSpeedModifer() : speed;
    }

    /// <summary>On skates speed comes and goes slowly; the stick only tells the direction.</summary>
    private float Skate(float vertical, AvatarStateData record, float seconds)
    {
        float speed = (pVelocity with { Y = 0f }).Length();
        float change = record._Acceleration * seconds;
        if (vertical != 0f)
        {
            mSkateSpeed = vertical > 0f ? Math.Min(speed + change, record._MaxForwardSpeed) : -Math.Min(speed + change, record._MaxBackwardSpeed);
        }
        else if (mSkateSpeed != 0f)
        {
            mSkateSpeed = MathF.CopySign(Math.Max(0f, speed - change), mSkateSpeed);
        }
        return mSkateSpeed;
    }

    private void Act(float horizontal, float vertical)
    {
        switch (mSubState)
        {
            case AvatarSubState.FLYING or AvatarSubState.GLIDING:
                UpdateFlying(horizontal, vertical);
                break;
            case AvatarSubState.WALLCLIMB or AvatarSubState.SCUBA:
                if (pIsPlayers && AvAvatar.pToolbar != null)
                {
                    AvAvatar.pToolbar.Send("DisableFireButton");
                }
                if (VlxInput.GetButtonDown(JUMP) && mSubState == AvatarSubState.WALLCLIMB)
                {
                    mHasLetGo = true;
                    pSubState = AvatarSubState.NORMAL;
                }
                else if (VlxInput.GetButtonDown(JUMP) && mState != AvatarState.ATTACK)
                {
                    Straighten();
                }
                break;
            case not AvatarSubState.UWSWIMMING when AvAvatar.pTakesKeys && !VlxInput.GetButtonUp("FerrunMount") && (VlxInput.GetButtonDown("WingFlap") || VlxInput.GetButtonDown(JUMP)):
                PressJump();
                break;
        }
    }

    private void PressJump()
    {
        bool canFly = pPlayerMounted && FindPet(out SanctuaryPet? pet) && !pet.pIsFlightless;
        // The second of two jumps takes off also when it comes before the first has begun, or right after it has ended.
        bool isSecond = canFly && Runtime.Current.Time.Now - mRiderJumpedAt < SECOND_JUMP;
        if (!isSecond && ((OnGround() && pCanJump) || (!pPlayerMounted && mSubState == AvatarSubState.SWIMMING)))
        {
            mRiderJumpedAt = Runtime.Current.Time.Now;
            Jump(null);
            return;
        }
        if (!isSecond && mState != AvatarState.FALLING && mSubState != AvatarSubState.SWIMMING)
        {
            return;
        }
        if (canFly)
        {
            mRiderJumpedAt = float.NegativeInfinity;
            mTriggerJump = false;
            SendBelow("StartGliding");
            pSubState = AvatarSubState.FLYING;
        }
        if (Array.IndexOf(_AvatarAttackingAreas, ResourceManager.pCurrentLevel) >= 0)
        {
            pState = AvatarState.SPIN;
        }
    }

    /// <summary>Carries out the jump that was asked for, where there is something to jump from.</summary>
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
        TellMount(isJump: true);
        if (isSwimming)
        {
            pSubState = AvatarSubState.NORMAL;
        }
        pVelocity = pVelocity with { Y = GetJumpVelocity((pCurrentStateData?._JumpValues._MinJumpHeight ?? 0f) * (pPlayerCarrying ? 0.25f : 1f)) };
        pState = AvatarState.FALLING;
        TakeJumpClips();
        Straighten();
        sound?.Play(force: true);
    }

    private void TakeJumpClips()
    {
        if (GetRandomJumpAnimData() is { } clips && pCurrentStateData?._JumpValues is { } jump)
        {
            (jump._JumpAnim, jump._FallAnim, jump._LandAnim) = (clips._JumpAnim, clips._FallAnim, clips._LandAnim);
        }
    }
}
