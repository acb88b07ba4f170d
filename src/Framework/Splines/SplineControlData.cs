using Veltrix.Sounds;

namespace Veltrix.Splines;

/// <summary>What a zone is doing with the one who entered it.</summary>
public enum SplineControlStates
{
    NONE,
    SLOW,
    HALT,
    ACCELERATE,
}

/// <summary>What happens in one phase of a zone.</summary>
public class SplineControlData
{
    /// <summary>The speed at the end of the phase.</summary>
    public float _Speed;

    /// <summary>In seconds; a phase of 0 is left out.</summary>
    public float _Duration;

    public Sound _Sound = new();

    /// <summary>An object that looks where the one in the zone shall look.</summary>
    public SceneObject? _LookAtMarker;

    public float _LookAtTweenDuration;

    /// <summary>Gets a message with the zone when the phase begins.</summary>
    public SceneObject? _MessageObject;

    public string _MessageFunctionName = "";

    /// <summary>The phase lasts until <see cref="SplineControlModifier.ResumeStep"/> is called.</summary>
    public bool _PauseStep;
}
