/*
 * Follows a player's progress through the two lands of a TestWorld, from the first start to a
 * completed land. Win reports victories to PlayerProgress, which stores them as JSON under the key
 * "playerProgress" in GamePairData, and the tests read back the objects or that text. Some tests
 * write the stored text themselves to see how it is read. A static callback counts the updates in
 * updateCount, so every test starts with its own world and counter, and Dispose clears the static
 * state.
 */
using Brindlemoor.Events;
using Brindlemoor.GameFlow;

namespace Game.Tests.Data;

public sealed class PlayerProgressTests : IDisposable
{
    private readonly TestWorld world = new();
    private int updateCount;

    public PlayerProgressTests() => PlayerProgress.OnPlayerProgressUpdated = () => updateCount++;

    /// <summary>
    /// The callback and the achievement list are static and would otherwise reach into the next
    /// test.
    /// </summary>
    public void Dispose()
    {
        PlayerProgress.OnPlayerProgressUpdated = null;
        RedeemableAchievements.pAchievementTaskInfo.Clear();
        world.Dispose();
    }

    [Fact]
    public void A_new_player_starts_in_the_first_land_and_nothing_is_saved_yet()
    {
        LandData forest = world.Data._LandData[0];
        PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
        Assert.True(progress.IsLandUnlocked(forest));
        Assert.False(progress.IsLandUnlocked(world.Data._LandData[1]));
        Assert.Equal("Easy1", progress.GetCurrentLevel(forest, forest._DifficultyLevels[0])!._Name);
        // Reading the progress creates the start state in memory only; the key appears with the
        // first win.
        Assert.False(GamePairData.pPairData!.KeyExists("playerProgress"));
    }

    [Fact]
    public void Winning_leads_through_the_difficulties_and_unlocks_the_next_land()
    {
        LandData forest = world.Data._LandData[0];
        DifficultyLevel easy = forest._DifficultyLevels[0];
        DifficultyLevel medium = forest._DifficultyLevels[1];
        Win(forest, 1);
        // _CurrentLevelIndex counts through all difficulties of a land. With 2, 2 and 3 levels,
        // index 1 is Easy2 and index 2 is the first level of Medium.
        Assert.Equal("""{"_LandsProgress":[{"_LandIndex":0,"_CurrentLevelIndex":1}]}""", GamePairData.pPairData!.GetStringValue("playerProgress", ""));
        Win(forest, 1);
        PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
        Assert.Equal(medium, progress.GetCurrentDifficulty(forest));
        Assert.True(progress.IsLevelCompleted(forest, easy, easy._Levels[1]));
        Assert.False(progress.IsLevelCompleted(forest, medium, medium._Levels[0]));
        // For a finished difficulty the current level remains its last one, while a difficulty not
        // reached yet has none.
        Assert.Equal("Easy2", progress.GetCurrentLevel(forest, easy)!._Name);
        Assert.Null(progress.GetCurrentLevel(forest, forest._DifficultyLevels[2]));
        Assert.Equal(1, progress.GetStarCollected());
        // Finishing the first difficulty is enough to unlock the next land, which then becomes the
        // current one.
        Assert.Equal("Shore", progress.GetCurrentLand()!._Name);

        // Five more wins make seven, the number of levels in the land. The eighth win below
        // changes nothing and therefore announces nothing.
        Win(forest, 5);
        progress = PlayerProgress.GetPlayerProgress()!;
        Assert.True(progress.IsLandCompleted(forest));
        Assert.Equal(2, progress._LandsProgress.Count);
        Assert.Equal(7, updateCount);
        Win(forest, 1);
        Assert.Equal(7, updateCount);
    }

    [Fact]
    public void A_new_star_is_reported_and_the_won_level_is_saved_and_announced_once()
    {
        // The group must be set on the template before Win reads world.Data for the first time,
        // which loads the game data from it.
        world.Template._WorldStarsAchievementTaskGroupId = 5;
        RedeemableAchievements.pAchievementTaskInfo.Add(new AchievementTaskInfo { pAchievementTaskGroupID = 5, pCounter = 0 });
        Win(world.Data._LandData[0], 2);
        // The first win was announced at once. The second completes Easy and earns a star, which
        // exceeds the counter of 0, so its update waits for the report.
        Assert.Equal(1, updateCount);
        // The report gets no response.
        for (float elapsed = 0f; elapsed < 15f; elapsed += 0.3f)
        {
            world.Runtime.Step(0.3f);
        }
        // After 15 seconds without a response the win is announced all the same, and only once.
        Assert.Equal(2, updateCount);
        Assert.Equal(2, PlayerProgress.GetPlayerProgress()!._LandsProgress[0]._CurrentLevelIndex);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"_LandsProgress\":null}")]
    [InlineData("{\"_LandsProgress\":[{\"_LandIndex\":0")]
    public void Unreadable_progress_is_backed_up_and_the_player_starts_again(string text)
    {
        // The stored text is replaced by a value without a usable list, such as a null list or
        // JSON that breaks off.
        GamePairData.pPairData!.SetValue("playerProgress", text);
        Assert.Equal(0, Assert.Single(PlayerProgress.GetPlayerProgress()!._LandsProgress)._CurrentLevelIndex);
        // The default "gone" would show that no backup was made.
        Assert.Equal(text, GamePairData.pPairData.GetStringValue("playerProgress_Unreadable", "gone"));
    }

    [Fact]
    public void A_land_that_was_added_later_unlocks_for_those_past_the_first_difficulty()
    {
        // Reading Data here also loads both lands before the progress is read.
        Assert.Equal(2, world.Data._LandData.Length);
        // Index 3 lies past the two Easy levels, so the missing second land is added, and the
        // unknown field "Other" is ignored. Index 1 is still within Easy, so the second text
        // yields one land.
        GamePairData.pPairData!.SetValue("playerProgress", """{"_LandsProgress":[{"_LandIndex":0,"_CurrentLevelIndex":3,"Other":1}]}""");
        Assert.Equal(2, PlayerProgress.GetPlayerProgress()!._LandsProgress.Count);
        GamePairData.pPairData.SetValue("playerProgress", """{"_LandsProgress":[{"_LandIndex":0,"_CurrentLevelIndex":1}]}""");
        Assert.Single(PlayerProgress.GetPlayerProgress()!._LandsProgress);
    }

    private static void Win(LandData land, int levels)
    {
        for (int i = 0; i < levels; i++)
        {
            PlayerProgress.GetPlayerProgress()!.UpdateLandProgress(land, syncToServer: true);
        }
    }
}
