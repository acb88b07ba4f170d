namespace Engine;

public sealed partial class Runtime
{
    /// <summary>Fraction of their particles that emitters create; less than 1 helps slow machines.</summary>
    public float ParticleDensity { get; set; } = 1f;
}
