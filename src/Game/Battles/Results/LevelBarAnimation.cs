namespace Brindlemoor.Screens;

/// <summary>One animation of the level bar: the level to show, and the filled share at its start and end.</summary>
public readonly record struct LevelBarAnimation(int Level, float From, float To)
{
    /// <summary>
    /// Returns the animations from one number of points to a higher one: to the end of the bar for each completed level, then to the
    /// position within the last. At the highest level the bar is always full.
    /// </summary>
    public static IEnumerable<LevelBarAnimation> CreateAll(int before, int now)
    {
        UserRank last = UserRankData.GetUserRankByValue(now);
        float startShare = GetProgress(UserRankData.GetUserRankByValue(before), before);
        for (int level = UserRankData.GetUserRankByValue(before).RankID; level < last.RankID; level++)
        {
            yield return new LevelBarAnimation(level, startShare, 1f);
            startShare = 0f;
        }
        float endShare = GetProgress(last, now);
        yield return new LevelBarAnimation(last.RankID, endShare < 1f ? startShare : 1f, endShare);
    }

    /// <summary>Returns the points missing for the next level; 0 at the highest.</summary>
    public static int GetPointsToNextLevel(int points) => Math.Max(UserRankData.GetNextRank(UserRankData.GetUserRankByValue(points).RankID).Value - points, 0);

    private static float GetProgress(UserRank level, int points)
    {
        int next = UserRankData.GetNextRank(level.RankID).Value;
        return next == level.Value ? 1f : (float)(points - level.Value) / (next - level.Value);
    }
}
