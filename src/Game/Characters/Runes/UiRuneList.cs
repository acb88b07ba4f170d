/*
 * Rebuilds a menu with one entry per owned rune slot plus a final purchase entry, and routes
 * clicks to closing, buying slots or the selection event. The slot count is the quantity of an
 * inventory item, while the runes come from the caller and are kept, so that a successful purchase
 * can rebuild the list from the same array. Menu entries carry their rune and a purchase flag, by
 * which OnClick tells filled slots, empty slots and the offer apart.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The player's rune slots, filled and empty, followed by an offer of more slots.</summary>
public class UiRuneList : UI
{
    private const string SLOT = "InventorySlot_";

    public UIMenu? _Menu;

    /// <summary>Visible while the player has no runes.</summary>
    public UIWidget? _EmptyHint;

    private UserItemData[] mRunes = [];

    public event Action<UserItemData>? _RuneItemSelectedEvent;

    public void Show(UserItemData[] runeDataList)
    {
        mRunes = runeDataList;
        pVisible = true;
        _Menu!.ClearChildren();
        UserItemData? slots = CommonInventoryData.pInstance.FindItem(CharacterTrainingManager.pInstance!._RuneInventorySlotItemID);
        // Without the slot item the comparison with null is false, and only the offer appears.
        // With 5 slots and 3 runes, the last two entries are empty; with 3 slots and 5 runes, the
        // last two runes get no entry.
        for (int i = 0; i < slots?.Quantity; i++)
        {
            Add($"{SLOT}{i + 1}").Setup(i < runeDataList.Length ? runeDataList[i] : null, isPurchaseSlot: false);
        }
        Add("PurchaseSlot").Setup(rune: null, isPurchaseSlot: true);
        if (_EmptyHint != null)
        {
            _EmptyHint.pVisible = runeDataList.Length == 0;
        }
    }

    public void Close()
    {
        pVisible = false;
        _Menu!.ClearChildren();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Close();
        }
        else if (widget is UiRuneListMenuItem { pIsPurchaseSlot: true })
        {
            CharacterTrainingManager.pInstance!.PurchaseRuneInventorySlot(OnSlotsPurchased);
        }
        else if (widget is UiRuneListMenuItem { pData: UserItemData rune })
        {
            // Empty slots do not get here, because their null pData fails the type pattern.
            _RuneItemSelectedEvent?.Invoke(rune);
        }
    }

    private UiRuneListMenuItem Add(string name) => (UiRuneListMenuItem)_Menu!.AddWidget(name)!;

    /// <summary>Updates the list after a purchase. The offer has already reported a failure.</summary>
    private void OnSlotsPurchased(int purchasedSlotCount)
    {
        // The purchase may finish after the list was closed or destroyed; calling Show then would
        // open it again.
        if (this != null && purchasedSlotCount > 0 && pVisible)
        {
            Show(mRunes);
        }
    }
}

/// <summary>A rune slot in the list.</summary>
public class UiRuneListMenuItem : UIWidget
{
    public UIWidget? _PurchaseWidget;
    public UiCardThumbnail? _RuneThumbnail;

    /// <summary>Visible if a character has the rune.</summary>
    public UIWidget? _EquippedMark;

    public bool pIsPurchaseSlot { get; private set; }

    public void Setup(UserItemData? rune, bool isPurchaseSlot)
    {
        pData = rune;
        pIsPurchaseSlot = isPurchaseSlot;
        if (_PurchaseWidget != null)
        {
            _PurchaseWidget.pVisible = isPurchaseSlot;
        }
        if (_EquippedMark != null)
        {
            _EquippedMark.pVisible = rune is not null && RuneLinks.GetCharacter(rune) is not null;
        }
        if (_RuneThumbnail != null)
        {
            _RuneThumbnail.pVisible = rune is not null;
            if (rune is not null)
            {
                _RuneThumbnail.Setup(rune, loadIcon: true);
                _RuneThumbnail.SetLevelText($"{DataManager.GetLevel(rune)}", IsLevel: true);
            }
        }
    }
}
