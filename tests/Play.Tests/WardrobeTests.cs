/*
 * Dresses creatures in the wardrobe with taps and long presses, and checks what they wear, what is
 * saved and what the list shows. Open starts from the main hub and returns once the list is
 * filled; from there the helpers tap entries, hold them, switch creatures and answer dialogs.
 * WornClothes gives the names of what the party leader wears, while SavedClothes gives the item
 * numbers stored for each creature. A test that opens the wardrobe again first goes back to the
 * hub, because Open waits for it.
 */
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The player changes the clothes of creatures.</summary>
public sealed class WardrobeTests : IDisposable
{
    /// <summary>
    /// The item number of a second creature, which the wardrobe lists as Moss Fawn.
    /// </summary>
    private const int Fawn = 17005;

    private readonly HubStage stage = new();

    /// <summary>
    /// Gives null until the menu exists, despite the exclamation mark, which is why Open compares
    /// it with null.
    /// </summary>
    private static UICustomizationMenu Items => Finder.OfType<UICustomizationMenu>()!;

    private static string WornClothes =>
        string.Join(", ", CustomizationManager.GetEquippedItems(CharacterInventoryManager.pInstance!.pLeaderInParty)!.Select(static item => item.ItemName));

    /// <summary>
    /// A plus sign joins the clothes of one creature and a comma separates creatures, as in
    /// "17601+17611+17623, 17601+17611".
    /// </summary>
    private static string SavedClothes =>
        string.Join(", ", PlayerWumbles.GetPlayerWumbles()._Wumbles.Select(static wumble => string.Join('+', wumble._EquippedItems!)));

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Changed_clothes_are_kept_only_if_the_player_saves_them()
    {
        Open();
        stage.Run.SaveScreenshot("wardrobe");
        Assert.True(Finder.OfType<UIWumbleDisplay>()!.GetPartWidget(WumblePartType.BACKGROUND)!.pVisible);
        Assert.Equal(
            "Own Colours, Whisperleaf Morning, Strawberry Milk, Acorn Cap, Woolly Scarf",
            string.Join(", ", Items.pChildWidgets.Take(5).Select(static entry => entry.Name)));
        // The five entries checked above come first, and everything after them is locked.
        Assert.True(Items.pChildWidgets.Count > 10 && Items.pChildWidgets.Skip(5).All(static entry => ((UICustomizationSelect)entry)._LockedIcon.pVisible));
        Assert.Equal(Items.pChildWidgets.Count, Items.pChildWidgets.Select(static entry => entry.Name).Distinct().Count());

        // Clothes that every creature must wear can't be taken off, and clothes that the player hasn't bought can't be put on.
        TapItem("Own Colours");
        TapItem("Paper Crown");
        // Neither tap changed anything, so the wardrobe closes without asking.
        stage.Run.Tap("Back");
        stage.WaitFor<UiMainHub>();
        Assert.Equal("Own Colours, Whisperleaf Morning", WornClothes);

        Open();
        TapItem("Acorn Cap");
        TapItem("Strawberry Milk");
        stage.Run.SaveScreenshot("wardrobe changed");
        stage.Run.Tap("Back");
        stage.Run.SaveScreenshot("wardrobe question");
        Answer("Save changes?", "No");
        stage.WaitFor<UiMainHub>();
        Assert.Equal("Own Colours, Whisperleaf Morning", WornClothes);

        Open();
        // A slow click is no long press.
        Hold("Acorn Cap", 0.7f);
        // The first tap puts the scarf on and the second takes it off, so it must be missing from
        // what is saved.
        TapItem("Woolly Scarf");
        TapItem("Woolly Scarf");
        stage.Run.Tap("Back");
        Answer("Save changes?", "Yes");
        stage.WaitFor<UiMainHub>();
        stage.Run.SaveScreenshot("dressed at home");
        // The names and the numbers stand in the same order, so 17623 is the Acorn Cap, which the
        // slow click put on.
        Assert.Equal(("Own Colours, Whisperleaf Morning, Acorn Cap", "17601+17611+17623"), (WornClothes, SavedClothes));
        Assert.Equal("", string.Join('\n', stage.Run.Errors));
    }

    [Fact]
    public void A_long_press_shows_details_and_favourites_have_their_own_list()
    {
        Open();
        // Scrolling slowly is no long press.
        Vector2 start = Find("Acorn Cap").Owner.Element!.WorldRect.Center;
        // The pointer starts on an entry and stays down for 90 frames. Since it moves, no details
        // may open.
        stage.Run.Hand.Drag(start, start - new Vector2(0f, 300f), frames: 90);
        stage.Run.Hand.Wait(0.5f);
        Assert.Null(Finder.OfType<UICustomizationItemDB>());
        Hold("Paper Crown");
        UICustomizationItemDB details = stage.WaitFor<UICustomizationItemDB>();
        stage.Run.SaveScreenshot("wardrobe details of a locked item");
        Assert.True(details._ShopHint!.pVisible);
        stage.Run.Hand.Tap(details._BackButton!);
        Hold("Acorn Cap");
        details = stage.WaitFor<UICustomizationItemDB>();
        stage.Run.SaveScreenshot("wardrobe details");
        Assert.False(details._ShopHint!.pVisible);
        // The clothes are owned, but neither worn nor a favourite, so only the buttons for putting
        // them on and for adding them are offered.
        Assert.Equal(
            (true, false, true, false),
            (details._BtnEquip!.pVisible, details._BtnUnEquip!.pVisible, details._BtnFavorite!.pVisible, details._BtnUnFavorite!.pVisible));
        stage.Run.Hand.Tap(details._BtnFavorite);
        stage.Run.Hand.Tap(details._BackButton!);
        TapKind("Favorites");
        Assert.Equal("Acorn Cap", Assert.Single(Items.pChildWidgets).Name);
        Hold("Acorn Cap");
        details = stage.WaitFor<UICustomizationItemDB>();
        stage.Run.Hand.Tap(details._BtnEquip!);
        stage.Run.Hand.Wait(0.2f);
        // Putting clothes on in the details must also mark their entry in the list behind.
        Assert.True(((UICustomizationSelect)Items.pChildWidgets[0])._EquippedIcon.pVisible);
        stage.Run.Tap("Back");
        Answer("Save changes?", "Yes");
        stage.WaitFor<UiMainHub>();
        // Favourites are stored as item numbers; this is the Acorn Cap.
        Assert.Equal("17623", GamePairData.pPairData!.GetStringValue("favoriteItems", ""));

        Open();
        TapKind("Favorites");
        Hold("Acorn Cap");
        details = stage.WaitFor<UICustomizationItemDB>();
        // Now worn and a favourite, so each pair shows the opposite button.
        Assert.Equal(
            (false, true, false, true),
            (details._BtnEquip!.pVisible, details._BtnUnEquip!.pVisible, details._BtnFavorite!.pVisible, details._BtnUnFavorite!.pVisible));
        stage.Run.Hand.Tap(details._BtnUnFavorite!);
        stage.Run.Hand.Tap(details._BackButton!);
        stage.Run.Hand.Wait(0.2f);
        stage.Run.SaveScreenshot("wardrobe no favourites");
        Assert.Empty(Items.pChildWidgets);
        // A changed favourite alone raises no question. The question on the visit before came from
        // the clothes put on.
        stage.Run.Tap("Back");
        stage.WaitFor<UiMainHub>();
        // An emptied list is stored as a dash, which can be told from the empty default passed
        // here.
        Assert.Equal("-", GamePairData.pPairData.GetStringValue("favoriteItems", ""));
    }

    [Fact]
    public void Switching_to_another_creature_first_asks_to_save_changes()
    {
        // Puts the creature straight into the backend's database, which the running game doesn't
        // notice. The returned id is used below to wait until the creature is there.
        int id = stage.Run.Backend.State.QueryValue<int>(
            $"INSERT INTO inventory (user, container, item, quantity, uses) VALUES ({UserInfo.pInstance!.UserID.ToString()}, 1, {Fawn}, 1, 1) RETURNING id");
        // The inventory has to be read again before the hub is reloaded, so that the new creature
        // is in it when the hub starts.
        CommonInventoryData.ReInit();
        stage.Run.WaitUntil(static () => CommonInventoryData.pIsReady);
        ResourceManager.LoadLevel("Hub");
        stage.Run.WaitUntil(() => PlayerWumbles.GetPlayerWumbles().FindByInventoryID(id) is not null);
        Open();
        TapItem("Acorn Cap");
        // The cap isn't saved yet, so the question comes before the switch. Saving must change the
        // first creature and not the one chosen.
        ChooseCreature("Moss Fawn");
        Answer("Save changes?", "Yes");
        stage.Run.SaveScreenshot("wardrobe of the second");
        Assert.Equal("Own Colours, Whisperleaf Morning, Acorn Cap", WornClothes);
        TapItem("Woolly Scarf");
        ChooseCreature("Ember Fox");
        Answer("Save changes?", "No");
        // Answering No has dropped the scarf, so leaving asks nothing more.
        stage.Run.Tap("Back");
        stage.WaitFor<UiMainHub>();
        // The first creature keeps its cap, and the second is left with the clothes it came with.
        Assert.Equal("17601+17611+17623, 17601+17611", SavedClothes);
    }

    /// <summary>The player can try again at once, or go on with the owned clothes; then the game tries again by itself.</summary>
    [Theory]
    [InlineData("Yes")]
    [InlineData("No")]
    public void Clothes_missing_from_the_shop_are_reported_and_appear_later(string button)
    {
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "GetStore"));
        Open();
        stage.Run.SaveScreenshot("wardrobe without the shop");
        // Counted while the shop is missing, to be compared with the longer list at the end.
        int owned = Items.pChildWidgets.Count;
        Answer(RetryDialog.ShopText.GetLocalizedString(), "Yes");
        // The first Yes tries again while the fault is still in place, so the question returns.
        // Waiting for it makes sure that clearing the fault helps only the next try.
        stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
        // With Yes the next try succeeds. With No the fault stays, and the owned clothes have to
        // be usable without the shop.
        if (button == "Yes")
        {
            stage.Run.Backend.Faults.Clear();
        }
        Answer(RetryDialog.ShopText.GetLocalizedString(), button);
        TapItem("Acorn Cap");
        Assert.True(((UICustomizationSelect)Find("Acorn Cap"))._EquippedIcon.pVisible);
        // After No the fault lasts through these 15 seconds, so the game's own tries must fail
        // without showing the dialog again.
        stage.Run.Hand.Wait(15f);
        Assert.Null(Finder.OfType<UIGenericDB>());
        stage.Run.Backend.Faults.Clear();
        stage.Run.WaitUntil(() => Items.pChildWidgets.Count > owned);
    }

    /// <summary>The wardrobe and the shop wait for the same response.</summary>
    [Fact]
    public void The_shop_opens_even_if_the_wardrobe_closes_before_its_clothes_are_loaded()
    {
        stage.WaitFor<UiMainHub>();
        // Holds back the shop's response for five seconds, long enough to leave the wardrobe while
        // it is still waiting.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, "GetStore", Seconds: 5));
        stage.Run.Tap("Figure");
        stage.Run.WaitUntil(static () => Finder.OfType<UIWumbleCustomization>() != null && Finder.OfType<UIWumbleDisplay>() != null);
        stage.Run.Hand.Wait(0.5f);
        Assert.False(Finder.OfType<UIWumbleCustomization>()!.pVisible, "The wardrobe is still empty.");
        // Changes the state directly, because the wardrobe is not visible yet. The shop must still
        // get the response that both are waiting for.
        HubStage.Hub.SetState(HubState.STORE);
        UIStore shop = stage.WaitFor<UIStore>();
        stage.Run.WaitUntil(() => shop.pState == WidgetState.INTERACTIVE);
        Assert.Equal("", string.Join('\n', stage.Run.Errors));
    }

    [Fact]
    public void Repeated_visits_do_not_keep_more_resources_loaded()
    {
        Visit();
        // Taken after the first visit, since that one may load resources which rightly stay. The
        // nine visits that follow must add none.
        List<string> loadedResources = ResourceManager.GetResourcesList();
        for (int visits = 1; visits < 10; visits++)
        {
            Visit();
        }
        // Sorted, because only the set of loaded resources matters and not the order of loading.
        Assert.Equal(loadedResources.Order(), ResourceManager.GetResourcesList().Order());

        // The changes are dropped each time, so every visit starts with the same clothes and
        // brings up the same question.
        void Visit()
        {
            Open();
            TapItem("Strawberry Milk");
            TapItem("Acorn Cap");
            stage.Run.Tap("Back");
            Answer("Save changes?", "No");
            stage.WaitFor<UiMainHub>();
        }
    }

    private void Open()
    {
        stage.WaitFor<UiMainHub>();
        // The hub's bottom bar has to be there before the tap. Its replacement is then part of the
        // sign that the wardrobe has opened.
        stage.Run.WaitUntil(static () => StateManager.pInstance!.pBottomHud is UiMainBottomHUD);
        stage.Run.Tap("Figure");
        stage.Run.WaitUntil(static () => Items != null && Items.pChildWidgets.Count > 0 && StateManager.pInstance!.pBottomHud is not UiMainBottomHUD);
        stage.Run.Hand.Wait(0.5f);
    }

    private void TapKind(string kind)
    {
        stage.Run.Hand.Tap(Finder.OfType<UICustomizationCategoryMenu>()!.pChildWidgets.First(entry => entry.Name == kind));
        stage.Run.Hand.Wait(0.2f);
    }

    /// <summary>
    /// Searches the present list on each call, since choosing a kind changes the entries. A name
    /// that isn't listed throws.
    /// </summary>
    private static UIWidget Find(string item) => Items.pChildWidgets.First(entry => entry.Name == item);

    private void TapItem(string item)
    {
        stage.Run.Hand.Tap(Find(item));
        stage.Run.Hand.Wait(0.1f);
    }

    /// <summary>
    /// The default of one second counts as a long press and opens the details, whereas 0.7 seconds
    /// still counts as a click.
    /// </summary>
    private void Hold(string item, float seconds = 1f)
    {
        stage.Run.Hand.Hold(Find(item).Owner.Element!.WorldRect.Center, seconds);
    }

    private void ChooseCreature(string creature)
    {
        UIDropDown creatures = Finder.OfType<UIWumbleCustomization>()!._UserWumblesDropDown!;
        // The list of creatures has to be opened with a tap on the displayed one before an entry
        // can be tapped.
        stage.Run.Hand.Tap(creatures._DisplayWidget);
        stage.Run.SaveScreenshot("wardrobe creatures", 0.2f);
        stage.Run.Hand.Tap(creatures._Menu.pChildWidgets.First(entry => entry.Name == creature));
    }

    private void Answer(string question, string button)
    {
        // Waits for any dialog of this type and only then compares its text, so an unexpected
        // question fails the test instead of being answered.
        stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, question);
        Assert.Equal(question, ((UIGenericDB)UI._GlobalExclusiveUI!)._TxtDialog!.pText);
        stage.Run.Tap(button);
        stage.Run.Hand.Wait(0.2f);
    }
}
