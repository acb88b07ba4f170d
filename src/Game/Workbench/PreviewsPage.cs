using System.Linq;
using Veltrix.Pet;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Shows how a store presents what it sells: things, packs, clothes on the player's figure, and pets. Buying costs nothing here.</summary>
public class PreviewsPage : UI
{
    /// <summary>Prefab with the stand for figures and models, and the camera that shows it.</summary>
    public SceneObject _World;

    public UIStorePreview _Preview;
    public AvatarPreview _Avatar;
    public PetPreview _Pet;
    public UIWidget _Report;
    public List<UIButton> _Offers = [];
    public UIButton _BtnLeave;

    private const int FIRST_ID = 900_800, STARGAZERS_HAT = 19014, DRAGONFLY_SUIT = 19104;
    // Item categories, types of pets, and the index of the saddle in mItems.
    private const int SADDLE_CATEGORY = 380, SKIN_CATEGORY = 424, FOX_TYPE = 11, GRYPH_TYPE = 12, SADDLE = 3;

    /// <summary>Items that exist only on this page; the clothes are those of the dressing room.</summary>
    private readonly List<ItemData> mItems =
    [
        CreateItem("Potted Bush", "room/PfPottedBush"),
        CreateItem("Everything for a tea party", "", bundledIndices: [6, 7, 6, 6, 8]),
        CreateItem("Fox kit", "", pet: FOX_TYPE),
        CreateItem("Saddle", "petsaddles/SaddleWillow", category: SADDLE_CATEGORY),
        CreateItem("Striped coat for gryphs", "petskins/PfStripedCoat", category: SKIN_CATEGORY, pet: GRYPH_TYPE),
        CreateItem("Nothing to see", "room/PfNobodyKnows"),
        CreateItem("Mushroom Stool", "room/PfMushroomStool"),
        CreateItem("Wooden Table", "room/PfWoodenTable"),
        CreateItem("Lantern", "room/PfLantern"),
    ];

    /// <summary>IDs of the offered items, in the order of the buttons.</summary>
    private readonly int[] mOfferedIDs = [FIRST_ID, FIRST_ID + 1, STARGAZERS_HAT, DRAGONFLY_SUIT, FIRST_ID + 2, FIRST_ID + 3, FIRST_ID + 4, FIRST_ID + 5];

    private ItemData? mSelected;

    protected override IEnumerator OnStartedRoutine()
    {
        for (int i = 0; i < mItems.Count; i++)
        {
            mItems[i].ItemID = FIRST_ID + i;
            ItemData.AddToCache(mItems[i]);
        }
        SceneObject world = Instantiate(_World);
        Transform stand = world.Transform.Find("Stand")!;
        // Models are positioned by their centre, figures by their feet.
        (_Preview._3DMarker, _Avatar._Marker, _Pet._Marker) = (world.Transform.Find("Middle"), stand, stand);
        _Preview._Camera = world.GetBelow<Camera>();
        _Preview.OnBuyButtonClicked += Buy;
        yield return WorkbenchGuest.LogIn();
        if (WorkbenchGuest.pIsReady)
        {
            SanctuaryManager sanctuary = new SceneObject("Sanctuary").Add<SanctuaryManager>();
            (sanctuary._PoolingEnabled, sanctuary._CreateInstance) = (true, false);
            AvatarData.Init();
            yield return Wait.Until(static () => AvatarData.pIsReady && (SanctuaryData.pInstance != null || SanctuaryManager.pIsReady));
            AvAvatar.SetPosition(world.Transform.Find("Home")!);
            AvAvatar.SetOnlyAvatarActive(true);
        }
        _Report.pText = "This is you.";
        _Offers.ForEach(static offer => offer.pState = WidgetState.INTERACTIVE);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _Preview.ExitStore();
        AvAvatar.Destroy();
        SanctuaryManager.Reset();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        int index = _Offers.FindIndex(offer => offer == widget);
        if (index >= 0)
        {
            // The saddle is made to fit the player's own pet, if there is one.
            mItems[SADDLE].Attribute = [MakePetTypeAttribute(SanctuaryManager.pCurPetData?.PetTypeID ?? FOX_TYPE)];
            ItemData.Load(mOfferedIDs[index], (_, item, _) => Show(item));
        }
        else if (widget == _BtnLeave)
        {
            _Preview.ExitStore();
            _Report.pText = "This is you.";
        }
    }

    private static ItemData CreateItem(string name, string model, int category = 0, int pet = -1, int[]? bundledIndices = null) => new()
    {
        ItemName = name,
        AssetName = model.Length > 0 ? "RS_DATA/" + model : "",
        Category = [new ItemDataCategory { CategoryId = category }],
        Attribute = [MakePetTypeAttribute(pet)],
        Relationship = bundledIndices is null ? null : Array.ConvertAll(
            bundledIndices, static other => new ItemDataRelationship { Type = ItemRelationshipType.BUNDLE, ItemId = FIRST_ID + other, Quantity = 1 }),
    };

    private static ItemAttribute MakePetTypeAttribute(int pet) => new() { Key = "PetTypeID", Value = $"{pet}" };

    private void Show(ItemData? item)
    {
        mSelected = item;
        if (item is not null)
        {
            _Report.pText = item.ItemName;
            _Preview.PreviewSelectedItem(new StoreItemData(item, 0), null);
        }
    }

    private void Buy()
    {
        _Report.pText = $"{mSelected!.ItemName}: yours.";
        _Preview.PurchaseSuccessful([]);
    }
}
