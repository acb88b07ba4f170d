using System.Security.Cryptography;

namespace Backend.Progress;

/// <summary>
/// Calculates the scores of the invented players in a contest. Each of them has a few fights at different times; repeated calls give
/// the same result.
/// </summary>
internal static class RivalScore
{
    private const int PointsPerFight = 5000;

    /// <summary>Returns a rival's score after a fraction of the contest's time (0 to 1), and the fraction after which it was reached.</summary>
    public static (int Value, double Time) Calculate(Rivalry rivalry, Guid rival, DateTime contestStart, double elapsed)
    {
        byte[] randomBytes = SHA256.HashData([.. rival.ToByteArray(), .. BitConverter.GetBytes(contestStart.Ticks)]);
        int finalScore = rivalry.Lowest + (int)((rivalry.Highest - rivalry.Lowest) * Math.Pow(GetFraction(0), 3));
        int fightCount = 1 + (finalScore / PointsPerFight);
        (double first, double last) = (0.02 + (0.6 * Math.Pow(GetFraction(1), 2)), 0.7 + (0.29 * GetFraction(2)));
        double pause = (last - first) / Math.Max(fightCount - 1, 1);
        int finishedFights = elapsed < first ? 0 : Math.Min(1 + (int)((elapsed - first) / pause), fightCount);
        return ((int)((long)finalScore * finishedFights / fightCount), first + (Math.Max(finishedFights - 1, 0) * pause));

        double GetFraction(int index) => BitConverter.ToUInt32(randomBytes, index * sizeof(uint)) / (double)uint.MaxValue;
    }
}
