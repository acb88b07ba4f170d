using Veltrix.Inputs;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// How a flight is steered, and how fast it is.
public partial class AvatarController
{
    /// <summary>How much faster a slow glide gets every second.</summary>
    private const float GATHERING = 5f;

    /// <summary>Finds out how the figure lies in the air and how fast it is; it flies where its flying bone looks.</summary>
    public void UpdateFlyingControl(float HorizInput, float VertInput)
    {
        if (pFlyingData is not { } flight)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        pIsBraking = mForceBraking || (AvAvatar.pTakesKeys && VlxInput.GetButton(BRAKE));
        SteerFlight(flight, HorizInput, VertInput, seconds);
        ChangeFlightSpeed(flight, seconds);
        bool hasPet = FindPet(out SanctuaryPet? pet);
        if (hasPet && !mForceBraking)
        {
            BeatWings(flight, seconds);
        }
        if (!pIsPlayerGliding)
        {
            Hover(flight, seconds);
        }
        float modifier = hasPet && AvAvatar.pLevelState != AvatarLevelState.RACING ? pet!.GetFlightSpeedModifer() : 1f;
        if (pFlyingGlidingMode)
        {
            modifier = Math.Max(1f, modifier);
            if (VertInput > 0f && mFlyingState == FlyingState.Hover)
            {
                pFlightSpeed = Math.Min(flight._Speed.Max, pFlightSpeed + (seconds * 500f * VertInput));
            }
        }
        Vector3 ahead = _FlyingBone == null ? transform.Forward : _FlyingBone.Forward;
        pVelocity = ahead * (modifier * pFlightSpeed * (1f - mSlowPenaltyStrength) * (1f + (pFlyingPositionBoost * 0.4f)));
        if (pFlyingGlidingMode)
        {
            pVelocity -= Vector3.UnitY * GetSink(flight);
        }
        else if (pIsBraking && !mForceBraking && mFlyingState == FlyingState.Hover)
        {
            // Who brakes on has had enough: down to the ground.
            pVelocity -= Vector3.UnitY * SETTLING;
        }
        if (pIsPlayerGliding)
        {
            pFlightSpeed = Math.Min(pFlightSpeed, flight._Speed.Max);
        }
    }

    private void SteerFlight(AvatarFlyingData flight, float horizontal, float vertical, float seconds)
    {
        if (Platform.IsMobile && mAimControlMode)
        {
            float share = Math.Min(1f, seconds * 5f);
            float steepest = Math.Max(flight._FlyingMaxUpPitch, flight._FlyingMaxDownPitch);
            pFlyingRoll = float.Lerp(pFlyingRoll, -flight._MaxRoll * _JoySensitivity * horizontal / 360f, share);
            pFlyingPitch = float.Lerp(pFlyingPitch, -steepest * _JoySensitivity * vertical / 360f, share);
        }
        else
        {
            pFlyingRoll -= flight._RollTurnRate * horizontal * seconds * 0.2f;
            pFlyingRoll *= Left(flight._RollDampRate * 1.2f, seconds);
            pFlyingPitch -= flight._PitchTurnRate * vertical * Math.Max(mTurnFactor, 0.5f) * seconds * 0.2f;
            pFlyingPitch *= Left(flight._PitchDampRate * 1.2f, seconds);
        }
        (float up, float down) = pFlyingGlidingMode ? (flight._GlidingMaxUpPitch, flight._GlidingMaxDownPitch) : (flight._FlyingMaxUpPitch, flight._FlyingMaxDownPitch);
        pFlyingPitch = Math.Clamp(pFlyingPitch, -up / 360f, down / 360f);
        pFlyingRoll = Math.Clamp(pFlyingRoll, -flight._MaxRoll / 360f, flight._MaxRoll / 360f);
    }

    /// <summary>Speed fades; downwards it grows, and upwards it shrinks.</summary>
    private void ChangeFlightSpeed(AvatarFlyingData flight, float seconds)
    {
        if (pFlightSpeed > flight._Speed.Min)
        {
            float rate = flight._SpeedDampRate * (pFlyingGlidingMode ? 0.25f : 1f);
            pFlightSpeed *= Left(rate * 0.02f, seconds);
        }
        else if (pIsPlayerGliding && mFlyingState != FlyingState.SkimOverWater)
        {
            // Who leaps off without a run does not sink like a stone.
            pFlightSpeed = Math.Min(flight._Speed.Min, pFlightSpeed + (GATHERING * seconds));
        }
        if (pIsBraking || mFlyingState == FlyingState.Hover)
        {
            return;
        }
        float change = pFlyingPitch >= 0f ? flight._DiveAccelRate : pFlightSpeed > flight._Speed.Min ? flight._ClimbAccelRate : 0f;
        pFlightSpeed += Math.Max(0f, change) * pFlyingPitch * seconds * 100f;
    }

    private void BeatWings(AvatarFlyingData flight, float seconds)
    {
        if (!pFlyingGlidingMode && AvAvatar.pTakesKeys && flight._ManualFlapTimer > pFlyingFlapCooldownTimer && VlxInput.GetButton(FLAP))
        {
            pFlyingFlapCooldownTimer = flight._ManualFlapTimer;
        }
        if (pFlyingFlapCooldownTimer <= 0f)
        {
            return;
        }
        pFlyingFlapCooldownTimer -= seconds;
        pFlyingBoostTimer -= seconds;
        bool isBoosted = pFlyingBoostTimer > 0f;
        pMaxFlightSpeed = flight._Speed.Max * (isBoosted ? 1f + _BonusMaxSpeedWithBoost : 1f);
        if (pFlightSpeed < pMaxFlightSpeed)
        {
            pFlightSpeed += (isBoosted ? 20f * _AccelValueWithBoost : 10f * flight._ManualFlapAccel) * seconds;
        }
    }

    /// <summary>A slow flight stands in the air.</summary>
    private void Hover(AvatarFlyingData flight, float seconds)
    {
        if (pIsBraking)
        {
            pFlyingFlapCooldownTimer = 0f;
            pFlightSpeed *= Left(flight._BrakeDecel * 3f, seconds);
        }
        if (mFlyingState == FlyingState.Hover && pFlightSpeed > MinHoverSpeed)
        {
            SetFlyingState(FlyingState.Normal);
        }
        else if (mFlyingState == FlyingState.Normal && pFlightSpeed < MinHoverSpeed)
        {
            pFlightSpeed = 0f;
            SetFlyingState(FlyingState.Hover);
        }
    }

    /// <summary>How fast a figure goes down that beats no wings.</summary>
    private float GetSink(AvatarFlyingData flight)
    {
        float steepness = pFlyingPitch > 0f ? 1f : 1f - (2f * pFlyingPitch);
        float weight = pFlyingPitch < -0.001f ? flight._GravityClimbMultiplier : pFlyingPitch > 0.001f ? flight._GravityDiveMultiplier : 1f;
        return (Math.Max(pFlightSpeed, 10f) * flight._GlideDownMultiplier * steepness)
            + (flight._GravityModifier * (1f + (weight * MathF.Sin(pFlyingPitch * MathF.PI))));
    }
}
