using System.Linq;
using Brindlemoor.Items;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// The shop with made-up items: cheap and expensive ones, on sale, locked, sold out, and with long names. There is no server to buy
/// from, so a purchase fails.
/// </summary>
public class StorePage : UI
{
    public SceneObject _Store;
    public UIButton _BtnPoor;
    public UIButton _BtnTickets;
    public UIButton _BtnSeveral;

    private static readonly string[] mNames =
    [
        "Berries", "Honey Cake", "A Very Long Loaf of Bread for a Very Long Winter", "Soup", "Potion", "Rune of the Unpronounceable Neighbour",
        "Feather", "Bell", "Crown",
    ];

    private static readonly string[] mPictures =
        ["IconBerries", "IconHoney", "IconBread", "IconSoup", "IconPotionRed", "IconRing", "IconFeather", "IconBell", "IconCrown"];

    protected override void OnStarted()
    {
        base.OnStarted();
        WorkbenchGuest.SetSampleData(new UserGameCurrency(1250, 30));
        ItemStoreDataLoader.RemoveAllStoreData();
        AddStores();
        UIStore._EnterStoreName = "Clothing";
        // With its own canvas, the shop is above the workbench's panel, even if the workbench opens with this page.
        SceneObject canvasObject = SceneObject.NewElement("Shop");
        canvasObject.Add<Canvas>().SortingOrder = 1;
        Instantiate(_Store, canvasObject.Transform);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Removed, so that the game's shops load their own data again.
        ItemStoreDataLoader.RemoveAllStoreData();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnPoor)
        {
            UIBuyClosestItem.ShowByItemData(new ItemData { Cost = 2000 }, 1, 150);
        }
        else if (widget == _BtnTickets)
        {
            UiBuyPopup.Show(MakeItem(4, 670), 1, 150, new LocaleString("{1} ticket for {0} gems."), null);
        }
        else if (widget == _BtnSeveral)
        {
            ItemData soup = MakeItem(3, 695);
            soup.InventoryMax = 5;
            Finder.OfType<UIStore>()!.ShowBuyPopup(show: true, new StoreItemData(soup, 150));
        }
    }

    /// <summary>Adds the game's stores with made-up items of the categories that each shows. The first has enough items to scroll.</summary>
    private static void AddStores()
    {
        int[][] storeCategories = [[590, 647, 691], [695, 670, 692], [625, 626, 627, 623], [694], [705], [19, 622, 587]];
        int[] storeIDs = [154, 150, 152, 153, 156, 151];
        for (int i = 0; i < storeIDs.Length; i++)
        {
            int[] categories = storeCategories[i];
            var store = new StoreData { _ID = storeIDs[i], _LastLoadedTime = float.MaxValue };
            store.SetStoreData(new ItemsInStoreData
            {
                ID = storeIDs[i],
                Items = [.. Enumerable.Range(0, storeIDs[i] == 154 ? 40 : 3 * categories.Length)
                    .Select(itemIndex => MakeItem((100 * i) + itemIndex, categories[itemIndex % categories.Length]))],
                SalesAtStore = [new ItemsInStoreDataSale { PriceChangeId = 1, Modifier = 0.25f, ItemIDs = [900_001, 900_005, 900_201, 900_401] }],
            });
            ItemStoreDataLoader.GetAllStores().Add(store);
        }
    }

    private static ItemData MakeItem(int number, int category) => new()
    {
        ItemID = 900_000 + number,
        ItemName = mNames[number % mNames.Length],
        IconName = mPictures[number % mPictures.Length],
        Description = "Freshly made up this morning, and gone as soon as you turn the page.",
        Cost = 40 * (int)Math.Pow(3, number % 12),
        CashCost = category is 627 or 623 or 694 || number % 5 == 4 ? 12 * (number + 1) : 0,
        RankId = number % 7 == 3 ? 12 : null,
        Category = [new ItemDataCategory { CategoryId = category }],
        Attribute = [new ItemAttribute { Key = category == 694 ? "CoinRedemptionValue" : "Rating", Value = category == 694 ? "1000" : "3.5" }],
    };
}
