namespace Engine;

/// <summary>The light that falls on all surfaces: soft, from above, with cool shades.</summary>
public static class SurfaceLight
{
    public static readonly Vector3 ToLight = Vector3.Normalize(new Vector3(-0.4f, 1f, -0.6f));

    /// <summary>What is left of a colour on the side that faces away.</summary>
    public static readonly Vector3 Shade = new(0.5f, 0.47f, 0.55f);
}
