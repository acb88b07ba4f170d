/*
 * Checks which clothes the leader creature shows on the screens of the game and on displays made
 * for a test. Dress stores a set of items for the leader, Load fetches single items, and Open
 * creates a separate display on the hub. The results are compared through the names of the visible
 * textures, which DescribeClothes and Inspect collect. Storing and loading end in callbacks, so
 * the helpers wait for them before a test goes on.
 */
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The player's leader creature wearing its clothes, with the items that every player has from the start.</summary>
public sealed class DressedLeaderTests : IDisposable
{
    /// <summary>
    /// Ids of items. The expected texts use texture names instead: PINK appears as StrawberryMilk,
    /// CAP as AcornCap, SCARF as WoollyScarf, BOOTS as PuddleBoots and CROWN as PaperCrown.
    /// </summary>
    private const int OWN = 17601, PINK = 17602, MORNING = 17611, CAP = 17623, SCARF = 17633, BOOTS = 17651, CROWN = 17621, SUNFLOWER = 17622;
    private const string NAME = "Ginger";

    private readonly HubStage stage = new();

    private static UserItemData Leader => CharacterInventoryManager.pInstance!.pLeaderInParty!;

    /// <summary>
    /// Builds the sprite name from the item name without its spaces: "Ember Fox" gives
    /// StrawberryMilkEmberFoxPortrait. It only fits a leader that wears PINK.
    /// </summary>
    private static string LeaderPortrait => "StrawberryMilk" + Leader.Item.ItemName.Replace(" ", "", StringComparison.Ordinal) + "Portrait";

    /// <summary>
    /// Field initializers run before the constructor body, so the stage already exists when the
    /// level is set.
    /// </summary>
    public DressedLeaderTests() => VlxDebug._Level = 50;

    public void Dispose()
    {
        // The errors are copied before the stage goes away and checked after it, so a failed check
        // can't keep the stage from being disposed.
        string[] errors = [.. stage.Run.Errors];
        stage.Dispose();
        Assert.True(errors.Length == 0, string.Join('\n', errors));
    }

    [Fact]
    public void The_leader_wears_its_clothes_on_every_screen()
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.SaveScreenshot("born");
        // MORNING adds no name to the descriptions expected below; the other three items do.
        Dress(PINK, MORNING, CAP, SCARF);
        stage.Run.Tap("Team");
        UICharacterInventory team = stage.WaitFor<UICharacterInventory>();
        stage.Run.SaveScreenshot("dressed team");
        Assert.Equal(
            LeaderPortrait,
            team._UICharactersMenu.pChildWidgets.OfType<UiCardThumbnail>().First(static card => card.Name == Leader.Item.ItemName)._Icon!.pSprite!.Name);

        HubStage.Hub.SetState(HubState.MAIN);
        stage.WaitFor<UiMainHub>();
        stage.Run.Hand.Wait(1f);
        stage.Run.SaveScreenshot("dressed hub");
        // The names are sorted, free of duplicates and without "EmberFox", so the order of the
        // layers doesn't matter.
        Assert.Equal("AcornCap, StrawberryMilk, WoollyScarf", DescribeClothes(Finder.OfType<UIWumbleDisplay>()!));
        Assert.Equal(NAME, Finder.OfType<UIWumbleMainHud>()!._WumbleName!.pText);

        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, Leader, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        stage.Run.SaveScreenshot("dressed details");
        Assert.Equal("AcornCap, StrawberryMilk, WoollyScarf", DescribeClothes(details._IconWidget!));
        stage.Run.Hand.Tap(details._BtnClose!);

        LandData land = GameData.pInstance!._LandData[0];
        HubStage.Hub.SetState(
            HubState.PRE_BATTLE,
            new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = land._DifficultyLevels[0]._Levels[0] });
        stage.WaitFor<UICharacterInventory>();
        UiPreBattleProgression bar = stage.WaitFor<UiPreBattleProgression>();
        stage.Run.SaveScreenshot("dressed before battle");
        stage.Run.Hand.Tap(bar._BattleButton);
        stage.Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsFighting);
        stage.Run.SaveScreenshot("dressed battle");
        // The name that Dress stored tells the leader apart from the other figures in the battle.
        UiCharacterBattle fighter =
            Finder.AllOfType<UiCharacterBattle>().First(static figure => figure.pCharacter != null && figure.pCharacter.pCharacterData.pName == NAME);
        Assert.Equal("AcornCap, StrawberryMilk, WoollyScarf", DescribeClothes(fighter._Doll!));
        UiCharacterCard card = Finder.AllOfType<UiCharacterCard>()
            .First(static card => card.pCharacter != null && card.pCharacter.pCharacterData.pName == NAME);
        Assert.Equal(LeaderPortrait, card._Card!.pSprite!.Name);

        stage.Run.End(isWon: true);
        stage.Run.WaitForVictory();
        stage.Run.Hand.Wait(0.5f);
        stage.Run.SaveScreenshot("dressed results");
        // Several displays may exist at this point, so the first one that is really visible is
        // taken.
        UIWumbleDisplay winner = Finder.AllOfType<UIWumbleDisplay>().First(static display => display.pVisibleInHierarchy);
        Assert.Equal("AcornCap, StrawberryMilk, WoollyScarf", DescribeClothes(winner));
    }

    [Fact]
    public void A_tall_hat_stays_below_the_stars()
    {
        stage.WaitFor<UiMainHub>();
        // Given first, because clothes that the player doesn't own are not shown on the leader.
        stage.Run.GiveGifts(0, new ItemAmount(SUNFLOWER, 1));
        Dress(SUNFLOWER);
        CharacterTrainingManager.pInstance!.LoadUI(CharacterTab.GENERAL, Leader, null);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        stage.Run.Hand.Wait(1f);
        SceneObject figure = details._IconWidget!.pFigure!;
        RigPart hat = figure.GetAllBelow<RigPart>().First(static part => part.Layer == WumblePartType.HAT_FRONT && part.Sprite != null);
        // The part of the hat above its pivot: a sprite 100 high with its pivot at 0.4 reaches 60
        // above it.
        float height = hat.Sprite!.Size.Y * (1f - hat.Sprite.Pivot.Y);
        // Adds the offsets from the hat up to the figure, without the figure's own position. With
        // offsets of 20 and 300 the 60 become 380.
        for (Transform part = hat.Transform; part != figure.Transform; part = part.Parent!)
        {
            height += part.LocalPosition.Y;
        }
        Rect space = figure.Element!.WorldRect;
        // Converts from the units of the figure to those of the screen: 380 of a figure 500 high,
        // drawn 250 high, is 190 above the lower edge.
        float top = space.Y + (height * space.Height / figure.Get<RigGraphic>()!.FigureSize.Y);
        // The idle animation moves the hat a little.
        Assert.True(top < details._StarsParent!.pRectTransform.WorldRect.Y + 10f);
    }

    [Fact]
    public void Clothes_can_be_put_on_taken_off_and_previewed()
    {
        UIWumbleDisplay display = Open();
        (ItemData fox, ItemData fawn) = (Load(17001), Load(17005));
        Dress(PINK, CAP, BOOTS);
        display.SetWumbleDisplay(Leader);
        // Boots that the player doesn't own are not shown, and a cap hides the hair under it.
        Assert.Equal(("AcornCap, StrawberryMilk", false, true), Inspect(display));

        display.PreviewItem(Load(CROWN));
        Assert.Equal(("PaperCrown, StrawberryMilk", false, true), Inspect(display));
        // Previewing this item leaves the description, the hair and the hat as they were.
        display.PreviewItem(Load(17401));
        Assert.Equal(("PaperCrown, StrawberryMilk", false, true), Inspect(display));

        display.ResetWumbleDisplay(ItemCategory.HAT);
        // After both resets the hat is gone and the hair is visible again, even though the crown
        // is passed along with the empty list.
        display.ResetWumbleDisplay(fox, Load(CROWN), []);
        Assert.Equal(("StrawberryMilk", true, false), Inspect(display));

        // Putting on clothes for another species changes the figure to that species.
        display.SetWumbleDisplay(fawn, Load(SCARF));
        Assert.Equal(("MossFawn, WoollyScarf", true, false), Inspect(display));
        // These clothes don't change the fawn, and the scarf put on before stays.
        display.SetWumbleDisplay(fawn, Load(OWN));
        Assert.Equal(("MossFawn, WoollyScarf", true, false), Inspect(display));

        // Hair that the previous creature's cap hid is visible on the next creature.
        display.SetWumbleDisplay(fawn, Load(CAP));
        Assert.False(Inspect(display).HasHair);
        display.ResetData();
        stage.Run.Hand.Wait(0.1f);
        Assert.Equal((false, false), (display.GetPartWidget(WumblePartType.BIO_BODY)!.pVisible, display.pFigure!.ActiveInHierarchy));
        display.SetWumbleDisplay(fawn);
        Assert.Equal(("MossFawn", true, false), Inspect(display));
        // An unknown part name gives null instead of an exception.
        Assert.Null(display.GetPartWidget("Trousers"));
    }

    [Fact]
    public void Bundles_are_unloaded_with_the_last_display_that_uses_them()
    {
        // The hub's own display has to finish loading first, otherwise its bundles would be
        // missing from the list taken for comparison.
        stage.Run.WaitUntil(static () => Finder.OfType<UIWumbleDisplay>() != null);
        stage.Run.Hand.Wait(1f);
        string bundlesBefore = GetLoadedBundles();
        UIWumbleDisplay display = Open();
        // The first species comes back at the end, after the others have taken its place.
        foreach (int species in (int[])[17001, 17005, 17006, 17007, 17001])
        {
            display.SetWumbleDisplay(Load(species));
            Array.ForEach([PINK, MORNING, CAP, SCARF, BOOTS, CROWN], item => display.SetWumbleDisplay(Load(species), Load(item)));
            // Some pictures are still loading when the next species is shown.
            stage.Run.Hand.Wait(0.05f);
        }
        // Called only for its wait, which lets the last pictures load. The result is not needed.
        Inspect(display);
        // Makes sure that the display did load further bundles; without that the final comparison
        // would prove nothing.
        Assert.NotEqual(bundlesBefore, GetLoadedBundles());
        EngineObject.Destroy(display.Owner);
        stage.Run.Hand.Wait(1f);
        Assert.Equal(bundlesBefore, GetLoadedBundles());
    }

    [Fact]
    public void A_row_shows_clothes_that_this_player_does_not_own()
    {
        UiMainHub hub = stage.WaitFor<UiMainHub>();
        UIPlayerWumble row = SceneObject.NewElement("Row").Add<UIPlayerWumble>();
        row._WumbleDisplayContainer = SceneObject.NewElement("Place", row.Transform).Add<UIWidget>();
        hub.AddWidget(row);
        row.SetDetails(Load(17001), new WumbleData { _Id = 17001, _EquippedItems = [PINK, SCARF, BOOTS] });
        // Follows without a wait, so the first request may still be loading. The row must end up
        // with the second creature and none of the clothes of the first.
        row.SetDetails(Load(17005), new WumbleData { _Id = 17005, _EquippedItems = [CROWN] });
        stage.Run.WaitUntil(() => row.GetUIWumbleDisplay() != null);
        Assert.Equal(("MossFawn, PaperCrown", true, true), Inspect(row.GetUIWumbleDisplay()!));

        // The boots are shown here although the player doesn't own them, unlike on the player's
        // own leader. The crown of the previous creature must be gone.
        row.SetDetails(Load(17001), new WumbleData { _Id = 17001, _EquippedItems = [PINK, BOOTS] });
        Assert.Equal(("PuddleBoots, StrawberryMilk", true, false), Inspect(row.GetUIWumbleDisplay()!));
    }

    /// <summary>
    /// Sorted, so two lists are equal whenever the same bundles are loaded, in whatever order that
    /// happened.
    /// </summary>
    private static string GetLoadedBundles() => string.Join(", ", ResourceManager.GetResourcesList().Order());

    /// <summary>Returns the names of the visible textures, which identify the clothes.</summary>
    private static string DescribeClothes(UIFigure figure) => string.Join(", ", figure.pFigure!.GetAllBelow<RigPart>()
        .Where(static part => part.Layer.Length > 0 && part.Sprite != null)
        .Select(static part => part.Sprite!.Texture.Name.Replace("EmberFox", "", StringComparison.Ordinal))
        .Distinct().Order());

    /// <summary>
    /// Waits half a second before it looks, so that pictures requested by the previous call can
    /// appear. Callers need no wait of their own.
    /// </summary>
    private (string Clothes, bool HasHair, bool HasHat) Inspect(UIWumbleDisplay display)
    {
        stage.Run.Hand.Wait(0.5f);
        return (
            DescribeClothes(display),
            display.GetPartWidget(WumblePartType.TRANSIENT_BIO_HAIR_FRONT)!.pVisible,
            display.GetPartWidget(WumblePartType.HAT_FRONT)!.pVisible);
    }

    /// <summary>
    /// Returns a new display next to the one that the hub already has, so a test can change or
    /// destroy it separately.
    /// </summary>
    private UIWumbleDisplay Open()
    {
        UiMainHub hub = stage.WaitFor<UiMainHub>();
        UIWumbleDisplay? display = null;
        UIWumbleDisplay.Load((loaded, _) => display = loaded, hub, null, showNonParts: true);
        stage.Run.WaitUntil(() => display != null);
        return display!;
    }

    /// <summary>
    /// An item that never arrives, or arrives as null, makes the wait fail, so callers don't get
    /// null.
    /// </summary>
    private ItemData Load(int id)
    {
        ItemData? loadedItem = null;
        ItemData.Load(id, (_, item, _) => loadedItem = item);
        stage.Run.WaitUntil(() => loadedItem is not null);
        return loadedItem!;
    }

    /// <summary>
    /// Stores the given items as the complete set, so a later call replaces the earlier clothes
    /// instead of adding to them. Ownership is not checked here.
    /// </summary>
    private void Dress(params int[] items)
    {
        var record = new WumbleData { _InventoryID = Leader.UserInventoryID, _Id = Leader.Item.ItemID, _Name = NAME, _EquippedItems = items };
        bool isStored = false;
        // The callback passes on whether the record was stored. If it reports false, the wait
        // below fails and the test doesn't go on with old clothes.
        ItemManager.UpdateItemPairData(Leader, DataManager.WUMBLE_DATA, record.ToJson(), true, stored => isStored = stored);
        stage.Run.WaitUntil(() => isStored);
    }
}
