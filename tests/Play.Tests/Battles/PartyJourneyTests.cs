/*
 * Takes one player from an empty party through a lost battle, training and a won battle, all on
 * one shared HubStage so that party and inventory carry over. Fight plays the same level both
 * times and reseeds the random numbers, so that the trained party makes the difference and not
 * chance. In between, GiveCards supplies the material, and Train, Ascend and WearRune work on the
 * character whose details screen is open.
 */
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests.Battles;

/// <summary>Tests the way from an empty party to a trained one, using only the player's taps.</summary>
public sealed class PartyJourneyTests : IDisposable
{
    private const int STARDUST = 17431;
    private const int FANG = 17501;
    private const int CARDS_OF_A_KIND = 6;
    /// <summary>
    /// Base of the seed. Fight adds the number of words played so far, so with two words recorded
    /// the seed is 13 in either battle.
    /// </summary>
    private const int SEED = 11;

    /// <summary>
    /// Each name has to match both the card widget in the team screen and the ItemName of the party
    /// member.
    /// </summary>
    private static readonly string[] heroes = ["Ember Fox", "Brook Otter", "Fern Fawn"];

    private readonly HubStage stage = new();

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private static UICharacterDetails Details => CharacterTrainingManager.pInstance!.pCharacterDetailsUI!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_trained_party_wins_the_battle_that_it_lost_before()
    {
        // The first party is the one that every player starts with; the second is empty.
        UICharacterInventory team = OpenTeam();
        Run.TapAndWait(team._TabContainer!.pChildWidgets[1]);
        Assert.Empty(CharacterInventoryManager.pInstance!.pCurrentParty);
        Array.ForEach(heroes, hero => Run.TapAndWait(FindCard(team, hero)));
        Run.Tap("Ready");
        (string firstResult, List<string> words) = Fight();
        Assert.Equal("defeat", firstResult);

        // Must follow the choice of the party, because the kinds of cards are derived from its
        // members.
        GiveCards();
        team = OpenTeam();
        foreach (string hero in heroes)
        {
            Run.TapAndWait(FindCard(team, hero));
            stage.WaitFor<UICharacterDetails>();
            // The first training stops at the limit of the current star level. Ascending raises
            // that limit, so the second training can go on to level 15.
            Train();
            Ascend();
            Train();
            WearRune();
            Run.TapAndWait(Details._BtnClose!);
            UserItemData trainedHero = CharacterInventoryManager.pInstance.pCurrentParty.First(member => member.Item.ItemName == hero);
            Assert.Equal((15, StarLevel.STAR_2), (DataManager.GetLevel(trainedHero), DataManager.GetStarLevel(trainedHero)));
        }
        (string secondResult, List<string> secondWords) = Fight();
        // The battles may last for different numbers of turns, so only the shared opening is
        // compared: with 4 and 3 words, the first 3 must be equal.
        int commonCount = Math.Min(words.Count, secondWords.Count);
        Assert.Equal(words[..commonCount], secondWords[..commonCount]);
        Assert.Equal("victory", secondResult);
        Assert.Empty(Run.Errors);
    }

    /// <summary>Plays the same words in the same level, and returns how the battle ended.</summary>
    private (string End, List<string> Words) Fight()
    {
        LandData land = GameData.pInstance!._LandData[1];
        DifficultyLevel difficulty = land._DifficultyLevels[0];
        var selected = new SelectedLevelInfo { _Land = land, _Difficulty = difficulty, _Level = difficulty._Levels[2] };
        List<string> words = [];
        // Not disposed here, because its owner is the stage, which is still needed after the
        // battle and is disposed with the test class.
        var battle = new PlayedBattle(stage, () =>
        {
            // Goes through the pre-battle screen instead of PlayedBattle.Enter, which would bring
            // a generated party in place of the one chosen in the hub.
            HubStage.Hub.SetState(HubState.PRE_BATTLE, selected);
            Run.Hand.Tap(stage.WaitFor<UiPreBattle>().pProgression!._BattleButton);
            SeedRandom();
            return selected;
        });
        ScrabbleManager.TurnSubmitted += played => words.Add(string.Join(", ", played.Select(static word => word._Word)));
        ScrabbleManager.OnTilePlayed += SeedRandom;
        battle.Fight(wordLength: 5);
        battle.LeaveBattle();
        return (battle.Events[^1], words);

        // Attacks use random numbers, too, so the seed is set again for each word.
        void SeedRandom() => Run.Game.Random.Seed(SEED + words.Count);
    }

    /// <summary>Gives the player cards that bring a lot of experience.</summary>
    private void GiveCards()
    {
        CharacterStatsImportData[] rows = DataManager.GetRows(DataManager.pInstance._CharacterStatData);
        // Picks for each hero the last row of the same element that has a positive ID and is not a
        // leader. Last throws if an element has no such row.
        int[] kinds = [.. CharacterInventoryManager.pInstance!.pCurrentParty
            .Select(static hero => DataManager.pInstance.GetCharacterStats(hero.Item.ItemID)!._ElementType)
            .Select(element => rows.Last(row => row._ItemID > 0 && !row._IsLeader && row._ElementType == element)._ItemID)];
        // Each hero needs a rune of its own, hence one FANG per hero.
        Run.GiveGifts(50_000, [new(STARDUST, 50), new(FANG, heroes.Length), .. kinds.Select(static kind => new ItemAmount(kind, CARDS_OF_A_KIND))]);
        foreach (UserItemData card in Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Where(card => kinds.Contains(card.Item.ItemID)))
        {
            ItemManager.UpdateItemPairData(
                card, new Dictionary<string, string> { [DataManager.STAR_LEVEL] = "3", [DataManager.LEVEL] = "15" }, syncWithServer: true);
        }
        Run.Hand.Wait(1f);
    }

    /// <summary>Feeds cards until the character has reached its last level.</summary>
    private void Train()
    {
        UserItemData hero = CharacterTrainingManager.pInstance!.pCurrentCharacterItem!;
        int maxLevel = DataManager.pInstance.GetStarLevelUpData(DataManager.GetStarLevel(hero))!._MaxLevels;
        Run.TapAndWait(Details._BtnTrain!);
        // This becomes true while cards are still being selected, before the train button is
        // tapped, so the loop ends without the hero having gained a level yet.
        while (!CharacterTrainingManager.pInstance.pMaxLevelReached)
        {
            Run.GiveUpCard();
        }
        Run.TapAndWait(Details._TrainingUI!._TrainBtn!);
        Run.CloseTrainingResult();
        Assert.Equal(maxLevel, DataManager.GetLevel(hero));
    }

    private void Ascend()
    {
        Run.TapAndWait(Details._BtnAscend!);
        // Each requirement has a card slot at the same index, which must be tapped before a card
        // is given up for it.
        for (int slot = 0; slot < CharacterTrainingManager.pInstance!.pCurrentEvolveRequirements.Count; slot++)
        {
            Run.TapAndWait(Details._AscendUI!._EvolveRequiredCards[slot]);
            Run.GiveUpCard();
        }
        Run.TapAndWait(Details._AscendUI!._EvolveBtn!);
        Run.CloseTrainingResult();
    }

    private void WearRune()
    {
        UserItemData hero = CharacterTrainingManager.pInstance!.pCurrentCharacterItem!;
        Run.TapAndWait(Details._BtnRunes!);
        // Skips runes that a character already wears. Otherwise the second hero could pick the
        // rune of the first.
        Run.TapAndWait(Finder.AllOfType<UiRuneListMenuItem>().First(static slot => slot.pData is UserItemData rune && RuneLinks.GetCharacter(rune) is null));
        Run.Tap("BtnEquip");
        Run.Hand.Wait(0.6f);
        // Single fails for no rune as well as for two, and the ID confirms that the free rune was
        // a FANG.
        Assert.Equal(FANG, Assert.Single(RuneLinks.GetRunes(hero)).Item.ItemID);
    }

    private UICharacterInventory OpenTeam()
    {
        // A lost battle ends in the level selection, so the hub is set back to its main screen
        // before the team button is looked for.
        HubStage.Hub.SetState(HubState.MAIN);
        stage.WaitFor<UiMainHub>();
        Run.Tap("Team");
        return stage.WaitFor<UICharacterInventory>();
    }

    private static UIWidget FindCard(UICharacterInventory team, string hero) => team._UICharactersMenu.pChildWidgets.First(card => card.Name == hero);
}
