namespace Veltrix.Inputs;

/// <summary>Tracks a finger while it is on the screen; positions are measured from the lower left.</summary>
public class TouchInfo(Vector2 position, int fingerID, float time)
{
    public enum State
    {
        NONE,
        DRAGGING,
        ROTATE,
        ZOOM,
    }

    public Vector2 pPosition { get; set; } = position;

    public Vector2 pLastPosition { get; set; } = position;

    /// <summary>Game time when the finger touched the screen, in seconds.</summary>
    public float pTime { get; } = time;

    public int pFingerID { get; } = fingerID;

    public State pState { get; set; }
}
