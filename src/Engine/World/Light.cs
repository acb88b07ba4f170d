namespace Engine;

/// <summary>A light of the scene, as data: all surfaces are lit alike.</summary>
public sealed class Light : Component
{
    [Authored]
    public Color Color { get; set; } = Color.White;

    [Authored]
    public float Intensity { get; set; } = 1f;

    [Authored]
    public bool CastsShadows { get; set; } = true;
}
