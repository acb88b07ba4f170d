/*
 * Moves a figure by one step per frame. For the player's figure, OnFrame runs DoUpdate, where
 * IsLed first takes over a paused figure or one riding a spline. Otherwise gravity and steering
 * adjust pVelocity, and Move then turns it, together with any push, into a displacement. Move
 * stores the touched sides in mSides, which OnGround reads, so code that runs before Move sees the
 * contact of the previous step. Stand or Hang reacts to the new contact, and ChooseState comes
 * last because it picks the state from the result.
 */
using Veltrix.Inputs;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// Each frame's step: along a spline, else steered, with gravity, over the ground.
public partial class AvatarController
{
    private const string HORIZONTAL = "Horizontal";
    private const string VERTICAL = "Vertical";
    internal const string JUMP = "Jump";
    private const string WATER = "Water";

    /// <summary>Ground that leans more than this makes nobody lean.</summary>
    private const float STEEPEST_SEAT = 0.707f;

    /// <summary>Each time after so many seconds in the air it is looked whether there is any ground left.</summary>
    private const float LONG_FALL = 1f;

    /// <summary>
    /// How far down GroundFallThroughCheck searches before it decides that there is no ground at
    /// all.
    /// </summary>
    private const float DEEPEST = 10000f;

    private Sides mSides;
    /// <summary>
    /// Time of the last search for lost ground; Hang uses it to space out the searches during one
    /// long fall.
    /// </summary>
    private float mLastFallCheck;
    /// <summary>
    /// Added to the velocity in Move and faded there, apart from pVelocity, so steering doesn't
    /// overwrite it.
    /// </summary>
    private Vector3 mPushVelocity;
    private float mPushTimer;
    private bool mIsVelocityLocked;
    private Vector3 mLockedVelocity;

    /// <summary>Whether a jump may begin.</summary>
    public bool pCanJump { get; private set; }

    /// <summary>The figure goes on as fast as it is now, whatever steers it.</summary>
    public bool pLockVelocity
    {
        set
        {
            // The velocity is copied at the moment of setting, so it must already have the wanted
            // value. Gravity and steering go on changing pVelocity, but Move uses the copy until
            // this is set to false.
            mIsVelocityLocked = value;
            mLockedVelocity = pVelocity;
        }
    }

    private Vector3 pOwnVelocity => mIsVelocityLocked ? mLockedVelocity : pVelocity;

    /// <summary>Where the figure goes when it goes ahead.</summary>
    private Vector3 pFlatForward
    {
        get
        {
            Vector3 ahead = transform.Forward with { Y = 0f };
            // A figure that looks straight up or down has no flat direction; it gets zero, since
            // normalizing a vector of no length would give NaN.
            return ahead.LengthSquared() > 1e-8f ? Vector3.Normalize(ahead) : Vector3.Zero;
        }
    }

    /// <summary>
    /// Without state data the figure counts as being in the air, whatever it touches.
    /// </summary>
    public bool OnGround() => pCurrentStateData is not null && (mSides & Sides.Below) != 0;

    /// <summary>One step of this figure.</summary>
    public void DoUpdate()
    {
        float seconds = Runtime.Current.Time.Delta;
        if (_MainRoot == null && _MainRootName.Length > 0)
        {
            _MainRoot = Utilities.FindChildTransform(Owner, _MainRootName);
        }
        UpdateHealthAndAir(seconds);
        // Not where only the figure's edge has ground: it would fall from there again.
        if (OnGround() && float.IsFinite(Utilities.GetGroundHeight(transform.Position + Vector3.UnitY, _GroundSnapThreshold + 2f)))
        {
            pLastPositionOnGround = transform.Position;
        }
        UpdateImmunity();
        UpdateFlashing(seconds);
        if (IsLed(seconds))
        {
            return;
        }
        Sink(seconds);
        Steer(seconds);
        TurnWithCamera(seconds);
        if (mTriggerJump)
        {
            BeginJump();
        }
        // Asked again although IsLed has asked before, so that a state set by the steering or the
        // jump in between still stops the step before Move. The comparison relies on the order of
        // the enum: PAUSED and whatever follows it count as halted.
        if (mState is AvatarState.NONE or >= AvatarState.PAUSED)
        {
            return;
        }
        Move(seconds);
        // An attack lasts until the figure touches the ground and then turns into a jump back. It
        // must not reach ChooseState, which would replace ATTACK with FALLING for a figure on foot
        // in the air.
        if (mState == AvatarState.ATTACK)
        {
            if (OnGround())
            {
                JumpBack();
            }
            return;
        }
        ChooseState();
        if (pIsPlayers)
        {
            AvAvatar.mNetworkVelocity = pOwnVelocity;
        }
        UpdateWaterSplash();
        OfferGlide();
    }

    /// <summary>Something pushes the figure for some seconds.</summary>
    public void OnEffectPush(Vector3 direction, float strength, float time)
    {
        // In flight the whole push counts. On foot it loses its vertical part and half its
        // strength, and a jump lifts the figure instead: direction (0.6, 0.8, 0) with strength 10
        // gives (6, 8, 0) in flight, but (3, 0, 0) and a jump on foot. A new push replaces the one
        // before.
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

    /// <summary>
    /// Needs contact with the ground, a flat speed of at least 4 and a climb of at least 40
    /// degrees. At a flat speed of 5 an upward speed of 4.2 is just enough, as atan(4.2 / 5) is
    /// slightly over 40 degrees.
    /// </summary>
    public bool IsGoingUpOnRamp()
    {
        float along = (pVelocity with { Y = 0f }).Length();
        return pVelocity.Y >= 0f && OnGround() && along >= 4f && float.RadiansToDegrees(MathF.Atan2(pVelocity.Y, along)) >= 40f;
    }

    /// <summary>Puts a figure that fell through the ground back on it.</summary>
    public void GroundFallThroughCheck(Vector3 oldPos)
    {
        if (float.IsFinite(Utilities.GetGroundHeight(transform.Position, DEEPEST)))
        {
            return;
        }
        VlxDebug.LogError("Ground returned NegativeInfinity moved Avatar to previous");
        // Below 10 frames per second one step covers a longer way, so the figure is put 5 above
        // the ground instead of 1.
        float lift = GrFPS.pFrameRate < 10f ? 5f : 1f;
        // The second try searches from 10 higher, which also finds ground that lies somewhat above
        // the old position. If both fail, the figure stays where it is.
        if (!TryPutBack(0f, "Previous Position", "Avatar fall through reset to previous position")
            && !TryPutBack(10f, "Previous Position + 10m", "Avatar fall through reset to 10 feet above previous position"))
        {
            VlxDebug.LogError("Utilities.GetGroundHeight retuned NegativeInfinity ");
        }

        bool TryPutBack(float above, string from, string done)
        {
            float ground = Utilities.GetGroundHeight(oldPos + new Vector3(0f, above, 0f), DEEPEST);
            VlxDebug.LogError($"Utilities.GetGroundHeight {from} returned {ground}");
            if (!float.IsFinite(ground))
            {
                return false;
            }
            SetPosition(oldPos with { Y = ground + lift });
            VlxDebug.LogError(done);
            return true;
        }
    }

    protected override void OnFrame()
    {
        if (pIsPlayers)
        {
            SetUpHealth();
            // Comes before DoUpdate so that changed clothes or a changed saddle already count in
            // this step. The base method isn't called here; IsSplineOver calls it when there is a
            // ride to continue.
            UpdateFlightData();
            DoUpdate();
        }
        else
        {
            ShowFlightOfOthers();
        }
    }

    private static bool IsOnSpline(AvatarState state) =>
        state is AvatarState.ZIPLINE or AvatarState.SLIDING or AvatarState.DIVING or AvatarState.CANNON or AvatarState.ONSPLINE or AvatarState.SPRINGBOARD;

    /// <summary>Whether something else than steering and gravity decides where the figure is.</summary>
    private bool IsLed(float seconds)
    {
        if (mState is AvatarState.NONE or >= AvatarState.PAUSED)
        {
            // Drops the ride, so a figure that is paused on a spline doesn't resume it afterwards.
            ClearSpline();
            return true;
        }
        if (!IsOnSpline(mState))
        {
            return false;
        }
        // Both control modes belong to one pattern, so the player can turn the figure here only on
        // a springboard.
        if (mState == AvatarState.SPRINGBOARD && _ControlMode is AvatarControlMode.KEYBOARD or AvatarControlMode.BOTH)
        {
            pRotation = VlxInput.GetAxis(HORIZONTAL) * (pCurrentStateData?._RotSpeed ?? 0f) * seconds;
            Rotate(pRotation);
        }
        if (mSpline is null)
        {
            // A pause has ended the ride; nothing else would.
            pState = AvatarState.IDLE;
        }
        else if (IsSplineOver())
        {
            pState = mState is AvatarState.CANNON or AvatarState.ONSPLINE ? AvatarState.PAUSED : AvatarState.IDLE;
        }
        // Also true when the ride has just ended: the new state takes effect with the next step,
        // and gravity and steering are left out of this one.
        return true;
    }

    /// <summary>Goes on along the spline; at its end, whoever waits for it is told.</summary>
    private bool IsSplineOver()
    {
        base.OnFrame();
        if (!mEndReached)
        {
            return false;
        }
        SceneObject? listener = pEndSplineMessageObject;
        // Cleared before the message is sent, so the listener hears of the end once, and a
        // listener that its handler registers for a next ride isn't wiped out.
        pEndSplineMessageObject = null;
        if (listener != null)
        {
            listener.Send("OnSplineEnded", Owner);
        }
        return true;
    }

    private void Rotate(float degrees) => transform.Rotate(new Vector3(0f, degrees, 0f));

    private void Sink(float seconds)
    {
        float gravity = pGravity * pGravityMultiplier;
        if (pIsPlayers && mSubState == AvatarSubState.GLIDING)
        {
            // At first it may still go up.
            float rising = mFlyingState == FlyingState.TakeOffGliding ? pVelocity.Y + (gravity * seconds) : gravity;
            // A glide sinks at a constant speed, for which the gravity value itself serves as the
            // velocity. During the take-off it is an acceleration instead, with that speed as the
            // limit: with gravity -2 and steps of 0.1 seconds, an upward speed of 2 becomes 1.8,
            // then 1.6, and ends at -2.
            pVelocity = pVelocity with { Y = Math.Max(gravity, rising) };
        }
        else if (mState != AvatarState.SPIN)
        {
            pVelocity += new Vector3(0f, gravity * seconds, 0f);
        }
    }

    private void Steer(float seconds)
    {
        // While the player has no control, a figure without a spline is brought to rest, and one
        // with a spline goes on to its end. IsLed hasn't advanced that spline, because it does so
        // only in the spline states, so it moves once per step.
        if (pIsPlayers && !AvAvatar.pTakesKeys)
        {
            if (mSpline is null)
            {
                Halt(seconds);
            }
            else if (IsSplineOver())
            {
                if (AvAvatar.pInputEnabled)
                {
                    // Only a question is open. What the figure went to waits for the answer.
                    pVelocity = new Vector3(0f, pVelocity.Y, 0f);
                    return;
                }
                // The end of the spline gives back what was withheld during the ride: the buttons,
                // the input and the camera's collisions.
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
        // Any key for steering or jumping breaks off the ride. This must precede the next test,
        // which lets the keyboard steer in this mode only without a spline, so the key already
        // works in the same step.
        if (_ControlMode == AvatarControlMode.BOTH && mSpline is not null && (VlxInput.GetAxis(HORIZONTAL) != 0f || VlxInput.GetAxis(VERTICAL) != 0f || VlxInput.GetButton(JUMP)))
        {
            ClearSpline();
        }
        if (_ControlMode == AvatarControlMode.KEYBOARD || (_ControlMode == AvatarControlMode.BOTH && mSpline is null))
        {
            KeyboardUpdate();
        }
        else if (_ControlMode == AvatarControlMode.NONE && pIsPlayers)
        {
            VelocityUpdate(0f);
            if (IsFlyingOrGliding())
            {
                UpdateFlying(0f, 0f);
            }
        }
    }

    /// <summary>Who runs while the player can't steer any more would run on for ever.</summary>
    private void Halt(float seconds)
    {
        if (IsFlyingOrGliding())
        {
            // A flight still needs its update, with a centred joystick.
            UpdateFlying(0f, 0f);
            return;
        }
        // Other states, such as a fall or an attack, keep their motion until they end by
        // themselves.
        if (mState is not (AvatarState.IDLE or AvatarState.MOVING))
        {
            return;
        }
        // A leftover rotation would make ChooseState report MOVING for a figure that stands still.
        pRotation = 0f;
        if (mSubState == AvatarSubState.WALLCLIMB)
        {
            SteerOnWall(0f, 0f, seconds);
        }
        VelocityUpdate(0f);
    }

    /// <summary>Who sets out goes where the camera looks. On a wall it would turn away and fall.</summary>
    private void TurnWithCamera(float seconds)
    {
        if (mSubState == AvatarSubState.WALLCLIMB || !FindCamera(out AvatarCamera? camera) || camera.GetCurrentLayer().mode != AvatarCamera.CameraMode.MODE_RELATIVE)
        {
            return;
        }
        float yaw = camera.GetOffset().X;
        if (IsFlyingOrGliding())
        {
            if (!VlxInput.GetMouseButton(1))
            {
                // In flight the camera swings back behind the figure, unless mouse button 1 is
                // held. An offset of 60 degrees shrinks to 42 in a step of 0.1 seconds.
                camera.SetYaw(float.Lerp(yaw, 0f, Math.Min(1f, seconds * 3f)));
            }
        }
        else if ((OnGround() ? pVelocity with { Y = 0f } : pVelocity).Length() > 0.5f)
        {
            Rotate(yaw);
            // The figure has taken over the whole offset, so it must go back to zero, or the same
            // turn would be made again in the next step.
            camera.SetYaw(0f);
            camera.ResetLookAt();
        }
    }

    private void Move(float seconds)
    {
        Vector3 way = (pOwnVelocity + mPushVelocity) * seconds;
        // The push fades after it has been used, by seconds / mPushTimer: with a step of 0.1 and a
        // timer of 2, a push of 10 becomes 9.5. A timer near zero ends it at once and avoids the
        // division.
        mPushVelocity = mPushTimer > float.Epsilon ? Vector3.Lerp(mPushVelocity, Vector3.Zero, Math.Min(1f, seconds / mPushTimer)) : Vector3.Zero;
        // Cleared before the move, so that Stand and ChooseState don't act on a surface touched in
        // an earlier step.
        mForwardCollisionNormal = mGroundCollisionNormal = Vector3.Zero;
        if (!mIsBouncing)
        {
            if (pController.Owner.ActiveInHierarchy)
            {
                mSides = pIsDragging ? MoveDragging(way) : pController.Move(way);
                SnapToGround();
            }
            else
            {
                VlxDebug.LogError("ERROR: MOVE ON INACTIVE CONTROLLER: " + pController.Name);
            }
        }
        if (mIsBouncing)
        {
            // Also when that has just begun: it is in the air.
            mSides = Sides.None;
        }
        // Without this a figure that hits a ceiling would stick to it until gravity had used up
        // the upward speed.
        if ((mSides & Sides.Above) != 0 && pVelocity.Y > 0f)
        {
            pVelocity = pVelocity with { Y = 0f };
            pCurrentAnim = "";
        }
        if (OnGround())
        {
            Stand(seconds);
        }
        else
        {
            Hang(seconds);
        }
    }

    /// <summary>Takes a small step down, instead of a fall.</summary>
    private void SnapToGround()
    {
        // A rising figure is left alone, as the snap would cancel its jump; so is one that falls,
        // flies, swims or already has ground.
        if (pVelocity.Y > END_OF_PATH_LIFT || mState == AvatarState.FALLING || IsFlyingOrGliding() || mSubState is AvatarSubState.SWIMMING or AvatarSubState.UWSWIMMING || (mSides & Sides.Below) != 0)
        {
            return;
        }
        // Who wades shall come to the bottom, and not onto the water.
        int layers = Utilities.GetGroundRayCheckLayers() & ~Utilities.GetLayerMask(WATER);
        // The ray starts 1 above the feet and reaches 1 further down than the snap allows, so the
        // gap decides. With a threshold of 0.5, ground 0.3 below is accepted and ground 0.8 below
        // is not.
        if (Runtime.Current.Colliders.CastDown(transform.Position + Vector3.UnitY, out RayHit ground, _GroundSnapThreshold + 2f, layers)
            && transform.Position.Y - ground.Point.Y is var gap && gap <= _GroundSnapThreshold)
        {
            // The extra 0.2 presses the figure onto the ground. Below is added by hand, so the
            // step counts as standing even if the controller reports no contact.
            mSides = pController.Move(new Vector3(0f, -(gap + 0.2f), 0f)) | Sides.Below;
            pVelocity = pVelocity with { Y = 0f };
        }
        else
        {
            // Whoever stands on an edge with one foot would fall and land in turns.
            Vector3 place = transform.Position;
            mSides = pController.Move(new Vector3(0f, -pController.StepHeight, 0f));
            // The trial step found no support and is taken back; otherwise each step in the air
            // would add StepHeight to the fall.
            if ((mSides & Sides.Below) == 0)
            {
                transform.Position = place;
            }
        }
    }

    private void Stand(float seconds)
    {
        // The normal's Y is the cosine of the slope, so 0.707 stands for about 45 degrees. On
        // steeper ground, or if no normal was recorded, the rider is set upright.
        Lean(mGroundCollisionNormal.Y > STEEPEST_SEAT ? mGroundCollisionNormal : Vector3.UnitY, seconds);
        pLastTimeOnGround = Runtime.Current.Time.Now;
        mHasLetGo = false;
        // Runs once per landing, since pCanJump then stays true until the next jump. A state
        // without a jump animation never allows one here.
        if (!pCanJump && pCurrentStateData?._JumpValues._JumpAnim.Length > 0)
        {
            pCanJump = true;
            TellMount(isJump: false);
        }
        switch (mSubState)
        {
            case AvatarSubState.SWIMMING:
                LeaveShallowWater();
                break;
            case AvatarSubState.FLYING or AvatarSubState.GLIDING when pIsPlayers:
                TryLanding();
                break;
            case AvatarSubState.WALLCLIMB:
                pSubState = AvatarSubState.NORMAL;
                break;
        }
    }

    private void Hang(float seconds)
    {
        if (transform.Parent != null)
        {
            // A figure in the air would otherwise still be carried along by the object it stood
            // on.
            SetParent(null);
        }
        if (!IsFlyingOrGliding() && mSubState != AvatarSubState.UWSWIMMING)
        {
            Lean(Vector3.UnitY, seconds);
        }
        if (mSubState == AvatarSubState.WALLCLIMB)
        {
            Climb();
        }
        float now = Runtime.Current.Time.Now;
        // The search runs at most once per LONG_FALL: who leaves the ground at 10.0 seconds is
        // checked just after 11.0 and again just after 12.0. It needs a valid last position,
        // because that is where the figure is put back.
        if ((mState == AvatarState.FALLING || IsFlyingOrGliding()) && IsValidLastPositionOnGround() && now - Math.Max(pLastTimeOnGround, mLastFallCheck) > LONG_FALL)
        {
            mLastFallCheck = now;
            GroundFallThroughCheck(pLastPositionOnGround);
        }
    }

    /// <summary>Lets a rider follow the slope below the pet.</summary>
    private void Lean(Vector3 n, float seconds)
    {
        // If the figure faces exactly along the normal, no direction is left on the slope and the
        // cross products below would be zero.
        if (pPlayerMounted && _FlyingBone != null && n.LengthSquared() > 0f && Vector3.Dot(transform.Forward, n) < 1f)
        {
            // The double cross product removes the part of the forward direction that points along
            // the normal. For forward (0, 0, 1) and normal (0, 0.8, 0.6) it gives (0, -0.48,
            // 0.64), which runs down the slope.
            Vector3 ahead = Vector3.Cross(Vector3.Cross(n, transform.Forward), n);
            _FlyingBone.Rotation = Quaternion.Slerp(_FlyingBone.Rotation, Rotations.Looking(ahead, n), Math.Min(1f, seconds * 5f));
        }
    }

    private void TellMount(bool isJump)
    {
        if (pPlayerMounted && FindPet(out SanctuaryPet? pet))
        {
            pet.TriggerJumpEvent(isJump);
        }
    }

    private void ChooseState()
    {
        bool isOnFoot = mSubState is AvatarSubState.NORMAL or AvatarSubState.DIVESUIT or AvatarSubState.SKATING;
        if (isOnFoot && !OnGround())
        {
            if (mState is not (AvatarState.JUMPBACK or AvatarState.TAKEHIT or AvatarState.SPIN or AvatarState.FALLING))
            {
                AvatarJump? jump = pCurrentStateData?._JumpValues;
                // The figure went over an edge without jumping, so it gets other clips for falling
                // and landing. They are written into the record of the current state and remain
                // there until something replaces them.
                if (jump is not null && jump._JumpAnim != pCurrentAnim && GetRandomNoJumpAnimData() is { } clips)
                {
                    (jump._FallAnim, jump._LandAnim) = (clips._FallAnim, clips._LandAnim);
                }
                pState = AvatarState.FALLING;
            }
            return;
        }
        // Takes back the fall speed that gravity adds in each step. If it piled up while the
        // figure stood, the next step over an edge would begin as a fast fall.
        if (isOnFoot && pVelocity.Y < 0f && mForwardCollisionNormal == Vector3.Zero)
        {
            pVelocity = pVelocity with { Y = 0f };
        }
        if (mSubState == AvatarSubState.FLYING)
        {
            return;
        }
        // Turning on the spot counts as moving too. Without state data the threshold is zero, so
        // the slightest speed is enough.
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
            Float();
        }
    }
}
