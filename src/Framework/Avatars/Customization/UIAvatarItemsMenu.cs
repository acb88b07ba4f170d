using System.Globalization;
using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>Lists the items for one body part: those that some shops have, and those that the player owns.</summary>
public class UIAvatarItemsMenu : UIMenu
{
    public int[] _StoreIDs = [];

    /// <summary>Whether each unit of an item has its own widget.</summary>
    public bool _MultiInstance;

    private const int NO_ID = -1;

    /// <summary>The items of the shops that have responded so far.</summary>
    private readonly List<ItemInfo> mShopItems = [];
    private int mCurrentCategoryID;
    private bool mIsLoading;
    private bool mIsShopMissing;

    /// <summary>Number of the latest request; responses to older ones are ignored.</summary>
    private int mRequestNumber;

    /// <summary>Raised with the number of listed items.</summary>
    public event Action<int>? OnItemsListed;

    /// <summary>Raised after <see cref="OnItemsListed"/> if a shop could not be loaded. <see cref="Reload"/> tries again.</summary>
    public event Action? OnShopMissing;

    /// <summary>The tab that the items belong to.</summary>
    public AvatarPartTab? _CurrentSelectedTab { get; set; }

    public void SetCategoryFromPart(string partType) => SetCategory(AvatarData.GetCategoryID(partType));

    /// <summary>Loads the items of a category, from one shop after the other. Meanwhile only the player's own items are listed.</summary>
    public void SetCategory(int categoryID)
    {
        mShopItems.Clear();
        mCurrentCategoryID = categoryID;
        mIsShopMissing = false;
        mIsLoading = true;
        LoadStore(0, ++mRequestNumber);
        if (mIsLoading)
        {
            ListItems();
        }
    }

    /// <summary>Loads the items of the current category again. Shops that have been loaded come from the cache.</summary>
    public void Reload() => SetCategory(mCurrentCategoryID);

    /// <summary>Selects the item that the figure wears, without a selection event.</summary>
    public void SelectWornItem() => MoveSelection(pChildWidgets.Find(static widget => widget.pData is AvatarItemData item && item.IsWorn()));

    public virtual void OnItemLoaded(AvatarItemData item)
    {
    }

    protected virtual bool AllowDuplicateItems() => _CurrentSelectedTab?._DisplayDuplicateItems ?? false;

    protected virtual void AddInventoryMenuWidget(ItemData item, int quantity, int userInventoryID)
    {
        UIWidget? widget = AddWidget("inventoryItem");
        if (widget == null)
        {
            return;
        }
        var data = new AvatarItemData(this, item, quantity, userInventoryID) { pWidget = widget };
        widget.pData = data;
        widget.Name = item.ItemID.ToString(CultureInfo.InvariantCulture);
        pVisible = true;
        data.LoadResource();
    }

    private void LoadStore(int index, int request)
    {
        if (index == _StoreIDs.Length)
        {
            mIsLoading = false;
            int itemCount = ListItems();
            OnItemsListed?.Invoke(itemCount);
            if (mIsShopMissing)
            {
                OnShopMissing?.Invoke();
            }
            return;
        }
        ItemStoreDataLoader.Load(
            _StoreIDs[index],
            store =>
            {
                if (request == mRequestNumber && this != null)
                {
                    AddItems(store);
                    LoadStore(index + 1, request);
                }
            },
            ItemStoreDataLoader.ANY_AGE);
    }

    private void AddItems(StoreData? store)
    {
        if (store is null)
        {
            mIsShopMissing = true;
            return;
        }
        if (store.FindCategoryData(mCurrentCategoryID) is not { } category)
        {
            VlxDebug.LogError("Store doesnt have item in category : " + mCurrentCategoryID);
            return;
        }
        foreach (ItemData item in category._Items)
        {
            if (AvatarGenerator.PrereqCheck(item))
            {
                Add(mShopItems, item, 1, NO_ID, allowDuplicate: false);
            }
        }
    }

    /// <summary>Lists the shops' items and then the player's own. Returns their number.</summary>
    private int ListItems()
    {
        ClearChildren();
        List<ItemInfo> items = [.. mShopItems];
        foreach (UserItemData entry in CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.GetItems(mCurrentCategoryID) ?? [] : [])
        {
            Add(items, entry.Item, entry.Quantity, entry.UserInventoryID, AllowDuplicateItems());
        }
        foreach (ItemInfo info in items)
        {
            for (int i = 0; i < (_MultiInstance ? info._Quantity : 1); i++)
            {
                AddInventoryMenuWidget(info._Item, _MultiInstance ? 1 : info._Quantity, info._UserInventoryID);
            }
        }
        SelectWornItem();
        return items.Count;
    }

    private static void Add(List<ItemInfo> items, ItemData item, int quantity, int userInventoryID, bool allowDuplicate)
    {
        if (!item.IsSubPart() && AvatarData.CanWear(item) && (allowDuplicate || !items.Exists(listed => listed._Item.ItemID == item.ItemID)))
        {
            items.Add(new ItemInfo { _Item = item, _Quantity = quantity, _UserInventoryID = userInventoryID });
        }
    }

    /// <summary>A listed item.</summary>
    public class ItemInfo
    {
        public ItemData _Item;
        public int _Quantity = 1;
        public int _UserInventoryID = NO_ID;

        /// <summary>Returns the type of the part on which an item is worn.</summary>
        public static string GetItemPartType(ItemData item)
        {
            string type = AvatarData.GetItemPartType(item);
            if (type.Length == 0)
            {
                VlxDebug.LogError(" Item is not one of the avatar part type");
            }
            return type;
        }
    }
}
