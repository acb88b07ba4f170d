using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Dialog with the details of one wardrobe item.</summary>
public class UICustomizationItemDB : UI
{
    public UIButton? _BtnEquip;
    public UIButton? _BtnUnEquip;
    public UIButton? _BtnFavorite;
    public UIButton? _BtnUnFavorite;
    public UIWidget _ItemIcon;
    public UIWidget _ItemDescription;
    public UIWidget _ItemName;

    /// <summary>Says where to get an item that the player doesn't own.</summary>
    public UIWidget? _ShopHint;

    private CustomizationItem? mItem;
    private bool mIsFavorite;

    /// <summary>Raised when the player goes back, with the item and whether it is a favourite.</summary>
    public event Action<CustomizationItem, bool>? OnSetFavorite;

    /// <summary>Raised with the item and whether to put it on (true) or take it off (false).</summary>
    public event Action<CustomizationItem, bool>? OnSetEquip;

    public CustomizationItem? pCustomizationItem
    {
        get => mItem;
        set
        {
            mItem = value;
            _ItemName.pText = value?.pItem.ItemName ?? "";
            _ItemDescription.pText = value?.pItem.Description ?? "";
            CharacterInfo.SetImage(_ItemIcon, value?.pItem.IconName ?? "");
            SetVisible(_ShopHint, value is { pIsAvailable: false });
        }
    }

    public void SetButtonVisibility(bool showEquip, bool showUnEquip, bool showFavorite, bool showUnFavorite)
    {
        SetVisible(_BtnEquip, showEquip);
        SetVisible(_BtnUnEquip, showUnEquip);
        SetVisible(_BtnFavorite, showFavorite);
        SetVisible(_BtnUnFavorite, showUnFavorite);
        mIsFavorite = !showFavorite;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnEquip || widget == _BtnUnEquip)
        {
            Close(() => OnSetEquip?.Invoke(mItem!, widget == _BtnEquip));
        }
        else if (widget == _BtnFavorite || widget == _BtnUnFavorite)
        {
            mIsFavorite = widget == _BtnFavorite;
            SetVisible(_BtnFavorite, !mIsFavorite);
            SetVisible(_BtnUnFavorite, mIsFavorite);
        }
        else if (widget == _BackButton)
        {
            Close(() => OnSetFavorite?.Invoke(mItem!, mIsFavorite));
        }
    }

    private void Close(Action notify)
    {
        Dismiss();
        if (mItem is not null)
        {
            notify();
        }
    }
}
