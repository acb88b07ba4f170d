using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Veltrix.Items;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests;

/// <summary>The commands by which developers get somewhere in the game without playing there.</summary>
public sealed class ConsoleCommandTests
{
    private const int Otter = 17002;

    [Theory]
    [InlineData(true, "Game Victory")]
    [InlineData(false, "Game Defeat")]
    public void A_battle_ends_as_it_is_told(bool isWon, string answer)
    {
        using var run = new Battles.BattleRun();
        var developer = new TypingDeveloper(run.Game);
        Assert.Equal("Battle Manager Not Found!", developer.Enter("Game Win 1"));
        DifficultyLevel difficulty = FirstLand._DifficultyLevels[0];
        LevelData level = difficulty._Levels[0];
        run.Enter(FirstLand, difficulty, level);
        developer.Enter("Character Dodge p-1 180");
        Assert.All(Manager._UserCharacters, static hero => Assert.Equal(180f, hero.pCurrentStats._Dodge.pCurrentValue));
        for (int wave = 1; wave < level._Waves.Length; wave++)
        {
            // In the middle of a turn.
            developer.Enter("Game Auto 0.01");
            run.Hand.Wait(0.5f);
            developer.Enter("Game WinWave");
            run.PlayUntil(() => Manager.pCurrentWave == wave && Manager.pBattle.Guard.IsFighting, "the next wave");
        }
        Assert.Equal("Enter Value 1/0", developer.Enter("Game Win 2"));
        Assert.Equal(answer, developer.Enter(isWon ? "Game Win 1" : "Game Win 0"));
        Assert.Equal("Battle Manager Not Found!", developer.Enter("Game Win 1"));
        run.PlayUntil(static () => Manager._UiBattle!._EndTapWidget!.pVisible, "the way out");
        run.Tap(Manager._UiBattle!._EndTapWidget!);
        Battles.ResultRun.LeaveResults(run.Game);
        Assert.Equal(isWon, PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(FirstLand, difficulty, level));
    }

    [Fact]
    public void The_player_is_put_at_a_level_that_exists()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        developer.Enter("Unlock Level 3 2");
        Assert.Equal("0 15, 1 2", Progress);
        Assert.Equal("Land data not found!", developer.Enter("Unlock Level 3 0"));
        Assert.Equal("Land data not found!", developer.Enter("Unlock Level 3 99"));
        developer.Enter("Unlock Level 0");
        developer.Enter("Unlock Level 999");
        Assert.Equal("0 15, 1 2", Progress);
        developer.Enter("Unlock Level 5");
        Assert.Equal("0 15, 1 4", Progress);
    }

    /// <summary>Without a developer's services nothing is given, and the console must not say so.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Characters_are_there_when_the_console_says_so(bool isDeveloper)
    {
        using var stage = new HubStage(isDeveloper: isDeveloper);
        var developer = new TypingDeveloper(stage.Run);
        Assert.Equal("Invalid character id 5", developer.Enter("Character add 5"));
        foreach (string line in new[] { "Character add 17002", "Character add all" })
        {
            (int otters, int cards) = CountCards();
            developer.Enter(line);
            stage.Run.PlayUntil(() => developer.Answer.Length > 0, "the answer");
            Assert.Equal(isDeveloper, developer.Answer == "Character(s) Added");
            (int Otters, int Cards) now = CountCards();
            Assert.Equal(isDeveloper ? otters + 1 : otters, now.Otters);
            Assert.Equal(isDeveloper, now.Cards > cards);
            CommonInventoryData.ReInit();
            stage.Run.PlayUntil(static () => CommonInventoryData.pIsReady, "the services' own list");
            Assert.Equal(now, CountCards());
        }
    }

    [Fact]
    public void Missions_are_exchanged_and_begin_anew()
    {
        using var stage = new HubStage();
        var developer = new TypingDeveloper(stage.Run);
        stage.Run.PlayUntil(static () => RewardManager.pInstance!.pActiveMissions is { _ActiveMissions.Count: > 1 } && RedeemableAchievements.pIsReady, "the missions");
        List<DailyMissionTask> missions = RewardManager.pInstance!.pActiveMissions!._ActiveMissions;
        string?[] before = [.. missions.Select(static mission => mission._TaskCode)];
        DailyRewardsStatsImportData wanted = DataManager.RowsOf(DataManager.pInstance!.GetDailyRewardsData()).First(row => !before.Contains(row._TaskCode));
        Assert.Equal("Task not found", developer.Enter("DailyQuest Set nothing 1"));
        Assert.Equal("Task not found", developer.Enter($"DailyQuest Set {wanted._TaskCode} 99"));
        Assert.Equal("", developer.Enter($"DailyQuest Set {wanted._TaskCode} 1"));
        Assert.Equal([before[0], wanted._TaskCode, .. before[2..]], missions.Select(static mission => mission._TaskCode));
        Assert.Equal(wanted._TaskCode, MissionRows.Read("activedailymissions")!._ActiveMissions[1]._TaskCode);

        developer.Enter($"AchCheat Set {wanted._AchievementTaskId}");
        Assert.Equal(1, Count(stage, wanted));
        developer.Enter($"AchCheat reset {wanted._AchievementInfoID}");
        Assert.Equal(0, Count(stage, wanted));
    }

    private static string Progress => string.Join(", ", PlayerProgress.GetPlayerProgress()!._LandsProgress.Select(static land => $"{land._LandIndex} {land._CurrentLevelIndex}"));

    private static (int Otters, int Cards) CountCards()
    {
        UserItemData[] cards = CommonInventoryData.pInstance!.GetItems(Brindlemoor.Items.ItemCategory.CHARACTER_CATEGORYID) ?? [];
        return (cards.Count(static card => card.Item.ItemID == Otter), cards.Length);
    }

    /// <summary>How far the services say that the player is.</summary>
    private static int Count(HubStage stage, DailyRewardsStatsImportData row)
    {
        stage.Run.Hand.Wait(1f);
        bool isFetched = false;
        RedeemableAchievements.OnGetAchievmentStatus += () => isFetched = true;
        RedeemableAchievements.GetAchievements();
        stage.Run.PlayUntil(() => isFetched, "the achievements");
        return RedeemableAchievements.FindAchievementInfo(row._AchievementTaskGroupId)!.pCounter;
    }
}
