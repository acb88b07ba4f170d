/*
 * Checks the path of an achievement from the game's report through the backend to a reward that
 * can be claimed once. Each test sets up a HubStage, causes progress by a direct report, by play
 * or by a grant in the backend, and waits until the reward or the count appears. Fetch and Redeem
 * turn the game's callbacks into calls that return when the answer is there. CountLands reads the
 * backend's own table, so it sees what has arrived and not what the game believes.
 */
using System.IO;
using Backend.Faults;
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Play.Tests.Battles;
using Veltrix.Achievement;

namespace Play.Tests;

/// <summary>Tests that achievements which the game reports are rewarded.</summary>
public sealed class AchievementTests
{
    /// <summary>
    /// These numbers are task groups. They appear as AchievementTaskGroupID, in the names of the
    /// claim keys and in the backend's taskCount table.
    /// </summary>
    private const int RareHeroes = 6305;
    private const int FinishedLands = 6306;
    private const int SummonsLearned = 6301;
    private const int CommonAlbum = 6311;
    private const int RareAlbum = 6312;
    private const int EpicAlbum = 6313;

    [Fact]
    public void A_reward_stays_claimable_after_an_error_and_is_granted_once()
    {
        using var stage = new HubStage();
        AchievementManager.pInstance!.SetAchievement(AchievementType.COLLECT_RARE);
        stage.Run.WaitUntil(static () => RedeemableAchievements.FindClaimableReward(RareHeroes) is not null);
        Assert.True(PlayerPairData.pPairData!.KeyExists($"achievementtaskclaiminfo{RareHeroes}"));
        AchievementTaskInfo progress = RedeemableAchievements.FindAchievementInfo(RareHeroes)!;
        // A single report is enough for level 1, whose reward can be claimed while the counter
        // stands at 1 and the target at 10.
        Assert.Equal((1, 10, 1), (progress.pCounter, progress.pTargetValue, progress.pLevel));
        UserAchievementTask task = Assert.Single(RedeemableAchievements.GetClaimableAchievements(), static task => task.AchievementTaskGroupID == RareHeroes);

        int coins = Money.pGameCurrency;
        // The fault hits one claim. The first Redeem gives nothing and leaves status and coins
        // alone, the second pays 200, and the third gives nothing because the reward has been
        // taken.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "RedeemUserAchievementTaskReward", Times: 1));
        Assert.Empty(Redeem(stage, task));
        Assert.Equal((RedeemStatus.Available, coins), (RedeemableAchievements.GetRedeemStatus(task), Money.pGameCurrency));
        Assert.Equal(200, Assert.Single(Redeem(stage, task)).Amount);
        Assert.Equal((RedeemStatus.Redeemed, coins + 200), (RedeemableAchievements.GetRedeemStatus(task), Money.pGameCurrency));
        Assert.Empty(Redeem(stage, task));
        // Asking the server again shows that the claim is recorded there and not just in the
        // game's memory.
        Fetch(stage);
        Assert.Equal(RedeemStatus.Redeemed, RedeemableAchievements.GetRedeemStatus(task));
    }

    [Fact]
    public void A_hero_summoned_without_the_lesson_completes_the_achievement_for_learning_it()
    {
        using var stage = new HubStage(hasLessons: true);
        stage.WaitFor<UiMainHub>();
        UserState.AddTutorial("LevelSelection");
        NoticeRun.WinLevels(2);
        NoticeRun.ReenterHub();
        stage.Run.PassNotices();
        stage.WaitFor<UiMainHub>();
        stage.Run.Hand.Wait(1f);
        stage.Run.Tap("Summons");
        stage.Run.Hand.Tap(stage.WaitFor<UiCharacterSummon>()._CommonTokenWidget!.FindWidget("Seal")!);
        stage.Run.ViewSummonedHero();
        // The test reports nothing itself, so the progress has to come from the summon.
        stage.Run.WaitUntil(static () => RedeemableAchievements.FindClaimableReward(SummonsLearned) is not null);
    }

    /// <summary>The server hadn't confirmed the report yet. If the progress was lost, the difficulty is completed again.</summary>
    [Fact]
    public void A_completed_difficulty_counts_once_even_if_the_game_is_killed()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-land-");
        string playedFolder = folder.CreateSubdirectory("played").FullName;
        string killedFolder = Path.Combine(folder.FullName, "left");
        using (var stage = new HubStage(playedFolder))
        {
            // Without an answer the report stays unconfirmed, and the game still has it pending
            // when the folder is copied.
            stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "SetUserAchievementTask"));
            CompleteFirstDifficulty();
            // The copy is made while the stage is still running. Whatever the game would save when
            // it is closed is therefore missing from it, as after a kill.
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        using (var stage = new HubStage(killedFolder))
        {
            stage.Run.WaitUntil(() => CountLands(stage) == 1);
            CompleteFirstDifficulty();
            // The second report must have been dealt with before the count is read. Otherwise 1
            // could be seen too early, before a wrong 2 had arrived.
            stage.Run.WaitUntil(static () => AchievementSteps.Kind.pCalls.Count == 0);
            Assert.Equal(1, CountLands(stage));
        }
        folder.Delete(recursive: true);

        static void CompleteFirstDifficulty()
        {
            LandData land = GameData.pInstance!._LandData[0];
            PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
            // Level indexes start at 0, so the last of ten levels has index 9. The progress is set
            // to that level first, and then the land is updated and sent to the server.
            progress.UpdateLandProgress(land._DifficultyLevels[0]._Levels.Length - 1, landIndex: 0);
            progress.UpdateLandProgress(land, syncToServer: true);
        }
    }

    [Fact]
    public void A_completed_difficulty_counts_although_the_game_is_closed_on_the_result_screen()
    {
        using var stage = new HubStage(canRestart: true);
        SelectedLevelInfo level = HubStage.FirstLevel;
        level._Level = level._Difficulty!._Levels[^1];
        // The selection points at the last level by now. Its index serves as the number of levels
        // to win beforehand, which leaves just that one to fight.
        NoticeRun.WinLevels(level.pLevelIndex);
        stage.Run.Hand.Wait(1f);
        HubStage.Hub.SetState(HubState.BATTLE, level, BattleRun.MakeParty());
        stage.Run.WaitUntil(static () => BattleManager.pInstance != null && BattleRun.Manager.pBattle.Guard.IsFighting);
        stage.Run.End(isWon: true);
        stage.Run.WaitForVictory();
        // The restart comes while the result screen is open, so the count cannot depend on the
        // player tapping on.
        stage.Restart();
        stage.Run.WaitUntil(() => CountLands(stage) == 1);
    }

    [Fact]
    public void Other_players_see_every_achievement_that_one_report_completes()
    {
        using var stage = new HubStage();
        // Both tasks go out in one report, and the wait below ends when each of the two groups has
        // its own key.
        AchievementManager.pInstance!.SetAchievement(
            [.. new[] { 5305, 5306 }.Select(static task => new AchievementTask(task, "", 0, 0, AchievementOwner.USER))]);
        stage.Run.WaitUntil(static () =>
            Array.TrueForAll([RareHeroes, FinishedLands], static group => PlayerPairData.pPairData!.KeyExists($"achievementtaskclaiminfo{group}")));
    }

    /// <summary>The player has never opened the album, and got the heroes before the game counted them.</summary>
    [Fact]
    public void Album_rewards_are_claimable_as_soon_as_an_album_is_complete()
    {
        using var stage = new HubStage(canRestart: true);
        string user = UserInfo.pInstance!.UserID;
        // The first one completes the common album, together with the three common heroes of every new player. The others are rare
        // and epic.
        Ledger.Grant(
            stage.Run.Backend.State,
            Guid.Parse(user),
            coins: 0,
            gems: 0,
            [.. new[] { 17008, 17005, 17006, 17007, 17010, 17015 }.Select(static hero => new ItemAmount(hero, 1))]);
        // The heroes were granted in the backend, behind the back of the running game, which has
        // to start again to load them.
        stage.Restart();
        int[] albums = [CommonAlbum, RareAlbum, EpicAlbum];
        int[] claimable = [];
        stage.Run.WaitUntil(
            () =>
            {
                Fetch(stage);
                // Intersect drops other achievements and duplicates, so a length of 3 means that
                // all three albums are claimable.
                claimable = [.. RedeemableAchievements.GetClaimableAchievements().Select(static task => task.AchievementTaskGroupID).Intersect(albums)];
                return claimable.Length == albums.Length;
            },
            seconds: 0.5f);
        int coins = Money.pGameCurrency;
        UserAchievementTask commonAlbumTask = RedeemableAchievements.FindAchievementTask(CommonAlbum)!;
        // Arguments are evaluated from left to right: Redeem has finished before the coins are
        // read, so they include the 300.
        Assert.Equal((300, coins + 300), (Assert.Single(Redeem(stage, commonAlbumTask)).Amount, Money.pGameCurrency));
        stage.Restart();
        stage.Run.Hand.Wait(2f);
        Fetch(stage);
        Assert.Equal(
            [RareAlbum, EpicAlbum], RedeemableAchievements.GetClaimableAchievements().Select(static task => task.AchievementTaskGroupID).Intersect(albums));
    }

    /// <summary>
    /// The handler is added before the request, so that an early answer is not missed. It is
    /// removed afterwards because the event is static and would keep it beyond this call.
    /// </summary>
    private static void Fetch(HubStage stage)
    {
        bool isFetched = false;
        RedeemableAchievements.OnGetAchievmentStatus += OnFetched;
        RedeemableAchievements.GetAchievements();
        stage.Run.WaitUntil(() => isFetched);
        RedeemableAchievements.OnGetAchievmentStatus -= OnFetched;

        void OnFetched() => isFetched = true;
    }

    private static AchievementReward[] Redeem(HubStage stage, UserAchievementTask task)
    {
        // Null stands for no answer yet. A claim that pays nothing has to answer with an empty
        // array, or the wait would not end.
        AchievementReward[]? rewards = null;
        RedeemableAchievements.RedeemReward(task, response => rewards = response);
        stage.Run.WaitUntil(() => rewards is not null);
        return rewards!;
    }

    private static int CountLands(HubStage stage) =>
        stage.Run.Backend.State.QueryValue<int>($"SELECT steps FROM taskCount WHERE taskGroup = {FinishedLands}");
}
