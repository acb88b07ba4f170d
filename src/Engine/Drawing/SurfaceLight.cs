namespace Engine;

/// <summary>The light on all lit surfaces: soft, from above, with cool shadows.</summary>
public static class SurfaceLight
{
    public static readonly Vector3 ToLight = Vector3.Normalize(new Vector3(-0.4f, 1f, -0.6f));

    /// <summary>Factor for the colours on the side that faces away from the light.</summary>
    public static readonly Vector3 Shade = new(0.5f, 0.47f, 0.55f);
}
