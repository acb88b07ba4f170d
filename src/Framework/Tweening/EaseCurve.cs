/*
 * Computes eased values: each function scales the distance from start to end by a shape factor
 * that depends on the progress, and adds it to one of the two. The functions keep no state and
 * share the delegate's signature, so they can be exchanged freely. The power, back and elastic
 * curves build on private helpers, while the in-out versions of expo, circ and bounce join their
 * one-sided versions at the middle. Only Linear and Spring clamp the progress; the other functions
 * rely on the caller to keep it from 0 to 1.
 */
namespace Veltrix.Tweening;

/// <summary>An easing function: returns the value between start and end for a progress from 0 to 1.</summary>
public delegate float CustomCurve(float start, float end, float value);

/// <summary>
/// The easing functions. EaseInExpo starts a thousandth too far, and EaseOutExpo ends a thousandth short of its target; content was
/// tuned to that.
/// </summary>
public static class EaseCurve
{
    private const float BACK = 1.70158f;
    /// <summary>
    /// The in-out curve halves the result of Back, so it needs a larger overshoot to swing out as
    /// far as the one-sided curves, about 10% of the distance.
    /// </summary>
    private const float BACK_IN_OUT = BACK * 1.525f;
    private const float ELASTIC_PERIOD = 0.3f;

    public static float Linear(float start, float end, float value) => start + ((end - start) * Math.Clamp(value, 0f, 1f));

    public static float Spring(float start, float end, float value)
    {
        // Without the clamp, a progress above 1 would give MathF.Pow a negative base with a
        // fractional exponent, which returns NaN.
        float t = Math.Clamp(value, 0f, 1f);
        float swing = MathF.Sin(t * MathF.PI * (0.2f + (2.5f * t * t * t))) * MathF.Pow(1f - t, 2.2f);
        // At t = 1 the swing and the 1.2 term are both 0, so the curve lands on the end. Before
        // that it can pass it: t = 0.5 gives a factor of about 1.05.
        return start + ((end - start) * ((swing + t) * (1f + (1.2f * (1f - t)))));
    }

    public static float EaseInQuad(float start, float end, float value) => EaseIn(start, end, value, 2);

    public static float EaseOutQuad(float start, float end, float value) => EaseOut(start, end, value, 2);

    public static float EaseInOutQuad(float start, float end, float value) => EaseInOut(start, end, value, 2);

    public static float EaseInCubic(float start, float end, float value) => EaseIn(start, end, value, 3);

    public static float EaseOutCubic(float start, float end, float value) => EaseOut(start, end, value, 3);

    public static float EaseInOutCubic(float start, float end, float value) => EaseInOut(start, end, value, 3);

    public static float EaseInQuart(float start, float end, float value) => EaseIn(start, end, value, 4);

    public static float EaseOutQuart(float start, float end, float value) => EaseOut(start, end, value, 4);

    public static float EaseInOutQuart(float start, float end, float value) => EaseInOut(start, end, value, 4);

    public static float EaseInQuint(float start, float end, float value) => EaseIn(start, end, value, 5);

    public static float EaseOutQuint(float start, float end, float value) => EaseOut(start, end, value, 5);

    public static float EaseInOutQuint(float start, float end, float value) => EaseInOut(start, end, value, 5);

    public static float EaseInSine(float start, float end, float value) => start + ((end - start) * (1f - MathF.Cos(value * MathF.PI / 2f)));

    public static float EaseOutSine(float start, float end, float value) => start + ((end - start) * MathF.Sin(value * MathF.PI / 2f));

    public static float EaseInOutSine(float start, float end, float value) => start + ((end - start) / 2f * (1f - MathF.Cos(value * MathF.PI)));

    public static float EaseInExpo(float start, float end, float value) => start + ((end - start) * MathF.Pow(2f, 10f * (value - 1f)));

    public static float EaseOutExpo(float start, float end, float value) => start + ((end - start) * (1f - MathF.Pow(2f, -10f * value)));

    public static float EaseInOutExpo(float start, float end, float value) => CombineHalves(start, end, value, EaseInExpo, EaseOutExpo);

    /// <summary>
    /// A quarter circle; a progress above 1 makes the root negative and the result NaN.
    /// </summary>
    public static float EaseInCirc(float start, float end, float value) => start + ((end - start) * (1f - MathF.Sqrt(1f - (value * value))));

    public static float EaseOutCirc(float start, float end, float value) => start + ((end - start) * MathF.Sqrt(1f - ((value - 1f) * (value - 1f))));

    public static float EaseInOutCirc(float start, float end, float value) => CombineHalves(start, end, value, EaseInCirc, EaseOutCirc);

    /// <summary>
    /// Plays EaseOutBounce backwards and measures from the end: from 0 to 100, a progress of 0.5
    /// gives 100 - 76.5625 = 23.4375.
    /// </summary>
    public static float EaseInBounce(float start, float end, float value) => end - EaseOutBounce(0f, end - start, 1f - value);

    /// <summary>
    /// Four arcs of the same parabola. Since 7.5625 is 2.75 squared, the first arc reaches the end
    /// at 1 / 2.75; each later one is centred on its offset, dips to its floor and touches the end
    /// again. For 0.5, t is about -0.045 and the factor 0.0156 + 0.75 = 0.7656.
    /// </summary>
    public static float EaseOutBounce(float start, float end, float value)
    {
        (float offset, float floor) = value switch
        {
            < 1f / 2.75f => (0f, 0f),
            < 2f / 2.75f => (1.5f / 2.75f, 0.75f),
            < 2.5f / 2.75f => (2.25f / 2.75f, 0.9375f),
            _ => (2.625f / 2.75f, 0.984375f),
        };
        float t = value - offset;
        return start + ((end - start) * ((7.5625f * t * t) + floor));
    }

    public static float EaseInOutBounce(float start, float end, float value) => CombineHalves(start, end, value, EaseInBounce, EaseOutBounce);

    public static float EaseInBack(float start, float end, float value) => start + ((end - start) * Back(value, BACK));

    public static float EaseOutBack(float start, float end, float value) => start + ((end - start) * (1f - Back(1f - value, BACK)));

    public static float EaseInOutBack(float start, float end, float value) =>
        start + ((end - start) * (value < 0.5f ? Back(2f * value, BACK_IN_OUT) / 2f : 1f - (Back(2f - (2f * value), BACK_IN_OUT) / 2f)));

    /// <summary>
    /// The swing has not quite died out at its far end (2 to the power of -10 remains as a factor),
    /// so 0 and 1 are answered directly to hit start and end exactly.
    /// </summary>
    public static float EaseInElastic(float start, float end, float value) =>
        value is 0f or 1f ? start + ((end - start) * value) : start - ((end - start) * Swing(value - 1f, 10f));

    public static float EaseOutElastic(float start, float end, float value) =>
        value is 0f or 1f ? start + ((end - start) * value) : end + ((end - start) * Swing(value, -10f));

    public static float EaseInOutElastic(float start, float end, float value)
    {
        // Runs from -1 to 1, so that the swing grows up to the middle and fades after it. At t = 0
        // Swing is -1, and both branches meet halfway between start and end.
        float t = (2f * value) - 1f;
        return value is 0f or 1f ? start + ((end - start) * value)
            : t < 0f ? start - ((end - start) * Swing(t, 10f) / 2f)
            : end + ((end - start) * Swing(t, -10f) / 2f);
    }

    private static float EaseIn(float start, float end, float value, int power) => start + ((end - start) * Power(value, power));

    private static float EaseOut(float start, float end, float value, int power) => start + ((end - start) * (1f - Power(1f - value, power)));

    /// <summary>
    /// The second half mirrors the first: with power 2, a progress of 0.25 gives 0.125 and 0.75
    /// gives 0.875.
    /// </summary>
    private static float EaseInOut(float start, float end, float value, int power) =>
        start + ((end - start) * (value < 0.5f ? Power(2f * value, power) / 2f : 1f - (Power(2f - (2f * value), power) / 2f)));

    /// <summary>Uses one curve for the first half and another for the second half.</summary>
    private static float CombineHalves(float start, float end, float value, CustomCurve first, CustomCurve second)
    {
        float middle = (start + end) / 2f;
        // Each half gets its own progress from 0 to 1: 0.25 becomes 0.5 in the first curve, and
        // 0.75 becomes 0.5 in the second.
        return value < 0.5f ? first(start, middle, 2f * value) : second(middle, end, (2f * value) - 1f);
    }

    private static float Power(float value, int power)
    {
        float result = value;
        for (int i = 1; i < power; i++)
        {
            result *= value;
        }
        return result;
    }

    /// <summary>
    /// Is 0 at t = 0 and 1 at t = 1, but negative in between while t is below overshoot /
    /// (overshoot + 1), about 0.63 for BACK. This makes the curve pull back first.
    /// </summary>
    private static float Back(float t, float overshoot) => t * t * (((overshoot + 1f) * t) - overshoot);

    /// <summary>
    /// A sine wave whose height changes by a power of 2; the shift by a quarter period makes it
    /// exactly -1 at t = 0.
    /// </summary>
    private static float Swing(float t, float decay) =>
        MathF.Pow(2f, decay * t) * MathF.Sin((t - (ELASTIC_PERIOD / 4f)) * 2f * MathF.PI / ELASTIC_PERIOD);
}
