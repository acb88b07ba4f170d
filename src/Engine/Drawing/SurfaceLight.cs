namespace Engine;

/// <summary>The light that falls on all surfaces: soft, from above, with cool shades.</summary>
public static class SurfaceLight
{
    public static readonly Vector3 ToLight = Vector3.Normalize(new Vector3(-0.4f, 1f, -0.6f));

    /// <summary>What is left of a colour on the side that faces away.</summary>
    public static readonly Vector3 Shade = new(0.5f, 0.47f, 0.55f);

    /// <summary>What a surface that faces some way keeps of its colour.</summary>
    public static Vector3 On(Vector3 normal) => Vector3.Lerp(Shade, Vector3.One, (Vector3.Dot(normal, ToLight) + 1f) / 2f);

    /// <summary>How much of the rim's colour is seen where a surface faces one way and the eye lies in another.</summary>
    public static float RimOn(Vector3 normal, Vector3 toEye, SurfaceLook look) =>
        look.Rim.A * MathF.Pow(1f - Math.Clamp(Vector3.Dot(normal, toEye), 0f, 1f), look.RimPower);
}
