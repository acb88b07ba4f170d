/*
 * Runs the avatar shop and customization code against the fake services of a Wardrobe, which the
 * test class creates anew for each test and disposes afterwards. A test first registers responses
 * by method name, then starts an action, and lets the responses arrive with
 * FakeServices.WaitForResponses. What is asserted before that call therefore describes the state
 * while loading. The menu tests use a recording subclass of UIAvatarItemsMenu, so they compare
 * item IDs instead of widgets.
 */
using Veltrix.Store;
using Veltrix.Ui;

namespace Framework.Tests.Avatars;

public sealed class AvatarCustomizationTests : IDisposable
{
    /// <summary>
    /// Shop 7 has one item in category 19 and one in category 18. The menu tests end in the Hat
    /// category and expect 70 but not 71, so a list that contains 71 has mixed up the categories.
    /// </summary>
    private const string FirstStore = """
        <GetStoreResponse><Stores><i>7</i>
          <is><id>70</id><an>RS_DATA/wear/Cap</an><c><cid>19</cid></c></is>
          <is><id>71</id><an>RS_DATA/wear/Hair</an><c><cid>18</cid></c></is>
        </Stores></GetStoreResponse>
        """;

    /// <summary>
    /// Both items have category 19, yet only 80 is expected in the lists. A model named NULL must
    /// not keep an item out, while 81, with its model cap/Parts and a HatFront texture, must not be
    /// listed.
    /// </summary>
    private const string SecondStore = """
        <GetStoreResponse><Stores><i>8</i>
          <is><id>80</id><an>NULL</an><c><cid>19</cid></c></is>
          <is><id>81</id><an>RS_DATA/cap/Parts</an><c><cid>19</cid></c><t><n>RS_DATA/cap/Cap</n><t>HatFront</t></t></is>
        </Stores></GetStoreResponse>
        """;

    private readonly Wardrobe wardrobe = new();

    public void Dispose() => wardrobe.Dispose();

    /// <summary>One part of the outfit can't be loaded: the others are worn, and saving doesn't wait for it.</summary>
    [Fact]
    public void A_new_outfit_is_saved_when_all_its_parts_have_loaded()
    {
        AvatarData.InstanceInfo avatarInfo = wardrobe.Dress(Wardrobe.Part("Torso", "wear/Boots"));
        ItemData outfit = Outfit(1, "RS_DATA/wear/Shirt", 2, 3);
        // SetGroupPart is given only the ID 1. Without this cache entry the outfit would have to
        // be requested, and the fake service answers that with an empty text.
        ItemData.AddToCache(outfit);
        // Item 2 arrives as a cap, item 3 as an empty text, which stands for the part that fails
        // to load.
        wardrobe.Services.Responses["GetItem"] = static call => call["itemId"] == "2" ? "<I><id>2</id><an>RS_DATA/wear/Cap</an><c><cid>19</cid></c></I>" : "";
        wardrobe.Services.Responses[AvatarService.SET_AVATAR] = static _ => "<SetAvatarResult/>";
        var customization = new AvatarCustomization();
        int callbackCount = 0;
        Assert.True(customization.ApplyItems(outfit, restoreBeforeApply: true, () => callbackCount++));
        AvatarData.SetGroupPart(1, saveData: false);
        customization.DoUpdate();
        // Saving is requested while items 2 and 3 are still on their way. A save sent at this
        // point would lack the cap, which the assertions below look for in the only SET_AVATAR
        // call.
        customization.SaveCustomAvatar();
        Assert.Equal((0, false), (callbackCount, avatarInfo.pIsReady));

        FakeServices.WaitForResponses(wardrobe.Process);
        customization.DoUpdate();
        // The second update shows that the callback runs once and not on each update after
        // loading.
        customization.DoUpdate();
        Assert.Equal(1, callbackCount);
        FakeCall saved = Assert.Single(wardrobe.Services.Calls, static call => call.Method == AvatarService.SET_AVATAR);
        Assert.Contains("wear/Cap", saved["contentXML"]);
        Assert.NotNull(wardrobe.FindRenderer("Head_J/Hat"));
    }

    /// <summary>Two shops respond one after the other, when the player has already switched to another part of the body.</summary>
    [Fact]
    public void Late_responses_do_not_appear_in_another_category()
    {
        // A request that names shop 7 gets FirstStore, even if it names shop 8 too. Both shops can
        // only appear in the list if each is requested separately.
        wardrobe.Services.Responses[StoreService.GET_STORE] = static call =>
            Utilities.DeserializeFromXml<GetStoreRequest>(call["getStoreRequest"])!.StoreIDs!.Contains(7) ? FirstStore : SecondStore;
        ItemsMenu menu = SceneObject.NewElement("Menu").Add<ItemsMenu>();
        menu._StoreIDs = [7, 8];
        menu.SetCategoryFromPart("Hair");
        // Time passes between the two choices, so that the menu can start on Hair before it is
        // switched to Hat.
        wardrobe.Process.Advance(0.05f);
        menu.SetCategoryFromPart("Hat");
        FakeServices.WaitForResponses(wardrobe.Process);
        FakeServices.WaitForResponses(wardrobe.Process);
        Assert.Equal([70, 80], menu.ListedItemIds);
    }

    [Fact]
    public void Items_of_a_missing_shop_appear_after_a_retry()
    {
        // The response handler captures this variable and reads it at each call, so changing it
        // later makes shop 8 available without registering a new handler.
        bool isMissing = true;
        wardrobe.Services.Responses[StoreService.GET_STORE] = call =>
            Utilities.DeserializeFromXml<GetStoreRequest>(call["getStoreRequest"])!.StoreIDs!.Contains(7) ? FirstStore
            : isMissing ? "<GetStoreResponse/>"
            : SecondStore;
        ItemsMenu menu = SceneObject.NewElement("Menu").Add<ItemsMenu>();
        menu._StoreIDs = [8, 7];
        int missingCount = 0;
        menu.OnShopMissing += () => missingCount++;
        menu.SetCategoryFromPart("Hat");
        FakeServices.WaitForResponses(wardrobe.Process);
        FakeServices.WaitForResponses(wardrobe.Process);
        Assert.Equal([70], menu.ListedItemIds);
        isMissing = false;
        // The recorded list only grows. Without clearing it, item 70 from the first attempt would
        // still stand before the reloaded items.
        menu.ListedItemIds.Clear();
        menu.Reload();
        FakeServices.WaitForResponses(wardrobe.Process);
        // The order follows _StoreIDs, here 8 before 7, although shop 7 was the first to deliver
        // items.
        Assert.Equal([80, 70], menu.ListedItemIds);
        Assert.Equal(1, missingCount);
    }

    /// <summary>
    /// A path under RS_DATA/ is worn without that prefix, and "null" in any case becomes the marker
    /// "NULL". The third model lacks the prefix, so the crown stays on.
    /// </summary>
    [Theory]
    [InlineData("RS_DATA/wear/Cap", "wear/Cap")]
    [InlineData("null", "NULL")]
    [InlineData("wear/Cap", "wear/Crown")]
    public void A_part_is_changed_only_by_a_full_asset_path(string model, string worn)
    {
        wardrobe.Dress(Wardrobe.Part("Hat", "wear/Crown"));
        new AvatarPartChanger { _PrtTypeName = "Hat" }.ApplySelection(AvatarData.pInstanceInfo, model, new ItemData());
        Assert.Equal(worn, AvatarData.FindPart("Hat")!.Geometries![0]);
    }

    [Fact]
    public void A_colour_swatch_reports_each_new_colour_once()
    {
        SceneObject field = SceneObject.NewElement("Field");
        RawImageElement picture = SceneObject.NewElement("Picture", field.Transform).Add<RawImageElement>();
        picture.Texture = new Texture(1, 2, [255, 0, 0, 255, 0, 0, 255, 255]);
        UIColorSwatch swatch = field.Add<UIColorSwatch>();
        swatch._RawImageBackground = picture;
        List<Color> selectedColors = [];
        // The handler is attached before Initialize, so a report made during initialization counts
        // too. Initialize and ResetColor together may report red only once.
        swatch.OnColorSelected += selectedColors.Add;
        swatch.Initialize(null, null);
        swatch.ResetColor();
        Assert.Equal([Color.Red], selectedColors);
        // The first point lies on the blue one of the two pixels. The second is far outside the
        // picture and yields red, the colour already selected, instead of an error.
        Assert.Equal((Color.Blue, Color.Red), (swatch.GetColorAt(new Vector2(0.9f, 0.9f)), swatch.GetColorAt(new Vector2(5f, 5f))));
    }

    private static ItemData Outfit(int id, string model, params int[] members) => new()
    {
        ItemID = id,
        AssetName = model,
        Category = [new ItemDataCategory { CategoryId = 12 }],
        Relationship = [.. members.Select(static member => new ItemDataRelationship { Type = ItemRelationshipType.GROUP_PARENT, ItemId = member })],
    };

    /// <summary>Records the items that the menu would show.</summary>
    private sealed class ItemsMenu : UIAvatarItemsMenu
    {
        public List<int> ListedItemIds { get; } = [];

        /// <summary>
        /// Replaces the creation of a widget. Duplicates are kept, so an item listed twice makes
        /// the comparison fail.
        /// </summary>
        protected override void AddInventoryMenuWidget(ItemData item, int quantity, int userInventoryID) => ListedItemIds.Add(item.ItemID);
    }
}
