/*
 * Drives the growth panels of a running hub by tapping widgets by name, and checks cards, coins
 * and levels afterwards. Each test gets its own stage with the same gifts, and the constructor
 * binds the training manager to a separately created copy of the panels. Failures are arranged
 * through the backend's faults: one with Times ends by itself, while one without it lasts until
 * the faults are cleared. Several tests rely on the difference between an error that leaves an
 * upgrade pending, to be sent again later, and a refusal that undoes it.
 */
using System.Globalization;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Characters are trained, ascended and fed with taps, and the server receives every payment.</summary>
public sealed class GrowthTests : IDisposable
{
    /// <summary>
    /// Leader, Berries and HoneyCake serve the energy tests; the others are the character that
    /// grows and what it uses up.
    /// </summary>
    private const int Leader = 17001, Berries = 17401, HoneyCake = 17402, Scribe = 17014, Imp = 17012, Beetle = 17013, Stardust = 17431;

    private readonly HubStage stage = new();
    private readonly CharacterTrainingManager manager;
    /// <summary>
    /// Root of the growth panels. Tap and Panel search only below it, so dialogs and result screens
    /// have to be found in other ways.
    /// </summary>
    private readonly SceneObject panels;

    public GrowthTests()
    {
        // The amounts matter to the tests: 5 of the 7 Stardust go into an ascension, and three
        // Imps leave some to choose after one is used up.
        stage.Run.GiveGifts(5000, new(Leader, 1), new(Scribe, 1), new(Imp, 3), new(Beetle, 1), new(Stardust, 7));
        manager = CharacterTrainingManager.pInstance!;
        panels = EngineObject.Instantiate(stage.Run.Game.Assets.LoadBuiltIn<SceneObject>("PfWorkbenchGrowthPanels")!);
        // Needs the gifts to be in the inventory already, because Character is looked up there.
        manager.SetCharacter(Character, panels.Get<UICharacterDetails>());
    }

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    /// <summary>
    /// Looked up at each use, so it is also right after the inventory has been loaded again. It is
    /// unambiguous because only one Scribe is given.
    /// </summary>
    private static UserItemData Character => Inventory.FindItem(Scribe)!;

    /// <summary>
    /// Counts all character cards, including party members and the Scribe itself, so tests compare
    /// differences and not fixed numbers.
    /// </summary>
    private static int CardCount => Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Length;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_training_takes_the_cards_once_and_raises_the_level()
    {
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        Tap("Candle Imp");
        Assert.Contains("(+", Panel("Training").FindWidget("Level")!.pText);
        (int cards, int coins) = (CardCount, Money.pGameCurrency);
        // Read from the panel, so the test also proves that the price shown is the price paid.
        int price = int.Parse(Panel("Training").FindWidget("Price")!.pText, CultureInfo.InvariantCulture);

        // A refused payment changes nothing and leaves the panel open.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetGameCurrency", Times: 1, Status: 402));
        Tap("Button");
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Wait();
        Assert.Equal((cards, coins, 1), (CardCount, Money.pGameCurrency, DataManager.GetLevel(Character)));

        // The Imp is still chosen after the refusal, so a second tap is enough. The one-time fault
        // is used up, and this payment goes through.
        Tap("Button");
        UICharacterTrainingResult result = stage.WaitFor<UICharacterTrainingResult>();
        Assert.Equal((cards - 1, coins - price), (CardCount, Money.pGameCurrency));
        // The result screen needs some seconds to play before its final texts can be read.
        stage.Run.Hand.Wait(6f);
        Assert.Equal("Hero levelled up!", result._MessageWidget!.pText);
        Assert.Contains("+", result._HealthWidget!.pText);
        stage.Run.Hand.Tap(result.FindWidget("Anywhere")!);
        Wait();
        Assert.Null(Finder.OfType<UICharacterTrainingResult>());
        Assert.True(DataManager.GetLevel(Character) > 1);
        Assert.Empty(manager.pSelectedItems);
    }

    [Fact]
    public void Cards_that_would_be_wasted_are_disabled_until_another_is_deselected()
    {
        // At level 9 a single Imp already fills the character up, so any further card would be
        // wasted.
        ItemManager.UpdateItemPairData(Character, DataManager.LEVEL, "9", syncWithServer: true);
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        // Party members can't be given up at all.
        Assert.Equal((WidgetState.INTERACTIVE, WidgetState.DISABLED), (StateOf("Sealwax Beetle"), StateOf("Brook Otter")));
        Tap("Candle Imp");
        Assert.Equal((WidgetState.DISABLED, true), (StateOf("Sealwax Beetle"), IsMarked("Candle Imp")));
        Tap("Candle Imp");
        Assert.Equal((WidgetState.INTERACTIVE, false), (StateOf("Sealwax Beetle"), IsMarked("Candle Imp")));
        // Sorting drops the choice: the Beetle is enabled again without a second tap on the Imp,
        // and at the end it is the only card selected.
        Tap("Candle Imp");
        manager.HandleOnSortingSelected("STARS");
        Assert.Equal(WidgetState.INTERACTIVE, StateOf("Sealwax Beetle"));
        Tap("Sealwax Beetle");
        Assert.Equal(Beetle, Assert.Single(manager.pSelectedItems).Item.ItemID);
    }

    [Fact]
    public void A_training_counts_although_its_result_screen_fails_to_load()
    {
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        Tap("Candle Imp");
        int cards = CardCount;
        // With an empty cache the result screen has to be requested from the server, where the
        // fault meets it.
        stage.Run.Game.BundleCache.Clear();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "trainingresult"));
        Tap("Button");
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null, seconds: 200f);
        // Declines the offer in the dialog. The local Tap would not find this button, because the
        // dialog is not below the growth panels.
        stage.Run.Tap("No");
        Wait();
        // The payment came before the result screen, so the card is gone and the level has risen
        // from 1 to 2 all the same.
        Assert.Equal((cards - 1, 2), (CardCount, DataManager.GetLevel(Character)));
        Assert.Empty(manager.pSelectedItems);
        Assert.False(Panel("Training").Owner.ActiveInHierarchy);
        Assert.Null(Finder.ByName("PfUILoadingGears"));
    }

    [Fact]
    public void A_lost_connection_shows_only_one_message()
    {
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        Tap("Candle Imp");
        // Without a path the fault applies to every request, as when the connection is gone.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
        Tap("Button");
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        // Leaves time for further failures, each of which could bring up a message of its own.
        stage.Run.Hand.Wait(30f);
        Assert.Single(Finder.AllOfType<UIGenericDB>());
        Assert.Null(UIErrorHandler.pInstance);
        Assert.False(Panel("Training").Owner.ActiveInHierarchy);
    }

    [Fact]
    public void A_player_without_enough_coins_gets_an_offer_and_can_go_on()
    {
        // Raises the price far above the 5000 coins given. It is set before the panel opens.
        DataManager.pInstance._TrainCostMultiplier = 100_000;
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        Tap("Candle Imp");
        int cards = CardCount;
        Tap("Button");
        stage.Run.WaitUntil(static () => Finder.OfType<UIBuyClosestItem>() != null);
        Wait();
        stage.Run.Hand.Tap(Finder.OfType<UIBuyClosestItem>()!._CloseButton);
        Wait();
        // Declining the offer costs nothing and leaves the button usable, so the player isn't
        // stuck in the panel.
        Assert.Equal((cards, WidgetState.INTERACTIVE), (CardCount, ((UICharacterTraining)Panel("Training"))._TrainBtn!.pStateInHierarchy));
        Tap("Close");
        Assert.Empty(manager.pSelectedItems);
        Assert.False(Panel("Training").Owner.ActiveInHierarchy);
    }

    [Fact]
    public void An_ascension_uses_one_card_per_slot_and_gives_a_star()
    {
        // Level 10 is where a character with one star can ascend.
        ItemManager.UpdateItemPairData(
            Character, new Dictionary<string, string> { [DataManager.LEVEL] = "10", [DataManager.STAR_LEVEL] = "1" }, syncWithServer: true);
        manager.ShowTrainingUI(TrainingType.EVOLVE);
        Wait();
        var panel = (UICharacterTraining)Panel("Ascension");
        // Training and ascension share one panel class and differ in the bottom bar that is
        // active.
        Assert.Equal((false, true), (panel._TrainBottomBar!.IsActive, panel._EvolveBottomBar!.IsActive));
        Tap("Ascend_1");
        Tap("Candle Imp");
        // Pressed with only the first slot filled: a message appears instead of a payment, and the
        // next line closes it.
        Tap("Button");
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Tap("Ascend_2");
        Tap("Sealwax Beetle");
        (int cards, int coins) = (CardCount, Money.pGameCurrency);
        Tap("Button");
        UICharacterTrainingResult result = stage.WaitFor<UICharacterTrainingResult>();
        // Both slots cost a card each, 500 coins are paid, and 7 - 5 = 2 Stardust are left.
        Assert.Equal((cards - 2, coins - 500, 2), (CardCount, Money.pGameCurrency, Inventory.GetQuantity(Stardust)));
        // The ascension adds a star and sets the level back from 10 to 1.
        Assert.Equal((1, StarLevel.STAR_2), (DataManager.GetLevel(Character), DataManager.GetStarLevel(Character)));
        stage.Run.Hand.Wait(6f);
        Assert.Equal("Hero evolved!", result._MessageWidget!.pText);
        // Every star has a widget, and those not yet reached show the disabled sprite, so the
        // others are counted.
        Assert.Equal(2, result._StarsParent!.pChildWidgets.Count(star => star.pSprite != result._DisabledSprite));
    }

    [Fact]
    public void An_order_chosen_for_the_training_does_not_apply_to_the_ascension()
    {
        ItemManager.UpdateItemPairData(
            Character, new Dictionary<string, string> { [DataManager.LEVEL] = "5", [DataManager.STAR_LEVEL] = "1" }, syncWithServer: true);
        // One Imp gets a higher level than the rest, so that sorting by level can make a
        // difference. With equal levels the test could pass even if the order were carried over.
        ItemManager.UpdateItemPairData(
            Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Last(static card => card.Item.ItemID == Imp), DataManager.LEVEL, "4", syncWithServer: true);
        object[] order = ListCards();
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        manager.HandleOnSortingSelected("LEVEL");
        Assert.Equal(order, ListCards());

        // Opens the ascension anew and returns the cards offered for the first slot in the order
        // shown. OfType leaves out cells without a card.
        object[] ListCards()
        {
            manager.ShowTrainingUI(TrainingType.EVOLVE);
            Wait();
            Tap("Ascend_1");
            return [.. manager.pAscendMenu!.pChildWidgets.Select(static card => card.pData).OfType<UserItemData>()];
        }
    }

    [Fact]
    public void An_interrupted_upgrade_continues_on_the_next_screen_of_the_hub()
    {
        int coins = Money.pGameCurrency;
        // Has no Times, so the payment keeps failing until the faults are cleared.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "SetGameCurrency"));
        UpgradeResult? result = null;
        var upgrade = new Dictionary<string, string> { [DataManager.LEVEL] = "2" };
        // Calls the upgrade directly, without a panel, at a price of 100 coins.
        ItemManager.UpgradeItem(Character, upgrade, 0, 100, Currency.SOFT_CURRENCY, answer => result = answer);
        stage.Run.WaitUntil(() => result is not null);
        // The answer has come although nothing is paid: the upgrade is still pending and waits to
        // be sent again.
        Assert.True(ItemManager.pIsUpgrading);
        stage.Run.Backend.Faults.Clear();
        // Changing the hub's screen is what sends the pending upgrade again.
        HubStage.Hub.SetState(HubState.SUMMONS);
        stage.Run.WaitUntil(static () => !ItemManager.pIsUpgrading);
        Assert.Equal((2, coins - 100), (DataManager.GetLevel(Character), Money.pGameCurrency));
    }

    [Fact]
    public void A_delayed_training_is_undone_when_the_server_refuses_it()
    {
        (int cards, int coins) = (CardCount, Money.pGameCurrency);
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        Tap("Candle Imp");
        // This error leaves the upgrade pending, in contrast to the status 402 used further down,
        // which is a final refusal.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetGameCurrency"));
        Tap("Button");
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Wait();
        // The player has closed the message and can go on while the payment is still open.
        Assert.True(ItemManager.pIsUpgrading && Finder.OfType<UIGenericDB>() == null);
        stage.Run.Backend.Faults.Clear();
        // The next attempt, which the game makes without a tap, is refused for good. That brings a
        // second message, and card, coins and level are as before.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetGameCurrency", Times: 1, Status: 402));
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Assert.Equal((cards, coins, 1, false), (CardCount, Money.pGameCurrency, DataManager.GetLevel(Character), ItemManager.pIsUpgrading));
    }

    [Fact]
    public void Cards_stay_chosen_while_the_previous_training_is_not_paid()
    {
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetGameCurrency"));
        // In the first round the training becomes pending, so the panel closes and the choice is
        // emptied. In the second round that payment is still open and a new training can't begin,
        // so the panel stays open with its one card.
        foreach (bool isOpen in new[] { false, true })
        {
            manager.ShowTrainingUI(TrainingType.TRAIN);
            Wait();
            Tap("Candle Imp");
            Tap("Button");
            stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
            stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
            Wait();
            Assert.Equal((isOpen, isOpen ? 1 : 0), (Panel("Training").Owner.ActiveInHierarchy, manager.pSelectedItems.Count));
        }
    }

    [Fact]
    public void A_chosen_card_is_removed_when_an_earlier_training_uses_it()
    {
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        Tap("Candle Imp");
        // Remembered so that exactly this card, and not another Imp, can be put into the ascension
        // below.
        UserItemData usedCard = manager.pSelectedItems[0];
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetGameCurrency"));
        Tap("Button");
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        manager.ShowTrainingUI(TrainingType.EVOLVE);
        Wait();
        Tap("Ascend_1");
        // Called directly, because a tap by name could pick any of the three Imps.
        manager.HandleOnItemSelected(usedCard);
        var panel = (UICharacterTraining)Panel("Ascension");
        Assert.Same(usedCard, panel._EvolveRequiredCards[0].pData);
        stage.Run.Backend.Faults.Clear();
        stage.Run.WaitUntil(static () => !ItemManager.pIsUpgrading);
        // When the training is paid, its card disappears, and the slot shows its requirement again
        // instead of the card. The button is disabled because the slot is empty.
        Assert.IsType<EvolveCardRequirements>(panel._EvolveRequiredCards[0].pData);
        Assert.Equal(WidgetState.DISABLED, panel._EvolveBtn!.pState);
    }

    [Fact]
    public void A_chosen_card_unknown_to_the_server_is_deselected()
    {
        manager.ShowTrainingUI(TrainingType.TRAIN);
        Wait();
        Tap("Candle Imp");
        // Removes the card behind the game's back: the client still shows it, but the server no
        // longer knows it.
        stage.Run.Backend.State.Execute($"DELETE FROM inventory WHERE id = {manager.pSelectedItems[0].UserInventoryID}");
        // After the first refusal the card is still chosen; it goes only when the inventory has
        // been loaded again, so after the second message nothing is selected.
        foreach (int expectedCount in new[] { 1, 0 })
        {
            Tap("Button");
            stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
            stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
            Assert.Equal(expectedCount, manager.pSelectedItems.Count);
            // The inventory is loaded again after the refusal.
            stage.Run.Hand.Wait(5f);
        }
        // Two other Imps are left, and training with one of them works normally.
        Tap("Candle Imp");
        Tap("Button");
        stage.WaitFor<UICharacterTrainingResult>();
    }

    [Fact]
    public void An_ascended_character_leaves_a_party_without_room_for_it()
    {
        CharacterInventoryManager parties = CharacterInventoryManager.pInstance!;
        UserItemData follower = parties.pQuellaranParty[0];
        manager.pCurrentCharacterItem = follower;
        // Ends with the largest size about which the player is warned.
        while (!manager.CheckForSizeOverShoot(StarLevel.STAR_1))
        {
            DataManager.pInstance._BasePartySize--;
        }
        // Keeps the payment pending, so the moment before and the moment after it can be checked
        // separately.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "SetGameCurrency"));
        manager.EvolveCharacter();
        stage.Run.WaitUntil(static () => ItemManager.pIsUpgrading && Finder.ByName("PfUILoadingGears") == null);
        // While the ascension is unpaid the follower must keep its place, since the upgrade could
        // still be undone.
        Assert.True(parties.IsItemInAnyParty(follower.UserInventoryID));
        stage.Run.Backend.Faults.Clear();
        HubStage.Hub.SetState(HubState.SUMMONS);
        // Only the completed payment adds the star, and with it the size for which the party has
        // no room.
        stage.Run.WaitUntil(() => !parties.IsItemInAnyParty(follower.UserInventoryID));
        Assert.Equal(StarLevel.STAR_2, DataManager.GetStarLevel(follower));
        Assert.NotEmpty(parties.pCurrentParty);
    }

    [Fact]
    public void Food_gives_energy_only_when_it_is_eaten_and_a_double_tap_eats_it_once()
    {
        EnergyManager energy = EnergyManager.pInstance!;
        UserItemData leader = Inventory.FindItem(Leader)!;
        // Energy is kept for the current leader, so it has to be set up before any is taken away.
        energy.InitializeLeaderEnergyData(leader);
        energy.RemoveEnergy(5);
        int berriesBefore = Inventory.GetQuantity(Berries);
        float energyBefore = EnergyManager.GetUpdatedEnergyUnits(leader).X;
        EngineObject.Destroy(panels);
        Wait();
        UIWumbleMainHud hud = Finder.OfType<UIWumbleMainHud>()!;
        Assert.Equal("10/15", hud._EnergyProgressBar.pText);
        stage.Run.SaveScreenshot("HubEnergy");
        stage.Run.Hand.Tap(hud._FeedButton);
        UIPetFeedPopup popup = stage.WaitFor<UIPetFeedPopup>();
        // Refuses the first attempt once, which must cost neither food nor energy.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute", Times: 1, Status: 403));
        stage.Run.Hand.Tap(popup._FeedBtn);
        stage.Run.Hand.Tap(stage.WaitFor<UIGenericDB>()._BtnOK!);
        Wait();
        // IsHavingEnergy(11) would be true if the refused meal had been counted, since 10 + 1 =
        // 11.
        Assert.Equal(("10/15", false, berriesBefore), (popup._EnergyProgressBar.pText, energy.IsHavingEnergy(11), Inventory.GetQuantity(Berries)));
        stage.Run.Hand.Tap(popup._FeedBtn);
        // The second tap comes at once, before the first request is answered. One unit of energy
        // more and one berry less show that it had no effect.
        stage.Run.Hand.Tap(popup._FeedBtn);
        stage.Run.WaitUntil(() => Inventory.GetQuantity(Berries) < berriesBefore);
        stage.Run.WaitUntil(() => popup._ParticleWidgets.TrueForAll(static hearts => hearts.IsActive));
        stage.Run.SaveScreenshot("Fed");
        Assert.Equal((energyBefore + 1f, berriesBefore - 1), (EnergyManager.GetUpdatedEnergyUnits(leader).X, Inventory.GetQuantity(Berries)));
        bool isClosed = false;
        popup.OnFeedPopupClosed += () => isClosed = true;
        stage.Run.Hand.Tap(popup._CloseBtn);
        Wait();
        // popup still holds a reference; it equals null because the engine's objects compare equal
        // to null once they are destroyed.
        Assert.True(isClosed && popup == null);
        Assert.Equal(("11/15", true), (hud._EnergyProgressBar.pText, hud._ReplenishTimer.pVisible));
        // Fills the last 4 of 15 units. The timer disappears because nothing is left to refill.
        energy.AddEnergy(4, inClamp: true, inSave: false);
        Assert.Equal(("15/15", false), (hud._EnergyProgressBar.pText, hud._ReplenishTimer.pVisible));
    }

    /// <param name="name">Name given to the food. Honey Cake has its cell in the menu from the start; any other food gets a new one.</param>
    [Theory]
    [InlineData("Honey Cake")]
    [InlineData("Plum")]
    public void Used_up_food_is_not_replaced_until_another_is_chosen(string name)
    {
        EngineObject.Destroy(panels);
        // Exactly one piece, so a single meal uses it up.
        stage.Run.GiveGifts(0, [new(HoneyCake, 1)]);
        // The menu's cells are found by the food's name, so a new name leads to the case in which
        // a cell must be created.
        Inventory.FindItem(HoneyCake)!.Item.ItemName = name;
        CharacterInventoryManager.pInstance!.SetupLeaderForEnergy();
        // Leaves room for both meals; a full leader could not show whether the second food is
        // eaten.
        EnergyManager.pInstance!.RemoveEnergy(10);
        UIPetFeedPopup.ShowFeedPopup();
        UIPetFeedPopup popup = stage.WaitFor<UIPetFeedPopup>();
        UIWidget foodWidget = popup._Menu.FindWidget(name)!;
        stage.Run.TapAndWait(foodWidget);
        stage.Run.TapAndWait(popup._FeedBtn);
        stage.Run.WaitUntil(() => foodWidget.pSprite!.Name.EndsWith("/IcoBRMFoodEmpty", StringComparison.Ordinal));
        Wait();
        Assert.Equal(("x0", WidgetState.DISABLED, WidgetState.DISABLED), (foodWidget.pText, foodWidget.pState, popup._FeedBtn.pState));
        int berriesBefore = Inventory.GetQuantity(Berries);
        // A tap on the disabled button must not fall back to the Berries, the other food in the
        // inventory.
        stage.Run.TapAndWait(popup._FeedBtn);
        Assert.Equal(berriesBefore, Inventory.GetQuantity(Berries));
        stage.Run.TapAndWait(popup._Menu.FindWidget("Berries")!);
        stage.Run.TapAndWait(popup._FeedBtn);
        stage.Run.WaitUntil(() => Inventory.GetQuantity(Berries) < berriesBefore);
    }

    private UI Panel(string name) => panels.Get<UICharacterDetails>()!.pChildUIs.Find(ui => ui.Name == name)!;

    private static WidgetState StateOf(string card) => FindCard(card).pState;

    private static bool IsMarked(string card) => FindCard(card).FindWidget("Selected", recursive: false)!.pVisible;

    /// <summary>
    /// Several widgets can bear the same name, so only active ones in the card menu count. Among
    /// equal cards, such as the three Imps, the first one found is taken.
    /// </summary>
    private static UiCardThumbnail FindCard(string card) => Finder.AllOfType<UiCardThumbnail>()
        .First(widget => widget.Name == card && widget.Owner.ActiveInHierarchy && widget.pParentUI is UICharactersMenu);

    /// <summary>
    /// Game time for a tap to take effect and for panels to open or close.
    /// </summary>
    private void Wait() => stage.Run.Hand.Wait(0.6f);

    /// <summary>Taps a visible widget of the open panel.</summary>
    private void Tap(string name)
    {
        // Throws when no such widget can be seen, so a test fails here rather than tapping
        // something hidden.
        UIWidget button = Finder.AllOfType<UIWidget>().First(widget =>
            widget.Name == name && widget.pVisibleInHierarchy && widget.Owner.ActiveInHierarchy && IsOnPanels(widget.pParentUI));
        stage.Run.Hand.Tap(button);
        Wait();
    }

    /// <summary>
    /// Climbs from screen to parent screen until it meets the root of the panels. A widget without
    /// a screen, or one whose chain ends elsewhere, gives false.
    /// </summary>
    private bool IsOnPanels(UI? screen) => screen != null && (screen.Owner == panels || IsOnPanels(screen.pParentUI));
}
