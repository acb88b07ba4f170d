namespace Veltrix.Avatars;

/// <summary>What a figure is doing. The numbers are used in stored data.</summary>
public enum AvatarState
{
    NONE = 0,
    IDLE = 1,
    MOVING = 2,
    FALLING = 3,
    ATTACK = 4,
    SWINGING = 5,
    EDGEGRAB = 6,
    ZIPLINE = 7,
    SLIDING = 8,
    SPRINGBOARD = 9,
    DIVING = 10,
    JUMPBACK = 11,
    TAKEHIT = 12,
    CANNON = 13,
    SPIN = 14,
    ONSPLINE = 15,
    PAUSED = 16,
    BUILDING = 17,
    TASKREWARD = 18,
}

/// <summary>How a figure moves. The numbers are used in stored data.</summary>
public enum AvatarSubState
{
    /// <summary>On foot, in the air after a jump, or on a pet that walks.</summary>
    NORMAL = 0,

    SWIMMING = 1,

    /// <summary>On a pet that flies.</summary>
    FLYING = 2,

    SCUBA = 3,
    DIVESUIT = 4,

    /// <summary>In a flight suit, without a pet.</summary>
    GLIDING = 5,

    SKATING = 6,
    WALLCLIMB = 7,
    UWSWIMMING = 8,
}

/// <summary>What the player is doing in the current scene.</summary>
public enum AvatarLevelState
{
    NORMAL = 0,
    RACING = 1,
    FLIGHTSCHOOL = 2,
    TARGETPRACTICE = 3,
    WORLDEVENT = 4,
}

/// <summary>The input that steers a figure.</summary>
public enum AvatarControlMode
{
    KEYBOARD = 0,
    MOUSE = 1,
    BOTH = 2,
    NONE = 3,
}

public enum FlyingState
{
    Grounded = 0,
    TakeOff = 1,
    Normal = 2,
    Hover = 3,
    TakeOffGliding = 4,
    SkimOverWater = 5,
}
