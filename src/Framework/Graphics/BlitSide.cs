namespace Veltrix.Graphics;

/// <summary>
/// One direction, across or down, in which a part of a bitmap is drawn into a part of another: where each part begins, how
/// long it is, and how large its bitmap is.
/// </summary>
internal readonly record struct BlitSide(int Source, int Length, int SourceSize, int Target, int TargetLength, int TargetSize)
{
    private bool IsOutside => Source >= SourceSize || Source + Length <= 0 || Target >= TargetSize || Target + TargetLength <= 0;

    /// <summary>Pixel for pixel.</summary>
    public BlitCourse Copy()
    {
        int skipped = Math.Max(Math.Max(-Source, -Target), 0);
        int end = Math.Min(Math.Min(SourceSize - Source, TargetSize - Target), Length);
        var sources = new int[Math.Max(end - skipped, 0)];
        for (int i = 0; i < sources.Length; i++)
        {
            sources[i] = Source + skipped + i;
        }
        return new BlitCourse(Target + skipped, sources);
    }

    /// <summary>Enlarged or reduced; what is cut off of one part is missing in the other.</summary>
    public BlitCourse Stretch()
    {
        if (IsOutside)
        {
            return BlitCourse.None;
        }
        (float source, float length, float target, float targetLength) = (Source, Length, Target, TargetLength);
        float scale = targetLength / length;
        if (source < 0f)
        {
            target -= scale * source;
            targetLength += scale * source;
            length += source;
            source = 0f;
        }
        if (source + length > SourceSize)
        {
            targetLength -= scale * (source + length - SourceSize);
            length = SourceSize - source;
        }
        if (target + targetLength > TargetSize)
        {
            length -= (target + targetLength - TargetSize) / scale;
            targetLength = TargetSize - target;
        }
        if (target < 0f)
        {
            source -= target / scale;
            length += target / scale;
            targetLength += target;
            target = 0f;
        }
        int first = (int)source;
        long count = (int)length;
        var sources = new int[Math.Max((int)targetLength, 0)];
        for (int i = 0; i < sources.Length; i++)
        {
            sources[i] = Math.Min(first + (int)(i * count / sources.Length), SourceSize - 1);
        }
        return new BlitCourse((int)target, sources);
    }

    /// <summary>Side by side, from the beginning of the visible target or as if from that of its bitmap.</summary>
    public BlitCourse Tile(bool isAligned)
    {
        if (IsOutside)
        {
            return BlitCourse.None;
        }
        int start = Math.Max(Target, 0);
        int first = Math.Max(Source, 0);
        var sources = new int[Math.Min(Target + TargetLength, TargetSize) - start];
        for (int i = 0; i < sources.Length; i++)
        {
            int source = first + (((isAligned ? start : 0) + i) % Length);
            sources[i] = source < SourceSize ? source : BlitCourse.NOTHING;
        }
        return new BlitCourse(start, sources);
    }
}

/// <summary>Where drawing begins in the target, and which pixel of the source belongs to each from there on.</summary>
internal readonly record struct BlitCourse(int Start, int[] Sources)
{
    public const int NOTHING = -1;

    public static readonly BlitCourse None = new(0, []);
}
