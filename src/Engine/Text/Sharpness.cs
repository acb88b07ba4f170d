namespace Engine;

/// <summary>
/// For how many pixels letters are made when their element is scaled. It goes in steps, so that a growing window or a
/// zooming camera doesn't need new letters in every frame.
/// </summary>
internal static class Sharpness
{
    private const float SmallestChange = 0.001f;

    /// <summary>The window's pixels for a unit of an element on a canvas whose own units cover some of them.</summary>
    public static float Of(in Matrix4x4 toWorld, float pixelsPerUnit)
    {
        // A canvas in the world may have tiny units and a near camera: only both together tell the size.
        float window = Runtime.Current.Options.Display.PixelsPerUnit;
        float scale = pixelsPerUnit / window * ScaleOf(toWorld);
        return window * (MathF.Abs(scale - 1f) < 0.02f ? 1f : Math.Clamp(Step(scale), 0.25f, 4f));
    }

    /// <summary>How high a unit of an object is in the world.</summary>
    public static float ScaleOf(in Matrix4x4 toWorld) => new Vector3(toWorld.M21, toWorld.M22, toWorld.M23).Length();

    /// <summary>The exact scale of what rests, and the next step for what has grown or shrunk since the last frame.</summary>
    public static float Follow(ref float last, float scale)
    {
        bool rests = last == 0f || MathF.Abs(scale - last) <= last * SmallestChange;
        last = rests && last != 0f ? last : scale;
        return rests ? last : Step(scale);
    }

    private static float Step(float scale) => MathF.Pow(2f, MathF.Ceiling(MathF.Log2(Math.Max(scale, 0.0001f)) * 2f) / 2f);
}
