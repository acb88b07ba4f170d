using System.Linq;

namespace Engine;

/// <summary>
/// A value over time through keys. In content it is a text: "0 0, 0.3 1.2, 1 1" are three times with their values. Words in
/// front tell the shape between the keys ("smooth", which is usual, "linear" or "step") and what comes beyond them ("loop",
/// "pingpong"); a key can name the shape that follows it ("0.3 1.2 linear") or its two tangents ("0.3 1.2 0 2").
/// </summary>
public sealed class AnimationCurve : IParsable<AnimationCurve>
{
    private enum Shape
    {
        Smooth,
        Linear,
        Step,
    }

    private readonly CurveKey[] keys;

    /// <summary>Makes a curve without keys; it is 0 everywhere.</summary>
    public AnimationCurve()
        : this(CurveWrap.Hold)
    {
    }

    /// <summary>Makes a curve through keys, given in any order.</summary>
    public AnimationCurve(CurveWrap wrap, params ReadOnlySpan<CurveKey> keys)
    {
        Wrap = wrap;
        this.keys = keys.ToArray().OrderBy(static key => key.Time).ToArray();
    }

    public AnimationCurve(params ReadOnlySpan<CurveKey> keys)
        : this(CurveWrap.Hold, keys)
    {
    }

    public IReadOnlyList<CurveKey> Keys => keys;

    public CurveWrap Wrap { get; }

    /// <summary>The time of the last key.</summary>
    public float End => keys.Length == 0 ? 0f : keys[^1].Time;

    /// <summary>A straight line from one value to another.</summary>
    public static AnimationCurve Line(float startTime, float startValue, float endTime, float endValue)
    {
        float slope = endTime == startTime ? 0f : (endValue - startValue) / (endTime - startTime);
        return new AnimationCurve(new CurveKey(startTime, startValue, slope, slope), new CurveKey(endTime, endValue, slope, slope));
    }

    /// <summary>The value at a time; 0 without keys.</summary>
    public float Evaluate(float time)
    {
        if (keys.Length < 2)
        {
            return keys.Length == 0 ? 0f : keys[0].Value;
        }
        time = Wrapped(time);
        if (time <= keys[0].Time)
        {
            return keys[0].Value;
        }
        int next = 1;
        while (next < keys.Length && keys[next].Time <= time)
        {
            next++;
        }
        return next == keys.Length ? keys[^1].Value : Between(keys[next - 1], keys[next], time);
    }

    public static AnimationCurve Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out AnimationCurve? curve) ? curve : throw new FormatException($"\"{s}\" is not a curve; write times with their values, such as \"0 0, 0.5 1, 1 0\".");

    public static bool TryParse(string? s, IFormatProvider? provider, out AnimationCurve result)
    {
        result = new AnimationCurve();
        Shape shape = Shape.Smooth;
        CurveWrap wrap = CurveWrap.Hold;
        List<CurveKey> keys = [];
        List<Shape?> shapes = [];
        foreach (string part in (s ?? "").Split(',', StringSplitOptions.TrimEntries))
        {
            string[] words = part.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            int at = 0;
            for (; keys.Count == 0 && at < words.Length && char.IsLetter(words[at][0]); at++)
            {
                if (Enum.TryParse(words[at], ignoreCase: true, out Shape named))
                {
                    shape = named;
                }
                else if (!Enum.TryParse(words[at], ignoreCase: true, out wrap))
                {
                    return false;
                }
            }
            if (ReadKey(words.AsSpan(at), out Shape? following) is not { } key || (keys.Count > 0 && key.Time <= keys[^1].Time))
            {
                return false;
            }
            keys.Add(key);
            shapes.Add(following ?? (words.Length - at == 4 ? null : shape));
        }
        result = new AnimationCurve(wrap, WithTangents(keys, shapes));
        return true;
    }

    /// <summary>Reads "time value", with a shape or two tangents after it; without a shape, null tells nothing or tangents.</summary>
    private static CurveKey? ReadKey(ReadOnlySpan<string> words, out Shape? following)
    {
        following = null;
        Span<float> numbers = stackalloc float[4];
        int count = words.Length == 3 ? 2 : words.Length;
        if (count is not (2 or 4) || (words.Length == 3 && !Read(words[2], out following)))
        {
            return null;
        }
        for (int i = 0; i < count; i++)
        {
            if (!PlainText.TryNumber(words[i], out numbers[i]) || !float.IsFinite(numbers[i]))
            {
                return null;
            }
        }
        return new CurveKey(numbers[0], numbers[1], numbers[2], numbers[3]);

        static bool Read(string word, out Shape? shape)
        {
            bool isShape = Enum.TryParse(word, ignoreCase: true, out Shape named) && char.IsLetter(word[0]);
            shape = isShape ? named : null;
            return isShape;
        }
    }

    /// <summary>Works out the tangents of the keys that name none.</summary>
    private static CurveKey[] WithTangents(List<CurveKey> keys, List<Shape?> shapes)
    {
        var shaped = new CurveKey[keys.Count];
        for (int i = 0; i < shaped.Length; i++)
        {
            float before = i == 0 ? 0f : Slope(keys[i - 1], keys[i]);
            float after = i == keys.Count - 1 ? 0f : Slope(keys[i], keys[i + 1]);
            // A smooth key is level where the curve turns, so that it never swings beyond its keys.
            float smooth = before * after <= 0f ? 0f : 2f * before * after / (before + after);
            Shape? arriving = i == 0 ? null : shapes[i - 1];
            shaped[i] = keys[i] with
            {
                InTangent = shapes[i] is null ? keys[i].InTangent : arriving == Shape.Linear ? before : smooth,
                OutTangent = shapes[i] switch
                {
                    null => keys[i].OutTangent,
                    Shape.Linear => after,
                    Shape.Step => float.PositiveInfinity,
                    _ => smooth,
                },
            };
        }
        return shaped;

        static float Slope(CurveKey from, CurveKey to) => (to.Value - from.Value) / (to.Time - from.Time);
    }

    private float Wrapped(float time)
    {
        float start = keys[0].Time;
        float length = keys[^1].Time - start;
        if (Wrap == CurveWrap.Hold || length <= 0f || (time >= start && time <= keys[^1].Time))
        {
            return time;
        }
        float cycles = (time - start) / length;
        float whole = MathF.Floor(cycles);
        float rest = (cycles - whole) * length;
        return Wrap == CurveWrap.PingPong && whole % 2f != 0f ? start + length - rest : start + rest;
    }

    private static float Between(CurveKey from, CurveKey to, float time)
    {
        if (!float.IsFinite(from.OutTangent) || !float.IsFinite(to.InTangent))
        {
            return from.Value;
        }
        float length = to.Time - from.Time;
        float t = (time - from.Time) / length;
        float t2 = t * t;
        float t3 = t2 * t;
        return (((2f * t3) - (3f * t2) + 1f) * from.Value) + ((t3 - (2f * t2) + t) * length * from.OutTangent)
            + (((-2f * t3) + (3f * t2)) * to.Value) + ((t3 - t2) * length * to.InTangent);
    }
}
