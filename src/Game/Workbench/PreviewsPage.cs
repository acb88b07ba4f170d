using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>How a store shows what it sells: things, packs, clothes on the player's figure, and pets. Buying costs nothing.</summary>
public class PreviewsPage : UI
{
    /// <summary>Where figures and models stand, with the camera that sees it.</summary>
    public SceneObject _World;

    public UIStorePreview _Preview;
    public WorkbenchWardrobe _Wardrobe;
    public AvatarPreview _Avatar;
    public PetPreview _Pet;
    public UIWidget _Report;
    public List<UIButton> _Offers = [];
    public UIButton _BtnLeave;

    private const int FIRST_ID = 900_800;

    private readonly List<ItemData> mItems =
    [
        Make("Potted Bush", "PfPottedBush"),
        Make("Everything for a tea party", "", holds: [8, 9, 8, 8, 10]),
        Make("Berry hat", "", category: 19, color: "#E5505C"),
        Make("Sunday best", "", holds: [11, 12, 13]),
        Make("Green pet", "", pet: 2),
        Make("Books to carry", "PfThreeBooks", category: 380),
        Make("Lantern for green pets", "PfLantern", category: 380, pet: 2),
        Make("Nothing to see", "PfNobodyKnows"),
        Make("Mushroom Stool", "PfMushroomStool"),
        Make("Wooden Table", "PfWoodenTable"),
        Make("Lantern", "PfLantern"),
        Make("Sky hat", "", category: 19, color: "#4DB2EA"),
        Make("Night jacket", "", category: 12, color: "#3A4C78"),
        Make("Golden boots", "", category: 14, color: "#FFC53A"),
    ];

    private SceneObject? mWorld;
    private ItemData? mSelected;

    protected override IEnumerator OnStartedRoutine()
    {
        for (int i = 0; i < mItems.Count; i++)
        {
            mItems[i].ItemID = FIRST_ID + i;
            ItemData.AddToCache(mItems[i]);
        }
        mWorld = Instantiate(_World);
        Transform stand = mWorld.Transform.Find("Stand")!;
        // Models are held by their middle, figures stand on their feet.
        (_Preview._3DMarker, _Avatar._Marker, _Pet._Marker) = (mWorld.Transform.Find("Middle"), stand, stand);
        _Preview._Camera = mWorld.GetBelow<Camera>();
        _Preview.OnBuyButtonClicked += Buy;
        _Wardrobe.pOwn = AvAvatar.pObject = _Wardrobe.MakeFigure();
        AvAvatar.SetPosition(mWorld.Transform.Find("Home")!.Position);
        if (LaunchSettings.pHost.Length > 0)
        {
            // Models come in bundles.
            ProductConfig.Init();
            yield return Wait.Until(static () => ProductConfig.pIsReady);
        }
        _Offers.ForEach(static offer => offer.pState = WidgetState.INTERACTIVE);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _Preview.ExitStore();
        AvAvatar.Destroy();
        Destroy(mWorld);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        int index = _Offers.FindIndex(offer => offer == widget);
        if (index >= 0)
        {
            mSelected = mItems[index];
            _Report.pText = mSelected.ItemName;
            _Preview.PreviewSelectedItem(new StoreItemData(mSelected, 0), null);
        }
        else if (widget == _BtnLeave)
        {
            _Preview.ExitStore();
            _Report.pText = "This is you.";
        }
    }

    private static ItemData Make(string name, string model, int category = 0, int pet = -1, string color = "", int[]? holds = null) => new()
    {
        ItemName = name,
        AssetName = model.Length > 0 ? "RS_DATA/room/" + model : "",
        Category = [new ItemDataCategory { CategoryId = category }],
        Attribute = [new ItemAttribute { Key = "PetTypeID", Value = $"{pet}" }, new ItemAttribute { Key = "Color", Value = color }],
        Relationship = holds?.Select(static other => new ItemDataRelationship { Type = ItemRelationshipType.BUNDLE, ItemId = FIRST_ID + other, Quantity = 1 }).ToArray(),
    };

    private void Buy()
    {
        _Report.pText = $"{mSelected!.ItemName}: yours.";
        _Preview.PurchaseSuccessful([]);
    }
}
