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

    private readonly List<ItemInfo> mItems = [];
    private int mCurrentCategoryID;

    /// <summary>Number of the latest request; responses to older ones are ignored.</summary>
    private int mRequestNumber;

    /// <summary>Raised with the number of listed items.</summary>
    public event Action<int>? OnItemsListed;

    /// <summary>The tab that the items belong to.</summary>
    public AvatarPartTab? _CurrentSelectedTab { get; set; }

    public void SetCategoryFromPart(string partType) => SetCategory(AvatarData.GetCategoryID(partType));

    /// <summary>Loads the items of a category, from one shop after the other.</summary>
    public void SetCategory(int categoryID)
    {
        mItems.Clear();
        // Items that are still listed would be put on the wrong part.
        ClearChildren();
        mCurrentCategoryID = categoryID;
        LoadStore(0, ++mRequestNumber);
    }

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
            RebuildItems(addParentItems: false);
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
                Add(item, 1, NO_ID, allowDuplicate: false);
            }
        }
    }

    private void RebuildItems(bool addParentItems)
    {
        ClearChildren();
        AddOwned(CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.GetItems(mCurrentCategoryID) : null);
        AddOwned(addParentItems && ParentData.pIsReady ? ParentData.pInstance!.pInventory!.GetItems(mCurrentCategoryID) : null);
        foreach (ItemInfo info in mItems)
        {
            for (int i = 0; i < (_MultiInstance ? info._Quantity : 1); i++)
            {
                AddInventoryMenuWidget(info._Item, _MultiInstance ? 1 : info._Quantity, info._UserInventoryID);
            }
        }
        SelectWornItem();
        OnItemsListed?.Invoke(mItems.Count);
    }

    private void AddOwned(UserItemData[]? entries)
    {
        foreach (UserItemData entry in entries ?? [])
        {
            Add(entry.Item, entry.Quantity, entry.UserInventoryID, AllowDuplicateItems());
        }
    }

    private void Add(ItemData item, int quantity, int userInventoryID, bool allowDuplicate)
    {
        if (!item.IsSubPart() && AvatarData.CanWear(item) && (allowDuplicate || !mItems.Exists(listed => listed._Item.ItemID == item.ItemID)))
        {
            mItems.Add(new ItemInfo { _Item = item, _Quantity = quantity, _UserInventoryID = userInventoryID });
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
