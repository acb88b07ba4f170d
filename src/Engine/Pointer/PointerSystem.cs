namespace Engine;

/// <summary>Turns the devices' state into pointer events on the objects under the pointer.</summary>
public sealed partial class PointerSystem
{
    /// <summary>How far, in canvas units, a pressed pointer moves before a drag begins.</summary>
    public int DragThreshold { get; set; } = 10;

    internal void Process(InputState input)
    {
    }
}
