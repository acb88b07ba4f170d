using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>One item of the wardrobe at length.</summary>
public class UICustomizationItemDB : UI
{
    public UIButton? _BtnEquip;
    public UIButton? _BtnUnEquip;
    public UIButton? _BtnFavorite;
    public UIButton? _BtnUnFavorite;
    public UIWidget _ItemIcon;
    public UIWidget _ItemDescription;
    public UIWidget _ItemName;

    /// <summary>Told when the player leaves: the item, and whether it is a favourite.</summary>
    public event Action<CustomizationItem, bool>? OnSetFavorite;

    /// <summary>Told whether the item is to be put on or taken off.</summary>
    public event Action<CustomizationItem, bool>? OnSetEquip;

    public CustomizationItem? pCustomizationItem { get; set; }

    public void SetButtonVisibility(bool showEquip, bool showUnEquip, bool showFavorite, bool showUnFavorite)
    {
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (pCustomizationItem is not { } item)
        {
            return;
        }
        if (widget == _BtnEquip || widget == _BtnUnEquip)
        {
            OnSetEquip?.Invoke(item, widget == _BtnEquip);
        }
        else if (widget == _BackButton)
        {
            OnSetFavorite?.Invoke(item, false);
        }
    }
}
