/*
 * Checks how a gain of points is split into runs of the level bar, one for each level it touches,
 * and how many points are left to the next level. The constructor hands the three ranks to
 * UserRankData as if a service had returned them. They are static state, so Dispose resets them.
 */
using Brindlemoor.Screens;
using Veltrix.Achievement;

namespace Game.Tests.Screens;

/// <summary>Tests how the level bar fills. The levels begin at 0, 100 and 300 points.</summary>
public sealed class LevelBarAnimationTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());

    public LevelBarAnimationTests() => UserRankData.WsGetEventHandler(
        AchievementService.GET_ALL_RANKS,
        ServiceEvent.COMPLETE,
        1f,
        new ArrayOfUserRank
        {
            UserRank = [.. new[] { 0, 100, 300 }.Select(static value => new UserRank { PointTypeID = UserRankType.UserRank, Value = value })],
        },
        null);

    /// <summary>
    /// At 200 points, level 2 is filled by (200 - 100) / (300 - 100) = 0.5. Exactly 100 points fill
    /// level 1 and add an empty run for level 2. The last level has no next one, so its bar stays
    /// full and 0 points are left.
    /// </summary>
    [Theory]
    [InlineData(20, 20, "1: 0.2 to 0.2", 80)]
    [InlineData(20, 50, "1: 0.2 to 0.5", 50)]
    [InlineData(90, 100, "1: 0.9 to 1, 2: 0 to 0", 200)]
    [InlineData(50, 200, "1: 0.5 to 1, 2: 0 to 0.5", 100)]
    [InlineData(50, 320, "1: 0.5 to 1, 2: 0 to 1, 3: 1 to 1", 0)]
    [InlineData(400, 500, "3: 1 to 1", 0)]
    public void Fills_level_by_level(int pointsBefore, int pointsNow, string expectedRuns, int pointsToNextLevel)
    {
        IEnumerable<string> runs = LevelBarAnimation.CreateAll(pointsBefore, pointsNow)
            .Select(static run => FormattableString.Invariant($"{run.Level}: {run.From} to {run.To}"));
        Assert.Equal(expectedRuns, string.Join(", ", runs));
        Assert.Equal(pointsToNextLevel, LevelBarAnimation.GetPointsToNextLevel(pointsNow));
    }

    public void Dispose()
    {
        UserRankData.InitRanks();
        game.Dispose();
    }
}
