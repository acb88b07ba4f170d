namespace Engine;

public sealed partial class Runtime
{
    /// <summary>The colliders of all scenes, and raycasts against them.</summary>
    public ColliderSet Colliders { get; } = new();
}
