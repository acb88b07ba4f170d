namespace Veltrix.Inputs;

public enum InputState
{
    NONE,
    INIT,
    LOADING,
    READY,
}

public enum InputMode
{
    TOUCH,
    MOUSE,
    NONE,
}

[Flags]
public enum InputType
{
    NONE = 0,
    KEYBOARD = 1,
    MOUSE = 2,
    JOYSTICK = 4,
    TOUCH = 8,
    BUTTONS = 16,
    ACCELEROMETER = 32,
    COMBINATION = 64,
    ALL = 127,
}

/// <summary>Axis of a reading that drives a value; the positive and negative ones use only half of it.</summary>
public enum Axis
{
    NONE = 0,
    HORIZONTAL = 1,
    HORIZONTAL_POSITIVE = 2,
    HORIZONTAL_NEGATIVE = 4,
    VERTICAL = 8,
    VERTICAL_POSITIVE = 16,
    VERTICAL_NEGATIVE = 32,
    DEPTH = 64,
    DEPTH_POSITIVE = 128,
    DEPTH_NEGATIVE = 256,
}

public enum JoystickPosition
{
    NONE,

    /// <summary>The stick appears where the player holds a finger.</summary>
    FREE,
    TOP_LEFT,
    TOP_RIGHT,
    BOTTOM_LEFT,
    BOTTOM_RIGHT,
}

/// <summary>Gestures that can drive an input.</summary>
[Flags]
public enum TouchID
{
    NONE = 0,
    SINGLE_TAP = 1,
    DOUBLE_TAP = 2,
    SWIPE_LEFT = 4,
    SWIPE_RIGHT = 8,
    SWIPE_UP = 16,
    SWIPE_DOWN = 32,
    SWIPE_DIGONAL_TOP_LEFT = 64,
    SWIPE_DIGONAL_TOP_RIGHT = 128,
    SWIPE_DIGONAL_BOTTOM_LEFT = 256,
    SWIPE_DIGONAL_BOTTOM_RIGHT = 512,
    ROTATE_LEFT = 1024,
    ROTATE_RIGHT = 2048,
    ZOOM_IN = 4096,
    ZOOM_OUT = 8192,
}

/// <summary>Whether a list names the excluded entries or the only included ones.</summary>
public enum GroupType
{
    EXCLUDE,
    INCLUDE,
}

/// <summary>The direction of a flick on the screen; north is its top.</summary>
public enum FlickDir
{
    NONE = -1,
    N = 1,
    NW,
    W,
    SW,
    S,
    SE,
    E,
    NE,
}
