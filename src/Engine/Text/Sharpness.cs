namespace Engine;

/// <summary>
/// For how many pixels letters are made when their element is scaled. It goes in steps, so that a growing window or a
/// zooming camera doesn't need new letters in every frame.
/// </summary>
internal static class Sharpness
{
    public static float Of(in Matrix4x4 toWorld) => Step(ScaleOf(toWorld));

    /// <summary>How high a unit of an object is in the world.</summary>
    public static float ScaleOf(in Matrix4x4 toWorld) => new Vector3(toWorld.M21, toWorld.M22, toWorld.M23).Length();

    public static float Step(float scale) =>
        MathF.Abs(scale - 1f) < 0.02f ? 1f : Math.Clamp(MathF.Pow(2f, MathF.Ceiling(MathF.Log2(Math.Max(scale, 0.01f)) * 2f) / 2f), 0.25f, 4f);
}
