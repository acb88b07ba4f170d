/*
 * Plays one account through ten victories, two summons and a training, then starts a second game
 * on the same folder and compares the two descriptions of the account. GoToBattle brings the
 * player from the current screen to the preparation of the next battle, and the helpers of
 * ResultRun end that battle and pass its rewards. GoHome has to come before Summon and Train,
 * which start from the hub's buttons. DescribeAccount turns the state of the running game into
 * text, so it is called while the game in question is still open.
 */
using System.IO;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>A player's first days, played by taps alone: ten levels with all rewards, summons and a training.</summary>
public sealed class TenLevelsTests
{
    private const int LEVELS = 10;

    /// <summary>The highest ID of an inventory entry that is compared; a new player's entries are numbered from 1.</summary>
    private const int MAX_ENTRY_ID = 500;

    [Fact]
    public void After_ten_levels_a_restart_does_not_change_the_account()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-ten-");
        string before;
        // The block closes the first game before the second opens the folder, so the second has to
        // rely on what was stored.
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            for (int level = 0; level < LEVELS; level++)
            {
                GoToBattle(run, level);
                run.Tap("Battle");
                run.WaitUntil(static () => BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting, $"battle {level + 1}");
                run.End(isWon: true);
                UiResultScreenWin results = run.WaitForVictory();
                // Next leads to the preparation of the following battle and Ok away from it, which
                // is why GoToBattle copes with several starting screens.
                run.Hand.Tap(results._NextButton.Owner.IsActive ? results._NextButton : results._OkBtn);
                // The or-pattern binds before &&, so the battle's manager has to be gone in each
                // of the three states.
                run.WaitUntil(static () =>
                    HubStage.Hub.pState is HubState.MAIN or HubState.LEVEL_SELECTION or HubState.PRE_BATTLE && Finder.OfType<BattleManager>() == null);
                run.WaitUntil(() => run.IsSceneReady("Hub"));
                run.Hand.Wait(1f);
            }
            Assert.Equal(LEVELS, PlayerProgress.GetPlayerProgress()!.GetLandProgress(0)!._CurrentLevelIndex);

            GoHome(run);
            Summon(run);
            Train(run);
            run.Tap("Main");
            run.PassNotices();
            run.Hand.Wait(2f);
            run.SaveScreenshot("ten levels later");
            before = DescribeAccount();
            Assert.Empty(run.Errors);
        }
        using (var run = new GameRun(userFolder: folder.FullName))
        {
            Assert.Null(new Newcomer(run).Start());
            Assert.Equal(before, DescribeAccount());
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Goes to the battle with this number, from whatever screen the last battle has led to.</summary>
    private static void GoToBattle(GameRun run, int number)
    {
        LandData land = FirstLand;
        // Whole division gives the difficulty and the remainder below gives the row. If a
        // difficulty had 5 levels, number 7 would be row 2 of difficulty 1. The length of the
        // first difficulty is used for the division.
        DifficultyLevel difficulty = land._DifficultyLevels[number / land._DifficultyLevels[0]._Levels.Length];
        // The steps build on one another: MAIN goes through the map to the level list, the list
        // goes to the preparation, and PRE_BATTLE skips to the last wait.
        if (HubStage.Hub.pState == HubState.MAIN)
        {
            run.PassNotices();
            run.Tap("World");
            run.WaitUntil(static () => Finder.OfType<UiWorldMap>() != null && UI._GlobalExclusiveUI == null);
            run.Hand.Wait(1f);
            run.Tap(land._Name);
        }
        if (HubStage.Hub.pState != HubState.PRE_BATTLE)
        {
            run.WaitUntil(static () => Finder.OfType<UiLevelSelect>() != null && UI._GlobalExclusiveUI == null);
            run.Hand.Wait(1f);
            UiLevelSelect levels = Finder.OfType<UiLevelSelect>()!;
            // If no row holds the first level of the wanted difficulty, the list is showing
            // another one and has to be switched.
            if (!levels._Menu.pChildWidgets.Exists(row => row.pData == difficulty._Levels[0]))
            {
                run.Hand.Tap(levels._UIDifficulty.Owner);
                run.Hand.Wait(0.5f);
                run.Tap(difficulty._Label);
                run.Hand.Wait(0.5f);
            }
            // Read after a possible switch, so that the row belongs to the wanted difficulty.
            var row = (UiLevelDetailWidget)levels._Menu.pChildWidgets[number % difficulty._Levels.Length];
            run.Hand.Tap(row);
            run.Hand.Wait(0.5f);
            run.Hand.Tap(row._ButtonGo);
        }
        run.WaitUntil(
            static () => Finder.OfType<UiPreBattle>() is var screen
                && screen != null
                && screen.pProgression != null
                && screen.pProgression._BattleButton.pInteractableInHierarchy
                && UI._GlobalExclusiveUI == null);
        run.Hand.Wait(0.5f);
    }

    private static void GoHome(GameRun run)
    {
        // Goes back one screen per pass, and not at all if the hub is already at MAIN.
        while (HubStage.Hub.pState != HubState.MAIN)
        {
            HubState state = HubStage.Hub.pState;
            run.WaitUntil(static () => HubStage.Hub.pBottomHud != null && HubStage.Hub.pBottomHud._BackButton != null);
            run.Hand.Wait(0.5f);
            run.Hand.Tap(HubStage.Hub.pBottomHud!._BackButton!);
            // Waits until the state differs from the one before the tap, so that a slow screen
            // does not get a second tap.
            run.WaitUntil(() => HubStage.Hub.pState != state, $"{state}");
            run.Hand.Wait(1f);
        }
        run.PassNotices();
    }

    private static void Summon(GameRun run)
    {
        run.Tap("Summons");
        run.WaitUntil(static () => Finder.OfType<UiCharacterSummon>() != null && UI._GlobalExclusiveUI == null);
        run.Hand.Wait(0.5f);
        UIWidget seal = Finder.OfType<UiCharacterSummon>()!._CommonTokenWidget!;
        for (int i = 0; i < 2; i++)
        {
            run.Hand.Tap(seal.FindWidget("Seal")!);
            run.ViewSummonedHero();
        }
    }

    private static void Train(GameRun run)
    {
        run.Tap("Team");
        run.WaitUntil(static () => Finder.OfType<UICharacterInventory>() != null && UI._GlobalExclusiveUI == null);
        run.Hand.Wait(0.5f);
        List<UIWidget> cards = Finder.OfType<UICharacterInventory>()!._UICharactersMenu.pChildWidgets;
        // Takes the first card whose hero is in the current party. First throws if there is none,
        // which fails the test.
        run.Hand.Tap(cards.First(static card => card.pData is UserItemData item && CharacterInventoryManager.pInstance!.pCurrentParty.Contains(item)));
        UICharacterDetails details = run.WaitFor<UICharacterDetails>();
        // Counted before the training, which uses up the card that is given away: exactly one hero
        // less has to remain.
        int heroes = CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Length;
        run.TapAndWait(details._BtnTrain!);
        run.GiveUpCard();
        run.TapAndWait(details._TrainingUI!._TrainBtn!);
        run.CloseTrainingResult();
        Assert.Equal(heroes - 1, CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Length);
        run.TapAndWait(details._BtnClose!);
    }

    /// <summary>Describes what the player owns and has reached.</summary>
    private static string DescribeAccount()
    {
        // OfType drops the IDs that have no entry, and entries with a quantity of 0 are left out.
        // Going through the IDs in ascending order gives the list a fixed order, which the
        // comparison as text needs.
        IEnumerable<string> items = Enumerable.Range(1, MAX_ENTRY_ID).Select(CommonInventoryData.pInstance.FindItemByUserInventoryID).OfType<UserItemData>()
            .Where(static entry => entry.Quantity > 0)
            .Select(static entry =>
                $"{entry.UserInventoryID}: {entry.Quantity} {entry.Item.ItemName} {DataManager.GetLevel(entry)} {DataManager.GetStarLevel(entry)}");
        int levels = PlayerProgress.GetPlayerProgress()!.GetLandProgress(0)!._CurrentLevelIndex;
        return string.Join('\n', [
            $"{Money.pGameCurrency} coins, {Money.pCashCurrency} gems, {UserRankData.pInstance!.AchievementPointTotal} experience",
            $"{levels} levels, party {CharacterInventoryManager.pInstance!.GetCurrentPartyString()}",
            .. items,
        ]);
    }
}
