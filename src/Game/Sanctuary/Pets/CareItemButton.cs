using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>An item for the pet, with the number that the player owns or with its price.</summary>
public class CareItemButton : UIButton
{
    public TextElement _Count;

    /// <summary>Shown if the player has none.</summary>
    public SceneObject _Price;
    public TextElement _Cost;

    /// <summary>Shown while the pet wears the item.</summary>
    public SceneObject _Worn;

    public ItemData pItem { get; private set; }

    public bool pIsOwned { get; private set; }

    public void Show(ItemData item, bool isWorn)
    {
        int count = PetItems.Count(item);
        (pItem, pIsOwned) = (item, count > 0);
        if (Runtime.Current.Assets.LoadBuiltIn<Sprite>(item.IconName) is var picture && picture != null)
        {
            pIconSprite = picture;
        }
        _Count.Text = count > 1 ? count.ToString(CultureInfo.CurrentCulture) : "";
        _Count.Transform.Parent!.Owner.IsActive = count > 1;
        _Price.IsActive = count == 0;
        _Cost.Text = item.FinalCost.ToString(CultureInfo.CurrentCulture);
        _Worn.IsActive = isWorn;
    }
}
