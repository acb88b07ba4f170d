namespace Engine;

/// <summary>The ambient light and the sky colour of a scene. They are only data for components that read them.</summary>
public sealed class Surroundings
{
    public Color AmbientColor { get; set; } = Color.White;

    public Color SkyColor { get; set; } = Color.White;
}
