using System.Linq;

namespace Support;

/// <summary>How loud a recording is to the ear, in LUFS, as ITU-R BS.1770 measures it: pauses don't count.</summary>
public static class Loudness
{
    private const float Silence = -70f;

    /// <summary>How far below the mean a moment counts as a pause.</summary>
    private const float Pause = 10f;

    /// <summary>A moment is 0.4 seconds long, and the next one begins a quarter of it later.</summary>
    private const int Step = SoundRecording.SampleRate / 10;
    private const int StepsAMoment = 4;

    /// <summary>Measures stereo samples at the rate of a <see cref="SoundRecording"/>.</summary>
    public static float Of(ReadOnlySpan<float> samples)
    {
        double[] steps = new double[samples.Length / 2 / Step];
        for (int channel = 0; channel < 2; channel++)
        {
            // The head reflects high tones; low ones are heard less.
            var shelf = new Filter(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
            var highPass = new Filter(1.0, -2.0, 1.0, -1.99004745483398, 0.99007225036621);
            for (int i = 0; i < steps.Length * Step; i++)
            {
                double heard = highPass.Next(shelf.Next(samples[(i * 2) + channel]));
                steps[i / Step] += heard * heard / Step;
            }
        }
        List<double> moments = [];
        for (int i = 0; i + StepsAMoment <= steps.Length; i++)
        {
            moments.Add(steps.AsSpan(i, StepsAMoment).ToArray().Average());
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
