using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// The cards of the player's characters, followed by the free slots. Several screens use this list; they configure what it shows and
/// receive the clicks. The marks on the cards come from the managers.
/// </summary>
public partial class UICharactersMenu : UiScrollMenu
{
    /// <summary>Category of the listed items.</summary>
    public int _CategoryID = -1;

    /// <summary>Whether the list can end with an offer of more slots.</summary>
    public bool _AllowBuySlots;

    public bool _ShowEnergy;

    /// <summary>Whether the leader of the current party is listed as well.</summary>
    public bool _ShowDuplicatePartyLeaders = true;

    /// <summary>Whether the character shown in the details is left out.</summary>
    public bool _HideSelectedCharacter;

    public bool _HideLeaders;

    /// <summary>Whether the cards of party members are disabled.</summary>
    public bool _DisablePartyMembers;

    public bool _HideEmptySlots;

    /// <summary>Shows the number of cards and of slots.</summary>
    public UIWidget? _TextTotalInventoryCharacters;

    private const string EMPTY = "Empty";
    private const string ALLOW_BUY = "AllowBuy";

    /// <summary>Index of each item among all sorted items, including those that are not shown.</summary>
    private readonly Dictionary<UserItemData, int> mSortIndices = [];

    private List<UserItemData>? mItems;
    private int mMaxSlots;
    private UIWidget? mWidgetSelected;
    private UIWidget? mPreviousWidgetSelected;

    /// <summary>Called with the item whose card was clicked.</summary>
    public Action<UserItemData>? OnItemSelected { get; set; }

    public Action? OnHandleBuySlots { get; set; }

    private static CharacterInventoryManager? pParties => CharacterInventoryManager.pInstance;

    private bool pCanBuySlots => _AllowBuySlots && !UICharacterInventory.IsBeforeBattle;

    /// <summary>Loads the player's items and lists them as soon as the layout of the screen is final.</summary>
    public void ShowMenuItems(ItemSorting.SortingType inSortingType)
    {
        mItems = CommonInventoryData.pInstance.GetItems(_CategoryID)?.ToList() ?? mItems;
        if (IsActiveAndEnabled)
        {
            StartRoutine(PopulateWhenLaidOut(inSortingType));
        }
        else
        {
            PopulateMenu(inSortingType);
        }
    }

    public void FetchandDisplayItems(ItemSorting.SortingType inSortingType)
    {
        if (mItems is null)
        {
            ShowMenuItems(inSortingType);
        }
        PopulateMenu(inSortingType);
    }

    /// <summary>Sorts and lists the items that were loaded last.</summary>
    public void PopulateMenu(ItemSorting.SortingType inSortingType)
    {
        int shownCount = 0;
        mTrainingCard = null;
        if (mItems is { Count: > 0 })
        {
            Sort(inSortingType);
            bool canBuy = pCanBuySlots;
            var source = new List<object>();
            for (int i = 0; i < Math.Max(mItems.Count, mMaxSlots) + (canBuy ? 1 : 0); i++)
            {
                if (i < mItems.Count && CanShowItem(mItems[i]))
                {
                    source.Add(mItems[i]);
                    shownCount++;
                }
                else if (i >= mItems.Count && !_HideEmptySlots)
                {
                    source.Add(canBuy && i == Math.Max(mItems.Count, mMaxSlots) ? ALLOW_BUY : EMPTY);
                }
            }
            ShowSource(source);
        }
        if (_TextTotalInventoryCharacters != null && pParties != null && pParties._InventorySlotItemID != -1)
        {
            _TextTotalInventoryCharacters.pText = $"{shownCount}/{mMaxSlots}";
        }
    }

    public void ScrollToTop()
    {
        if (_VerticalScrollbar != null)
        {
            _VerticalScrollbar.Value = 0f;
        }
    }

    /// <summary>Returns the number of slots to show; without a limit, the number of cards.</summary>
    public int GetMaxInventorySlots() =>
        pParties == null || pParties._InventorySlotItemID == -1 ? mItems?.Count ?? 0 : pParties.GetTotalNumberOfInventorySlots();

    protected override void OnInitialize()
    {
        base.OnInitialize();
        pInitializeEvent.Add(OnMenuListInitialize);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        (mPreviousWidgetSelected, mWidgetSelected) = (mWidgetSelected, widget);
        if (widget.pData is UserItemData item && OnItemSelected is not null)
        {
            AdvanceTutorial(widget);
            OnItemSelected(item);
        }
        else if (_AllowBuySlots && widget.pData is ALLOW_BUY)
        {
            OnHandleBuySlots?.Invoke();
        }
    }

    /// <summary>Fills a card with the data of its row.</summary>
    private void OnMenuListInitialize(UIWidget row)
    {
        if (row is not UiCardThumbnail card)
        {
            return;
        }
        card.ResetCardThumbnail();
        card.EnableAddButton(pCanBuySlots && row.pData is ALLOW_BUY);
        if (row.pData is not UserItemData item)
        {
            Mark(row, SELECTED, false);
            Mark(row, IN_PARTY, false);
            Mark(row, ENERGY, false);
            DisableForTutorial(row);
            return;
        }
        row.Name = item.Item.ItemName;
        card.Setup(item, loadIcon: true);
        bool isInParty = IsInAnyParty(item);
        card.ShowPartySize(mShowsPartySize);
        Mark(row, SELECTED, IsChosen(item));
        Mark(row, IN_PARTY, isInParty);
        row.pState = (_DisablePartyMembers && isInParty) || !FitsSlot(item) ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        PointTutorialAt(row, isInParty);
        ShowEnergy(row, item);
        if (mSortIndices.GetValueOrDefault(item) >= mMaxSlots)
        {
            card.EnableOverflow();
        }
    }

    /// <summary>
    /// Lists the items after two frames. The layout of a new screen is final at the end of its first frame, and that of a list in it
    /// one frame later.
    /// </summary>
    private IEnumerator PopulateWhenLaidOut(ItemSorting.SortingType sorting)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        PopulateMenu(sorting);
    }

    private void Sort(ItemSorting.SortingType sorting)
    {
        mItems = ItemSorting.SortItemsByType(mItems!, sorting, inPartyMemberInBtm: false);
        mMaxSlots = GetMaxInventorySlots();
        mSortIndices.Clear();
        for (int i = 0; i < mItems.Count; i++)
        {
            mSortIndices[mItems[i]] = i;
        }
    }

    private bool CanShowItem(UserItemData item)
    {
        UserItemData? leader = pParties == null ? null : pParties.pLeaderInParty;
        UserItemData? shownCharacter = CharacterTrainingManager.pInstance == null ? null : CharacterTrainingManager.pInstance.pCurrentCharacterItem;
        return !(!_ShowDuplicatePartyLeaders && item.UserInventoryID == leader?.UserInventoryID)
            && !(_HideSelectedCharacter && item.UserInventoryID == shownCharacter?.UserInventoryID)
            && !(_HideLeaders && item.Item.HasCategory(ItemCategory.WUMBLE_LEADER));
    }

    /// <summary>Shows a list and fills all its cards again, because their items may have changed.</summary>
    private void ShowSource(List<object> source)
    {
        foreach (UIWidget row in pChildWidgets)
        {
            row.pData = null;
        }
        pSource = source;
    }

    private void ShowEnergy(UIWidget row, UserItemData item)
    {
        Mark(row, ENERGY, _ShowEnergy);
        if (_ShowEnergy && row.FindWidget(ENERGY) is UIProgressBar bar)
        {
            Vector2 energy = EnergyManager.GetUpdatedEnergyUnits(item);
            bar.ShowCount((int)energy.X, (int)energy.Y);
        }
    }
}
