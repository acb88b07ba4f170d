namespace Engine;

public sealed partial class Runtime
{
    /// <summary>The share of their particles that emitters send: 1 is all, less spares a slow machine.</summary>
    public float ParticleShare { get; set; } = 1f;
}
