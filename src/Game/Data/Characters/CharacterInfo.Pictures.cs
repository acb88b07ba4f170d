using Veltrix.Ui;

namespace Brindlemoor.Characters;

public partial class CharacterInfo
{
    /// <summary>
    /// Shows an image on a widget. A name with a "/" is loaded from a bundle, and the loading state is returned; any other image is
    /// built in, and null is returned.
    /// </summary>
    public static BundleItemData? SetImage(UIWidget widget, string name)
    {
        if (name.Contains('/', StringComparison.Ordinal))
        {
            return ItemManager.CreateBundleItemData(name, widget, showLoadingItem: true);
        }
        ItemManager.StopPictureRetries(widget);
        Sprite? sprite = name.Length == 0 ? null : Runtime.Current.Assets.LoadBuiltIn<Sprite>(name);
        if (sprite != null)
        {
            widget.pSprite = sprite;
        }
        return null;
    }
}
