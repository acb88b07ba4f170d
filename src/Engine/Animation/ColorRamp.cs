namespace Engine;

/// <summary>
/// A colour over time. In content it is a text: "0 White, 0.5 Gold, 2 #FFFFFF00" are times with their colours; without times, "White,
/// Clear" spreads the colours evenly from 0 to 1.
/// </summary>
public sealed class ColorRamp : IParsable<ColorRamp>
{
    private readonly (float Time, Color Color)[] keys;

    /// <summary>Creates a ramp without colours, which is white.</summary>
    public ColorRamp() => keys = [];

    /// <summary>Creates a ramp from colours, which must be sorted by time.</summary>
    public ColorRamp(params ReadOnlySpan<(float Time, Color Color)> keys) => this.keys = keys.ToArray();

    /// <summary>The time of the last colour.</summary>
    public float End => keys.Length == 0 ? 0f : keys[^1].Time;

    /// <summary>Returns the colour at a time; white if there are no colours.</summary>
    public Color Evaluate(float time)
    {
        if (keys.Length == 0)
        {
            return Color.White;
        }
        int next = 0;
        while (next < keys.Length && keys[next].Time <= time)
        {
            next++;
        }
        if (next == 0 || next == keys.Length)
        {
            return keys[Math.Min(next, keys.Length - 1)].Color;
        }
        (float startTime, Color color) = keys[next - 1];
        return Color.Lerp(color, keys[next].Color, (time - startTime) / (keys[next].Time - startTime));
    }

    public static ColorRamp Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out ColorRamp? ramp)
            ? ramp
            : throw new FormatException($"\"{s}\" is not a colour ramp; write \"White, Clear\" or \"0 White, 0.5 Gold\".");

    public static bool TryParse(string? s, IFormatProvider? provider, out ColorRamp result)
    {
        result = new ColorRamp();
        string[] parts = (s ?? "").Split(',', StringSplitOptions.TrimEntries);
        var keys = new (float Time, Color Color)[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            int space = parts[i].IndexOf(' ', StringComparison.Ordinal);
            bool hasTime = space > 0 && ValueParser.TryParseNumber(parts[i].AsSpan(0, space), out keys[i].Time);
            if (!hasTime)
            {
                keys[i].Time = parts.Length == 1 ? 0f : i / (parts.Length - 1f);
            }
            if (!Palette.TryParse(hasTime ? parts[i].AsSpan(space) : parts[i], out keys[i].Color) || (i > 0 && keys[i].Time < keys[i - 1].Time))
            {
                return false;
            }
        }
        result = new ColorRamp(keys);
        return true;
    }
}
