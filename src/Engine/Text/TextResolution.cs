namespace Engine;

/// <summary>
/// Chooses the resolution for letters whose element is scaled. It changes in steps, so that a growing window or a zooming camera
/// doesn't need new glyphs in every frame.
/// </summary>
internal static class TextResolution
{
    private const float MinScaleChange = 0.001f;

    /// <summary>Returns the window pixels per unit of an element. The second argument is the window pixels per unit of its canvas.</summary>
    public static float GetPixelsPerUnit(in Matrix4x4 toWorld, float pixelsPerUnit)
    {
        // A canvas in the world may have tiny units and a near camera; only both together determine the size.
        float window = Runtime.Current.Options.Display.PixelsPerUnit;
        float scale = pixelsPerUnit / window * GetVerticalScale(toWorld);
        return window * (MathF.Abs(scale - 1f) < 0.02f ? 1f : Math.Clamp(RoundUpToStep(scale), 0.25f, 4f));
    }

    /// <summary>Returns how long an object's vertical unit is in the world.</summary>
    public static float GetVerticalScale(in Matrix4x4 toWorld) => new Vector3(toWorld.M21, toWorld.M22, toWorld.M23).Length();

    /// <summary>Returns the exact scale if it hasn't changed since the last frame; otherwise the next step above it.</summary>
    public static float ChooseStableScale(ref float last, float scale)
    {
        bool isUnchanged = last == 0f || MathF.Abs(scale - last) <= last * MinScaleChange;
        last = isUnchanged && last != 0f ? last : scale;
        return isUnchanged ? last : RoundUpToStep(scale);
    }

    private static float RoundUpToStep(float scale) => MathF.Pow(2f, MathF.Ceiling(MathF.Log2(Math.Max(scale, 0.0001f)) * 2f) / 2f);
}
