/*
 * Each test runs the hub in a HubStage, opens the preparation screen with OpenPreBattle and then
 * works it by taps, as a player would. Static properties look up the current screen, bar and ally
 * rows anew at each use, so they stay valid when the screen is opened again. Expected values come
 * from those widgets, from the state of the hub and from the saved pair data. Several tests add
 * backend faults to see how the screen behaves while something is late or missing, and clear them
 * to see it recover.
 */
using System.Globalization;
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The power-ups, characters and allies that the player takes into a battle, chosen by taps.</summary>
public sealed class PreBattleTests : IDisposable
{
    /// <summary>
    /// Item IDs, used both for the inventory and in the saved choice, which is a comma-separated
    /// text of them.
    /// </summary>
    private const int HEAL = 17201, PUNCH = 17202, REVIVE = 17203, SWAP = 17204;

    private readonly HubStage stage = new();
    /// <summary>
    /// Counts the callbacks of the preloading. LoadSuggestedPlayers waits until it leaves 0, and
    /// the test of the allies checks at its end that it is still 1.
    /// </summary>
    private int suggestionCallbackCount;

    private static UiPreBattle Screen => Finder.OfType<UiPreBattle>()!;

    private static UiPreBattleProgression Bar => Finder.OfType<UiPreBattleProgression>()!;

    /// <summary>
    /// Keeps the order of the selection, so a comparison also checks which slot each power-up is
    /// in.
    /// </summary>
    private static string ChosenPowerUps => string.Join(",", Screen.GetSelectedPowerUps().Select(static powerUp => powerUp._Id));

    private static string SavedPowerUps => GamePairData.pPairData!.GetStringValue("selectedPowerUps", "");

    /// <summary>The rows of the allies, from top to bottom.</summary>
    private static UiPreBattleAllyDetails[] Allies =>
        [.. Screen._AlliesMenu.pChildWidgets.Cast<UiPreBattleAllyDetails>().OrderBy(static row => row.Transform.SiblingIndex)];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Power_ups_are_chosen_by_taps_and_remembered()
    {
        CommonInventoryData.pInstance.AddItem(HEAL, 2);
        // Of the saved 17204,x,17202,17201 only Swap and Heal can be used, because "x" is no ID
        // and Punch isn't owned. They keep their order, and Revive fills the third slot.
        GamePairData.pPairData!.SetValue("selectedPowerUps", $"{SWAP},x,{PUNCH},{HEAL}");
        OpenPreBattle();
        // The player owns no Punch, so its saved slot was free for another power-up.
        Assert.Equal($"{SWAP},{HEAL},{REVIVE}", ChosenPowerUps);
        Assert.Equal("2/3, 3/3, 1/3", string.Join(", ", Bar.GetAllBelow<UiPreBattlePowerUpCard>().Select(static card => card._Amount.Text)));

        stage.Run.Tap("FirstPlace");
        stage.Run.SaveScreenshot("power-ups");
        Assert.Equal("Heal, Revive, Swap Letters, Heal All", Rows());
        stage.Run.Tap("Swap Letters");
        // Swap Letters is no longer chosen but keeps its place, as it already stood below the
        // chosen rows.
        Assert.Equal(($"{HEAL},{REVIVE}", "Heal, Revive, Swap Letters, Heal All"), (ChosenPowerUps, Rows()));
        stage.Run.Tap("Heal");
        stage.Run.Tap("Heal All");
        // Heal drops below Revive, the only one still chosen. The tap at Heal All chose nothing.
        Assert.Equal(($"{REVIVE}", "Revive, Heal, Swap Letters, Heal All"), (ChosenPowerUps, Rows()));
        Assert.Equal([true, false, false, false], CheckMarks());
        // The check mark can be tapped as well as its row.
        stage.Run.Hand.Tap(Row("Swap Letters")._Toggle);
        stage.Run.Hand.Tap(Row("Heal All")._Toggle);
        // A newly chosen row moves up behind those chosen before it, so Swap Letters passes Heal.
        Assert.Equal(($"{REVIVE},{SWAP}", "Revive, Swap Letters, Heal, Heal All"), (ChosenPowerUps, Rows()));
        Assert.Equal([true, true, false, false], CheckMarks());

        // With the list open, the first tap outside only closes it.
        stage.Run.Hand.Tap(Bar._BackButton!);
        Assert.Equal((false, HubState.PRE_BATTLE), (Screen._PowerupsMenu.pVisible, HubStage.Hub.pState));
        stage.Run.Hand.Tap(Bar._BackButton!);
        // The second tap at the back button leaves the screen, and the choice is saved by then.
        Assert.Equal((HubState.LEVEL_SELECTION, $"{REVIVE},{SWAP}"), (HubStage.Hub.pState, SavedPowerUps));

        OpenPreBattle();
        // Two power-ups were saved; the free third slot is filled again with Heal.
        Assert.Equal($"{REVIVE},{SWAP},{HEAL}", ChosenPowerUps);
        stage.Run.Tap("FirstPlace");
        Array.ForEach(new[] { "Revive", "Swap Letters", "Heal" }, stage.Run.Tap);
        // This tap outside only closes the list, so a single tap at the back button is enough to
        // leave afterwards.
        stage.Run.Hand.Tap(Finder.OfType<UICharacterInventory>()!._PartyCards[0]);
        stage.Run.Hand.Tap(Bar._BackButton!);
        // An emptied choice is saved as "-" and doesn't leave the earlier IDs in place.
        Assert.Equal((HubState.LEVEL_SELECTION, "-"), (HubStage.Hub.pState, SavedPowerUps));

        // Find gives null for an unknown name, so a misspelt row fails only where its _Toggle is
        // used.
        static UiPreBattlePowerUpDetails Row(string name) => (UiPreBattlePowerUpDetails)Screen._PowerupsMenu.pChildWidgets.Find(row => row.Name == name)!;

        static IEnumerable<UIWidget> SortedRows() => Screen._PowerupsMenu.pChildWidgets.OrderBy(static row => row.Transform.SiblingIndex);

        static string Rows() => string.Join(", ", SortedRows().Select(static row => row.Name));

        static IEnumerable<bool> CheckMarks() => SortedRows().Select(static row => ((UiPreBattlePowerUpDetails)row)._Toggle.pChecked);
    }

    [Fact]
    public void A_training_begins_with_a_hint_where_helpers_come_from()
    {
        OpenPreBattle();
        stage.Run.TapAndWait(Finder.OfType<UICharacterInventory>()!._PartyCards[1]);
        stage.Run.TapAndWait(stage.WaitFor<UICharacterDetails>()._BtnTrain!);
        stage.Run.SaveScreenshot("training without helpers");
        // With no helpers to choose, the label for the training's price carries the hint.
        Assert.Equal("Choose helpers. Chests and summons bring more.", Finder.OfType<UICharacterDetails>()!._TrainingUI!._TrainPrice!.pText);
    }

    [Fact]
    public void The_leaders_are_hidden_while_the_power_ups_are_open()
    {
        OpenPreBattle();
        UICharacterInventory team = Finder.OfType<UICharacterInventory>()!;
        Assert.Equal(WidgetState.DISABLED, team._LeadersBtn!.pState);
        // The screen is left before the items are added and opened again afterwards, so that the
        // leaders button is set up with them in the inventory.
        HubStage.Hub.SetState(HubState.LEVEL_SELECTION, GameData.pInstance!._LandData[0]);
        CommonInventoryData.pInstance.AddItem(17005);
        CommonInventoryData.pInstance.AddItem(17006);
        stage.Run.Hand.Wait(1f);

        OpenPreBattle();
        // Looked up again, because the variable still holds the team view from the first opening.
        team = Finder.OfType<UICharacterInventory>()!;
        stage.Run.Tap("Leaders");
        stage.Run.SaveScreenshot("leaders before a battle");
        Assert.Equal((true, false), (team._LeadersContainer!.ActiveInHierarchy, Screen._AlliesMenu.pVisible));
        stage.Run.Tap("FirstPlace");
        stage.Run.SaveScreenshot("power-ups before leaders");
        Assert.Equal((false, true), (team._LeadersContainer.ActiveInHierarchy, Screen._PowerupsMenu.pVisible));
        stage.Run.Hand.Tap(Bar._BackButton!);
        stage.Run.Hand.Wait(0.2f);
        // The first tap back closes just the power-ups and brings back what they had covered, here
        // the leaders and not the allies. The next one leaves the screen.
        Assert.Equal((true, false, false), (team._LeadersContainer.ActiveInHierarchy, Screen._PowerupsMenu.pVisible, Screen._AlliesMenu.pVisible));
        stage.Run.Hand.Tap(Bar._BackButton!);
        Assert.Equal(HubState.LEVEL_SELECTION, HubStage.Hub.pState);
    }

    [Fact]
    public void A_missing_power_up_leads_to_the_shop()
    {
        OpenPreBattle();
        stage.Run.Tap("FirstPlace");
        stage.Run.Tap("GoToStore");
        stage.Run.Tap("No");
        // Declining the way to the shop returns to the list, which must still be open for the
        // second try.
        Assert.True(Screen._PowerupsMenu.pVisible);
        stage.Run.Tap("GoToStore");
        stage.Run.Tap("Yes");
        UIStore store = stage.WaitFor<UIStore>();
        stage.Run.SaveScreenshot("power-ups in the shop");
        Assert.Equal("Power ups", store.pSelectedCategory?._Name);
        // The buttons to other places of the hub can be used again.
        stage.Run.Tap("AddCoins");
        stage.Run.WaitUntil(() => store.pSelectedCategory?._Name == "Coins");
    }

    [Fact]
    public void Story_characters_friends_and_strangers_can_be_allies()
    {
        List<SuggestFriendListResult> players = LoadSuggestedPlayers();
        // Every player has one friend from the start. Players whose friend request is still open can't be chosen as allies.
        Buddy friend = Assert.Single(BuddyList.pList, static buddy => buddy.pIsFriend);
        Assert.Contains(BuddyList.pList, static buddy => buddy.Status == BuddyStatus.PendingApprovalFromSelf);
        // A player with damaged data: the active creature has a level of 100000, the second one is
        // broken JSON, and the list of IDs ends in "x". The row must still appear with its name,
        // but without a creature or a check mark. Inserting into the returned list works because
        // the screen shows the players from it.
        players.Insert(0, new SuggestFriendListResult
        {
            userId = Guid.NewGuid(),
            userDisplayName = "Nobody",
            pairs =
            [
                Pair("activeWumble", "1"),
                Pair("playerWumbleIDs", "1,2,x"),
                Pair("1", """{"_InventoryID":1,"_Id":17001,"_Level":100000}"""),
                Pair("2", "{"),
            ],
        });
        // Taken after the insertion, so "Nobody" is the first of the strangers and ends up in row
        // 3, behind two story characters and the friend.
        string[] strangers = [.. players.Select(static player => player.userDisplayName)];

        OpenPreBattle();
        stage.Run.SaveScreenshot("allies");
        Assert.Equal(["Moss Fawn", "Spring Otter", friend.DisplayName, .. strangers[..1]], Allies.Take(4).Select(static row => row._Name.pText));
        Assert.Equal(2 + 1 + strangers.Length, Allies.Length);
        Assert.Equal((null, false), (Allies[3].pCharacter, Allies[3]._Toggle.pVisible));
        Assert.Equal(("Moss Fawn", true), (Screen.pSelectedAlly?.pName, Allies[0]._Toggle.pChecked));
        int powerBefore = Power();

        // The creature of an ally is loaded when its row comes into view.
        Assert.Null(Allies[^1].pCharacter);
        Vector2 listCenter = Screen._AlliesMenu._ViewPortRectTransform!.WorldRect.Center;
        stage.Run.Hand.Drag(listCenter, listCenter + new Vector2(0f, 300f), 4);
        stage.Run.WaitUntil(() => Allies[^1].pCharacter is not null);
        stage.Run.SaveScreenshot("allies below");
        // Scrolls back, since the first rows are tapped next.
        stage.Run.Hand.Drag(listCenter, listCenter - new Vector2(0f, 300f), 4);
        stage.Run.Hand.Wait(2f);

        stage.Run.Hand.Tap(Allies[0]._Toggle);
        Assert.Equal((null, false), (Screen.pSelectedAlly, Allies[0]._Toggle.pChecked));
        stage.Run.Hand.Wait(0.1f);
        // Without the ally the power must fall by at least 1 but stay above 0, as the player's own
        // team still counts.
        Assert.InRange(Power(), 1, powerBefore - 1);
        stage.Run.Hand.Tap(Allies[1]._Toggle);
        stage.Run.Hand.Tap(Allies[2]._Toggle);
        // Only one ally can be chosen at a time: the tap at row 2 has cleared row 1.
        Assert.Equal([false, false, true, false], Allies.Take(4).Select(static row => row._Toggle.pChecked));

        // The player can look at another player's creature, but not change it.
        stage.Run.Hand.Tap(Allies[2]._Card);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        stage.Run.SaveScreenshot("ally details");
        Assert.False(details._BtnTrain!.Owner.IsActive);
        stage.Run.Hand.Tap(details._BtnClose!);

        stage.Run.Hand.Tap(Bar._BattleButton);
        stage.Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsFighting);
        stage.Run.SaveScreenshot("five fighters");
        BattleConfig config = BattleManager.pInstance!.pBattleConfig;
        // The chosen ally makes the fifth fighter. No one is suggested as a new friend, because
        // this ally is a friend already.
        Assert.Equal((5, null), (BattleManager.pInstance._UserCharacters.Distinct().Count(), config.mSuggestFriend));

        // The friend's creature has to rest after the battle.
        ResourceManager.LoadLevel("Hub");
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Hub") && CharacterInventoryManager.pIsReady);
        OpenPreBattle();
        // The resting friend has moved from row 2 to the end of the list. The lock counts down
        // from just under four hours.
        stage.Run.WaitUntil(() => Allies[^1].pUserId == friend.UserID);
        Assert.Equal((false, "03h:59m"), (Allies[^1].pInteractable, Allies[^1]._LockWidget.pText));
        // The strangers have moved up by one, so row 3 is no longer the one of "Nobody" and must
        // get its creature soon.
        stage.Run.WaitUntil(static () => Allies[3].pCharacter is not null, seconds: 2f);
        // Sets a rest of 3600 seconds, the same span by which the clock is moved forward below.
        BuddyManagerBrm.pInstance!.AddBuddyCooldownData(new BuddyCooldownData(friend.UserID, ServerTime.pCurrentTime.AddSeconds(3600)), inSave: false);
        OpenPreBattle();
        stage.Run.WaitUntil(() => Array.Exists(Allies, row => row._LockWidget.pVisible));
        // Simulates a computer that sleeps for that hour.
        ServerTime.AddOffsetTime(3600);
        // The row has to unlock by itself within a second; the screen isn't opened again.
        stage.Run.WaitUntil(() => Allies[^1].pInteractable && Allies[^1]._Toggle.pVisible && !Allies[^1]._LockWidget.pVisible, seconds: 1f);
        // The time limit for loading the suggested players must not call back a second time.
        stage.Run.Hand.FrameSeconds = 0.1f;
        stage.Run.Hand.Wait(8f);
        Assert.Equal(1, suggestionCallbackCount);

        // Reads a number with thousands separators, such as "1,234", whatever the culture of the
        // machine.
        static int Power() => int.Parse(Bar._Power!.pText, NumberStyles.AllowThousands, CultureInfo.InvariantCulture);

        static Pair Pair(string key, string value) => new() { PairKey = key, PairValue = value };
    }

    [Theory]
    [InlineData(AllyType.STORY, true, false)]
    [InlineData(AllyType.USER, false, true)]
    public void A_level_decides_which_allies_are_offered(AllyType type, bool hasStory, bool hasPlayers)
    {
        LoadSuggestedPlayers();
        // Must be set before the screen opens with this level, as the rows are built for it then.
        HubStage.FirstLevel._Level!._AllyType = type;
        OpenPreBattle();
        // Story characters are recognized by an empty user ID together with a creature, players by
        // a user ID that isn't empty.
        Assert.Equal(
            (hasStory, hasPlayers),
            (
                Array.Exists(Allies, static row => row.pUserId.Length == 0 && row.pCharacter is not null),
                Array.Exists(Allies, static row => row.pUserId.Length > 0)));
        // One ally is chosen without any tap, and its check mark must agree with the selection of
        // the screen.
        UiPreBattleAllyDetails chosenAlly = Assert.Single(Allies, static row => row._Toggle.pChecked);
        Assert.Equal(chosenAlly.pCharacter, Screen.pSelectedAlly);
        if (!hasStory)
        {
            // The game remembers the stranger, who can become a friend after the battle.
            string player = chosenAlly.pUserId;
            stage.Run.Hand.Tap(Bar._BattleButton);
            // The pattern matches only two parameters of which the second is a BattleConfig, which
            // the index and the cast in the next statement rely on.
            stage.Run.WaitUntil(static () => HubStage.Hub.GetCurrentStateParams() is [_, BattleConfig]);
            Assert.Equal(player, ((BattleConfig)HubStage.Hub.GetCurrentStateParams()![1]!).mSuggestFriend?.userId.ToString());
        }
    }

    [Fact]
    public void The_creature_of_a_friend_is_loaded_when_the_connection_is_back()
    {
        // Without story characters the first row belongs to a player, so Allies[0] is the one
        // whose creature can't be loaded.
        HubStage.FirstLevel._Level!._AllyType = AllyType.USER;
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "GetKeyValuePairByUserID"));
        OpenPreBattle();
        stage.Run.Hand.Wait(3f);
        Assert.Null(Allies[0].pCharacter);
        stage.Run.Backend.Faults.Clear();
        // Nothing is tapped or opened again: the screen itself has to repeat the request, show the
        // check mark and choose the ally.
        stage.Run.WaitUntil(static () => Allies[0]._Toggle.pVisible && Screen.pSelectedAlly is not null);
    }

    /// <summary>While the list of power-ups is open, a tap at the battle button only closes the list.</summary>
    [Fact]
    public void A_double_click_on_done_closes_the_list_of_power_ups_and_starts_no_battle()
    {
        OpenPreBattle();
        Assert.False(Bar._DoneButton.pVisible);
        stage.Run.Tap("FirstPlace");
        stage.Run.SaveScreenshot("done");
        Assert.True(Bar._DoneButton.pVisible);
        // A fixed point is tapped instead of a widget, so each tap reaches whatever lies there at
        // that moment, first the done button and later the battle button.
        Vector2 point = ScreenCoordinates.GetCenter(Bar._BattleButton.pRectTransform);
        stage.Run.Hand.Tap(point);
        stage.Run.Hand.Tap(point);
        stage.Run.Hand.Wait(0.5f);
        // The first tap closed the list, and the second came too soon after it to start the
        // battle. After half a second, a tap at the same point does start it.
        Assert.Equal((HubState.PRE_BATTLE, false, false), (HubStage.Hub.pState, Screen._PowerupsMenu.pVisible, Bar._DoneButton.pVisible));
        stage.Run.Hand.Tap(point);
        stage.Run.WaitUntil(static () => HubStage.Hub.pState == HubState.BATTLE);
    }

    [Fact]
    public void A_battle_that_fails_to_start_costs_no_energy()
    {
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "scene/gameplay"));
        OpenPreBattle();
        EnergyManager energy = EnergyManager.pInstance!;
        // Uses up the energy unit by unit until not even 1 is left, so that the battle button has
        // to offer food instead.
        while (energy.IsHavingEnergy(1))
        {
            energy.RemoveEnergy(1);
        }
        stage.Run.Hand.Tap(Bar._BattleButton);
        UIPetFeedPopup feedPopup = stage.WaitFor<UIPetFeedPopup>();
        Assert.Equal(HubState.PRE_BATTLE, HubStage.Hub.pState);
        stage.Run.Hand.Tap(feedPopup._BackButton!);

        // Exactly one unit is given, so IsHavingEnergy(1) tells whether a battle was paid for:
        // still true after the failed start, false after the successful one.
        energy.AddEnergy(1, inClamp: true, inSave: true);
        stage.Run.Hand.Tap(Bar._BattleButton);
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        stage.Run.Tap("No");
        stage.Run.Hand.Wait(0.5f);
        Assert.Equal((HubState.PRE_BATTLE, true), (HubStage.Hub.pState, energy.IsHavingEnergy(1)));

        stage.Run.Backend.Faults.Clear();
        stage.Run.Hand.Tap(Bar._BattleButton);
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
        Assert.False(energy.IsHavingEnergy(1));
    }

    [Fact]
    public void The_back_button_is_blocked_while_the_card_of_an_ally_loads()
    {
        OpenPreBattle();
        // Added once the screen is open, so that its own loading isn't slowed. The late answer
        // keeps the card loading while the back button is tapped.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, "GetItem"));
        stage.Run.Hand.Tap(Allies[0]._Card);
        stage.Run.Hand.Tap(Bar._BackButton!);
        Assert.Equal(Allies[0]._Name.pText, stage.WaitFor<UICharacterDetails>()._NameWidget!.pText);
        Assert.Equal(HubState.PRE_BATTLE, HubStage.Hub.pState);
    }

    [Fact]
    public void A_bar_that_fails_to_load_leads_back_to_the_levels()
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuiprebattleprogression"));
        // OpenPreBattle can't be used here, as it would wait for the very bar that fails to load.
        Enter();
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        stage.Run.Tap("No");
        stage.WaitFor<UiLevelSelect>();
        // After the failure no screen may still hold the exclusive place.
        Assert.True(UI._GlobalExclusiveUI == null);
    }

    /// <summary>
    /// Only asks for the change of state and doesn't wait for the screen; OpenPreBattle does both.
    /// </summary>
    private static void Enter() => HubStage.Hub.SetState(HubState.PRE_BATTLE, HubStage.FirstLevel);

    private void OpenPreBattle()
    {
        Enter();
        // The bar and the team view are separate objects, so both must exist before a test taps
        // either of them. The half second after that lets the screen settle.
        stage.Run.WaitUntil(static () => Finder.OfType<UiPreBattleProgression>() != null && Finder.OfType<UICharacterInventory>() != null);
        stage.Run.Hand.Wait(0.5f);
    }

    /// <summary>
    /// Meant for one call per test: the count isn't reset, so a second call would return without
    /// waiting for its own callback.
    /// </summary>
    private List<SuggestFriendListResult> LoadSuggestedPlayers()
    {
        BuddyManagerBrm.pInstance!.PreLoadSuggestedFriends(() => suggestionCallbackCount++);
        stage.Run.WaitUntil(() => suggestionCallbackCount > 0);
        return BuddyManagerBrm.pInstance.pSuggestFriendListResults!;
    }
}
