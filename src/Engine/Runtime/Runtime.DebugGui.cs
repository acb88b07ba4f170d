namespace Engine;

public sealed partial class Runtime
{
    /// <summary>Draws the developer overlays; without a window they can be driven by a program.</summary>
    public IDebugGui DebugGui { get; set; } = new SimulatedDebugGui();

    /// <summary>What developers see in the world.</summary>
    public DebugLines DebugLines { get; } = new();
}
