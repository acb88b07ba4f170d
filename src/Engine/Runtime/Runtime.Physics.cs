namespace Engine;

public sealed partial class Runtime
{
    /// <summary>The colliders of all scenes; casts rays at them.</summary>
    public ColliderSet Colliders { get; } = new();
}
