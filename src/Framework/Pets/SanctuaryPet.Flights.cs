/*
 * Turns the rider's steering into weights for a set of looping clips, so that the pet's flight
 * changes smoothly instead of jumping from clip to clip. PetAnimUpdate calls BlendFlight while a
 * ridden pet flies and moves; the flap weight it uses comes from UpdateFlightCycle, which runs on
 * its own clock. SetFlightClipLayer must have put the clips on the flight layer, because
 * FadeOutLayer picks clips by layer when the pet changes between ground and air. mPrevAnimState,
 * shared with PlayGroundClip, tells which of the two played last.
 */
namespace Veltrix.Pet;

// Animations in the air, which are blended according to how the rider steers.
public partial class SanctuaryPet
{
    private const string FORWARD = "FlyForward", GLIDE = "FlyForwardGlide", BOOST = "FlyForwardBoostFlap", BRAKE = "FlyBrake";
    private const string TURN_LEFT = "FlyTurnLeft", TURN_RIGHT = "FlyTurnRight", BANK_LEFT = "BankingLeft", BANK_RIGHT = "BankingRight";
    private const string RISE = "GainingAltitudeFlap", DIVE = "Dive";

    /// <summary>Roll and pitch in degrees from which it only turns, rises or dives.</summary>
    private const float FULL_ROLL = 45f, FULL_PITCH = 35f;

    private const float BLEND_SECONDS = 0.01f;
    private const float SLOW_BLEND_SECONDS = 0.3f;

    /// <summary>Fraction of the remaining difference by which a weight changes per second.</summary>
    private const float BLEND_RATE = 4f;

    /// <summary>The higher the value, the more slowly flapping and gliding alternate.</summary>
    private const float FLIGHT_CYCLE_LENGTH = 4f;

    private static readonly string[] mFlightClips = [FORWARD, BOOST, GLIDE, BRAKE, TURN_LEFT, TURN_RIGHT, BANK_LEFT, BANK_RIGHT, RISE, DIVE];

    private float mFlyGlideTime;

    /// <summary>1 while it flaps its wings, 0 while it glides.</summary>
    private float mFlyGlideWeight;

    private float mFlyAccelWeight;
    private float mFlyBrakeWeight;

    private void SetFlightClipLayer()
    {
        foreach (string name in mFlightClips)
        {
            // A pet without one of these clips just skips it.
            FindClip(name)?.Layer = FLIGHT_LAYER;
        }
    }

    private void UpdateFlightCycle()
    {
        mFlyGlideTime += Runtime.Current.Time.Delta;
        // Maps the sine to 0..1; a full cycle takes 2π * 4, about 25 seconds.
        float weight = (MathF.Sin(mFlyGlideTime / FLIGHT_CYCLE_LENGTH) + 1f) * 0.5f;
        // Each smoothing step shortens the change between flapping and gliding.
        for (int i = 0; i < 3; i++)
        {
            // Values near the ends are pushed outwards: 0.25 becomes 0.156, 0.066 and then 0.012,
            // while 0.5 stays.
            weight = weight * weight * (3f - (2f * weight));
        }
        mFlyGlideWeight = weight;
    }

    private void BlendFlight(AvatarController rider)
    {
        // The cap keeps a frame longer than 0.25 seconds from overshooting the target.
        float blendFactor = Math.Min(1f, Runtime.Current.Time.Delta * BLEND_RATE);
        bool isBraking = rider.pIsBraking || AvatarController.mForceBraking;
        mFlyAccelWeight = float.Lerp(mFlyAccelWeight, rider.pFlyingFlapCooldownTimer > 0f ? 1f : 0f, blendFactor);
        mFlyBrakeWeight = float.Lerp(mFlyBrakeWeight, isBraking ? 1f : 0f, blendFactor);
        // The roll is a fraction of a full turn: 0.0625 is 22.5 degrees, which gives 0.5. Positive
        // is left.
        float roll = Math.Clamp(rider.pFlyingRoll * 360f / FULL_ROLL, -1f, 1f);
        float pitch = Math.Clamp(rider.pFlyingPitch * 360f / FULL_PITCH, -1f, 1f);
        float forwardWeight = 1f - Math.Max(Math.Abs(roll), Math.Abs(pitch));
        if (rider.pIsBraking)
        {
            // Keeps up to half the weight for the brake clip, which would otherwise vanish in a
            // full turn or dive.
            forwardWeight = Math.Max(mFlyBrakeWeight * 0.5f, forwardWeight);
        }
        float length = new Vector2(roll, pitch).Length();
        // If negative, these are the weights for turning right and for rising.
        float leftTurnWeight = length > 0f ? (1f - forwardWeight) * roll * Math.Abs(roll) / length : 0f;
        // Dividing by the length shares the weight between turning and diving: with both at 1,
        // each gets about 0.71. The check avoids 0 / 0 in level flight.
        float diveWeight = length > 0f ? (1f - forwardWeight) * pitch * Math.Abs(pitch) / length : 0f;
        (float flap, float boost, float brake) = (mFlyGlideWeight, mFlyAccelWeight, mFlyBrakeWeight);
        ClipPlayer? clips = animation;
        if (clips == null)
        {
            return;
        }
        // The weights of this clip, GLIDE, BOOST and BRAKE add up to forwardWeight.
        clips.Blend(FORWARD, flap * forwardWeight * (1f - boost) * (1f - brake), BLEND_SECONDS);
        clips.Blend(GLIDE, (1f - flap) * forwardWeight * (1f - boost) * (1f - brake), BLEND_SECONDS);
        clips.Blend(BOOST, forwardWeight * boost * (1f - brake), BLEND_SECONDS);
        clips.Blend(BRAKE, forwardWeight * brake, SLOW_BLEND_SECONDS);
        clips.Blend(TURN_LEFT, flap * Math.Max(0f, leftTurnWeight), BLEND_SECONDS);
        clips.Blend(BANK_LEFT, (1f - flap) * Math.Max(0f, leftTurnWeight), BLEND_SECONDS);
        clips.Blend(TURN_RIGHT, flap * Math.Max(0f, -leftTurnWeight), BLEND_SECONDS);
        clips.Blend(BANK_RIGHT, (1f - flap) * Math.Max(0f, -leftTurnWeight), BLEND_SECONDS);
        clips.Blend(RISE, Math.Max(0f, -diveWeight), BLEND_SECONDS);
        clips.Blend(DIVE, Math.Max(0f, diveWeight), BLEND_SECONDS);
        if (mPrevAnimState != AnimationMode.Flight)
        {
            // Needed only on entering flight, since later frames just change the weights.
            FadeOutLayer(GROUND_LAYER);
            foreach (string name in mFlightClips)
            {
                if (clips[name] is { } clip)
                {
                    (clip.Enabled, clip.Wrap) = (true, ClipWrap.Loop);
                }
            }
            mPrevAnimState = AnimationMode.Flight;
        }
    }
}
