namespace Veltrix.Pet;

public enum Character_State
{
    unknown = 0,
    idle = 1,
    move = 2,
    action = 3,
    sleep = 4,
    petting = 5,
    attached = 6,
}

/// <summary>Stage of a flight to a target.</summary>
public enum Character_FlyStage
{
    jump = 0,
    flutter = 1,
    fly = 2,
    landing = 3,
}

/// <summary>Moods, which can be combined. Only one of firedup, happy and angry is set at a time.</summary>
[Flags]
public enum Character_Mood
{
    nothing = 0,

    /// <summary>Very happy: the best mood.</summary>
    firedup = 1,

    /// <summary>Not angry, but not as happy as firedup.</summary>
    happy = 2,
    angry = 4,
    hungry = 8,
    full = 16,
    tired = 32,
    sick = 64,
}

public enum Character_Action
{
    noAction = -1,
    eat = 0,
    drink = 1,
    talk = 2,
    userAction1 = 3,
    userAction2 = 4,
    userAction3 = 5,
    userAction4 = 6,
    userAction5 = 7,
    userAction6 = 8,
    userAction7 = 9,
    userAction8 = 10,
}

public enum Character_Action_Result
{
    repeat = 0,
    done = 1,
    failed = 2,
}
