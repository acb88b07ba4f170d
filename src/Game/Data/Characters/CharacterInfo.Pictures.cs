using Veltrix.Ui;

namespace Brindlemoor.Characters;

public partial class CharacterInfo
{
    /// <summary>Shows a picture on a widget: one that ships with the program, or one that a bundle brings. Then it tells how the loading goes.</summary>
    public static BundleItemData? SetImage(UIWidget widget, string name)
    {
        if (name.Contains('/', StringComparison.Ordinal))
        {
            return ItemManager.CreateBundleItemData(name, widget, showLoadingItem: true);
        }
        ItemManager.ForgetPicture(widget);
        Sprite? sprite = name.Length == 0 ? null : Runtime.Current.Assets.Load<Sprite>(name);
        if (sprite != null)
        {
            widget.pSprite = sprite;
        }
        return null;
    }
}
