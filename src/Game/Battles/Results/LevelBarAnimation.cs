namespace Brindlemoor.Screens;

/// <summary>One animation of the level bar: the level to show, and the filled share at its start and end.</summary>
public readonly record struct LevelBarAnimation(int Level, float From, float To)
{
    /// <summary>
    /// Returns the animations from one number of points to a higher one: to the end of the bar for each completed level, then to the
    /// position within the last. At the highest level the bar is always full.
    /// </summary>
    public static IEnumerable<LevelBarAnimation> CreateAll(int previousPoints, int currentPoints)
    {
        UserRank currentRank = UserRankData.GetUserRankByValue(currentPoints);
        float startFraction = GetProgress(UserRankData.GetUserRankByValue(previousPoints), previousPoints);
        for (int level = UserRankData.GetUserRankByValue(previousPoints).RankID; level < currentRank.RankID; level++)
        {
            yield return new LevelBarAnimation(level, startFraction, 1f);
            startFraction = 0f;
        }
        float endFraction = GetProgress(currentRank, currentPoints);
        yield return new LevelBarAnimation(currentRank.RankID, endFraction < 1f ? startFraction : 1f, endFraction);
    }

    /// <summary>Returns the points missing for the next level; 0 at the highest.</summary>
    public static int GetPointsToNextLevel(int points) => Math.Max(UserRankData.GetNextRank(UserRankData.GetUserRankByValue(points).RankID).Value - points, 0);

    private static float GetProgress(UserRank level, int points)
    {
        int next = UserRankData.GetNextRank(level.RankID).Value;
        return next == level.Value ? 1f : (float)(points - level.Value) / (next - level.Value);
    }
}
