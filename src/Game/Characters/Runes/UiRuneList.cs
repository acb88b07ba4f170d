using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The places that the player has for runes, filled and empty, and last an offer of more.</summary>
public class UiRuneList : UI
{
    private const string SLOT = "InventorySlot_";

    public UIMenu? _Menu;

    /// <summary>Seen while there is no rune.</summary>
    public UIWidget? _EmptyHint;

    private UserItemData[] mRunes = [];

    public event Action<UserItemData>? _RuneItemSelectedEvent;

    public void Show(UserItemData[] runeDataList)
    {
        mRunes = runeDataList;
        pVisible = true;
        _Menu!.ClearChildren();
        UserItemData? slots = CommonInventoryData.pInstance.FindItem(CharacterTrainingManager.pInstance!._RuneInventorySlotItemID);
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
            _RuneItemSelectedEvent?.Invoke(rune);
        }
    }

    private UiRuneListMenuItem Add(string name) => (UiRuneListMenuItem)_Menu!.AddWidget(name)!;

    /// <summary>Of a purchase that failed the offer has told.</summary>
    private void OnSlotsPurchased(int purchasedSlotCount)
    {
        if (this != null && purchasedSlotCount > 0 && pVisible)
        {
            Show(mRunes);
        }
    }
}

/// <summary>A place for a rune.</summary>
public class UiRuneListMenuItem : UIWidget
{
    public UIWidget? _PurchaseWidget;
    public UiCardThumbnail? _RuneThumbnail;

    /// <summary>Seen on a rune that somebody carries.</summary>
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
