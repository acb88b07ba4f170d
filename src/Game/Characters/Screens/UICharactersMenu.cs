using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// The cards of the player's characters, as many as there are, with the places that are still free. It serves several screens,
/// which set what it shows, and reports what is clicked; the marks on its cards follow the managers.
/// </summary>
public partial class UICharactersMenu : UiScrollMenu
{
    /// <summary>The items that are listed.</summary>
    public int _CategoryID = -1;

    /// <summary>The list may end with a place that offers to buy more.</summary>
    public bool _AllowBuySlots;

    public bool _ShowEnergy;

    /// <summary>The leader of the party in hand is listed, too.</summary>
    public bool _ShowDuplicatePartyLeaders = true;

    /// <summary>Leaves out whoever is open in the details.</summary>
    public bool _HideSelectedCharacter;

    public bool _HideLeaders;

    /// <summary>Whoever is in a party can't be pressed.</summary>
    public bool _DisablePartyMembers;

    public bool _HideEmptySlots;

    /// <summary>Tells how many cards there are, and how many places.</summary>
    public UIWidget? _TextTotalInventoryCharacters;

    private const string EMPTY = "Empty";
    private const string ALLOW_BUY = "AllowBuy";

    /// <summary>Where each listed card stands among all that were sorted.</summary>
    private readonly Dictionary<UserItemData, int> mPositions = [];

    private List<UserItemData>? mItems;
    private int mMaxSlots;
    private UIWidget? mWidgetSelected;
    private UIWidget? mPreviousWidgetSelected;

    /// <summary>Gets the item whose card was clicked.</summary>
    public Action<UserItemData>? OnItemSelected { get; set; }

    public Action? OnHandleBuySlots { get; set; }

    private static CharacterInventoryManager? pParties => CharacterInventoryManager.pInstance;

    private bool pCanBuySlots => _AllowBuySlots && !UICharacterInventory.IsBeforeBattle;

    /// <summary>Lists what the player has now, as soon as the screen has taken its size.</summary>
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

    /// <summary>Sorts and lists what was taken from the inventory last.</summary>
    public void PopulateMenu(ItemSorting.SortingType inSortingType)
    {
        int shown = 0;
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
                    shown++;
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
            _TextTotalInventoryCharacters.pText = $"{shown}/{mMaxSlots}";
        }
    }

    public void ShowTop()
    {
        if (_VerticalScrollbar != null)
        {
            _VerticalScrollbar.Value = 0f;
        }
    }

    /// <summary>The places to show; without a limit as many as there are cards.</summary>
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

    /// <summary>Fills a row's widget with its record.</summary>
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
        if (mPositions.GetValueOrDefault(item) >= mMaxSlots)
        {
            card.EnableOverflow();
        }
    }

    /// <summary>The rectangles of a new screen are final only at the end of its first frame, and those of a list in it one later.</summary>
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
        mPositions.Clear();
        for (int i = 0; i < mItems.Count; i++)
        {
            mPositions[mItems[i]] = i;
        }
    }

    private bool CanShowItem(UserItemData item)
    {
        UserItemData? leader = pParties == null ? null : pParties.pLeaderInParty;
        UserItemData? open = CharacterTrainingManager.pInstance == null ? null : CharacterTrainingManager.pInstance.pCurrentCharacterItem;
        return !(!_ShowDuplicatePartyLeaders && item.UserInventoryID == leader?.UserInventoryID)
            && !(_HideSelectedCharacter && item.UserInventoryID == open?.UserInventoryID)
            && !(_HideLeaders && item.Item.HasCategory(ItemCategory.WUMBLE_LEADER));
    }

    /// <summary>Shows a list whose cards may have changed since they were last filled.</summary>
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
