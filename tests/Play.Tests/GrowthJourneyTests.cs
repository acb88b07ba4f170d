using Backend.State;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Accounts;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A character grows as a player lets it grow: on its own screen, with taps.</summary>
public sealed class GrowthJourneyTests : IDisposable
{
    private const int Scribe = 17014, Imp = 17012, Beetle = 17013, Stardust = 17431;

    private readonly HubStage stage = new();

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private SimulatedInput Hand => stage.Run.Hand;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Leads_from_the_details_over_a_training_to_the_next_star()
    {
        Ledger.Grant(stage.Run.Backend.State, Guid.Parse(UserInfo.pInstance!.UserID!), 0, 0, [new(Scribe, 1), new(Imp, 3), new(Beetle, 1), new(Stardust, 7)]);
        CommonInventoryData.ReInit();
        stage.Run.PlayUntil(static () => CommonInventoryData.pIsReady && Inventory.GetQuantity(Stardust) == 7, "the gifts");
        UserItemData scribe = Inventory.FindItem(Scribe)!;
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, scribe, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        string health = details._HealthWidget!.pText;
        UIWidget special = ((UICTGeneral)details._GeneralUI!)._GeneralMenu!._UiSpecialAbilityDetails[0]._AbilityDetailsWidget!;
        string effect = special.pText;

        Tap(details._BtnTrain!);
        TapCard("Candle Imp");
        Tap(details._TrainingUI!._TrainBtn!);
        CloseResult();
        Assert.Equal(2, DataManager.GetLevel(scribe));
        Assert.NotEqual(health, details._HealthWidget.pText);
        Assert.NotEqual(effect, special.pText);

        ItemManager.UpdateItemPairData(scribe, DataManager.LEVEL, "10", syncWithServer: true);
        Tap(details._BtnAscend!);
        Tap(details._AscendUI!._CloseBtn!);
        Assert.True(details._GeneralUI!.Owner.ActiveInHierarchy);
        Tap(details._BtnAscend!);
        Tap(details._AscendUI._EvolveRequiredCards[0]);
        TapCard("Candle Imp");
        Tap(details._AscendUI._EvolveRequiredCards[1]);
        TapCard("Sealwax Beetle");
        Tap(details._AscendUI._EvolveBtn!);
        CloseResult();
        Assert.Equal((1, StarLevel.STAR_2), (DataManager.GetLevel(scribe), DataManager.GetStarLevel(scribe)));
        Assert.Empty(stage.Run.Errors);
    }

    [Fact]
    public void Leads_whoever_lacks_stardust_to_where_it_is_sold()
    {
        Ledger.Grant(stage.Run.Backend.State, Guid.Parse(UserInfo.pInstance!.UserID!), 0, 0, [new(Scribe, 1), new(Imp, 1), new(Beetle, 1)]);
        CommonInventoryData.ReInit();
        stage.Run.PlayUntil(static () => CommonInventoryData.pIsReady && Inventory.FindItem(Beetle) is not null, "the gifts");
        UserItemData scribe = Inventory.FindItem(Scribe)!;
        ItemManager.UpdateItemPairData(scribe, DataManager.LEVEL, "10", syncWithServer: true);
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, scribe, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        Tap(details._BtnAscend!);
        Tap(details._AscendUI!._EvolveRequiredCards[0]);
        TapCard("Candle Imp");
        Tap(details._AscendUI._EvolveRequiredCards[1]);
        TapCard("Sealwax Beetle");
        Tap(details._AscendUI._EvolveBtn!);
        Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        stage.Run.PlayUntil(() => details == null, "the shop");
        Hand.Wait(1f);
Assert.Equal("Ascension", UIStoreBrm.Find()!.pSelectedCategory!._Name);
        Assert.Empty(CharacterTrainingManager.pInstance.pSelectedItems);
    }

    private void Tap(UIWidget widget)
    {
        Hand.Tap(widget);
        Hand.Wait(0.6f);
    }

    /// <summary>Taps a card of the list that can be seen.</summary>
    private void TapCard(string name) =>
        Tap(Finder.AllOfType<UiCardThumbnail>().First(card => card.Name == name && card.pParentUI is UICharactersMenu { pVisibleInHierarchy: true } && card.Owner.ActiveInHierarchy));

    private void CloseResult()
    {
        UICharacterTrainingResult result = stage.WaitFor<UICharacterTrainingResult>();
        Hand.Wait(6f);
        Tap(result.FindWidget("Anywhere")!);
    }
}
