using System.Linq;

namespace Support;

/// <summary>Measures how loud a recording sounds to the human ear, in LUFS. Pauses don't count.</summary>
public static class Loudness
{
    private const float Silence = -70f;

    /// <summary>Moments that are this much quieter than the average count as pauses, in LU.</summary>
    private const float Pause = 10f;

    /// <summary>Samples per step. A moment is four steps (0.4 seconds) long, and a new one begins with each step.</summary>
    private const int Step = SoundRecording.SampleRate / 10;
    private const int StepsPerMoment = 4;

    /// <summary>Returns the loudness of interleaved stereo samples with the sample rate of <see cref="SoundRecording"/>.</summary>
    public static float Of(ReadOnlySpan<float> samples)
    {
        double[] steps = new double[samples.Length / 2 / Step];
        for (int channel = 0; channel < 2; channel++)
        {
            // Weights the frequencies as the ear does: high ones more, very low ones less.
            var shelf = new Filter(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
            var highPass = new Filter(1.0, -2.0, 1.0, -1.99004745483398, 0.99007225036621);
            for (int i = 0; i < steps.Length * Step; i++)
            {
                double weightedSample = highPass.Next(shelf.Next(samples[(i * 2) + channel]));
                steps[i / Step] += weightedSample * weightedSample / Step;
            }
        }
        List<double> moments = [];
        for (int i = 0; i + StepsPerMoment <= steps.Length; i++)
        {
            moments.Add(steps.AsSpan(i, StepsPerMoment).ToArray().Average());
        }
        moments.RemoveAll(static power => Level(power) <= Silence);
        float pause = Level(moments.DefaultIfEmpty().Average()) - Pause;
        moments.RemoveAll(power => Level(power) <= pause);
        return Level(moments.DefaultIfEmpty().Average());
    }

    private static float Level(double power) => (float)(-0.691 + (10.0 * Math.Log10(power)));

    private sealed class Filter(double b0, double b1, double b2, double a1, double a2)
    {
        private double first;
        private double second;

        public double Next(double value)
        {
            double result = (b0 * value) + first;
            first = (b1 * value) - (a1 * result) + second;
            second = (b2 * value) - (a2 * result);
            return result;
        }
    }
}
