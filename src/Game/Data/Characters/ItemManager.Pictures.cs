using Veltrix.Ui;

namespace Brindlemoor.Characters;

public static partial class ItemManager
{
    /// <summary>Starts to load a picture for a widget.</summary>
    public static BundleItemData CreateBundleItemData(string bundleName, UIWidget? widget, bool showLoadingItem)
    {
        var item = new BundleItemData(bundleName, null) { pWidget = widget };
        item.ShowLoadingItem(showLoadingItem);
        item.LoadResource();
        return item;
    }
}
