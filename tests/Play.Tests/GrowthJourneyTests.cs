using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A character grows as a player lets it grow: on its own screen, with taps.</summary>
public sealed class GrowthJourneyTests : IDisposable
{
    private const int Scribe = 17014, Imp = 17012, Beetle = 17013, Stardust = 17431;

    private readonly HubStage stage = new();

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Leads_from_the_details_over_a_training_to_the_next_star()
    {
        Run.Present(0, new(Scribe, 1), new(Imp, 3), new(Beetle, 1), new(Stardust, 7));
        UserItemData scribe = Inventory.FindItem(Scribe)!;
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, scribe, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        string health = details._HealthWidget!.pText;
        UIWidget special = ((UICTGeneral)details._GeneralUI!)._GeneralMenu!._UiSpecialAbilityDetails[0]._AbilityDetailsWidget!;
        string effect = special.pText;

        Run.Press(details._BtnTrain!);
        Run.GiveUpCard("Candle Imp");
        Run.Press(details._TrainingUI!._TrainBtn!);
        Run.SeeGrowth();
        Assert.Equal(2, DataManager.GetLevel(scribe));
        Assert.NotEqual(health, details._HealthWidget.pText);
        Assert.NotEqual(effect, special.pText);

        Run.Press(details._BtnAscend!);
        Assert.Equal("Ready at level 10, now at 2", details._AscendUI!._LevelWidget!.pText);
        Run.Press(details._AscendUI._CloseBtn!);
        ItemManager.UpdateItemPairData(scribe, DataManager.LEVEL, "10", syncWithServer: true);
        Run.Press(details._BtnAscend!);
        Assert.False(details._AscendUI._LevelWidget.pVisible);
        Run.Press(details._AscendUI._CloseBtn!);
        Assert.True(details._GeneralUI!.Owner.ActiveInHierarchy);
        Run.Press(details._BtnAscend!);
        Run.Press(details._AscendUI._EvolveRequiredCards[0]);
        Run.GiveUpCard("Candle Imp");
        Run.Press(details._AscendUI._EvolveRequiredCards[1]);
        Run.GiveUpCard("Sealwax Beetle");
        Run.Press(details._AscendUI._EvolveBtn!);
        Run.SeeGrowth();
        Assert.Equal((1, StarLevel.STAR_2), (DataManager.GetLevel(scribe), DataManager.GetStarLevel(scribe)));
        Assert.Empty(Run.Errors);
    }

    [Fact]
    public void Leads_whoever_lacks_stardust_to_where_it_is_sold()
    {
        Run.Present(0, new(Scribe, 1), new(Imp, 1), new(Beetle, 1));
        UserItemData scribe = Inventory.FindItem(Scribe)!;
        ItemManager.UpdateItemPairData(scribe, DataManager.LEVEL, "10", syncWithServer: true);
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, scribe, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        Run.Press(details._BtnAscend!);
        Run.Press(details._AscendUI!._EvolveRequiredCards[0]);
        Run.GiveUpCard("Candle Imp");
        Run.Press(details._AscendUI._EvolveRequiredCards[1]);
        Run.GiveUpCard("Sealwax Beetle");
        Run.Press(details._AscendUI._EvolveBtn!);
        Run.Press(Finder.OfType<UIGenericDB>()!._BtnYes!);
        Run.PlayUntil(() => details == null, "the shop");
        Run.Hand.Wait(1f);
        Assert.Equal("Ascension", UIStoreBrm.Find()!.pSelectedCategory!._Name);
        Assert.Empty(CharacterTrainingManager.pInstance.pSelectedItems);
    }
}
