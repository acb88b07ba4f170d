/*
 * Checks that sales, meals, seals and purchases happen exactly once when the backend fails in the
 * middle of them. LoseAnswer and FailAndFallSilent set up the trouble through the backend's
 * faults, a test then acts through the screens, and PlayUntil lets the game run until a message or
 * the final result appears. Many tests clear the faults at that point and expect the game to find
 * out by itself what became of the request. The results are compared with amounts read beforehand,
 * so both a lost and a doubled change would show.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The services do what was asked for, and then are in trouble: the answer is lost, and the next sendings end in errors.</summary>
public sealed class TeamTroubleTests : IDisposable
{
    private const int LEAF_SEAL = 17351, BERRIES = 17401;

    /// <summary>
    /// Has to allow restarts because the test of the lost meal starts the game again halfway
    /// through.
    /// </summary>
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
        // The owl leaves the party first, as members can't be sold. The second tap, after "Sell",
        // picks it for the sale.
        TapOwl();
        Run.Tap("Ready");
        Run.Tap("Sell");
        TapOwl();
        (int coins, int price) = (Money.pGameCurrency, Parties.GetSellCost());
        LoseAnswer("SellItems");
        Run.Tap("Sell");
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the message");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        // As long as the outcome is unknown, the coins stay as they were, the pick is kept and the
        // screen can be used.
        Assert.Equal((coins, price, WidgetState.INTERACTIVE), (Money.pGameCurrency, Parties.GetSellCost(), team.pState));
        Run.Backend.Faults.Clear();
        // No further tap follows: the game must learn by itself that the sale went through.
        Run.PlayUntil(() => Money.pGameCurrency == coins + price, "the sale");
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
    public void A_leader_eats_once_and_gets_the_energy_for_it(string lost)
    {
        stage.WaitFor<UiMainHub>();
        // Takes away the whole units of energy, so the 1 at the end can be traced to a single
        // meal.
        EnergyManager.pInstance!.RemoveEnergy((int)EnergyManager.GetUpdatedEnergyUnits(Parties.pLeaderInParty!).X);
        Run.Hand.Wait(0.5f);
        int berries = Inventory.GetQuantity(BERRIES);
        UIPetFeedPopup.ShowFeedPopup();
        UIPetFeedPopup popup = stage.WaitFor<UIPetFeedPopup>();
        LoseAnswer(lost);
        Run.Hand.Tap(popup._FeedBtn);
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the message");
        // The game stops while the meal is unsettled. It has to be completed after the restart,
        // without the player feeding the leader again.
        stage.Restart();
        Run.PlayUntil(() => !PaidChange.pIsRunning && Inventory.GetQuantity(BERRIES) < berries, "the meal");
        // Leaves time for a second serving to show up, which would cost another berry.
        Run.Hand.Wait(1f);
        Assert.Equal((berries - 1, 1f), (Inventory.GetQuantity(BERRIES), EnergyManager.GetUpdatedEnergyUnits(Parties.pLeaderInParty!).X));
    }

    /// <summary>The message about a lost connection leads back to the login. Who doesn't wait for anything is spared it.</summary>
    [Fact]
    public void A_meal_that_waits_for_the_services_leaves_the_player_alone()
    {
        stage.WaitFor<UiMainHub>();
        EnergyManager.pInstance!.RemoveEnergy((int)EnergyManager.GetUpdatedEnergyUnits(Parties.pLeaderInParty!).X);
        Run.Hand.Wait(0.5f);
        UIPetFeedPopup.ShowFeedPopup();
        UIPetFeedPopup popup = stage.WaitFor<UIPetFeedPopup>();
        FailAndFallSilent("SetCommonInventoryAttribute", () => Run.Hand.Tap(popup._FeedBtn), "SetCommonInventoryAttribute");
        Assert.Equal((true, true), (PaidChange.pIsRunning, UIErrorHandler.pInstance == null));
    }

    [Fact]
    public void A_seal_of_which_nothing_is_known_leaves_the_player_alone()
    {
        UiCharacterSummon place = OpenSummons();
        // The redemption fails, and then the inventory can't be fetched to see what happened. The
        // inventory therefore remains in doubt, but no error is put before the player.
        FailAndFallSilent("RedeemItems", () => Run.Hand.Tap(place._CommonTokenWidget!.FindWidget("Seal")!), "GetCommonInventory");
        Assert.Equal((true, true), (Inventory.pIsInDoubt, UIErrorHandler.pInstance == null));
    }

    [Fact]
    public void A_seal_of_which_nobody_heard_has_brought_a_friend()
    {
        UiCharacterSummon place = OpenSummons();
        int friends = Parties.GetCharactersInInventory();
        LoseAnswer("RedeemItems");
        Run.Hand.Tap(place._CommonTokenWidget!.FindWidget("Seal")!);
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the message");
        Run.Backend.Faults.Clear();
        // The count falls from 2 to 1 once the inventory has been fetched again. The seal is not
        // redeemed a second time.
        Run.PlayUntil(() => place._CommonTokenWidget.pText == "1", "the truth");
        Run.Hand.Wait(0.2f);
        Assert.Equal((friends + 1, 1), (Parties.GetCharactersInInventory(), Inventory.GetQuantity(LEAF_SEAL)));
        // The last character in the list is the new friend. A star level shows that its attributes
        // were filled in too, although the answer to the redemption was lost.
        Assert.NotEqual("", DataManager.GetPairDataAttribute(Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)![^1].UserItemAttributes, DataManager.STAR_LEVEL, ""));
    }

    [Fact]
    public void A_free_seal_comes_once_however_late()
    {
        // Has to exist before an ad is reported as watched, since it names the reward.
        new SceneObject("Ads").Add<SealForAd>();
        UiCharacterSummon place = OpenSummons();
        place._AdIntervalInSeconds = 60;
        // Without a number of times, the fault lasts until it is cleared, so repeated sendings
        // lose their answers too.
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "SetCommonInventory"));
        place.OnAdWatched(success: true);
        // The waiting time for the next ad begins at once, even though the seal hasn't been
        // confirmed.
        Assert.True(place.IsTimerRunning);
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the message");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Assert.Equal(("2", WidgetState.INTERACTIVE), (place._CommonTokenWidget!.pText, HubStage.Hub.pBottomHud!.pState));
        Run.Backend.Faults.Clear();
        Outbox.Resume();
        Run.PlayUntil(() => place._CommonTokenWidget.pText == "3", "the seal");
        // Gives late repetitions time to arrive. The quantity is then read from the backend's own
        // database, where a seal that was added twice would make 4 instead of 3.
        Run.Hand.Wait(15f);
        Assert.Equal(3, Run.Backend.State.Query($"SELECT quantity FROM inventory WHERE item = {LEAF_SEAL}", static row => row.GetInt32(0)).Single());

        place.OnAdWatched(success: true);
        Run.MeetFriend();
        Assert.Equal(("3", true), (place._CommonTokenWidget.pText, place.IsTimerRunning));
    }

    /// <summary>The places may be there by then, behind the message. The question about the second try can take as long.</summary>
    [Fact]
    public void Places_without_an_answer_are_paid_once_however_long_the_player_reads_about_it()
    {
        stage.WaitFor<UiMainHub>();
        (int coins, int places) = (Money.pGameCurrency, Parties.GetTotalNumberOfInventorySlots());
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        BuyPlaces("The shop hasn't answered");
        Run.Backend.Faults.Clear();
        Run.Hand.Wait(30f);
        // The places have arrived behind the message, which is still open.
        Assert.Equal(places + 5, Parties.GetTotalNumberOfInventorySlots());
        Run.Tap("OK");
        // The second attempt is recognised as the purchase that already went through, so 300 coins
        // are paid once and 5 places are added, not 600 and 10.
        BuyPlaces("It's yours, and you paid only once!");
        Assert.Equal((coins - 300, places + 5), (Run.ReadCoins(), Parties.GetTotalNumberOfInventorySlots()));

        void BuyPlaces(string answer)
        {
            Parties.HandleOnBuySlots();
            Run.Hand.Tap(stage.WaitFor<UiBuyPopup>()._BuyWidget);
            // Lets the question stand open for a while, so that the truth about an earlier attempt
            // can arrive before "Yes" is tapped.
            Run.Hand.Wait(20f);
            Run.Tap("Yes");
            Run.PlayUntil(() => UI._GlobalExclusiveUI is UIGenericDB message && message._TxtDialog!.pText.StartsWith(answer, StringComparison.Ordinal), answer);
        }
    }

    /// <summary>The services can't do what the player wants, and then say nothing for minutes.</summary>
    private void FailAndFallSilent(string failing, Action act, string silent)
    {
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, failing));
        act();
        Run.PlayUntil(static () => Finder.OfType<UIGenericDB>() != null, "the message");
        Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Run.Backend.Faults.Clear();
        Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, silent));
        // Longer frames keep the wait short: 300 seconds take 600 frames.
        Run.Hand.FrameSeconds = 0.5f;
        Run.Hand.Wait(300f);
    }

    /// <summary>
    /// Must be called before the action. The first request is carried out but its answer is cut
    /// off, and later ones get an error, so the game can't learn the outcome by sending again.
    /// </summary>
    private void LoseAnswer(string method)
    {
        bool isDone = false;
        Run.Backend.Faults.Asked += path =>
        {
            // The slash makes the whole method name count: "SetCommonInventory" doesn't match a
            // path that ends in "/SetCommonInventoryAttribute".
            if (path.EndsWith("/" + method, StringComparison.Ordinal))
            {
                Run.Backend.Faults.Add(new Fault(isDone ? FaultKind.Error : FaultKind.CutOff, method, Times: 1));
                isDone = true;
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
        /// The reward is an item ID as text, the same for whatever kind of ad is asked about.
        /// </summary>
        public override string GetAdReward(AdEventType eventType) => $"{LEAF_SEAL}";
    }
}
