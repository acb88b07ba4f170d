/*
 * Parses curves and colour ramps from text and compares values at chosen times with results worked
 * out by hand. Nothing here needs a runtime, because parsing and evaluation depend only on the
 * text and the time.
 */
namespace Engine.Tests.Animation;

public sealed class CurveTests
{
    /// <summary>
    /// Expected values are pairs of time and value. Smooth keys are flat at both ends, so a quarter
    /// of the way to 10 gives 1.5625. Between slopes of 10 and 30 the middle key gets 15, their
    /// harmonic mean, hence 3.125 and 26.875. Two extra numbers are the slopes into and out of a
    /// key, and a word after a key shapes the stretch that follows it.
    /// </summary>
    [Theory]
    [InlineData("0 0, 1 10", "-1:0 0:0 0.5:5 1:10 2:10")]
    [InlineData("linear 0 0, 1 10, 2 0", "0.25:2.5 1.5:5")]
    [InlineData("0 0, 1 10", "0.25:1.5625")]
    [InlineData("0 0, 1 10, 2 40", "0.5:3.125 1.5:26.875")]
    [InlineData("step 0 1, 1 2", "0.99:1 1:2")]
    [InlineData("0 0 linear, 1 10 step, 2 0", "0.5:5 1.5:10 2:0")]
    [InlineData("linear loop 0 0, 1 10", "1.5:5 -0.25:7.5 3:0")]
    [InlineData("linear pingpong 0 0, 1 10", "1.25:7.5 2.25:2.5")]
    [InlineData("0 0 0 20, 1 10 0 0", "0.5:7.5")]
    [InlineData("4 7", "0:7 9:7")]
    public void A_curve_goes_through_its_keys(string text, string expected)
    {
        AnimationCurve curve = AnimationCurve.Parse(text, null);
        foreach (string pair in expected.Split(' '))
        {
            float[] numbers = [.. pair.Split(':').Select(static n => float.Parse(n, System.Globalization.CultureInfo.InvariantCulture))];
            Assert.Equal(numbers[1], curve.Evaluate(numbers[0]), 4);
        }
    }

    [Fact]
    public void A_smooth_curve_never_swings_beyond_its_keys()
    {
        AnimationCurve curve = AnimationCurve.Parse("0 0, 0.1 10, 1 10, 1.1 3, 3 4", null);
        for (float time = 0f; time < 3f; time += 0.01f)
        {
            // The lowest key before 1 s is 0 and from there on 3, so a dip below 3 after the steep
            // fall is caught. The upper limit leaves a little room for rounding.
            Assert.InRange(curve.Evaluate(time), time < 1f ? 0f : 3f, 10.0001f);
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("0")]
    [InlineData("0 1 2 3 4")]
    [InlineData("0 1 bouncy")]
    [InlineData("wavy 0 1")]
    [InlineData("1 0, 0 1")]
    [InlineData("0 NaN")]
    public void Invalid_curves_are_refused(string text) => Assert.False(AnimationCurve.TryParse(text, null, out _));

    [Fact]
    public void A_ramp_mixes_its_colours()
    {
        // Colours without times are spread from 0 to 1, so 0.5 is the even mix. With times, 2 lies
        // midway between 1 and 3, and the alpha, given last, is mixed as well.
        Assert.Equal(new Color(0.5f, 0.5f, 0.5f, 1f), ColorRamp.Parse("White, Black", null).Evaluate(0.5f));
        ColorRamp timed = ColorRamp.Parse("1 Red, 3 #00FF00 0", null);
        Assert.Equal((Color.Red, new Color(0f, 1f, 0f, 0f), new Color(0.5f, 0.5f, 0f, 0.5f)), (timed.Evaluate(0f), timed.Evaluate(3f), timed.Evaluate(2f)));
        Assert.False(ColorRamp.TryParse("White, Nocolour", null, out _));
    }
}
