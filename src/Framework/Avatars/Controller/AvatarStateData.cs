namespace Veltrix.Avatars;

/// <summary>Movement data of a figure for one sub-state. Speeds are in units per second, angles in degrees.</summary>
public class AvatarStateData
{
    public AvatarSubState _State;

    /// <summary>Rate per second at which the speed approaches the target speed.</summary>
    public float _Acceleration = 10f;

    public float _RotSpeed = 100f;

    /// <summary>Below this speed the figure stands still.</summary>
    public float _RestThreshold = 0.1f;

    public float _WalkThreshold = 3f;
    public float _WalkAnimScale = 0.3f;
    public float _RunAnimScale = 0.2f;
    public float _MaxForwardSpeed = 6f;

    /// <summary>On a wall, the sideways speed.</summary>
    public float _MinForwardSpeed;

    public float _MaxBackwardSpeed = 2.5f;

    /// <summary>Only stored: it has no effect.</summary>
    public float _MaxAirSpeed = 4.25f;

    /// <summary>Below 0 it pulls the figure down.</summary>
    public float _Gravity = -16f;

    public float _MaxForwardBackwardTilt;
    public float _MaxSidewaysTilt;

    /// <summary>Speed of loose objects that the figure pushes.</summary>
    public float _PushPower;

    public float _FidgetTimeMin = 8f;
    public float _FidgetTimeMax = 12f;

    /// <summary>How deep a swimming figure is in the water.</summary>
    public float _Height = 0.35f;

    public AvatarCamParams _AvatarCameraParams = new();

    /// <summary>Height (y) and speed (z) of a jump backwards.</summary>
    public Vector3 _JumpBack;

    public AvatarJump _JumpValues = new();
    public AvatarStateAnims _StateAnims = new();

    /// <summary>Returns a copy with its own jump and camera settings; the names of the clips are shared.</summary>
    public AvatarStateData Clone()
    {
        var copy = (AvatarStateData)MemberwiseClone();
        copy._AvatarCameraParams = _AvatarCameraParams.Clone();
        copy._JumpValues = _JumpValues.Clone();
        return copy;
    }
}

public class AvatarJump
{
    public string _JumpAnim = "";
    public string _SuperJumpAnim = "";
    public string _FallAnim = "";
    public string _LandAnim = "";
    public float _TimeSinceOnGround;

    /// <summary>Height of a jump. The maximum values have no effect.</summary>
    public float _MinJumpHeight;
    public float _MaxJumpHeight;
    public float _MaxJumpTime;

    public JumpAnimData[] _SuperJumpAnimData = [];
    public JumpAnimData[] _JumpAnimData = [];

    /// <summary>Animations for a fall without a jump.</summary>
    public JumpAnimData[] _NoJumpAnimData = [];

    public AvatarJump Clone() => (AvatarJump)MemberwiseClone();
}

public class JumpAnimData
{
    public string _JumpAnim = "";
    public string _FallAnim = "";
    public string _LandAnim = "";
}

/// <summary>Settings for the camera in a sub-state. The camera does not read them.</summary>
public class AvatarCamParams
{
    public const float _MinCameraDistance = 2f;

    /// <summary>Yaw, pitch and distance.</summary>
    public Vector3 _Polar = new(0f, 30f, -5f);

    public float _FocusHeight = 2f;
    public float _Speed = 5f;
    public float _MaxCameraDistance = 15f;
    public bool _IgnoreCollision;

    public AvatarCamParams Clone() => (AvatarCamParams)MemberwiseClone();
}

public class AvatarChatSizes
{
    public int _MaxLetters;
    public int _MaxWordLength;
}
