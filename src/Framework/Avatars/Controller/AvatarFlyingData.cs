namespace Veltrix.Avatars;

/// <summary>Settings for flying and gliding. Rates are per second, angles in degrees.</summary>
public class AvatarFlyingData
{
    public float _RollTurnRate = 1.3f;
    public float _RollDampRate = 1.8f;
    public float _YawTurnRate = 2f;

    /// <summary>Share of the turn rate that is left at full speed.</summary>
    public float _YawTurnFactor = 0.3f;

    public float _PitchTurnRate = 1.5f;
    public float _PitchDampRate = 1.5f;
    public MinMax _Speed = new(4f, 16f);
    public float _Acceleration = 1.5f;
    public float _ManualFlapAccel = 2f;
    public float _ManualFlapTimer = 1f;
    public float _SpeedDampRate = 10f;
    public float _BrakeDecel = 0.5f;
    public float _ClimbAccelRate = 0.2f;
    public float _DiveAccelRate = 1f;
    public float _SpeedModifierOnCollision = 1f;
    public float _BounceOnCollision = 3f;
    public float _GlideDownMultiplier = 0.5f;
    public float _GravityModifier;
    public float _GravityClimbMultiplier = 1f;
    public float _GravityDiveMultiplier = 1f;
    public float _FlyingMaxUpPitch = 40f;
    public float _FlyingMaxDownPitch = 50f;
    public float _GlidingMaxUpPitch = 30f;
    public float _GlidingMaxDownPitch = 50f;
    public float _MaxRoll = 40f;
    public float _FlyingPositionBoostFactor = 1f;

    /// <summary>Returns a copy with its own speed range.</summary>
    public AvatarFlyingData Clone()
    {
        var copy = (AvatarFlyingData)MemberwiseClone();
        copy._Speed = new MinMax(_Speed.Min, _Speed.Max);
        return copy;
    }
}
