/*
 * Plays through the shop by tapping its widgets, starting from the hub that HubStage provides for
 * each test. OpenStore goes from the hub to one of the stores, OpenShelf changes the category
 * within it, and TryOn opens an item's preview, which the caller has to close with the back button
 * before going on. The results are read from the creature's equipped items, the preview's model
 * and the lists of loaded resources. Both purchase tests finally require that the run has logged
 * no errors.
 */
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The shop's clothes for creatures, and the eggs from which creatures hatch.</summary>
public sealed class BoutiqueTests : IDisposable
{
    private readonly HubStage stage = new();

    /// <summary>
    /// The shop is looked up again on each use, since it comes and goes with its screen. While none
    /// is open the result is null in spite of the operator, so waits that may run before it opens
    /// test for null first.
    /// </summary>
    private static UIStoreBrm Shop => UIStoreBrm.Find()!;

    /// <summary>
    /// Names are joined in the order in which the items are equipped, so the comparisons notice
    /// missing and surplus items as well as a changed order.
    /// </summary>
    private static string Worn =>
        string.Join(", ", CustomizationManager.GetEquippedItems(CustomizationManager.pActiveWumble)!.Select(static item => item.ItemName));

    public void Dispose() => stage.Dispose();

    [Fact]
    public void The_creature_tries_clothes_on_and_wears_bought_ones()
    {
        OpenStore("Wardrobe");
        stage.Run.SaveScreenshot("boutique");
        UIWumbleDisplay model = TryOn("Paper Crown");
        // Clothes are shown on the model itself, so the hat is visible and the separate icon is
        // hidden.
        Assert.Equal((true, false), (model.GetPartWidget(WumblePartType.HAT_FRONT)!.pVisible, Shop._UIStorePreview._ChosenIcon!.pVisible));
        stage.Run.Hand.Tap(Shop._UIStorePreview._BackButton!);
        // Leaving the preview must undo the fitting and keep the outfit as it was.
        Assert.Equal("Own Colours, Whisperleaf Morning", Worn);

        Buy("Paper Crown");
        Assert.Equal("Own Colours, Whisperleaf Morning, Paper Crown", Worn);
        // A bought item disappears from its shelf.
        Assert.Null(Shop._UIStoreCategoryItemsMenu.FindWidget("Paper Crown"));
        // Bought clothes stay on while the player tries on the next item.
        model = TryOn("Puddle Boots");
        Assert.True(model.GetPartWidget(WumblePartType.HAT_FRONT)!.pVisible && model.GetPartWidget(WumblePartType.SHOES)!.pVisible);
        stage.Run.Hand.Tap(Shop._UIStorePreview._BackButton!);

        OpenShelf("Paints");
        TryOn("Peppermint Ink");
        stage.Run.Hand.Tap(Shop._UIStorePreview._BackButton!);
        Buy("Peppermint Ink");
        OpenShelf("Backgrounds");
        model = TryOn("Inkwash Evening");
        // A background can't be worn by the model, so here it is the other way round: the model is
        // inactive and the icon shows the picture.
        Assert.Equal((false, "RS_DATA/inkwashevening/InkwashEvening"), (model.Owner.IsActive, Shop._UIStorePreview._ChosenIcon.pSprite!.Name));
        stage.Run.Hand.Tap(Shop._UIStorePreview._BackButton!);
        Buy("Inkwash Evening");
        // The ink and the background have displaced the two items worn at the start, while the hat
        // stays. The boots were only tried on and are therefore missing.
        Assert.Equal("Paper Crown, Peppermint Ink, Inkwash Evening", Worn);

        stage.Run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Main);
        stage.WaitFor<UiMainHub>();
        stage.Run.SaveScreenshot("dressed by the shop");
        Assert.Equal("", string.Join('\n', stage.Run.Errors));
    }

    [Fact]
    public void A_bought_egg_hatches_and_the_player_returns_to_the_shop()
    {
        ItemData.Load(17006, static (_, _, _) => { });
        OpenStore("Summons");
        OpenShelf("Leader");
        stage.Run.SaveScreenshot("boutique eggs");
        StoreTests.Buy(stage.Run, Shop, Shop._UIStoreSummonsItemsMenu!, "Dream Egg");
        // The selection menu and the creation bar load separately, so both are awaited, the menu
        // with its full list of four.
        stage.Run.WaitUntil(static () =>
            Finder.OfType<UIWumbleSelectionMenu>() is var menu && menu != null && menu.pChildWidgets.Count == 4 && CreationStage.Bar != null);
        stage.Run.Hand.Wait(0.5f);
        List<UIWidget> species = Finder.OfType<UIWumbleSelectionMenu>()!.pChildWidgets;
        Assert.Equal(["Ember Fox", "Moss Fawn", "Spring Otter", "Storm Owl"], species.Select(static entry => entry.Name));
        stage.Run.Hand.Tap(species.First(static entry => entry.Name == "Moss Fawn"));
        stage.Run.Hand.Tap(CreationStage.Bar._NextButton);
        stage.Run.Hand.Wait(0.2f);
        // The pointer is held for a second on the item, which opens its details instead of just
        // choosing it.
        stage.Run.Hand.Hold(
            Finder.OfType<UICustomizationMenu>()!.pChildWidgets.First(static entry => entry.Name == "Acorn Cap").Owner.Element!.WorldRect.Center, 1f);
        UICustomizationItemDB details = stage.WaitFor<UICustomizationItemDB>();
        stage.Run.Hand.Tap(details._BtnFavorite!);
        stage.Run.Hand.Tap(details._BackButton!);
        CreationStage.Bar._NameEditBox.pText = "Thistle";
        // Leaves the bar some time to take up the name before the next step is requested.
        stage.Run.Hand.Wait(0.1f);
        stage.Run.Hand.Tap(CreationStage.Bar._NextButton);
        stage.Run.WaitUntil(static () => Shop != null && Shop.pSelectedCategory is not null);
        Assert.True(HubStage.Hub.pTopHud!.pVisible);
        // The favourite chosen in the details has been stored, and it is the only one.
        Assert.Equal("17623", GamePairData.pPairData!.GetStringValue("favoriteItems", ""));
        // The player is back on the shelf where the egg was bought, has two creatures, and the egg
        // is used up.
        Assert.Equal(("Leader", 2, 0), (Shop.pSelectedCategory!._Name, CreationStage.Creatures.Length, CreationStage.Eggs));
        Assert.Equal("", string.Join('\n', stage.Run.Errors));
    }

    [Fact]
    public void Clothes_that_were_tried_on_are_released_with_the_shop()
    {
        // The first visit loads what the game keeps afterwards and so sets the baseline. Two more
        // visits follow, so that anything left behind by a visit would add to the list.
        Browse();
        string[] loadedAssets = GetLoadedAssets();
        Browse();
        Browse();
        Assert.Equal(loadedAssets, GetLoadedAssets());

        void Browse()
        {
            OpenStore("Wardrobe");
            foreach (string item in (string[])["Paper Crown", "Puddle Boots", "Rope Belt"])
            {
                TryOn(item);
                stage.Run.Hand.Tap(Shop._UIStorePreview._BackButton!);
            }
            stage.Run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Main);
            stage.WaitFor<UiMainHub>();
            // Assets are released some time after the hub has appeared, so the lists are read only
            // after a pause.
            stage.Run.Hand.Wait(1f);
        }

        // Bundles and textures are put into one sorted list, because the order of loading may
        // differ between visits.
        static string[] GetLoadedAssets() =>
            [.. ResourceManager.GetResourcesList().Concat(Runtime.Current.Assets.GetLoaded<Texture>().Select(static texture => texture.Name)).Order()];
    }

    private void OpenStore(string name)
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.WaitUntil(static () => StateManager.pInstance!.pBottomHud is UiMainBottomHUD);
        stage.Run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Store);
        // The shop exists before it has been filled; a selected category shows that its menus can
        // be used.
        stage.Run.WaitUntil(static () => Shop != null && Shop.pSelectedCategory is not null);
        stage.Run.Hand.Wait(0.5f);
        stage.Run.Hand.Tap(Shop._UIStoreMainMenu!.FindWidget(name)!);
        WaitForShelf();
    }

    private void OpenShelf(string name)
    {
        stage.Run.Hand.Tap(Shop._UIStoreCategoryMenu!.FindWidget(name)!);
        WaitForShelf();
        stage.Run.SaveScreenshot("boutique " + name);
    }

    private void WaitForShelf()
    {
        // The state takes the shop's parents into account, so this waits until nothing above it
        // blocks input either.
        stage.Run.WaitUntil(static () => Shop.pStateInHierarchy == WidgetState.INTERACTIVE);
        stage.Run.Hand.Wait(0.3f);
    }

    private UIWumbleDisplay TryOn(string item)
    {
        stage.Run.Hand.Tap(Shop._UIStoreCategoryItemsMenu.FindWidget(item)!);
        stage.Run.Hand.Wait(1f);
        stage.Run.SaveScreenshot("trying " + item, 0.1f);
        // The model is also found while inactive, which is its state when a background is tried
        // on.
        return Shop._UIStorePreview.GetBelow<UIWumbleDisplay>(includeInactive: true)!;
    }

    private void Buy(string item) => StoreTests.Buy(stage.Run, Shop, Shop._UIStoreCategoryItemsMenu, item);
}
