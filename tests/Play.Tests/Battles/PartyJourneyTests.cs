using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests.Battles;

/// <summary>From an empty party to one that has grown, by the player's taps alone.</summary>
public sealed class PartyJourneyTests : IDisposable
{
    private const int STARDUST = 17431;
    private const int FANG = 17501;
    private const int CARDS_OF_A_KIND = 6;
    private const int SEED = 11;

    private static readonly string[] heroes = ["Ember Fox", "Brook Otter", "Fern Fawn"];

    private readonly HubStage stage = new();

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private static UICharacterDetails Details => CharacterTrainingManager.pInstance!.pCharacterDetailsUI!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_party_that_has_grown_wins_where_it_has_lost()
    {
        // Behind the party with which everybody begins lies an empty one.
        UICharacterInventory team = OpenTeam();
        Run.Press(team._TabContainer!.pChildWidgets[1]);
        Assert.Empty(CharacterInventoryManager.pInstance!.pCurrentParty);
        Array.ForEach(heroes, hero => Run.Press(CardOf(team, hero)));
        Run.Tap("Ready");
        (string fresh, List<string> words) = Fight();
        Assert.Equal("defeat", fresh);

        GiveCards();
        team = OpenTeam();
        foreach (string hero in heroes)
        {
            Run.Press(CardOf(team, hero));
            stage.WaitFor<UICharacterDetails>();
            Train();
            Ascend();
            Train();
            WearRune();
            Run.Press(Details._BtnClose!);
            UserItemData grown = CharacterInventoryManager.pInstance.pCurrentParty.First(member => member.Item.ItemName == hero);
            Assert.Equal((15, StarLevel.STAR_2), (DataManager.GetLevel(grown), DataManager.GetStarLevel(grown)));
        }
        (string grownUp, List<string> same) = Fight();
        int common = Math.Min(words.Count, same.Count);
        Assert.Equal(words[..common], same[..common]);
        Assert.Equal("victory", grownUp);
        Assert.Empty(Run.Errors);
    }

    /// <summary>Plays the same words in the same place, and tells how it ended.</summary>
    private (string End, List<string> Words) Fight()
    {
        LandData land = GameData.pInstance!._LandData[1];
        DifficultyLevel difficulty = land._DifficultyLevels[0];
        var selected = new SelectedLevelInfo { _Land = land, _Difficulty = difficulty, _Level = difficulty._Levels[0] };
        List<string> words = [];
        var battle = new PlayedBattle(stage, () =>
        {
            HubStage.Hub.SetState(HubState.PRE_BATTLE, selected);
            Run.Hand.Tap(stage.WaitFor<UiPreBattle>().pProgression!._BattleButton);
            Deal();
            return selected;
        });
        ScrabbleManager.TurnSubmitted += played => words.Add(string.Join(", ", played.Select(static word => word._Word)));
        ScrabbleManager.OnTilePlayed += Deal;
        battle.Fight(wordLength: 5);
        battle.GoOn();
        return (battle.Heard[^1].What, words);

        // Blows take chance, too: each word draws its letters from a seed of its own.
        void Deal() => Run.Game.Random.Seed(SEED + words.Count);
    }

    /// <summary>Presents cards that bring much.</summary>
    private void GiveCards()
    {
        ElementType[] elements = [.. CharacterInventoryManager.pInstance!.pCurrentParty.Select(static hero => DataManager.pInstance.GetCharacterStats(hero.Item.ItemID)!._ElementType)];
        int[] kinds = [.. elements.Select(static element => DataManager.RowsOf(DataManager.pInstance._CharacterStatData).Last(row => row._ItemID > 0 && !row._IsLeader && row._ElementType == element)._ItemID)];
        Run.Present(50_000, [new(STARDUST, 50), new(FANG, heroes.Length), .. kinds.Select(static kind => new ItemAmount(kind, CARDS_OF_A_KIND))]);
        foreach (UserItemData card in Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Where(card => kinds.Contains(card.Item.ItemID)))
        {
            ItemManager.UpdateItemPairData(card, new Dictionary<string, string> { [DataManager.STAR_LEVEL] = "3", [DataManager.LEVEL] = "15" }, syncWithServer: true);
        }
        Run.Hand.Wait(1f);
    }

    /// <summary>Feeds cards until the level is the last one.</summary>
    private void Train()
    {
        UserItemData hero = CharacterTrainingManager.pInstance!.pCurrentCharacterItem!;
        int last = DataManager.pInstance.GetStarLevelUpData(DataManager.GetStarLevel(hero))!._MaxLevels;
        Run.Press(Details._BtnTrain!);
        while (!CharacterTrainingManager.pInstance.pMaxLevelReached)
        {
            Run.GiveUpCard();
        }
        Run.Press(Details._TrainingUI!._TrainBtn!);
        Run.SeeGrowth();
        Assert.Equal(last, DataManager.GetLevel(hero));
    }

    private void Ascend()
    {
        Run.Press(Details._BtnAscend!);
        for (int place = 0; place < CharacterTrainingManager.pInstance!.pCurrentEvolveRequirements.Count; place++)
        {
            Run.Press(Details._AscendUI!._EvolveRequiredCards[place]);
            Run.GiveUpCard();
        }
        Run.Press(Details._AscendUI!._EvolveBtn!);
        Run.SeeGrowth();
    }

    private void WearRune()
    {
        UserItemData hero = CharacterTrainingManager.pInstance!.pCurrentCharacterItem!;
        Run.Press(Details._BtnRunes!);
        Run.Press(Finder.AllOfType<UiRuneListMenuItem>().First(static place => place.pData is UserItemData rune && RuneLinks.GetCharacter(rune) is null));
        Run.Tap("BtnEquip");
        Run.Hand.Wait(0.6f);
        Assert.Equal(FANG, Assert.Single(RuneLinks.GetRunes(hero)).Item.ItemID);
    }

    private UICharacterInventory OpenTeam()
    {
        HubStage.Hub.SetState(HubState.MAIN);
        stage.WaitFor<UiMainHub>();
        Run.Tap("Team");
        return stage.WaitFor<UICharacterInventory>();
    }

    private static UIWidget CardOf(UICharacterInventory team, string hero) => team._UICharactersMenu.pChildWidgets.First(card => card.Name == hero);
}
