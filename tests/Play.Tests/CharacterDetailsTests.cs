/*
 * Drives the character details screen by taps and checks what it shows against the inventory, the
 * energy and the currency. Tests open it through the training manager, mostly with Open, which
 * requests the character and waits for the screen; Buy supplies runes and materials first where
 * they are needed. Backend faults stand for refused, late or missing answers. Several tests also
 * check that closing or failing leaves the game usable, with no exclusive screen left behind.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The details screen of a character, opened in the hub with the real backend.</summary>
public sealed class CharacterDetailsTests : IDisposable
{
    /// <summary>
    /// FANG and HEART are the runes, STARDUST pays for an upgrade, MARKET is the store passed to
    /// the purchase, and FOOD is an item category, unlike the first three, which are items.
    /// </summary>
    private const int FANG = 17501, HEART = 17502, STARDUST = 17431, MARKET = 154, FOOD = 590;

    /// <summary>
    /// Created anew for each test, because xUnit makes one instance of the class per test.
    /// Purchases and faults therefore don't reach the next test.
    /// </summary>
    private readonly HubStage stage = new();

    private static CharacterTrainingManager Manager => CharacterTrainingManager.pInstance!;

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private static UserItemData[] Characters => Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!;

    [Fact]
    public void Runes_can_be_equipped_moved_upgraded_and_sold()
    {
        // Buys ten STARDUST, exactly the price of one upgrade: the quantity is 0 after the first,
        // and the second can't be afforded.
        Buy(FANG, HEART, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST, STARDUST);
        (UserItemData first, UserItemData second) = (Characters[0], Characters[1]);
        HubStage.Hub.SetState(HubState.INVENTORY);
        UICharacterInventory team = stage.WaitFor<UICharacterInventory>();
        // Recorded before a rune is worn. The team screen stays open underneath and must show
        // another power once the details are closed.
        string teamPower = team._PowerWidget!.pText;
        UICharacterDetails screen = Open(first, CharacterTab.RUNES);
        int attack = ReadAttack(screen);
        stage.Run.SaveScreenshot("Runes");
        TapRune(FANG);
        stage.Run.SaveScreenshot("RuneDetails");
        stage.Run.Tap("BtnEquip");
        // The second tap of a double tap meets the button that takes the rune off again.
        stage.Run.Tap("BtnUnequip");
        // The bonus of 14 is still there, so the immediate tap on the unequip button had no
        // effect.
        Assert.Equal(attack + 14, ReadAttack(screen));
        Assert.Equal(FANG, ((UserItemData)screen._RuneWheelWidget!._RuneSlots[0].pData!).Item.ItemID);
        stage.Run.SaveScreenshot("RuneWorn");

        // Equipped runes are listed first, so that the player can still take them off when there are more runes than cells.
        Assert.Equal(FANG, ((UserItemData)screen._RunesUI!._RuneListUI!._Menu!.pChildWidgets[0].pData!).Item.ItemID);

        // An equipped rune can't be sold.
        UiRuneDetails details = screen._RunesUI._RuneDetailsUI!;
        Assert.Equal(WidgetState.DISABLED, details._SellButton!.pState);
        stage.Run.Hand.Tap(screen._BtnDetails!.Owner);
        stage.Run.SaveScreenshot("Story");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);
        Assert.NotEqual(teamPower, team._PowerWidget.pText);

        // Once taken off, the rune can be given to another character.
        screen = Open(second, CharacterTab.RUNES);
        TapRune(FANG);
        stage.Run.Tap("BtnUnequip");
        Assert.Empty(Manager.GetEquippedRunes(first));
        // The equip button has just replaced the unequip button, and a tap that follows at once is
        // ignored, as with the double tap above.
        stage.Run.Hand.Wait(0.5f);
        stage.Run.Tap("BtnEquip");
        Assert.Equal(FANG, Assert.Single(Manager.GetEquippedRunes(second)).Item.ItemID);

        // Read again because the screen now shows the second character, who already has the rune's
        // bonus. The upgrade is measured on top of that.
        attack = ReadAttack(screen);
        stage.Run.Tap("BtnUpgrade");
        UiRuneUpgrade upgrade = screen._RunesUI!._RuneUpgradeUI!;
        // The second tap of a double tap meets the button that pays for the upgrade.
        stage.Run.Hand.Tap(upgrade._UpgradeButton!.Owner);
        // Still interactive, so the early tap started no upgrade. After the wait below, the same
        // tap does.
        Assert.Equal(WidgetState.INTERACTIVE, upgrade._UpgradeButton.pState);
        stage.Run.Hand.Wait(0.5f);
        stage.Run.SaveScreenshot("RuneUpgrade");
        stage.Run.Hand.Tap(upgrade._UpgradeButton.Owner);
        // Disabled while the upgrade is under way, which keeps a further tap from paying twice.
        Assert.Equal(WidgetState.DISABLED, upgrade._UpgradeButton!.pState);
        stage.Run.WaitUntil(() => upgrade._UpgradeResult!.pVisible);
        stage.Run.SaveScreenshot("RuneUpgraded", after: 0.5f);
        // The result covers the panel for a while. Only when the button can be tapped again is it
        // certain that the result has gone and the values are final.
        stage.Run.WaitUntil(() => upgrade._UpgradeButton.pInteractableInHierarchy);
        Assert.False(upgrade._UpgradeResult!.pVisible);
        Assert.Equal((attack + 2, 0), (ReadAttack(screen), Inventory.GetQuantity(STARDUST)));

        // The player can't afford the next level: a message says so, and the button works again afterwards.
        stage.Run.Hand.Tap(upgrade._UpgradeButton.Owner);
        Assert.Equal(WidgetState.INTERACTIVE, upgrade._UpgradeButton.pState);
        UIGenericDB dialog = Finder.OfType<UIGenericDB>()!;
        // The message may offer either button, so the test takes OK if it is visible and No
        // otherwise.
        stage.Run.Hand.Tap((dialog._BtnOK!.pVisible ? dialog._BtnOK : dialog._BtnNo!).Owner);
        stage.Run.Hand.Wait(0.5f);

        int coins = Money.pGameCurrency;
        TapRune(HEART);
        // Must be read before the sale, because afterwards FindItem returns null for this rune.
        int value = CharacterInventoryManager.GetSellValue(Inventory.FindItem(HEART)!);
        stage.Run.Tap("BtnSell");
        stage.Run.SaveScreenshot("RuneSale");
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!.Owner);
        stage.Run.WaitUntil(static () => Inventory.FindItem(HEART) is null);
        // Without this check, a value of 0 would let the next assertion pass although nothing was
        // paid.
        Assert.True(value > 0);
        Assert.Equal(coins + value, Money.pGameCurrency);
        Assert.Equal(WidgetState.INTERACTIVE, screen._RunesUI.pState);
        Assert.Empty(stage.Run.Errors);
    }

    [Fact]
    public void A_failed_rune_upgrade_costs_nothing_and_can_be_repeated()
    {
        // Ten STARDUST pay for one upgrade only. The success at the end is therefore possible only
        // if the refused attempts cost nothing.
        Buy([FANG, .. Enumerable.Repeat(STARDUST, 10)]);
        UICharacterDetails screen = Open(Characters[0], CharacterTab.RUNES);
        TapRune(FANG);
        stage.Run.Tap("BtnUpgrade");
        UiRuneUpgrade upgrade = screen._RunesUI!._RuneUpgradeUI!;
        string level = upgrade._LevelInfoWidget!.pText;
        stage.Run.Hand.Wait(0.5f);
        // Refuses a single request with status 403. The panel must stay open with the old level
        // and all ten STARDUST.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute", Times: 1, Status: 403));
        stage.Run.Hand.Tap(upgrade._UpgradeButton!.Owner);
        UIGenericDB message = stage.WaitFor<UIGenericDB>();
        stage.Run.SaveScreenshot("RuneRefused");
        stage.Run.Hand.Tap(message._BtnOK!);
        Assert.Equal((true, level, 10), (upgrade.pVisible, upgrade._LevelInfoWidget.pText, Inventory.GetQuantity(STARDUST)));

        // If the player closes and reopens the panel before the response, it shows the right level once that has arrived.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute"));
        stage.Run.Hand.Tap(upgrade._UpgradeButton.Owner);
        stage.Run.Hand.Tap(stage.WaitFor<UIGenericDB>()._BtnOK!);
        Reopen();
        // Swaps the lasting fault for a single refusal. The OK tap below then lets the pending
        // upgrade end in a refusal, which has to release the button and keep the level.
        stage.Run.Backend.Faults.Clear();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute", Times: 1, Status: 403));
        stage.Run.Hand.Tap(stage.WaitFor<UIGenericDB>()._BtnOK!);
        Assert.Equal((WidgetState.INTERACTIVE, level), (upgrade._UpgradeButton.pState, upgrade._LevelInfoWidget.pText));

        // This time the server accepts, but its answer comes late, after the panel has been closed
        // and opened again.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, "SetCommonInventoryAttribute", Times: 1));
        stage.Run.Hand.Tap(upgrade._UpgradeButton.Owner);
        Reopen();
        stage.Run.WaitUntil(() => upgrade._UpgradeButton.pState == WidgetState.INTERACTIVE);
        Assert.NotEqual(level, upgrade._LevelInfoWidget.pText);

        // Call this only while an upgrade is pending, since it ends by requiring a disabled
        // button. The tap on the name closes the upgrade panel, and the rune is then chosen again
        // from the list.
        void Reopen()
        {
            stage.Run.Hand.Tap(screen._NameWidget!.Owner);
            Assert.False(upgrade.pVisible);
            TapRune(FANG);
            stage.Run.Tap("BtnUpgrade");
            Assert.Equal(WidgetState.DISABLED, upgrade._UpgradeButton.pState);
        }
    }

    [Fact]
    public void A_hungry_leader_without_food_leads_to_the_shop()
    {
        // GetItems may return null for a category, which counts here as having no food.
        foreach (UserItemData food in Inventory.GetItems(FOOD) ?? [])
        {
            Inventory.RemoveItem(food.Item.ItemID, updateServer: true, food.Quantity);
        }
        // One missing energy makes the leader hungry; the assertion makes sure that it was really
        // taken.
        Assert.True(EnergyManager.pInstance!.RemoveEnergy(1));
        Open(CharacterInventoryManager.pInstance!.pLeaderInParty!, CharacterTab.GENERAL);
        stage.Run.Tap("FeedBtn");
        stage.Run.Hand.Tap(stage.WaitFor<UIPetFeedPopup>()._FeedBtn);
        stage.Run.Hand.Tap(stage.WaitFor<UIGenericDB>()._BtnYes!);
        // The shop can exist before it has chosen a category, so the wait covers both. Reading the
        // name earlier could fail on null.
        stage.Run.WaitUntil(static () => UIStoreBrm.Find() != null && UIStoreBrm.Find()!.pSelectedCategory is not null);
        stage.Run.SaveScreenshot("FoodShop", after: 0.5f);
        Assert.Equal("Food", UIStoreBrm.Find()!.pSelectedCategory!._Name);
        // The shop must not open on top of the popup or the details screen; both have to be gone.
        Assert.Equal((null, null), (Finder.OfType<UIPetFeedPopup>(), Finder.OfType<UICharacterDetails>()));
    }

    [Fact]
    public void The_screen_shows_any_character_and_can_be_closed()
    {
        // The second of two quick requests wins, and each callback is called once.
        List<string> callbacks = [];
        UserItemData leader = Characters.First(static character => character.Item.HasCategory(ItemCategory.WUMBLE_LEADER));
        UserItemData follower = Characters.First(character => character != leader);
        // Both requests are made without a wait between them. The first callback must get null and
        // the second the screen, in that order.
        Manager.LoadUI(CharacterTab.DETAILS, follower, screen => callbacks.Add(screen == null ? "nothing" : "a screen"));
        Manager.LoadUI(CharacterTab.GENERAL, leader, screen => callbacks.Add(screen == null ? "nothing" : "a screen"));
        UICharacterDetails screen = stage.WaitFor<UICharacterDetails>();
        Assert.Equal(["nothing", "a screen"], callbacks);
        Assert.Equal(leader.Item.ItemName, screen._NameWidget!.pText);
        Assert.True(screen._FeedContainer!.ActiveInHierarchy);
        Assert.False(screen._RuneWheelWidget!.pVisible);
        Assert.True(IsSpecialsNoteVisible(screen));
        Assert.Equal("IconSword", GetSpecialIcon(screen));
        stage.Run.SaveScreenshot("Leader");
        stage.Run.Tap("InfoWidget");
        stage.Run.SaveScreenshot("Ability");
        stage.Run.Hand.Tap(Finder.OfType<UiSpecialAbilityPopup>()!._BackButton!.Owner);

        // The screen is already open, so it changes to the follower at once, and the callback
        // isn't called: the count stays at 2.
        Manager.LoadUI(CharacterTab.GENERAL, follower, _ => callbacks.Add("again"));
        Assert.Equal(2, callbacks.Count);
        Assert.Equal(follower.Item.ItemName, screen._NameWidget!.pText);
        Assert.False(screen._FeedContainer.ActiveInHierarchy);
        // The card of the special has survived the tap on its button.
        Assert.Equal("IconHeart", GetSpecialIcon(screen));
        stage.Run.SaveScreenshot("Follower");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);
        Assert.Null(Finder.OfType<UICharacterDetails>());

        // Enemies are no inventory items, so they have no runes.
        CharacterData enemy = CharacterData.GetDataForCharacterIndex(
            Brindlemoor.GameData.pInstance!._LandData[0].AllLevels.Last()._Waves[^1]._Characters[0]._Id, 12, StarLevel.STAR_2, 1)!;
        // The enemy comes from the last wave of the first land's last level. The rune button has
        // to be hidden for it.
        Manager.LoadCharacterCard(enemy, isEnemy: true, null);
        screen = stage.WaitFor<UICharacterDetails>();
        Assert.Equal(enemy.pName, screen._NameWidget!.pText);
        Assert.False(screen._BtnRunes!.Owner.IsActive);
        Assert.False(IsSpecialsNoteVisible(screen));
        stage.Run.SaveScreenshot("Enemy");
        stage.Run.Hand.Tap(screen._BtnDetails!.Owner);
        stage.Run.SaveScreenshot("EnemyStory");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);
        // The flag lives on the shared manager and outlasts the screen, so it must be reset on
        // closing, or it would affect the characters opened next.
        Assert.False(Manager.pDisableRuneButtons);

        // After an enemy, the player's own characters are shown again.
        Assert.Equal(follower.Item.ItemName, Open(follower, CharacterTab.GENERAL)._NameWidget!.pText);
        Assert.Empty(stage.Run.Errors);

        // Works only while the general tab is a UICTGeneral, which the cast requires.
        static bool IsSpecialsNoteVisible(UICharacterDetails screen) => ((UICTGeneral)screen._GeneralUI!)._GeneralMenu!._FurtherSpecialsNote!.IsActive;

        static string GetSpecialIcon(UICharacterDetails screen) =>
            ((UICTGeneral)screen._GeneralUI!)._GeneralMenu!._UiSpecialAbilityDetails[0]._AbilityDetailsWidget!.pSprite!.Name;
    }

    [Fact]
    public void The_time_until_the_next_energy_is_the_same_as_in_the_hub_and_disappears_when_the_energy_is_full()
    {
        EnergyManager energy = EnergyManager.pInstance!;
        UIWidget hubTimer = stage.WaitFor<UIWumbleMainHud>()._ReplenishTimer;
        stage.Run.Hand.Wait(0.4f);
        Assert.True(energy.RemoveEnergy(1));
        UICharacterDetails screen = Open(CharacterInventoryManager.pInstance!.pLeaderInParty!, CharacterTab.GENERAL);
        UIWidget timer = ((UICTGeneral)screen._GeneralUI!)._EnergyTimer!;
        // Both timers must be visible before they are compared, as they needn't appear in the same
        // frame.
        stage.Run.WaitUntil(() => timer.pVisible && hubTimer.pVisible);
        // Runs once a second until the energy is full, with two seconds to spare beyond the
        // replenish time. The check after the loop tells a full energy from a loop that ran out.
        for (int second = 0; second < DataManager.pInstance._ReplenishTime + 2 && !energy.IsEnergyFull(); second++)
        {
            Assert.Equal((true, hubTimer.pText), (timer.pVisible, timer.pText));
            // At the end of the countdown the timer has to disappear instead of stopping at zero.
            Assert.NotEqual("00:00", timer.pText);
            stage.Run.Hand.Wait(1f);
        }
        Assert.True(energy.IsEnergyFull());
        Assert.False(timer.pVisible || hubTimer.pVisible);
    }

    [Fact]
    public void The_screen_opens_without_the_story_if_that_loads_slowly()
    {
        stage.Run.Hand.Wait(5f);
        // The request for the story never gets an answer, yet the screen must open within ten
        // seconds and show the name.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "GetItem"));
        CharacterData unownedCharacter = CharacterData.GetDataForItemId(17009, 5, StarLevel.STAR_1)!;
        Manager.LoadCharacterCard(unownedCharacter, isEnemy: false, null);
        stage.Run.WaitUntil(static () => Finder.OfType<UICharacterDetails>() != null, seconds: 10f);
        Assert.Equal(unownedCharacter.pName, Finder.OfType<UICharacterDetails>()!._NameWidget!.pText);
        stage.Run.Hand.Tap(Finder.OfType<UICharacterDetails>()!._BtnClose!.Owner);
        // Waits long enough for the unanswered request to be given up. Its late end must not leave
        // an exclusive screen that blocks the hub.
        stage.Run.Hand.Wait(100f);
        Assert.Null(UI._GlobalExclusiveUI);

        // If the manager is destroyed during the load, the screen must not stay blocked.
        Manager.LoadCharacterCard(CharacterData.GetDataForItemId(17010, 5, StarLevel.STAR_1)!, isEnemy: false, null);
        // Proves that the load does block input. Otherwise the check after the destruction would
        // pass without testing anything.
        Assert.NotNull(UI._GlobalExclusiveUI);
        Destroy(Manager.Owner);
        stage.Run.Hand.Wait(0.1f);
        Assert.Null(UI._GlobalExclusiveUI);
    }

    [Fact]
    public void The_player_can_continue_if_the_screen_fails_to_load()
    {
        // Makes the load of the screen itself fail, which brings up a dialog. Tapping No gives up
        // the attempt.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuicharacterdetails"));
        int callbackCount = 0;
        Manager.LoadUI(CharacterTab.GENERAL, Characters[0], screen =>
        {
            Assert.Null(screen);
            callbackCount++;
        });
        stage.Run.Hand.Tap(stage.WaitFor<UIGenericDB>()._BtnNo!);
        // Needed besides the assertion in the callback, which would go unnoticed if the callback
        // were never called.
        Assert.Equal(1, callbackCount);
        stage.Run.Backend.Faults.Clear();
        // With the fault cleared, the same character must open, so the failed attempt left no
        // pending state behind.
        Open(Characters[0], CharacterTab.GENERAL);
    }

    [Fact]
    public void The_screen_opens_above_the_won_cards()
    {
        UiRewardDisplay.DisplayRewardDrop(
            static display =>
            {
                Array.ForEach(Characters, display.AddItemReward);
                display.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
        UiRewardDisplay display = stage.WaitFor<UiRewardDisplay>();
        stage.Run.WaitUntil(() => display._ClaimAllButton.pInteractableInHierarchy);
        stage.Run.Hand.Tap(display._ClaimAllButton);
        stage.Run.WaitUntil(() => display.pIsComplete);
        // The rewards include one card for each of the player's characters; the first of them is
        // tapped to open the details.
        UiRewardCardThumbnail card = display._RewardCardMenu.pChildWidgets.OfType<UiRewardCardThumbnail>().First(static card => card.pIsCharacter);
        stage.Run.Hand.Tap(card);
        UICharacterDetails screen = stage.WaitFor<UICharacterDetails>();
        stage.Run.SaveScreenshot("Won");
        stage.Run.Hand.Tap(screen._BtnClose!.Owner);
        Assert.Null(Finder.OfType<UICharacterDetails>());
        // Closing the details must give control back to the reward display, whose own button has
        // to work again.
        stage.Run.Hand.Tap(display._OkButton!);
        Assert.Null(Finder.OfType<UiRewardDisplay>());
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Parses with the invariant culture, so the result doesn't depend on the machine's settings.
    /// Text that isn't a plain number throws.
    /// </summary>
    private static int ReadAttack(UICharacterDetails screen) => int.Parse(screen._AttackWidget!.pText, System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>
    /// An open screen satisfies the wait at once, so callers that switch characters close the old
    /// one first or rely on its changing immediately.
    /// </summary>
    private UICharacterDetails Open(UserItemData character, CharacterTab tab)
    {
        Manager.LoadUI(tab, character, null);
        return stage.WaitFor<UICharacterDetails>();
    }

    /// <summary>
    /// Finds the rune by its item ID in whichever list is open, and throws if there is none. Empty
    /// slots carry no UserItemData and are skipped.
    /// </summary>
    private void TapRune(int item) =>
        stage.Run.Hand.Tap(Finder.AllOfType<UiRuneListMenuItem>().First(slot => slot.pData is UserItemData rune && rune.Item.ItemID == item));

    /// <summary>
    /// Equal IDs become one entry with a quantity, so ten STARDUST are a single entry of 10, and
    /// all entries go to the server in one purchase.
    /// </summary>
    private void Buy(params int[] items)
    {
        foreach (IGrouping<int, int> item in items.GroupBy(static item => item))
        {
            Inventory.AddPurchaseItem(item.Key, item.Count());
        }
        bool isBought = false;
        Inventory.DoPurchase(ItemPurchaseType.GameCurrency, MARKET, answer => isBought = answer is { Success: true });
        // Waits for a successful answer and for the items in the inventory. A failed or missing
        // answer leaves the flag false, so the wait runs out instead of letting the test go on
        // without items.
        stage.Run.WaitUntil(() => isBought && items.All(static item => Inventory.FindItem(item) is not null));
    }
}
