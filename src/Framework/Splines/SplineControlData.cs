using Veltrix.Sounds;

namespace Veltrix.Splines;

/// <summary>The phases of a <see cref="SplineControlModifier"/>.</summary>
public enum SplineControlStates
{
    NONE,
    SLOW,
    HALT,
    ACCELERATE,
}

/// <summary>Settings for one phase of a <see cref="SplineControlModifier"/>.</summary>
public class SplineControlData
{
    /// <summary>Speed at the end of the phase.</summary>
    public float _Speed;

    /// <summary>Duration in seconds; 0 skips the phase.</summary>
    public float _Duration;

    public Sound _Sound = new();

    /// <summary>Object whose rotation the moving object takes on.</summary>
    public SceneObject? _LookAtMarker;

    public float _LookAtTweenDuration;

    /// <summary>Receives a message when the phase starts, with the modifier as its argument.</summary>
    public SceneObject? _MessageObject;

    public string _MessageFunctionName = "";

    /// <summary>Whether the phase lasts until <see cref="SplineControlModifier.ResumeStep"/> is called.</summary>
    public bool _PauseStep;
}
