/*
 * Plays through the team screen by tapping a running game, then compares the party held by
 * CharacterInventoryManager with what the widgets show. xUnit creates a new instance of the class
 * for each test, so each one has a HubStage of its own and leaves nothing to the next. A typical
 * test opens the screen with OpenTeam or OpenPreBattle, starts a mode with a button such as
 * "Edit", "Leaders" or "Sell", taps cards by name, and confirms or abandons the change. Changes
 * show in the current party at once but last only when confirmed, which is why many checks pair
 * the party's names with the edit or unsaved flag.
 */
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Parties put together on the team screen, with the characters that every player has from the start.</summary>
public sealed class TeamTests : IDisposable
{
    /// <summary>
    /// In the order of the starting party. The fox comes first and leads, so expected strings that
    /// begin with it check the leader's place too.
    /// </summary>
    private const string FOX = "Ember Fox", OTTER = "Brook Otter", FAWN = "Fern Fawn", OWL = "Gale Owl";

    private readonly HubStage stage = new();

    /// <summary>
    /// Looked up at each access and not kept in a field, so that a test that loads the Hub scene
    /// again gets the instance that is current then.
    /// </summary>
    private static CharacterInventoryManager Parties => CharacterInventoryManager.pInstance!;

    /// <summary>
    /// Follows the order of the current party, so a comparison fails for a changed order as well as
    /// for a wrong member. An empty party gives "".
    /// </summary>
    private static string PartyNames => string.Join(", ", Parties.pCurrentParty.Select(static member => member.Item.ItemName));

    /// <summary>
    /// The exclamation mark checks nothing at run time: the screen must be open, so this is for use
    /// after OpenTeam or OpenPreBattle.
    /// </summary>
    private static UICharacterInventory Team => Finder.OfType<UICharacterInventory>()!;

    private static UiPreBattleProgression Bar => Finder.OfType<UiPreBattleProgression>()!;

    /// <summary>
    /// Tells which hint the size display plays when a card is refused: "PartySize" if the character
    /// is too big, "PartyFull" if there is no place left.
    /// </summary>
    private static string SizeAnimationState => Team._EditSizeWidget!.Owner.Get<GraphPlayer>()!.CurrentState;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_party_is_put_together_by_tapping_and_goes_into_battle()
    {
        OpenTeam();
        stage.Run.SaveScreenshot("team");
        Assert.Equal(
            (string.Join(", ", FOX, OTTER, FAWN, OWL), "13/15", "4/30"),
            (PartyNames, Team._SizeWidget!.pText, Team._UICharactersMenu._TextTotalInventoryCharacters!.pText));
        // The energy is full.
        Assert.False(Team._EnergyTimerWidget!.pVisible);

        // Changes that aren't saved are discarded.
        stage.Run.Tap("Edit");
        // During an edit, a tap on a member's card takes it out. The size falls from 13 to 10, so
        // the owl takes up 3, and the second tap on "Edit" brings it back.
        TapCard(OWL);
        stage.Run.SaveScreenshot("team edited");
        Assert.Equal((string.Join(", ", FOX, OTTER, FAWN), "10/15"), (PartyNames, Team._EditSizeWidget!.pText));
        stage.Run.Tap("Edit");
        Assert.Equal(string.Join(", ", FOX, OTTER, FAWN, OWL), PartyNames);

        // The only party can't be emptied either.
        stage.Run.Tap("Edit");
        // With nobody left, "Ready" leads to a message, and closing it ends the edit with the old
        // party restored. A party that merely lacks its leader, as below, stays in the edit
        // instead.
        Array.ForEach([FOX, OTTER, FAWN, OWL], TapCard);
        stage.Run.Tap("Ready");
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        Assert.Equal((string.Join(", ", FOX, OTTER, FAWN, OWL), false), (PartyNames, Parties.pPartyEditStatus));

        stage.Run.Tap("Edit");
        TapCard(FOX);
        stage.Run.Tap("Ready");
        stage.Run.SaveScreenshot("team without leader");
        Assert.Equal("Every party needs a leader.", Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnOK!);
        // The edit is still on after the message. The fox returns to the first place, then the
        // otter and the fawn leave, so the fox and the owl remain.
        TapCard(FOX);
        TapCard(OTTER);
        TapCard(FAWN);
        stage.Run.Tap("Ready");
        Assert.Equal((string.Join(", ", FOX, OWL), false), (PartyNames, Parties.pPartyEditStatus));

        // Makes the fox's energy recognisable: once it leads the new party, the bar has to show 15
        // - 3 = 12.
        EnergyManager.pInstance!.RemoveEnergy(3);
        // Creates a second party, which is then used in the battle.
        stage.Run.Hand.Tap(Team._TabContainer!.pChildWidgets[1]);
        stage.Run.SaveScreenshot("team new");
        Assert.Equal("", PartyNames);
        // A tap on an empty place leaves only the cards that fit there.
        stage.Run.Hand.Tap(Team._EditPartyCards[0]);
        // The first place is the leader's, which the fox can take and the fawn can't. The fox is
        // offered although it leads the first party, so one character may belong to several
        // parties.
        Assert.Equal((WidgetState.INTERACTIVE, WidgetState.DISABLED), (FindCard(FOX).pState, FindCard(FAWN).pState));
        Assert.Equal("0/15", Team._EditEnergyProgressBar!.pText);
        TapCard(FOX);
        Assert.Equal("12/15", Team._EditEnergyProgressBar.pText);
        TapCard(FAWN);
        stage.Run.Tap("Ready");
        stage.Run.SaveScreenshot("team second");
        // The tab of the active party has the long label and the other just its number, so this
        // also shows that the new party has become the active one.
        Assert.Equal("1, Party 2, +", string.Join(", ", Team._TabContainer.pChildWidgets.Select(static tab => tab.pText)));
        OpenPreBattle();
        stage.Run.SaveScreenshot("party before battle");
        Assert.Equal([FOX, FAWN], StartBattle()._PartyMembers.Select(static member => member.pName));

        // Simulates another device or a later day, where the parties are loaded from the server.
        PlayerPairData.Reset();
        // The battle that was just started is still loading its scene. That has to be finished
        // before the hub is loaded in its place. Afterwards the scene alone isn't enough: the
        // parties can be compared once the manager is ready too.
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
        ResourceManager.LoadLevel("Hub");
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Hub") && CharacterInventoryManager.pIsReady);
        Assert.Equal((string.Join(", ", FOX, FAWN), 2, 2), (PartyNames, Parties.GetActivePartyIndex(), Parties.GetNumberOfParties()));
    }

    [Fact]
    public void Parties_that_an_evolved_leader_no_longer_fits_into_are_removed_after_a_question()
    {
        UserItemData leader = Parties.pLeaderInParty!;
        bool isSaved = false;
        // The callback stores the success flag itself, so a save that failed doesn't end the wait
        // below.
        ItemManager.UpdateItemPairData(
            leader,
            new Dictionary<string, string> { [DataManager.LEVEL] = "10", [DataManager.STAR_LEVEL] = "1" },
            syncWithServer: true,
            success => isSaved = success);
        stage.Run.WaitUntil(() => isSaved);
        stage.Run.GiveGifts(5000, new(17012, 3), new(17013, 3), new(17431, 7));
        // UpdateAllPartiesData writes to the active party, so the index moves to 2 and back to
        // store a copy there. Both parties then have the same leader, and its evolution concerns
        // both. The keys of pParties are party numbers, which start at 1.
        Parties.UpdateAllPartiesData(Parties.GetCurrentPartyString());
        Parties.SetActivePartyIndex(2);
        Parties.UpdateAllPartiesData(Parties.pParties[1]);
        Parties.SetActivePartyIndex(1);
        OpenTeam();
        Assert.Equal(3, Team._TabContainer!.pChildWidgets.Count);
        // Lowered after the screen has opened, so that the parties of four are too big for the
        // leader once it has evolved.
        DataManager.pInstance._BasePartySize = 1;
        CharacterTrainingManager details = CharacterTrainingManager.pInstance!;
        details.LoadUI(CharacterTab.GENERAL, Parties.pLeaderInParty!, null);
        stage.Run.WaitUntil(static () => Finder.OfType<UICharacterDetails>() != null);
        stage.Run.Hand.Wait(1f);
        details.ShowTrainingUI(TrainingType.EVOLVE);
        stage.Run.Hand.Wait(1f);
        foreach (string slot in (string[])["Ascend_1", "Ascend_2"])
        {
            // More than one training screen can exist at this point. The slot comes from the first
            // that has a widget of this name, and First throws if none has.
            stage.Run.TapAndWait(Finder.AllOfType<UICharacterTraining>().Select(screen => screen.FindWidget(slot)).First(static found => found != null)!);
            stage.Run.GiveUpCard();
        }
        // Called directly instead of tapping a button. The evolution then waits for the answer to
        // the question.
        details.HandleOnEvolve();
        UIGenericDB question = stage.WaitFor<UIGenericDB>();
        stage.Run.SaveScreenshot("team leader outgrows");
        Assert.Contains("Parties that it leads", question._TxtDialog!.pText, StringComparison.Ordinal);
        stage.Run.Hand.Tap(question._BtnYes!);
        stage.Run.CloseTrainingResult();
        // Both stored parties had this leader, so none is left. The tabs go from three to two,
        // which leaves one for a first party beside the one for a new party.
        Assert.Empty(Parties.pParties);
        Assert.Equal(2, Team._TabContainer!.pChildWidgets.Count);
    }

    [Fact]
    public void An_empty_party_is_removed_when_the_player_leaves()
    {
        OpenTeam();
        // The tap alone makes the empty party 2 the active one and starts its edit. Leaving has to
        // undo both, or the player would be left with a party without members.
        stage.Run.Hand.Tap(Team._TabContainer!.pChildWidgets[1]);
        Assert.Equal((2, true), (Parties.GetActivePartyIndex(), Parties.pPartyEditStatus));
        stage.Run.Tap("Main");
        stage.WaitFor<UiMainHub>();
        Assert.Equal((1, string.Join(", ", FOX, OTTER, FAWN, OWL), false), (Parties.GetActivePartyIndex(), PartyNames, Parties.pPartyEditStatus));

        // Before a battle, the team screen is part of another screen and closes with it.
        CommonInventoryData.pInstance.AddGrantedItem(17005, 2000, 1);
        OpenPreBattle();
        stage.Run.Tap("Leaders");
        stage.Run.Hand.Wait(0.2f);
        stage.Run.Hand.Tap(Team._LeadersMenu.pChildWidgets.First(static card => card.pVisibleInHierarchy && card.pData is UserItemData));
        // Choosing a leader counts as an unsaved change even though no edit is on. The back button
        // must discard it, so the fox leads again.
        Assert.True(Parties.pIsPartyUnsaved);
        stage.Run.Hand.Tap(Bar._BackButton!);
        stage.Run.Hand.Wait(0.5f);
        Assert.Equal((FOX, false), (Parties.pLeaderInParty!.Item.ItemName, Parties.pIsPartyUnsaved));
        OpenPreBattle();
        stage.Run.Hand.Tap(Team._TabContainer!.pChildWidgets[1]);
        Assert.Equal((2, true), (Parties.GetActivePartyIndex(), Parties.pPartyEditStatus));
        stage.Run.Hand.Tap(Bar._BackButton!);
        stage.Run.Hand.Wait(0.5f);
        Assert.Equal((1, string.Join(", ", FOX, OTTER, FAWN, OWL), false), (Parties.GetActivePartyIndex(), PartyNames, Parties.pPartyEditStatus));
    }

    [Theory]
    [InlineData("Edit")]
    [InlineData("Ready")]
    [InlineData("Main")]
    public void A_new_party_that_is_not_created_after_all_leaves_the_active_one_as_it_was(string wayOut)
    {
        // A party is stored as inventory IDs joined by hyphens, the leader first. Cutting at the
        // last hyphen turns "1-2-3-4" into "1-2-3", so party 2 differs from party 1 and a mix-up
        // of the two would show in the final comparison.
        string party = Parties.pParties[1];
        Parties.SetActivePartyIndex(2);
        Parties.UpdateAllPartiesData(party[..party.LastIndexOf('-')]);
        Parties.SetActivePartyIndex(1);
        OpenTeam();
        // Two parties exist, so the "+" is at index 2 and a tap on it makes party 3 the active one
        // until the player backs out.
        stage.Run.Hand.Tap(Team._TabContainer!.pChildWidgets[2]);
        Assert.Equal((3, true), (Parties.GetActivePartyIndex(), Parties.pPartyEditStatus));
        stage.Run.Tap(wayOut);
        stage.Run.Hand.Wait(0.5f);
        Assert.Equal((1, party, 2), (Parties.GetActivePartyIndex(), Parties.GetCurrentPartyString(), Parties.GetNumberOfParties()));
    }

    [Fact]
    public void Discarded_changes_disappear_from_the_screen()
    {
        OpenTeam();
        stage.Run.Tap("Edit");
        TapCard(OWL);
        stage.Run.Tap("Edit");
        // The mark on the card has to return together with the member. The tap on the other tab
        // then shows that the edit is over, because the tabs react again.
        Assert.True(FindCard(OWL).FindWidget("InPartyWidget", recursive: false)!.pVisible);
        stage.Run.Hand.Tap(Team._TabContainer!.pChildWidgets[1]);
        Assert.Equal((2, true), (Parties.GetActivePartyIndex(), Parties.pPartyEditStatus));
    }

    [Fact]
    public void A_full_party_shows_the_reason_and_characters_outside_parties_can_be_sold()
    {
        CommonInventoryData.pInstance.AddGrantedItem(17005, 2000, 1);
        CommonInventoryData.pInstance.AddGrantedItem(17008, 2001, 1);
        OpenTeam();
        stage.Run.Tap("Edit");
        // The party takes up 13 of 15, and this character needs more than the 2 that are left, so
        // it is refused for its size.
        TapCard(CommonInventoryData.pInstance.FindItem(17008)!.Item.ItemName);
        stage.Run.SaveScreenshot("team too big", 0.3f);
        Assert.Equal(("PartySize", 4), (SizeAnimationState, Parties.pCurrentParty.Count));
        // With this much room the size is no obstacle any more. The same card is now refused
        // because the four places are taken.
        DataManager.pInstance._BasePartySize = 50;
        TapCard(CommonInventoryData.pInstance.FindItem(17008)!.Item.ItemName);
        stage.Run.SaveScreenshot("team full", 0.3f);
        Assert.Equal(("PartyFull", 4), (SizeAnimationState, Parties.pCurrentParty.Count));
        // The owl has to leave the party, and the change has to be saved, before it can be sold.
        TapCard(OWL);
        stage.Run.Tap("Ready");

        int coins = Money.pGameCurrency;
        int heroes = Parties.GetCharactersInInventory();
        stage.Run.Tap("Sell");
        // While characters are being picked for sale, the tabs don't switch: the first stays
        // checked.
        stage.Run.Hand.Tap(Team._TabContainer!.pChildWidgets[1]);
        Assert.Equal([true, false], Team._TabContainer.pChildWidgets.Select(static tab => ((UIToggleButton)tab).pChecked));
        TapCard(FOX);
        TapCard(OWL);
        // Cancelling clears the picks, so the second round starts from nothing and counts one
        // hero, not two.
        stage.Run.Hand.Tap(Team._CancelSellBtn!);
        Assert.False(FindCard(OWL).FindWidget("Selected", recursive: false)!.pVisible);
        stage.Run.Tap("Sell");
        TapCard(OWL);
        stage.Run.SaveScreenshot("team selling");
        // Read before the sale is confirmed, because the cost is worked out from the picks, which
        // are gone afterwards.
        int price = Parties.GetSellCost();
        Assert.Equal(($"{price}", "Sell 1 hero"), (Team._SellCostWidget!.pText, Team._SellCountWidget!.pText));
        stage.Run.Tap("Sell");
        stage.Run.WaitUntil(() => !Parties.pSelling);
        stage.Run.SaveScreenshot("team sold");
        Assert.Equal((coins + price, heroes - 1), (Money.pGameCurrency, Parties.GetCharactersInInventory()));
        Parties.GetCharacterCodexList();
        // The codex still includes the sold character. With 4 characters from the start and 2
        // granted ones, its sum stays at 6 while the inventory holds 5.
        Assert.Equal(heroes, Parties.pCharacterCodexList.Sum(static codex => codex._ItemIds.Count));

        // The last slot is followed by one that sells more slots.
        Money.SetMoney(new UserGameCurrency(5000, 100));
        // The list has widgets just for the part that is in view, so the slot that sells places
        // can be found only near the end.
        Team._UICharactersMenu._VerticalScrollbar!.Value = 1f;
        stage.Run.SaveScreenshot("team last places");
        stage.Run.Hand.Tap(Team._UICharactersMenu.pChildWidgets.First(static slot => slot.pData is "AllowBuy"));
        UiBuyPopup offer = stage.WaitFor<UiBuyPopup>();
        Assert.Equal("Before a battle, every hero needs a place. Make room for 5 more?", offer._PurchaseTextWidget!.pText);
        stage.Run.Hand.Tap(offer._BuyWidget);
        stage.Run.SaveScreenshot("team more places");
        stage.Run.Tap("Yes");
        // One purchase adds 5 places to the 30 from the start.
        stage.Run.WaitUntil(() => Parties.GetTotalNumberOfInventorySlots() == 35);
        stage.Run.Hand.Wait(0.5f);
        Assert.Equal($"{heroes - 1}/35", Team._UICharactersMenu._TextTotalInventoryCharacters!.pText);
    }

    [Fact]
    public void Unsaved_party_changes_survive_a_reload_of_the_inventory()
    {
        OpenTeam();
        stage.Run.Tap("Edit");
        TapCard(OWL);
        // Loads the inventory anew in the middle of an edit. The owl must stay out, although the
        // saved party still contains it.
        CommonInventoryData.ReInit();
        stage.Run.WaitUntil(static () => CommonInventoryData.pIsReady);
        stage.Run.Hand.Wait(0.2f);
        Assert.Equal(string.Join(", ", FOX, OTTER, FAWN), PartyNames);
        // The reload brings new item objects. Members that were still the old ones would have the
        // right names but miss later changes, so the objects themselves are compared.
        Assert.All(Parties.pCurrentParty, static member =>
            Assert.Same(CommonInventoryData.pInstance.FindItemByUserInventoryID(member.UserInventoryID), member));
        // A tap on an occupied place in the edited party removes its member, here the otter. On an
        // empty place it filters the cards instead.
        stage.Run.Hand.Tap(Team._EditPartyCards[1]);
        stage.Run.Tap("Ready");
        Assert.Equal(string.Join(", ", FOX, FAWN), PartyNames);
    }

    [Fact]
    public void A_sale_completes_even_if_the_player_leaves_before_the_response()
    {
        CommonInventoryData.pInstance.AddGrantedItem(17008, 2001, 1);
        OpenTeam();
        stage.Run.Tap("Edit");
        TapCard(OWL);
        stage.Run.Tap("Ready");
        (int coins, int heroes) = (Money.pGameCurrency, Parties.GetCharactersInInventory());
        stage.Run.Tap("Sell");
        TapCard(OWL);
        int price = Parties.GetSellCost();
        // Delays the answer to one sale, so the player is back in the hub before the coins arrive.
        // The unchanged balance below proves that the sale is still open.
        stage.Run.Backend.Faults.Add(new Backend.Faults.Fault(Backend.Faults.FaultKind.Late, "SellItems", Times: 1));
        stage.Run.Tap("Sell");
        stage.Run.Tap("Main");
        stage.WaitFor<UiMainHub>();
        Assert.Equal(coins, Money.pGameCurrency);

        // A character that is put back into the party while its sale is under way is sold all the same.
        OpenTeam();
        stage.Run.Tap("Edit");
        TapCard(OWL);
        stage.Run.Tap("Ready");
        Assert.Contains(OWL, PartyNames);
        stage.Run.WaitUntil(() => Money.pGameCurrency == coins + price);
        // The sale takes precedence over the saved party: the owl vanishes from the inventory and
        // from the party, and its place on the open screen, the fourth, becomes empty.
        Assert.Equal((heroes - 1, string.Join(", ", FOX, OTTER, FAWN), null), (Parties.GetCharactersInInventory(), PartyNames, Team._PartyCards[3].pData));
    }

    [Fact]
    public void Before_a_battle_the_party_gets_another_leader()
    {
        CommonInventoryData.pInstance.AddGrantedItem(17005, 2000, 1);
        stage.WaitFor<UiMainHub>();
        OpenPreBattle();
        stage.Run.SaveScreenshot("battle party");
        stage.Run.Tap("Leaders");
        stage.Run.Hand.Wait(0.2f);
        stage.Run.SaveScreenshot("battle leaders");
        // Choosing a leader and editing exclude each other, so the edit button and the places of
        // the other members are locked meanwhile.
        Assert.Equal((WidgetState.DISABLED, WidgetState.DISABLED), (Team._EditPartyBtn!.pState, Team._PartyCards[1].pState));
        // The granted character is the one candidate. The fox, who leads already, isn't offered,
        // and neither are the three who can't lead.
        UIWidget leader = Assert.Single(Team._LeadersMenu.pChildWidgets, static card => card.pVisibleInHierarchy && card.pData is UserItemData);
        Assert.True(((UiCardThumbnail)leader)._SizeWidget!.pVisible);
        stage.Run.Hand.Tap(leader);
        stage.Run.SaveScreenshot("battle leader");
        // The battle stays locked until the choice is confirmed with "LeadersReady", and again
        // during an edit, so it can't start with a party that isn't settled.
        Assert.Equal(WidgetState.DISABLED, Bar._BattleButton.pState);
        stage.Run.Tap("LeadersReady");
        stage.Run.Hand.Wait(0.2f);
        Assert.Equal((17005, WidgetState.INTERACTIVE), (Parties.pLeaderInParty!.Item.ItemID, Bar._BattleButton.pState));
        stage.Run.Tap("Edit");
        stage.Run.Hand.Wait(0.2f);
        stage.Run.SaveScreenshot("battle edit");
        Assert.Equal(WidgetState.DISABLED, Bar._BattleButton.pState);
        TapCard(OWL);
        stage.Run.Tap("Ready");
        stage.Run.SaveScreenshot("battle edited");
        // The new leader took the fox's place, which kept the party at four. Without the owl,
        // three go into battle.
        Assert.Equal(3, StartBattle()._PartyMembers.Count);
    }

    [Fact]
    public void Choosing_a_leader_who_is_too_big_offers_to_edit_the_party()
    {
        CommonInventoryData.pInstance.AddGrantedItem(17005, 2000, 1);
        stage.WaitFor<UiMainHub>();
        OpenPreBattle();
        int room = DataManager.pInstance._BasePartySize;
        // Takes away just enough room that the party is too big with the new leader. The old value
        // is restored further down, since the same leader has to fit in the last part.
        DataManager.pInstance._BasePartySize -= 3;
        stage.Run.Tap("Leaders");
        stage.Run.Hand.Wait(0.2f);
        TapLeader();
        stage.Run.SaveScreenshot("leader too big");
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnNo!);
        Assert.Equal((FOX, WidgetState.INTERACTIVE), (Parties.pLeaderInParty!.Item.ItemName, Bar._BattleButton.pState));
        TapLeader();
        // "No" kept the fox and left the battle available. "Yes" closes the list of leaders and
        // opens the edit, where the player can make room.
        stage.Run.Hand.Tap(Finder.OfType<UIGenericDB>()!._BtnYes!);
        stage.Run.SaveScreenshot("leader needs room");
        Assert.Equal((true, false), (Parties.pPartyEditStatus, Team._LeadersContainer!.ActiveInHierarchy));
        stage.Run.Tap("Choice");
        stage.Run.Tap("LEVEL");
        stage.Run.Tap("Edit");
        DataManager.pInstance._BasePartySize = room;

        // The tabs of the other parties can be used again.
        stage.Run.Hand.Tap(Team._TabContainer!.pChildWidgets[1]);
        Assert.Equal((2, true), (Parties.GetActivePartyIndex(), Parties.pPartyEditStatus));
        stage.Run.Hand.Wait(0.2f);
        stage.Run.SaveScreenshot("party before battle new");
        // Ends the edit of the new, empty party, which brings back party 1 with its four members.
        stage.Run.Tap("Edit");
        Assert.Equal((1, 4), (Parties.GetActivePartyIndex(), Parties.pCurrentParty.Count));
        stage.Run.Tap("Leaders");
        stage.Run.Hand.Wait(0.2f);
        // A tap on the leader's place while choosing changes nothing, so the party doesn't count
        // as unsaved.
        stage.Run.Hand.Tap(Team._PartyCards[0]);
        Assert.False(Parties.pIsPartyUnsaved);
        TapLeader();
        stage.Run.Tap("LeadersReady");
        stage.Run.Hand.Wait(0.2f);
        stage.Run.SaveScreenshot("leader kept");
        Assert.Equal((17005, false), (Parties.pLeaderInParty.Item.ItemID, Parties.pIsPartyUnsaved));

        void TapLeader()
        {
            stage.Run.Hand.Tap(Team._LeadersMenu.pChildWidgets.First(static card => card.pVisibleInHierarchy && card.pData is UserItemData));
            stage.Run.Hand.Wait(0.5f);
        }
    }

    [Fact]
    public void Titans_have_a_party_of_their_own()
    {
        stage.WaitFor<UiMainHub>();
        // All other members of an earlier titan party have been sold.
        Parties.UpdateSoloTitanPartyPairData($"{Parties.pLeaderInParty!.UserInventoryID}-998-999");
        // Of the stored titan party, just the leader can still be found. The selection then begins
        // with the members of the ordinary party.
        SoloTitanState.SelectTitanParty();
        Assert.Equal(string.Join(", ", FOX, OTTER, FAWN, OWL), PartyNames);
        stage.Run.Tap("Team");
        stage.WaitFor<UICharacterInventory>();
        stage.Run.Tap("Edit");
        TapCard(OWL);
        stage.Run.Tap("Ready");
        // There is a single titan party, so no "+" tab is offered.
        Assert.Single(Team._TabContainer!.pChildWidgets);
        Assert.Equal((string.Join(", ", FOX, OTTER, FAWN), 1), (PartyNames, Parties.GetActivePartyIndex()));

        // Looking at a character's details doesn't change the current party.
        TapCard(OTTER);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        stage.Run.SaveScreenshot("titan details");
        Assert.Equal((false, false, true), (details._BtnTrain!.Owner.IsActive, details._BtnAscend!.Owner.IsActive, details._BtnRunes!.Owner.IsActive));
        stage.Run.Hand.Tap(details._BtnClose!.Owner);
        Assert.Equal(string.Join(", ", FOX, OTTER, FAWN), PartyNames);
        stage.Run.SaveScreenshot("titan team");
        GameManager.pGameMode = GameMode.NORMAL;
        // Changing the mode doesn't replace the current party by itself, so it is selected again.
        // The owl is back because the edit went into the titan party alone.
        Parties.GetPartySelected(Parties.GetActivePartyIndex());
        Assert.Equal(string.Join(", ", FOX, OTTER, FAWN, OWL), PartyNames);
    }

    [Fact]
    public void Hundreds_of_cards_can_be_sorted_and_scrolled()
    {
        int nextId = 1000;
        UserItemData[] characters = CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!;
        // Six kinds, five by ID and one that the player already owns, so the 300 cards come to 50
        // of each.
        ItemData[] kinds = [.. new[] { 17009, 17012, 17015, 17018, 17021 }.Select(id => Load(id)).Append(characters[1].Item)];
        for (int card = 0; card < 300; card++)
        {
            // The variable of a for loop is shared by the lambdas made in it. Without this copy, a
            // callback that runs later would see the final value, 300.
            int i = card;
            CommonInventoryData.pInstance.AddGrantedItem(kinds[i % kinds.Length].ItemID, nextId++, 1, (entry, _) =>
                ItemManager.UpdateItemPairData(
                    entry!,
                    new Dictionary<string, string> { [DataManager.LEVEL] = $"{1 + (i % 60)}", [DataManager.STAR_LEVEL] = $"{1 + (i % 4)}" },
                    syncWithServer: false));
        }
        OpenTeam();
        stage.Run.SaveScreenshot("team 300");
        UICharactersMenu cards = Team._UICharactersMenu;
        // Granted characters are added even beyond the places: 4 + 300 = 304 with room for 30.
        Assert.Equal("304/30", cards._TextTotalInventoryCharacters!.pText);
        // The list reuses a few widgets while scrolling. One per card would mean more than 300.
        Assert.True(cards.pChildWidgets.Count <= 24);
        stage.Run.Tap("Choice");
        stage.Run.Tap("LEVEL");
        stage.Run.Hand.Wait(0.2f);
        stage.Run.SaveScreenshot("team by level");
        Assert.Equal(60, DataManager.GetLevel((UserItemData)cards.pChildWidgets[0].pData!));
        Vector2 middle = cards._ViewPortRectTransform!.WorldRect.Center;
        stage.Run.Hand.Drag(middle, middle + new Vector2(0f, 300f), 4);
        stage.Run.SaveScreenshot("team flung");
        Assert.True(cards._VerticalScrollbar!.Value > 0.01f);
        Assert.False(Finder.OfType<UIGenericDB>() != null);

        Parties.ShowSlotItemsBuyPopup(null, static () => { });
        // 304 - 30 = 274 places are missing, and they are sold in fives, so the offer is rounded
        // up to 275.
        Assert.Equal("More room: +275", stage.WaitFor<UiBuyPopup>()._BuyWidget.pText);
        stage.Run.SaveScreenshot("room for 300");
    }

    /// <summary>
    /// Returns the loaded item if the callback has run by the time Load returns, and otherwise a
    /// bare one with just the ID, which is what the caller needs to grant cards.
    /// </summary>
    private static ItemData Load(int id)
    {
        ItemData? loaded = null;
        ItemData.Load(id, (_, item, _) => loaded = item);
        return loaded ?? new ItemData { ItemID = id };
    }

    /// <summary>
    /// Sets the hub's state directly instead of tapping a level. Both screens are awaited because
    /// Team and Bar are used right afterwards.
    /// </summary>
    private void OpenPreBattle()
    {
        HubStage.Hub.SetState(HubState.PRE_BATTLE, HubStage.FirstLevel);
        stage.WaitFor<UICharacterInventory>();
        stage.WaitFor<UiPreBattleProgression>();
    }

    /// <summary>Starts the battle and returns its configuration.</summary>
    private BattleConfig StartBattle()
    {
        stage.Run.Hand.Tap(Bar._BattleButton);
        // The configuration is the second of exactly two state parameters. They appear some time
        // after the tap, and the cast below relies on this wait.
        stage.Run.WaitUntil(static () => HubStage.Hub.GetCurrentStateParams() is [_, BattleConfig]);
        return (BattleConfig)HubStage.Hub.GetCurrentStateParams()![1]!;
    }

    private void OpenTeam()
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.Tap("Team");
        stage.WaitFor<UICharacterInventory>();
    }

    /// <summary>
    /// What the tap does depends on the mode: it adds or removes a member during an edit, picks a
    /// character during a sale, and opens the details otherwise. The short wait lets the screen
    /// react before the next step.
    /// </summary>
    private void TapCard(string name)
    {
        stage.Run.Hand.Tap(FindCard(name));
        stage.Run.Hand.Wait(0.1f);
    }

    /// <summary>
    /// Cards carry the item's name, and of several with the same name the first is taken. It throws
    /// if no widget has the name, which can also mean that the card is scrolled out of view.
    /// </summary>
    private static UIWidget FindCard(string name) => Team._UICharactersMenu.pChildWidgets.First(card => card.Name == name);
}
