using System.Security.Cryptography;

namespace Backend.Progress;

/// <summary>How the invented players do in a contest: each fights a few times, when it suits them. The same whenever it is asked.</summary>
internal static class RivalScore
{
    private const int PointsOfAFight = 5000;

    /// <summary>What a rival has reached when a part of the contest's time is over, and the part at which this was.</summary>
    public static (int Value, double Time) At(Rivalry rivalry, Guid rival, DateTime contest, double passed)
    {
        byte[] luck = SHA256.HashData([.. rival.ToByteArray(), .. BitConverter.GetBytes(contest.Ticks)]);
        int end = rivalry.Lowest + (int)((rivalry.Highest - rivalry.Lowest) * Math.Pow(Draw(0), 3));
        int fights = 1 + (end / PointsOfAFight);
        (double first, double last) = (0.02 + (0.6 * Math.Pow(Draw(1), 2)), 0.7 + (0.29 * Draw(2)));
        double pause = (last - first) / Math.Max(fights - 1, 1);
        int fought = passed < first ? 0 : Math.Min(1 + (int)((passed - first) / pause), fights);
        return ((int)((long)end * fought / fights), first + (Math.Max(fought - 1, 0) * pause));

        double Draw(int place) => BitConverter.ToUInt32(luck, place * sizeof(uint)) / (double)uint.MaxValue;
    }
}
