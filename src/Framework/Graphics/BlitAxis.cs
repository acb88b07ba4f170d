namespace Veltrix.Graphics;

/// <summary>
/// One axis, horizontal or vertical, along which a part of a bitmap is drawn into a part of another: the start and length of each
/// part, and the size of its bitmap.
/// </summary>
internal readonly record struct BlitAxis(int SourceStart, int SourceLength, int SourceSize, int TargetStart, int TargetLength, int TargetSize)
{
    private bool IsOutside => SourceStart >= SourceSize || SourceStart + SourceLength <= 0 || TargetStart >= TargetSize || TargetStart + TargetLength <= 0;

    /// <summary>Maps pixel for pixel, without scaling.</summary>
    public BlitMapping Copy()
    {
        int skipped = Math.Max(Math.Max(-SourceStart, -TargetStart), 0);
        int end = Math.Min(Math.Min(SourceSize - SourceStart, TargetSize - TargetStart), SourceLength);
        var sources = new int[Math.Max(end - skipped, 0)];
        for (int i = 0; i < sources.Length; i++)
        {
            sources[i] = SourceStart + skipped + i;
        }
        return new BlitMapping(TargetStart + skipped, sources);
    }

    /// <summary>Scales the source to the length of the target; clipping one part clips the other in proportion.</summary>
    public BlitMapping Stretch()
    {
        if (IsOutside)
        {
            return BlitMapping.Empty;
        }
        (float source, float length, float target, float targetLength) = (SourceStart, SourceLength, TargetStart, TargetLength);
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
        return new BlitMapping((int)target, sources);
    }

    /// <summary>Repeats the source, starting at the visible target part or, if aligned, at the start of the target's bitmap.</summary>
    public BlitMapping Tile(bool isAligned)
    {
        if (IsOutside)
        {
            return BlitMapping.Empty;
        }
        int start = Math.Max(TargetStart, 0);
        int first = Math.Max(SourceStart, 0);
        var sources = new int[Math.Min(TargetStart + TargetLength, TargetSize) - start];
        for (int i = 0; i < sources.Length; i++)
        {
            int source = first + (((isAligned ? start : 0) + i) % SourceLength);
            sources[i] = source < SourceSize ? source : BlitMapping.NO_SOURCE;
        }
        return new BlitMapping(start, sources);
    }
}

/// <summary>The first target pixel, and the index of the source pixel for each target pixel from there on.</summary>
internal readonly record struct BlitMapping(int Start, int[] Sources)
{
    public const int NO_SOURCE = -1;

    public static readonly BlitMapping Empty = new(0, []);
}
