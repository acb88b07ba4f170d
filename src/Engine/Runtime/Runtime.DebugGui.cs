namespace Engine;

public sealed partial class Runtime
{
    /// <summary>The developer overlays. Without a window, tests can control them by code.</summary>
    public IDebugGui DebugGui { get; set; } = new SimulatedDebugGui();

    /// <summary>Lines and labels that developers see in the world.</summary>
    public DebugLines DebugLines { get; } = new();
}
