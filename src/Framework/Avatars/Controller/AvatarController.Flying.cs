using Veltrix.Pet;

namespace Veltrix.Avatars;

// Flights on a pet, and what they have in common with glides.
public partial class AvatarController
{
    private const string FLAP = "WingFlap";
    private const string BRAKE = "FerrunBrake";
    private const float TAKE_OFF_SECONDS = 0.5f;
    private const float MIN_MOUNTED_TAKE_OFF_SPEED = 4f;

    /// <summary>At this speed and above, turning is reduced to the share <see cref="AvatarFlyingData._YawTurnFactor"/>.</summary>
    private const float TURN_REDUCTION_SPEED = 120f;

    /// <summary>Speed at which a hovering pet descends while it brakes.</summary>
    private const float BRAKE_DESCENT_SPEED = 2.5f;

    /// <summary>Whether the flight data is shown on the screen, for developers.</summary>
    [RunTime]
    public bool mDisplayFlyingData;

    private FlyingState mFlyingState = FlyingState.TakeOff;
    private float mFlyingPositionBoost;
    private float mOriginalBonusMaxSpeedWithBoost;
    private float mGlideTakeOffTimer;
    private float mTurnFactor = 1f;
    private float mSlowPenaltyStrength;
    private float mSlowPenaltyStep;

    /// <summary>Pitch and roll of figures that other players steer.</summary>
    private float mMMOPitch;

    private float mMMORoll;

    /// <summary>Flight settings, including the effects of clothes and saddle. Set it to the original settings, without these effects.</summary>
    public AvatarFlyingData? pFlyingData
    {
        get => mFlyingData ?? _FlyingData;
        set
        {
            _FlyingData = value;
            mFlyingData = null;
            _BonusMaxSpeedWithBoost = mOriginalBonusMaxSpeedWithBoost;
            InvalidateFlightData();
        }
    }

    public float pFlyTakeOffTimer { get; set; } = 3f;

    /// <summary>Seconds left of the last wing beat.</summary>
    public float pFlyingFlapCooldownTimer { get; set; }

    public float pFlyingBoostTimer { get; set; }

    /// <summary>Whether the figure flies without beating wings.</summary>
    public bool pFlyingGlidingMode { get; set; }

    /// <summary>In full turns.</summary>
    public float pFlyingRoll { get; set; }

    /// <summary>In full turns; above 0 the figure flies downwards.</summary>
    public float pFlyingPitch { get; set; }

    public float pFlightSpeed { get; set; }

    public float pMaxFlightSpeed { get; private set; }

    public bool pIsBraking { get; private set; }

    /// <summary>Speed boost for a player who is behind in a race; 0 outside races.</summary>
    public float pFlyingPositionBoost
    {
        get => AvAvatar.pLevelState == AvatarLevelState.RACING ? mFlyingPositionBoost : 0f;
        set => mFlyingPositionBoost = value;
    }

    public Transform? pFlyingRotationPivot { get; set; }

    public bool IsFlyingOrGliding() => mSubState is AvatarSubState.FLYING or AvatarSubState.GLIDING;

    public void SetFlyingState(FlyingState s)
    {
        OnPetFlyingStateChanged?.Invoke(s);
        if (s == FlyingState.TakeOffGliding)
        {
            mGlideTakeOffTimer = _GlideTakeOffTimer;
            // A take-off near the end of a jump must rise as well as one at its beginning.
            Vector3 velocity = pPlayerMounted ? pVelocity with { Y = Math.Max(pVelocity.Y, MIN_MOUNTED_TAKE_OFF_SPEED) } : pVelocity;
            TakeOff(velocity + new Vector3(0f, mWasPlayerMounted ? _GlidingTakeOffSpeed : UNMOUNTED_TAKE_OFF_SPEED, 0f));
            bool isCameraPitching = AvAvatar.pLevelState is AvatarLevelState.RACING or AvatarLevelState.FLIGHTSCHOOL;
            SetFlyingAvatarCamParams(null, isCameraPitching ? _FlyingBone : null);
        }
        else if (s == FlyingState.TakeOff)
        {
            pFlyTakeOffTimer = TAKE_OFF_SECONDS;
            TakeOff((transform.Forward * (GetVerticalFromInput() * 15f)) + new Vector3(0f, 10f, 0f));
            SetFlyingAvatarCamParams(null, null);
        }
        mFlyingState = s;
        if (pIsCurrentPlayer && FindPet(out SanctuaryPet? pet) && pet.pFlyCollider != null)
        {
            pet.pFlyCollider.Owner.IsActive = s != FlyingState.Grounded;
        }
    }

    public void SetFlyingHover(bool h) => SetFlyingState(h ? FlyingState.Hover : FlyingState.Normal);

    public bool IsFlyingHover() => mFlyingState == FlyingState.Hover;

    /// <summary>Makes all flying figures brake until one of them takes off.</summary>
    public void StopFlying()
    {
        mFlyingState = FlyingState.Normal;
        mForceBraking = true;
    }

    /// <summary>Sets the flight speed of a rider; without a mount it does nothing.</summary>
    public void SetPushSpeed(float speed) => pFlightSpeed = pPlayerMounted ? speed : pFlightSpeed;

    /// <summary>Slows down the flight by a fraction of its speed (0 to 1), which decreases to 0 within the given seconds.</summary>
    public void OnEffectSlow(float strength, float time)
    {
        mSlowPenaltyStrength = strength;
        mSlowPenaltyStep = time > 0f ? strength / time : float.PositiveInfinity;
    }

    public void UpdateEffectModifiers()
    {
        if (mSlowPenaltyStrength > 0f)
        {
            mSlowPenaltyStrength = Math.Max(0f, mSlowPenaltyStrength - (mSlowPenaltyStep * Runtime.Current.Time.Delta));
        }
    }

    /// <summary>Updates a flight for one frame.</summary>
    public void UpdateFlying(float HorizInput, float VertInput)
    {
        if (pFlyingData is not { } flight)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        UpdateEffectModifiers();
        switch (mFlyingState)
        {
            case FlyingState.TakeOff:
                pFlyTakeOffTimer -= seconds;
                if (pFlyTakeOffTimer > 0f)
                {
                    pVelocity = pVelocity with { Y = pVelocity.Y * GetFadeFactor(1f, seconds) };
                }
                else
                {
                    SetFlyingHover(pVelocity.Length() < MinHoverSpeed);
                }
                break;
            case FlyingState.TakeOffGliding:
                mGlideTakeOffTimer -= seconds;
                if (mGlideTakeOffTimer < 0f)
                {
                    SetFlyingState(FlyingState.Normal);
                }
                break;
            case FlyingState.SkimOverWater:
                UpdateFlyingControl(HorizInput, Math.Max(VertInput, 0f));
                pVelocity = pVelocity with { Y = Math.Max(pVelocity.Y, 0f) };
                pFlightSpeed = Math.Max(0f, pFlightSpeed - (_WaterDrag * seconds));
                break;
            case FlyingState.Normal or FlyingState.Hover:
                UpdateFlyingControl(HorizInput, VertInput);
                break;
        }
        ApplyPitchAndRoll(flight, seconds);
    }

    /// <summary>Sets up the camera for a flight.</summary>
    /// <param name="inTarget">What the camera follows; null for this figure.</param>
    /// <param name="pitchBone">If set, the camera takes over the pitch of this bone and moves farther away.</param>
    public void SetFlyingAvatarCamParams(Transform? inTarget, Transform? pitchBone)
    {
        if (FindCamera(out AvatarCamera? camera))
        {
            camera.SetLookAt(inTarget == null ? transform : inTarget, pitchBone, _DefaultFlightPitch);
            if (pitchBone != null)
            {
                camera.SetDistance(-_DefaultFlightDistance);
            }
        }
    }

    /// <summary>Slows down a flight that has hit something, most in a frontal collision. Returns whether it has hit something.</summary>
    public bool CheckCollision(Collider my, Collider other)
    {
        if (mFlyingState != FlyingState.Normal || pFlyingData is not { } flight || !DidCollide(my.Transform.Position, out Vector3 hitPoint, out float side))
        {
            return false;
        }
        Vector3 toObstacle = (other.Bounds.ClosestPoint(hitPoint) - transform.Position) with { Y = 0f };
        float sidewaysShare = toObstacle.LengthSquared() > 1e-8f ? Vector3.Cross(Vector3.Normalize(toObstacle), pHorizontalForward).Length() : 0f;
        pFlightSpeed *= sidewaysShare * flight._SpeedModifierOnCollision;
        float maxRoll = flight._MaxRoll / 360f;
        pFlyingRoll = Math.Clamp(flight._BounceOnCollision * side * Runtime.Current.Time.Delta, -maxRoll, maxRoll);
        return true;
    }

    /// <summary>Looks for obstacles ahead, and diagonally to both sides.</summary>
    /// <param name="pos">Start of the search.</param>
    /// <param name="hitPoint">The nearest point that was hit.</param>
    /// <param name="hitDirection">
    /// 1 for the right, -1 for the left, 0 for straight ahead, 255 for nothing. If several are blocked, left comes before right, and
    /// right before straight ahead.
    /// </param>
    public bool DidCollide(Vector3 pos, out Vector3 hitPoint, out float hitDirection)
    {
        hitPoint = Vector3.Zero;
        hitDirection = 255f;
        float nearest = float.PositiveInfinity;
        foreach (float side in (ReadOnlySpan<float>)[0f, 1f, -1f])
        {
            var ray = new Ray(pos, Vector3.Normalize(transform.Forward + (transform.Right * side)));
            if (Runtime.Current.Colliders.Cast(ray, out RayHit hit, 10f, Utilities.GetGroundRayCheckLayers()))
            {
                hitDirection = side;
                (nearest, hitPoint) = hit.Distance < nearest ? (hit.Distance, hit.Point) : (nearest, hitPoint);
            }
        }
        return hitDirection < 255f;
    }

    protected override void OnDebugGui()
    {
        if (!mDisplayFlyingData || pFlyingData is not { } flight)
        {
            return;
        }
        float y = 300f;
        foreach (string line in (ReadOnlySpan<string>)
        [
            $"Current Flight Speed:: {pFlightSpeed}",
            $"Max Speed:: {flight._Speed.Max}",
            $"Min Speed:: {flight._Speed.Min}",
            $"Acceleration:: {flight._Acceleration}",
            $"Speed Damp Rate:: {flight._SpeedDampRate}",
            $"Actual Velocity:: {pVelocity}",
            $"Current Pitch:: {pFlyingPitch}",
            $"Gliding Max Up Pitch:: {flight._GlidingMaxUpPitch}",
            $"Gliding Max Down Pitch:: {flight._GlidingMaxDownPitch}",
            $"Flying Max Up Pitch:: {flight._FlyingMaxUpPitch}",
            $"Flying Max Down Pitch:: {flight._FlyingMaxDownPitch}",
        ])
        {
            DebugGui.Label(new Rect(0f, y, 300f, 100f), line);
            y += 20f;
        }
    }

    /// <summary>Returns the factor by which a value shrinks in the given time if it fades at a rate per second.</summary>
    private static float GetFadeFactor(float rate, float seconds) => Math.Max(0f, 1f - (rate * seconds));

    private void TakeOff(Vector3 velocity)
    {
        pVelocity = velocity;
        pFlyingRoll = pFlyingPitch = 0f;
        pIsBraking = mForceBraking = false;
        pFlightSpeed = (velocity with { Y = 0f }).Length() * 1.2f;
    }

    /// <summary>Applies pitch and roll to the flying bone, and turns the figure in proportion to its roll.</summary>
    private void ApplyPitchAndRoll(AvatarFlyingData flight, float seconds)
    {
        if (_FlyingBone == null)
        {
            return;
        }
        if (pIsPlayerGliding)
        {
            ApplyGlidePitchAndRoll();
        }
        _FlyingBone.LocalEulerAngles = new Vector3(pFlyingPitch, 0f, pFlyingRoll) * 360f;
        mTurnFactor = float.Lerp(1f, flight._YawTurnFactor, Math.Min(1f, pVelocity.Length() / TURN_REDUCTION_SPEED));
        Rotate(seconds * mTurnFactor * pFlyingRoll * flight._YawTurnRate * -750f);
    }

    /// <summary>Derives pitch and roll of another player's figure from its movement.</summary>
    private void UpdateRemotePitchAndRoll()
    {
        if (mSubState != AvatarSubState.FLYING || _FlyingBone == null)
        {
            return;
        }
        float lerpFactor = Math.Min(1f, Runtime.Current.Time.Delta);
        mMMOPitch = float.Lerp(mMMOPitch, Math.Clamp(pVelocity.Y * -5f, -45f, 45f), lerpFactor);
        mMMORoll = float.Lerp(mMMORoll, Math.Clamp(pRotVel * 25f, -45f, 45f), lerpFactor * 0.5f);
        _FlyingBone.LocalEulerAngles = new Vector3(mMMOPitch, 0f, mMMORoll);
    }
}
