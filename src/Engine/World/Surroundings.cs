namespace Engine;

/// <summary>The light and the sky of a scene, as data for what draws by them.</summary>
public sealed class Surroundings
{
    public Color AmbientColor { get; set; } = Color.White;

    public Color SkyColor { get; set; } = Color.White;
}
