using Veltrix.Pet;

namespace Veltrix.Avatars;

// Flights on a pet, and what they have in common with glides.
public partial class AvatarController
{
    private const string FLAP = "WingFlap";
    private const string BRAKE = "FerrunBrake";
    private const float TAKE_OFF_SECONDS = 0.5f;
    private const float LIFT = 4f;

    /// <summary>At this speed only <see cref="AvatarFlyingData._YawTurnFactor"/> is left of the turning.</summary>
    private const float STIFF_SPEED = 120f;

    /// <summary>How fast a pet comes down that stands in the air and still brakes.</summary>
    private const float SETTLING = 2.5f;

    /// <summary>Shows developers how the figure flies.</summary>
    [RunTime]
    public bool mDisplayFlyingData;

    private FlyingState mFlyingState = FlyingState.TakeOff;
    private float mFlyingPositionBoost;
    private float mOriginalBonusMaxSpeedWithBoost;
    private float mGlideTakeOffTimer;
    private float mTurnFactor = 1f;
    private float mSlowPenaltyStrength;
    private float mSlowPenaltyStep;

    /// <summary>How figures that others steer lie in the air.</summary>
    private float mMMOPitch;

    private float mMMORoll;

    /// <summary>How this figure flies, with all that it wears; who sets it gives it what was authored.</summary>
    public AvatarFlyingData? pFlyingData
    {
        get => mFlyingData ?? _FlyingData;
        set
        {
            _FlyingData = value;
            mFlyingData = null;
            _BonusMaxSpeedWithBoost = mOriginalBonusMaxSpeedWithBoost;
            RefreshFlightData();
        }
    }

    public float pFlyTakeOffTimer { get; set; } = 3f;

    /// <summary>What is left of the last beat of the wings.</summary>
    public float pFlyingFlapCooldownTimer { get; set; }

    public float pFlyingBoostTimer { get; set; }

    /// <summary>Flying without beating the wings.</summary>
    public bool pFlyingGlidingMode { get; set; }

    /// <summary>In turns.</summary>
    public float pFlyingRoll { get; set; }

    /// <summary>In turns; above 0 it goes down.</summary>
    public float pFlyingPitch { get; set; }

    public float pFlightSpeed { get; set; }

    public float pMaxFlightSpeed { get; private set; }

    public bool pIsBraking { get; private set; }

    /// <summary>Helps whoever is behind in a race, and nobody elsewhere.</summary>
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
            // A jump that is nearly over lifts a pet and its rider as well as one that has just begun.
            Vector3 velocity = pPlayerMounted ? pVelocity with { Y = Math.Max(pVelocity.Y, LIFT) } : pVelocity;
            TakeOff(velocity + new Vector3(0f, mWasPlayerMounted ? _GlidingTakeOffSpeed : OWN_TAKE_OFF_SPEED, 0f));
            bool leans = AvAvatar.pLevelState is AvatarLevelState.RACING or AvatarLevelState.FLIGHTSCHOOL;
            SetFlyingAvatarCamParams(null, leans ? _FlyingBone : null);
        }
        else if (s == FlyingState.TakeOff)
        {
            pFlyTakeOffTimer = TAKE_OFF_SECONDS;
            TakeOff((transform.Forward * (GetVerticalFromInput() * 15f)) + new Vector3(0f, 10f, 0f));
            SetFlyingAvatarCamParams(null, null);
        }
        mFlyingState = s;
        if (pIsPlayers && FindPet(out SanctuaryPet? pet) && pet.pFlyCollider != null)
        {
            pet.pFlyCollider.Owner.IsActive = s != FlyingState.Grounded;
        }
    }

    public void SetFlyingHover(bool h) => SetFlyingState(h ? FlyingState.Hover : FlyingState.Normal);

    public bool IsFlyingHover() => mFlyingState == FlyingState.Hover;

    /// <summary>Everybody in the air brakes, until somebody takes off.</summary>
    public void StopFlying()
    {
        mFlyingState = FlyingState.Normal;
        mForceBraking = true;
    }

    /// <summary>Makes a rider fly at a speed.</summary>
    public void SetPushSpeed(float speed) => pFlightSpeed = pPlayerMounted ? speed : pFlightSpeed;

    /// <summary>Slows the flight down by a share, which fades away within some seconds.</summary>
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

    /// <summary>A frame of a flight, steered by both axes.</summary>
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
                    pVelocity = pVelocity with { Y = pVelocity.Y * Left(1f, seconds) };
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
        LieInTheAir(flight, seconds);
    }

    /// <summary>The camera that flies along.</summary>
    /// <param name="inTarget">What it follows; none for this figure.</param>
    /// <param name="pitchBone">Where it is set, the camera leans with it, farther away.</param>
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

    /// <summary>Slows down a flight that has hit something, the more the further it heads for it; the answer is whether it has.</summary>
    public bool CheckCollision(Collider my, Collider other)
    {
        if (mFlyingState != FlyingState.Normal || pFlyingData is not { } flight || !DidCollide(my.Transform.Position, out Vector3 hitPoint, out float side))
        {
            return false;
        }
        Vector3 way = (other.Bounds.ClosestPoint(hitPoint) - transform.Position) with { Y = 0f };
        float beside = way.LengthSquared() > 1e-8f ? Vector3.Cross(Vector3.Normalize(way), pFlatForward).Length() : 0f;
        pFlightSpeed *= beside * flight._SpeedModifierOnCollision;
        float widest = flight._MaxRoll / 360f;
        pFlyingRoll = Math.Clamp(flight._BounceOnCollision * side * Runtime.Current.Time.Delta, -widest, widest);
        return true;
    }

    /// <summary>Looks what lies ahead.</summary>
    /// <param name="pos">From where.</param>
    /// <param name="hitPoint">What is nearest.</param>
    /// <param name="hitDirection">1 for the right, -1 for the left, 0 for straight ahead, 255 for nothing.</param>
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

    /// <summary>What a step leaves of something that fades at a rate by the second.</summary>
    private static float Left(float rate, float seconds) => Math.Max(0f, 1f - (rate * seconds));

    private void TakeOff(Vector3 velocity)
    {
        pVelocity = velocity;
        pFlyingRoll = pFlyingPitch = 0f;
        pIsBraking = mForceBraking = false;
        pFlightSpeed = (velocity with { Y = 0f }).Length() * 1.2f;
    }

    /// <summary>Shows how the figure lies in the air, and turns it: the further it leans, the more.</summary>
    private void LieInTheAir(AvatarFlyingData flight, float seconds)
    {
        if (_FlyingBone == null)
        {
            return;
        }
        if (pIsPlayerGliding)
        {
            LeanGlider();
        }
        _FlyingBone.LocalEulerAngles = new Vector3(pFlyingPitch, 0f, pFlyingRoll) * 360f;
        mTurnFactor = float.Lerp(1f, flight._YawTurnFactor, Math.Min(1f, pVelocity.Length() / STIFF_SPEED));
        Rotate(seconds * mTurnFactor * pFlyingRoll * flight._YawTurnRate * -750f);
    }

    /// <summary>A figure that somebody else steers leans as it moves.</summary>
    private void ShowFlightOfOthers()
    {
        if (mSubState != AvatarSubState.FLYING || _FlyingBone == null)
        {
            return;
        }
        float share = Math.Min(1f, Runtime.Current.Time.Delta);
        mMMOPitch = float.Lerp(mMMOPitch, Math.Clamp(pVelocity.Y * -5f, -45f, 45f), share);
        mMMORoll = float.Lerp(mMMORoll, Math.Clamp(pRotVel * 25f, -45f, 45f), share * 0.5f);
        _FlyingBone.LocalEulerAngles = new Vector3(mMMOPitch, 0f, mMMORoll);
    }
}
