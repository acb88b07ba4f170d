/*
 * Shows the name and icon of the item passed to Init, and destroys its own scene object when the
 * back button is clicked.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Shows a single item enlarged.</summary>
public class UiItemDetailsCard : UI
{
    public UIWidget? _Sprite;
    public TextElement? _ItemQuantity;
    public TextElement? _ItemName;

    public void Init(ItemData itemData)
    {
        if (_ItemQuantity != null)
        {
            // The quantity is fixed, because Init receives the item's description and not an owned
            // stack with an amount.
            _ItemQuantity.Text = "1";
        }
        if (_ItemName != null)
        {
            _ItemName.Text = itemData.ItemName;
        }
        if (_Sprite != null)
        {
            CharacterInfo.SetImage(_Sprite, itemData.IconName);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Destroy(Owner);
        }
    }
}
