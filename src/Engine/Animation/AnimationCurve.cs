using System.Linq;

namespace Engine;

/// <summary>
/// A value over time, as a curve through keys. In content it is a text: "0 0, 0.3 1.2, 1 1" are three times with their values. Words
/// at the beginning set the shape between the keys ("smooth", the default, "linear" or "step") and what happens outside them ("loop",
/// "pingpong"). A key can set the shape after it ("0.3 1.2 linear") or its two tangents ("0.3 1.2 0 2").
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

    /// <summary>Creates a curve without keys, which is 0 everywhere.</summary>
    public AnimationCurve()
        : this(CurveWrap.Hold)
    {
    }

    /// <summary>Creates a curve through keys, given in any order.</summary>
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

    /// <summary>Creates a straight line from one value to another.</summary>
    public static AnimationCurve CreateLine(float startTime, float startValue, float endTime, float endValue)
    {
        float slope = endTime == startTime ? 0f : (endValue - startValue) / (endTime - startTime);
        return new AnimationCurve(new CurveKey(startTime, startValue, slope, slope), new CurveKey(endTime, endValue, slope, slope));
    }

    /// <summary>Returns the value at a time; 0 without keys.</summary>
    public float Evaluate(float time)
    {
        if (keys.Length < 2)
        {
            return keys.Length == 0 ? 0f : keys[0].Value;
        }
        time = WrapTime(time);
        if (time <= keys[0].Time)
        {
            return keys[0].Value;
        }
        int next = 1;
        while (next < keys.Length && keys[next].Time <= time)
        {
            next++;
        }
        return next == keys.Length ? keys[^1].Value : Interpolate(keys[next - 1], keys[next], time);
    }

    public static AnimationCurve Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out AnimationCurve? curve)
            ? curve
            : throw new FormatException($"\"{s}\" is not a curve; write times with their values, such as \"0 0, 0.5 1, 1 0\".");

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
            int wordIndex = 0;
            for (; keys.Count == 0 && wordIndex < words.Length && char.IsLetter(words[wordIndex][0]); wordIndex++)
            {
                if (Enum.TryParse(words[wordIndex], ignoreCase: true, out Shape named))
                {
                    shape = named;
                }
                else if (!Enum.TryParse(words[wordIndex], ignoreCase: true, out wrap))
                {
                    return false;
                }
            }
            if (ReadKey(words.AsSpan(wordIndex), out Shape? shapeAfter) is not { } key || (keys.Count > 0 && key.Time <= keys[^1].Time))
            {
                return false;
            }
            keys.Add(key);
            // Null means that the key sets its own tangents.
            shapes.Add(shapeAfter ?? (words.Length - wordIndex == 4 ? null : shape));
        }
        result = new AnimationCurve(wrap, CalculateTangents(keys, shapes));
        return true;
    }

    /// <summary>Reads "time value", optionally followed by a shape or by two tangents. <paramref name="shapeAfter"/> is null if there is no shape.</summary>
    private static CurveKey? ReadKey(ReadOnlySpan<string> words, out Shape? shapeAfter)
    {
        shapeAfter = null;
        Span<float> numbers = stackalloc float[4];
        int count = words.Length == 3 ? 2 : words.Length;
        if (count is not (2 or 4) || (words.Length == 3 && !TryReadShape(words[2], out shapeAfter)))
        {
            return null;
        }
        for (int i = 0; i < count; i++)
        {
            if (!ValueParser.TryParseNumber(words[i], out numbers[i]) || !float.IsFinite(numbers[i]))
            {
                return null;
            }
        }
        return new CurveKey(numbers[0], numbers[1], numbers[2], numbers[3]);

        static bool TryReadShape(string word, out Shape? shape)
        {
            bool isShape = Enum.TryParse(word, ignoreCase: true, out Shape named) && char.IsLetter(word[0]);
            shape = isShape ? named : null;
            return isShape;
        }
    }

    /// <summary>Calculates the tangents of the keys that don't set their own.</summary>
    private static CurveKey[] CalculateTangents(List<CurveKey> keys, List<Shape?> shapes)
    {
        var shaped = new CurveKey[keys.Count];
        for (int i = 0; i < shaped.Length; i++)
        {
            float slopeBefore = i == 0 ? 0f : GetSlope(keys[i - 1], keys[i]);
            float slopeAfter = i == keys.Count - 1 ? 0f : GetSlope(keys[i], keys[i + 1]);
            // A smooth key is level where the curve turns, so that the curve never goes beyond its keys.
            float smoothSlope = slopeBefore * slopeAfter <= 0f ? 0f : 2f * slopeBefore * slopeAfter / (slopeBefore + slopeAfter);
            Shape? shapeBefore = i == 0 ? null : shapes[i - 1];
            shaped[i] = keys[i] with
            {
                InTangent = shapes[i] is null ? keys[i].InTangent : shapeBefore == Shape.Linear ? slopeBefore : smoothSlope,
                OutTangent = shapes[i] switch
                {
                    null => keys[i].OutTangent,
                    Shape.Linear => slopeAfter,
                    Shape.Step => float.PositiveInfinity,
                    _ => smoothSlope,
                },
            };
        }
        return shaped;

        static float GetSlope(CurveKey from, CurveKey to) => (to.Value - from.Value) / (to.Time - from.Time);
    }

    private float WrapTime(float time)
    {
        float start = keys[0].Time;
        float length = keys[^1].Time - start;
        if (Wrap == CurveWrap.Hold || length <= 0f || (time >= start && time <= keys[^1].Time))
        {
            return time;
        }
        float cycles = (time - start) / length;
        float wholeCycles = MathF.Floor(cycles);
        float timeInCycle = (cycles - wholeCycles) * length;
        return Wrap == CurveWrap.PingPong && wholeCycles % 2f != 0f ? start + length - timeInCycle : start + timeInCycle;
    }

    private static float Interpolate(CurveKey from, CurveKey to, float time)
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
