namespace Veltrix.Pet;

// What it plays in the air: a mixture of clips that goes by how its rider steers.
public partial class SanctuaryPet
{
    private const string FORWARD = "FlyForward", GLIDE = "FlyForwardGlide", BOOST = "FlyForwardBoostFlap", BRAKE = "FlyBrake";
    private const string TURN_LEFT = "FlyTurnLeft", TURN_RIGHT = "FlyTurnRight", BANK_LEFT = "BankingLeft", BANK_RIGHT = "BankingRight";
    private const string RISE = "GainingAltitudeFlap", DIVE = "Dive";

    /// <summary>Steered so far, in degrees, it only turns, rises or dives.</summary>
    private const float FULL_ROLL = 45f, FULL_PITCH = 35f;

    private const float BLEND = 0.01f;
    private const float SLOW_BLEND = 0.3f;

    /// <summary>The share of the way to a weight in a second.</summary>
    private const float EASING = 4f;

    /// <summary>How slowly beating the wings and gliding take turns.</summary>
    private const float CYCLE = 4f;

    private static readonly string[] mFlightClips = [FORWARD, BOOST, GLIDE, BRAKE, TURN_LEFT, TURN_RIGHT, BANK_LEFT, BANK_RIGHT, RISE, DIVE];

    private float mFlyGlideTime;

    /// <summary>1 while it beats its wings, 0 while it glides.</summary>
    private float mFlyGlideWeight;

    private float mFlyAccelWeight;
    private float mFlyBrakeWeight;

    private void PutFlightClipsOnTheirLayer()
    {
        foreach (string name in mFlightClips)
        {
            FindClip(name)?.Layer = FLIGHT_LAYER;
        }
    }

    private void PassFlightCycle()
    {
        mFlyGlideTime += Runtime.Current.Time.Delta;
        float weight = (MathF.Sin(mFlyGlideTime / CYCLE) + 1f) * 0.5f;
        for (int i = 0; i < 3; i++)
        {
            weight = weight * weight * (3f - (2f * weight));
        }
        mFlyGlideWeight = weight;
    }

    private void BlendFlight(AvatarController rider)
    {
        float share = Math.Min(1f, Runtime.Current.Time.Delta * EASING);
        bool isBraking = rider.pIsBraking || AvatarController.mForceBraking;
        mFlyAccelWeight = float.Lerp(mFlyAccelWeight, rider.pFlyingFlapCooldownTimer > 0f ? 1f : 0f, share);
        mFlyBrakeWeight = float.Lerp(mFlyBrakeWeight, isBraking ? 1f : 0f, share);
        float roll = Math.Clamp(rider.pFlyingRoll * 360f / FULL_ROLL, -1f, 1f);
        float pitch = Math.Clamp(rider.pFlyingPitch * 360f / FULL_PITCH, -1f, 1f);
        float ahead = 1f - Math.Max(Math.Abs(roll), Math.Abs(pitch));
        if (rider.pIsBraking)
        {
            ahead = Math.Max(mFlyBrakeWeight * 0.5f, ahead);
        }
        float length = new Vector2(roll, pitch).Length();
        float turning = length > 0f ? (1f - ahead) * roll * Math.Abs(roll) / length : 0f;
        float rising = length > 0f ? (1f - ahead) * pitch * Math.Abs(pitch) / length : 0f;
        (float flap, float boost, float brake) = (mFlyGlideWeight, mFlyAccelWeight, mFlyBrakeWeight);
        ClipPlayer? clips = animation;
        if (clips == null)
        {
            return;
        }
        clips.Blend(FORWARD, flap * ahead * (1f - boost) * (1f - brake), BLEND);
        clips.Blend(GLIDE, (1f - flap) * ahead * (1f - boost) * (1f - brake), BLEND);
        clips.Blend(BOOST, ahead * boost * (1f - brake), BLEND);
        clips.Blend(BRAKE, ahead * brake, SLOW_BLEND);
        clips.Blend(TURN_LEFT, flap * Math.Max(0f, turning), BLEND);
        clips.Blend(BANK_LEFT, (1f - flap) * Math.Max(0f, turning), BLEND);
        clips.Blend(TURN_RIGHT, flap * Math.Max(0f, -turning), BLEND);
        clips.Blend(BANK_RIGHT, (1f - flap) * Math.Max(0f, -turning), BLEND);
        clips.Blend(RISE, Math.Max(0f, -rising), BLEND);
        clips.Blend(DIVE, Math.Max(0f, rising), BLEND);
        if (mPrevAnimState != AnimationMode.Flight)
        {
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
