/*
 * Checks that purchases, sales, meals and seals are settled exactly once when the server acts but
 * its answer gets lost. LoseResponses cuts off the first answer and fails the retries, and
 * FailThenStopResponding leaves the game waiting for minutes. The tests then clear the faults or
 * restart, and compare the game's numbers with those noted before. Faults must be in place before
 * the action they are meant to hit.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The server carries out a request, but its response is lost and the retries fail.</summary>
public sealed class TeamFailureTests : IDisposable
{
    private const int LEAF_SEAL = 17351, BERRIES = 17401;

    private readonly HubStage stage = new(canRestart: true);

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    private static CharacterInventoryManager Parties => CharacterInventoryManager.pInstance!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_sale_that_was_not_confirmed_shows_when_the_services_are_back()
    {
        const string OWL = "Gale Owl";
        stage.WaitFor<UiMainHub>();
        Run.Tap("Team");
        UICharacterInventory team = stage.WaitFor<UICharacterInventory>();
        Run.Tap("Edit");
        TapOwl();
        Run.Tap("Ready");
        // The first Sell opens the selection and the second one sells what is selected. The price
        // is therefore read between them, after the owl has been tapped again.
        Run.Tap("Sell");
        TapOwl();
        (int coins, int price) = (Money.pGameCurrency, Parties.GetSellCost());
        LoseResponses("SellItems");
        Run.Tap("Sell");
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        // Until the outcome is known, nothing may look sold: the coins are unchanged, the owl is
        // still selected and the screen can be used.
        Assert.Equal((coins, price, WidgetState.INTERACTIVE), (Money.pGameCurrency, Parties.GetSellCost(), team.pState));
        Run.Backend.Faults.Clear();
        // No further tap is made. The coins must rise by exactly one price as soon as the server
        // can be reached.
        Run.WaitUntil(() => Money.pGameCurrency == coins + price);
        Run.Hand.Wait(0.2f);
        Assert.Equal((3, 0), (Parties.GetCharactersInInventory(), Parties.GetSellCost()));
        Assert.DoesNotContain(team._UICharactersMenu.pChildWidgets, static card => card.pData is UserItemData { Item.ItemName: OWL });

        void TapOwl()
        {
            Run.Hand.Tap(team._UICharactersMenu.pChildWidgets.First(static card => card.Name == OWL));
            Run.Hand.Wait(0.1f);
        }
    }

    [Theory]
    [InlineData("SetCommonInventoryAttribute")]
    [InlineData("SetCommonInventory")]
    public void A_meal_costs_one_berry_and_gives_energy_even_if_a_response_is_lost(string lostMethod)
    {
        stage.WaitFor<UiMainHub>();
        // All energy is removed first, so that the single unit expected at the end can only come
        // from the meal.
        EnergyManager.pInstance!.RemoveEnergy((int)EnergyManager.GetUpdatedEnergyUnits(Parties.pLeaderInParty!).X);
        Run.Hand.Wait(0.5f);
        int berries = Inventory.GetQuantity(BERRIES);
        UIPetFeedPopup.ShowFeedPopup();
        UIPetFeedPopup popup = stage.WaitFor<UIPetFeedPopup>();
        LoseResponses(lostMethod);
        Run.Hand.Tap(popup._FeedBtn);
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        // The game restarts with the meal still unsettled, so the rest has to be completed from
        // what was saved.
        stage.Restart();
        // Both conditions are needed: the change must have finished, and the inventory must show
        // the berry as used.
        Run.WaitUntil(() => !PaidChange.pIsRunning && Inventory.GetQuantity(BERRIES) < berries);
        Run.Hand.Wait(1f);
        Assert.Equal((berries - 1, 1f), (Inventory.GetQuantity(BERRIES), EnergyManager.GetUpdatedEnergyUnits(Parties.pLeaderInParty!).X));
    }

    /// <summary>The message about a lost connection leads back to the login, so it must not appear while the player isn't waiting for a response.</summary>
    [Fact]
    public void No_error_appears_while_a_meal_waits_for_the_services()
    {
        stage.WaitFor<UiMainHub>();
        EnergyManager.pInstance!.RemoveEnergy((int)EnergyManager.GetUpdatedEnergyUnits(Parties.pLeaderInParty!).X);
        Run.Hand.Wait(0.5f);
        UIPetFeedPopup.ShowFeedPopup();
        UIPetFeedPopup popup = stage.WaitFor<UIPetFeedPopup>();
        // The same method fails first and then goes silent, so the meal stays open. It must still
        // be running after the long wait, without an error screen.
        FailThenStopResponding("SetCommonInventoryAttribute", () => Run.Hand.Tap(popup._FeedBtn), "SetCommonInventoryAttribute");
        Assert.Equal((true, true), (PaidChange.pIsRunning, UIErrorHandler.pInstance == null));
    }

    [Fact]
    public void No_error_appears_while_the_result_of_a_seal_is_unknown()
    {
        UiCharacterSummon screen = OpenSummons();
        // Once the redeeming has failed, the inventory is what tells whether the seal was used, so
        // that request is the one left unanswered.
        FailThenStopResponding("RedeemItems", () => Run.Hand.Tap(screen._CommonTokenWidget!.FindWidget("Seal")!), "GetCommonInventory");
        Assert.Equal((true, true), (Inventory.pIsReloadPending, UIErrorHandler.pInstance == null));
    }

    [Fact]
    public void A_seal_used_without_a_response_still_brings_a_hero()
    {
        UiCharacterSummon screen = OpenSummons();
        int heroes = Parties.GetCharactersInInventory();
        LoseResponses("RedeemItems");
        Run.Hand.Tap(screen._CommonTokenWidget!.FindWidget("Seal")!);
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.Backend.Faults.Clear();
        // The label drops to 1 without another tap, once the inventory shows that the seal was
        // used.
        Run.WaitUntil(() => screen._CommonTokenWidget.pText == "1");
        Run.Hand.Wait(0.2f);
        Assert.Equal((heroes + 1, 1), (Parties.GetCharactersInInventory(), Inventory.GetQuantity(LEAF_SEAL)));
        // The hero came without the usual answer, yet it must have received its star level.
        Assert.NotEqual(
            "", DataManager.GetPairDataAttribute(Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)![^1].UserItemAttributes, DataManager.STAR_LEVEL, ""));
    }

    [Fact]
    public void A_free_seal_is_given_once_even_if_it_arrives_late()
    {
        new SceneObject("Ads").Add<SealForAd>();
        UiCharacterSummon screen = OpenSummons();
        screen._AdIntervalInSeconds = 60;
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "SetCommonInventory"));
        screen.OnAdWatched(success: true);
        Assert.True(screen.IsTimerRunning);
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        // At this point the gift is unconfirmed, so the label still shows the 2 seals from the
        // start.
        Assert.Equal(("2", WidgetState.INTERACTIVE), (screen._CommonTokenWidget!.pText, HubStage.Hub.pBottomHud!.pState));
        Run.Backend.Faults.Clear();
        Outbox.Resume();
        Run.WaitUntil(() => screen._CommonTokenWidget.pText == "3");
        // A repeated gift would have time to arrive during this wait. The quantity is then read
        // from the server's own table, where a second seal would show as 4.
        Run.Hand.Wait(15f);
        Assert.Equal(3, Run.Backend.State.Query($"SELECT quantity FROM inventory WHERE item = {LEAF_SEAL}", static row => row.GetInt32(0)).Single());

        screen.OnAdWatched(success: true);
        // The second ad is answered normally, and its seal goes straight into a summon: 3 + 1 - 1
        // leaves the label at 3.
        Run.ViewSummonedHero();
        Assert.Equal(("3", true), (screen._CommonTokenWidget.pText, screen.IsTimerRunning));
    }

    /// <summary>The bought slots may arrive while the message is still open, or while the player hesitates to confirm the second try.</summary>
    [Fact]
    public void Slots_bought_without_a_response_are_paid_once_however_long_the_player_waits()
    {
        stage.WaitFor<UiMainHub>();
        (int coins, int slotCount) = (Money.pGameCurrency, Parties.GetTotalNumberOfInventorySlots());
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        BuySlots("The shop hasn't answered");
        Run.Backend.Faults.Clear();
        // The first message stays open while the slots arrive, so the count has to grow by 5
        // behind it.
        Run.Hand.Wait(30f);
        Assert.Equal(slotCount + 5, Parties.GetTotalNumberOfInventorySlots());
        Run.Tap("OK");
        // The second try asks for the same slots again. It must end with the message that they
        // were paid once: 300 coins less in total and 5 slots more, not 600 and 10.
        BuySlots("It's yours, and you paid only once!");
        Assert.Equal((coins - 300, slotCount + 5), (Run.ReadCoins(), Parties.GetTotalNumberOfInventorySlots()));

        void BuySlots(string expectedText)
        {
            Parties.HandleOnBuySlots();
            UiBuyPopup offer = stage.WaitFor<UiBuyPopup>();
            // The long pauses play a player who hesitates, which gives the earlier purchase time
            // to settle at each step.
            Run.Hand.Wait(20f);
            Run.Hand.Tap(offer._BuyWidget);
            Run.Hand.Wait(20f);
            Run.Tap("Yes");
            // Other messages may be open, so the wait ends only for the topmost one with the
            // expected beginning.
            Run.WaitUntil(
                () => UI._GlobalExclusiveUI is UIGenericDB message && message._TxtDialog!.pText.StartsWith(expectedText, StringComparison.Ordinal),
                expectedText);
        }
    }

    /// <summary>Lets an action fail, and then leaves requests to another service method without a response for minutes.</summary>
    private void FailThenStopResponding(string failingMethod, Action act, string silentMethod)
    {
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, failingMethod));
        act();
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        // The error is removed before the silence begins, or the two faults would overlap when
        // both name the same method.
        Run.Backend.Faults.Clear();
        Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, silentMethod));
        // Half-second frames get through the five minutes in 600 steps.
        Run.Hand.FrameSeconds = 0.5f;
        Run.Hand.Wait(300f);
    }

    /// <summary>
    /// Works through a handler that adds a fault as each matching request comes in. The first is
    /// carried out but loses its answer, and the later ones fail without being carried out.
    /// </summary>
    private void LoseResponses(string method)
    {
        bool hasLostResponse = false;
        Run.Backend.Faults.RequestReceived += path =>
        {
            // The slash and the match at the end keep similar names apart: "SetCommonInventory"
            // doesn't match a path ending in "/SetCommonInventoryAttribute".
            if (path.EndsWith("/" + method, StringComparison.Ordinal))
            {
                // Each fault is good for one request, so the next request gets its own and the
                // switch from CutOff to Error takes effect.
                Run.Backend.Faults.Add(new Fault(hasLostResponse ? FaultKind.Error : FaultKind.CutOff, method, Times: 1));
                hasLostResponse = true;
            }
        };
    }

    private UiCharacterSummon OpenSummons()
    {
        stage.WaitFor<UiMainHub>();
        Run.Tap("Summons");
        return stage.WaitFor<UiCharacterSummon>();
    }

    private sealed class SealForAd : AdManager
    {
        /// <summary>
        /// The reward is the seal's item number as text, "17351", whichever event is asked for.
        /// </summary>
        public override string GetAdReward(AdEventType eventType) => $"{LEAF_SEAL}";
    }
}
