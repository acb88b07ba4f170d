namespace Engine;

/// <summary>A light of the scene. It only holds data and doesn't light anything: all surfaces are lit by the same <see cref="SurfaceLight"/>.</summary>
public sealed class Light : Component
{
    [Authored]
    public Color Color { get; set; } = Color.White;

    [Authored]
    public float Intensity { get; set; } = 1f;

    [Authored]
    public bool CastsShadows { get; set; } = true;
}
