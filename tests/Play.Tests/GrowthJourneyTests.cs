/*
 * Plays training, ascending and the way to the shop by tapping the widgets of UICharacterDetails,
 * which CharacterTrainingManager.LoadUI opens for a gifted character. Each step is checked twice
 * where possible: in the texts and visibility of widgets, and in the data behind them. Only the
 * climb to level 10 is written straight to the item, because training that far would take many
 * cards. The steps build on each other, so their order matters.
 */
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A character's growth as a player sees it: with taps on the character's own screen.</summary>
public sealed class GrowthJourneyTests : IDisposable
{
    private const int Scribe = 17014, Imp = 17012, Beetle = 17013, Stardust = 17431;

    private readonly HubStage stage = new();

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_character_is_trained_and_evolved_on_its_screen()
    {
        // One imp is used up by training and one by ascending, together with the beetle; the
        // stardust pays for the ascension.
        Run.GiveGifts(0, new(Scribe, 1), new(Imp, 3), new(Beetle, 1), new(Stardust, 7));
        UserItemData scribe = Inventory.FindItem(Scribe)!;
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, scribe, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        // Texts and the number of stats are kept from before the training, to show that the open
        // screen refreshes: the texts must change, but no stat rows may be added.
        string health = details._HealthWidget!.pText;
        UICTGeneralMenu general = ((UICTGeneral)details._GeneralUI!)._GeneralMenu!;
        UIWidget abilityWidget = general._UiSpecialAbilityDetails[0]._AbilityDetailsWidget!;
        string abilityText = abilityWidget.pText;
        int statCount = general._StatsMenu!.pChildWidgets.Count;

        Run.TapAndWait(details._BtnTrain!);
        Run.GiveUpCard("Candle Imp");
        Run.TapAndWait(details._TrainingUI!._TrainBtn!);
        Run.CloseTrainingResult();
        Assert.Equal(2, DataManager.GetLevel(scribe));
        Assert.NotEqual(health, details._HealthWidget.pText);
        Assert.NotEqual(abilityText, abilityWidget.pText);
        Assert.Equal(statCount, general._StatsMenu.pChildWidgets.Count);

        Run.TapAndWait(details._BtnAscend!);
        Assert.Equal("Ready at level 10, now at 2", details._AscendUI!._LevelWidget!.pText);
        Run.TapAndWait(details._AscendUI._CloseBtn!);
        // The dialog was closed before this and is opened again afterwards, so that it shows the
        // new level.
        ItemManager.UpdateItemPairData(scribe, DataManager.LEVEL, "10", syncWithServer: true);
        Run.TapAndWait(details._BtnAscend!);
        // The hint about the missing level disappears once level 10 is reached.
        Assert.False(details._AscendUI._LevelWidget.pVisible);
        Run.TapAndWait(details._AscendUI._CloseBtn!);
        // Closing the dialog must bring the general tab back.
        Assert.True(details._GeneralUI!.Owner.ActiveInHierarchy);
        Run.TapAndWait(details._BtnAscend!);
        Run.TapAndWait(details._AscendUI._EvolveRequiredCards[0]);

        // Sorting the helpers shows the same ones from the beginning.
        UICharactersMenu helpers = details._AscendMenu!;
        string[] names = GetNames(helpers);
        // Scrolled to the end first; otherwise the 0 expected after sorting would prove nothing.
        helpers._VerticalScrollbar!.Value = 1f;
        Run.TapAndWait(details._AscendUI._DropDownUI!._DisplayWidget!);
        Run.SaveScreenshot("helpers sorted");
        Run.TapAndWait(details._AscendUI._DropDownUI._Menu.FindWidget("LEVEL")!);
        // GetNames orders the names itself, so this compares which helpers are shown and not their
        // sequence.
        Assert.Equal(names, GetNames(helpers));
        Assert.Equal(0f, helpers._VerticalScrollbar.Value);

        // A tap on a filled slot empties it.
        UiCardThumbnail slot = details._AscendUI._EvolveRequiredCards[0];
        Run.GiveUpCard("Candle Imp");
        Assert.True(slot._LevelWidget!.pVisible);
        Run.TapAndWait(slot);
        // The slot and the manager's selection must be emptied together, or a card no longer shown
        // could still be given up.
        Assert.Equal((false, 0), (slot._LevelWidget.pVisible, CharacterTrainingManager.pInstance.pSelectedItems.Count));
        Run.GiveUpCard("Candle Imp");
        Run.TapAndWait(details._AscendUI._EvolveRequiredCards[1]);
        Run.GiveUpCard("Sealwax Beetle");
        Run.TapAndWait(details._AscendUI._EvolveBtn!);
        Run.CloseTrainingResult();
        // Ascending trades the level for a star: level 10 with one star becomes level 1 with two.
        Assert.Equal((1, StarLevel.STAR_2), (DataManager.GetLevel(scribe), DataManager.GetStarLevel(scribe)));
        Assert.Empty(Run.Errors);

        // Hidden cards and widgets without an item are left out, so only helpers that the player
        // can see are compared.
        static string[] GetNames(UICharactersMenu list) =>
            [.. list.pChildWidgets.Where(static card => card.pVisibleInHierarchy && card.pData is UserItemData).Select(static card => card.Name).Order()];
    }

    [Fact]
    public void A_player_without_stardust_is_led_to_the_shop()
    {
        // The same ingredients as for a successful ascension, except for the stardust. One imp is
        // enough, as nothing is trained here.
        Run.GiveGifts(0, new(Scribe, 1), new(Imp, 1), new(Beetle, 1));
        UserItemData scribe = Inventory.FindItem(Scribe)!;
        ItemManager.UpdateItemPairData(scribe, DataManager.LEVEL, "10", syncWithServer: true);
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, scribe, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        Run.TapAndWait(details._BtnAscend!);
        Run.TapAndWait(details._AscendUI!._EvolveRequiredCards[0]);
        Run.GiveUpCard("Candle Imp");
        Run.TapAndWait(details._AscendUI._EvolveRequiredCards[1]);
        Run.GiveUpCard("Sealwax Beetle");
        Run.TapAndWait(details._AscendUI._EvolveBtn!);
        // The tap on evolve opens a question instead of ascending; yes leads to the shop.
        Run.TapAndWait(Finder.OfType<UIGenericDB>()!._BtnYes!);
        // The variable is never assigned again, so this relies on a destroyed screen comparing
        // equal to null.
        Run.WaitUntil(() => details == null);
        Run.Hand.Wait(1f);
        Assert.Equal("Ascension", UIStoreBrm.Find()!.pSelectedCategory!._Name);
        // The two chosen helpers must be released on the way to the shop, or they would still be
        // selected at the next training.
        Assert.Empty(CharacterTrainingManager.pInstance.pSelectedItems);
    }
}
