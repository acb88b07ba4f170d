/*
 * Computes the velocity of a flight from player input, flight settings and the mounted pet.
 * UpdateFlyingControl is the entry point, called by UpdateFlying: it steers first, because the
 * speed change depends on the new pitch, then applies wing beats, braking and hovering, and
 * finally builds pVelocity. Pitch and roll are kept in full turns, with positive pitch pointing
 * down. The helpers pass results on through shared properties such as pFlightSpeed and
 * pFlyingPitch, so their order matters.
 */
using Veltrix.Inputs;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// Steering and speed of a flight.
public partial class AvatarController
{
    /// <summary>Speed that a slow glide gains per second.</summary>
    private const float GLIDE_ACCELERATION = 5f;

    /// <summary>Updates pitch, roll and speed of a flight. The figure flies in the direction of its flying bone.</summary>
    public void UpdateFlyingControl(float HorizInput, float VertInput)
    {
        if (pFlyingData is not { } flight)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        // Forced braking, set by StopFlying and cleared by the next take-off, works even while the
        // player's input is not accepted.
        pIsBraking = mForceBraking || (AvAvatar.pAcceptsInput && VlxInput.GetButton(BRAKE));
        SteerFlight(flight, HorizInput, VertInput, seconds);
        UpdateFlightSpeed(flight, seconds);
        bool hasPet = FindPet(out SanctuaryPet? pet);
        if (hasPet && !mForceBraking)
        {
            BeatWings(flight, seconds);
        }
        if (!pIsPlayerGliding)
        {
            UpdateBrakeAndHover(flight, seconds);
        }
        float speedModifier = hasPet && AvAvatar.pLevelState != AvatarLevelState.RACING ? pet!.GetFlightSpeedModifer() : 1f;
        if (pFlyingGlidingMode)
        {
            // A pet can speed up a glide but not slow it down: 0.8 becomes 1, while 1.2 stays.
            speedModifier = Math.Max(1f, speedModifier);
            if (VertInput > 0f && mFlyingState == FlyingState.Hover)
            {
                pFlightSpeed = Math.Min(flight._Speed.Max, pFlightSpeed + (seconds * 500f * VertInput));
            }
        }
        // UpdateFlying turns the bone only after this method, so the direction comes from the
        // pitch applied before this frame's steering.
        Vector3 forward = _FlyingBone == null ? transform.Forward : _FlyingBone.Forward;
        // Penalty and boost scale the velocity but leave pFlightSpeed alone. Speed 20 with a
        // penalty of 0.5, a boost of 0.5 and a modifier of 1 gives 20 * 0.5 * 1.2 = 12.
        pVelocity = forward * (speedModifier * pFlightSpeed * (1f - mSlowPenaltyStrength) * (1f + (pFlyingPositionBoost * 0.4f)));
        if (pFlyingGlidingMode)
        {
            pVelocity -= Vector3.UnitY * GetSinkSpeed(flight);
        }
        else if (pIsBraking && !mForceBraking && mFlyingState == FlyingState.Hover)
        {
            // A player who keeps braking while hovering wants to land.
            pVelocity -= Vector3.UnitY * BRAKE_DESCENT_SPEED;
        }
        if (pIsPlayerGliding)
        {
            // Runs after the velocity is set, so speed gained in a dive is capped from the next
            // frame on.
            pFlightSpeed = Math.Min(pFlightSpeed, flight._Speed.Max);
        }
    }

    private void SteerFlight(AvatarFlyingData flight, float horizontal, float vertical, float seconds)
    {
        if (Platform.IsMobile && mAimControlMode)
        {
            // Here the stick sets a target angle that pitch and roll approach, and releasing it
            // levels the flight. In the other branch input adds to the angles, which are damped
            // back towards 0.
            float lerpFactor = Math.Min(1f, seconds * 5f);
            // The larger limit serves both directions; the clamp at the end applies the separate
            // ones. With limits of 30 up and 45 down, a full climb may aim at -0.125 turns but is
            // held at -0.083.
            float maxPitch = Math.Max(flight._FlyingMaxUpPitch, flight._FlyingMaxDownPitch);
            pFlyingRoll = float.Lerp(pFlyingRoll, -flight._MaxRoll * _JoySensitivity * horizontal / 360f, lerpFactor);
            pFlyingPitch = float.Lerp(pFlyingPitch, -maxPitch * _JoySensitivity * vertical / 360f, lerpFactor);
        }
        else
        {
            pFlyingRoll -= flight._RollTurnRate * horizontal * seconds * 0.2f;
            pFlyingRoll *= GetFadeFactor(flight._RollDampRate * 1.2f, seconds);
            // mTurnFactor shrinks as the figure gets faster; the floor of 0.5 keeps at least half
            // of the pitch control.
            pFlyingPitch -= flight._PitchTurnRate * vertical * Math.Max(mTurnFactor, 0.5f) * seconds * 0.2f;
            pFlyingPitch *= GetFadeFactor(flight._PitchDampRate * 1.2f, seconds);
        }
        (float maxUpPitch, float maxDownPitch) = pFlyingGlidingMode
            ? (flight._GlidingMaxUpPitch, flight._GlidingMaxDownPitch)
            : (flight._FlyingMaxUpPitch, flight._FlyingMaxDownPitch);
        // The settings are in degrees, so 45 becomes 0.125 turns. Up is negative, hence the up
        // limit is the lower bound.
        pFlyingPitch = Math.Clamp(pFlyingPitch, -maxUpPitch / 360f, maxDownPitch / 360f);
        pFlyingRoll = Math.Clamp(pFlyingRoll, -flight._MaxRoll / 360f, flight._MaxRoll / 360f);
    }

    /// <summary>Updates the speed: it fades over time, grows in a dive and shrinks in a climb.</summary>
    private void UpdateFlightSpeed(AvatarFlyingData flight, float seconds)
    {
        if (pFlightSpeed > flight._Speed.Min)
        {
            float rate = flight._SpeedDampRate * (pFlyingGlidingMode ? 0.25f : 1f);
            // A rate of 5 in a frame of 0.1 seconds gives 1 - 5 * 0.02 * 0.1 = 0.99, so 20 fades
            // to 19.8.
            pFlightSpeed *= GetFadeFactor(rate * 0.02f, seconds);
        }
        else if (pIsPlayerGliding && mFlyingState != FlyingState.SkimOverWater)
        {
            // A glide that begins without a run must not sink like a stone.
            pFlightSpeed = Math.Min(flight._Speed.Min, pFlightSpeed + (GLIDE_ACCELERATION * seconds));
        }
        if (pIsBraking || mFlyingState == FlyingState.Hover)
        {
            return;
        }
        // Climbing at or below the minimum speed costs nothing. Otherwise the sign of the pitch
        // decides between gain and loss: a rate of 0.5 at pitch 0.1 adds 0.1 in 0.02 seconds, and
        // at -0.1 takes it away.
        float acceleration = pFlyingPitch >= 0f ? flight._DiveAccelRate : pFlightSpeed > flight._Speed.Min ? flight._ClimbAccelRate : 0f;
        pFlightSpeed += Math.Max(0f, acceleration) * pFlyingPitch * seconds * 100f;
    }

    private void BeatWings(AvatarFlyingData flight, float seconds)
    {
        // Holding the button keeps refilling the timer. A beat already under way runs on after
        // release, or when input is no longer accepted.
        if (!pFlyingGlidingMode && AvAvatar.pAcceptsInput && flight._ManualFlapTimer > pFlyingFlapCooldownTimer && VlxInput.GetButton(FLAP))
        {
            pFlyingFlapCooldownTimer = flight._ManualFlapTimer;
        }
        if (pFlyingFlapCooldownTimer <= 0f)
        {
            return;
        }
        pFlyingFlapCooldownTimer -= seconds;
        // Counts down only while a wing beat is running, because the method returns earlier
        // otherwise.
        pFlyingBoostTimer -= seconds;
        bool isBoosted = pFlyingBoostTimer > 0f;
        pMaxFlightSpeed = flight._Speed.Max * (isBoosted ? 1f + _BonusMaxSpeedWithBoost : 1f);
        // The maximum only stops further acceleration; a speed already above it is not cut here.
        if (pFlightSpeed < pMaxFlightSpeed)
        {
            pFlightSpeed += (isBoosted ? 20f * _AccelValueWithBoost : 10f * flight._ManualFlapAccel) * seconds;
        }
    }

    /// <summary>Applies the brake, and switches between flying and hovering by the speed.</summary>
    private void UpdateBrakeAndHover(AvatarFlyingData flight, float seconds)
    {
        if (pIsBraking)
        {
            // Ends the current wing beat, so that it does not work against the brake in the next
            // frame.
            pFlyingFlapCooldownTimer = 0f;
            pFlightSpeed *= GetFadeFactor(flight._BrakeDecel * 3f, seconds);
        }
        if (mFlyingState == FlyingState.Hover && pFlightSpeed > MinHoverSpeed)
        {
            SetFlyingState(FlyingState.Normal);
        }
        else if (mFlyingState == FlyingState.Normal && pFlightSpeed < MinHoverSpeed)
        {
            // Dropping to 0 separates the two states: the figure must regain more than
            // MinHoverSpeed before it flies again, which prevents flickering around the limit.
            pFlightSpeed = 0f;
            SetFlyingState(FlyingState.Hover);
        }
    }

    /// <summary>Returns the speed at which a figure sinks while it does not beat its wings.</summary>
    private float GetSinkSpeed(AvatarFlyingData flight)
    {
        // Climbing increases this part of the sinking: a pitch of -0.1 gives 1.2, while level
        // flight and dives give 1.
        float steepness = pFlyingPitch > 0f ? 1f : 1f - (2f * pFlyingPitch);
        float gravityFactor = pFlyingPitch < -0.001f ? flight._GravityClimbMultiplier : pFlyingPitch > 0.001f ? flight._GravityDiveMultiplier : 1f;
        // Speeds below 10 count as 10, so a nearly stationary figure still sinks. With speed 4, a
        // multiplier of 0.2 and pitch -0.1 the first part is 10 * 0.2 * 1.2 = 2.4. In the second
        // part the sine is negative in a climb and positive in a dive.
        return (Math.Max(pFlightSpeed, 10f) * flight._GlideDownMultiplier * steepness)
            + (flight._GravityModifier * (1f + (gravityFactor * MathF.Sin(pFlyingPitch * MathF.PI))));
    }
}
