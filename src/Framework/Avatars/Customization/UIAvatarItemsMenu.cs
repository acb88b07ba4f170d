using System.Globalization;
using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>Lists what can be worn at one place of the body: what some shops have, and what the player owns.</summary>
public class UIAvatarItemsMenu : UIMenu
{
    public int[] _StoreIDs = [];

    /// <summary>Each unit of something has a widget of its own.</summary>
    public bool _MultiInstance;

    private const int NO_ID = -1;

    private readonly List<ItemInfo> mItems = [];
    private int mCurrentCategoryID;

    /// <summary>Which list is wanted: answers to older requests don't count.</summary>
    private int mRequest;

    /// <summary>Tells how many things are listed.</summary>
    public event Action<int>? OnItemsListed;

    /// <summary>The tab for which the things are listed.</summary>
    public AvatarPartTab? _CurrentSelectedTab { get; set; }

    public void SetCategoryFromPart(string partType) => SetCategory(AvatarData.GetCategoryID(partType));

    /// <summary>Fetches the things of a category from one shop after the other.</summary>
    public void SetCategory(int categoryID)
    {
        mItems.Clear();
        // What is still seen would be put on at another place.
        ClearChildren();
        mCurrentCategoryID = categoryID;
        LoadStore(0, ++mRequest);
    }

    /// <summary>Marks what the figure wears. Nobody is told: nothing new was chosen.</summary>
    public void MarkWorn() => MoveSelection(pChildWidgets.Find(static widget => widget.pData is AvatarItemData item && item.IsWorn()));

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
            FinishMenuItems(addParentItems: false);
            return;
        }
        ItemStoreDataLoader.Load(
            _StoreIDs[index],
            store =>
            {
                if (request == mRequest && this != null)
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
                Add(item, 1, NO_ID, allowTwice: false);
            }
        }
    }

    private void FinishMenuItems(bool addParentItems)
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
        MarkWorn();
        OnItemsListed?.Invoke(mItems.Count);
    }

    private void AddOwned(UserItemData[]? entries)
    {
        foreach (UserItemData entry in entries ?? [])
        {
            Add(entry.Item, entry.Quantity, entry.UserInventoryID, AllowDuplicateItems());
        }
    }

    private void Add(ItemData item, int quantity, int userInventoryID, bool allowTwice)
    {
        if (!item.IsSubPart() && AvatarData.CanWear(item) && (allowTwice || !mItems.Exists(listed => listed._Item.ItemID == item.ItemID)))
        {
            mItems.Add(new ItemInfo { _Item = item, _Quantity = quantity, _UserInventoryID = userInventoryID });
        }
    }

    /// <summary>Something that is listed.</summary>
    public class ItemInfo
    {
        public ItemData _Item;
        public int _Quantity = 1;
        public int _UserInventoryID = NO_ID;

        /// <summary>Where an item is worn.</summary>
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
