namespace Brindlemoor.Screens;

/// <summary>One run of the level bar: the level beside it, and from where to where it fills.</summary>
public readonly record struct LevelBar(int Level, float From, float To)
{
    /// <summary>
    /// The runs from one total of points to a higher one: up to the top of each level that is left behind, then to the place
    /// within the last. The highest level is always full.
    /// </summary>
    public static IEnumerable<LevelBar> Runs(int before, int now)
    {
        UserRank last = UserRankData.GetUserRankByValue(now);
        float from = ShareOf(UserRankData.GetUserRankByValue(before), before);
        for (int level = UserRankData.GetUserRankByValue(before).RankID; level < last.RankID; level++)
        {
            yield return new LevelBar(level, from, 1f);
            from = 0f;
        }
        float to = ShareOf(last, now);
        yield return new LevelBar(last.RankID, to < 1f ? from : 1f, to);
    }

    /// <summary>How many points are missing for the next level; 0 at the highest.</summary>
    public static int GetMissing(int points) => Math.Max(UserRankData.GetNextRank(UserRankData.GetUserRankByValue(points).RankID).Value - points, 0);

    private static float ShareOf(UserRank level, int points)
    {
        int next = UserRankData.GetNextRank(level.RankID).Value;
        return next == level.Value ? 1f : (float)(points - level.Value) / (next - level.Value);
    }
}
