using System.Runtime.CompilerServices;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

public static partial class ItemManager
{
    /// <summary>The last image requested for each widget.</summary>
    private static readonly ConditionalWeakTable<UIWidget, BundleItemData> LastPictures = [];

    /// <summary>Starts loading an image for a widget. If the connection is lost, loading is repeated once it is back.</summary>
    public static BundleItemData CreateBundleItemData(string bundleName, UIWidget? widget, bool showLoadingItem)
    {
        var item = new BundleItemData(bundleName, null) { pWidget = widget };
        item.ShowLoadingItem(showLoadingItem);
        item.LoadResource();
        if (widget != null)
        {
            LastPictures.AddOrUpdate(widget, item);
            if (!item.pIsReady)
            {
                CoroutineRunner.RunCoroutine(RetryPicture(item, widget));
            }
        }
        return item;
    }

    /// <summary>Stops repeated attempts to load a widget's last image, because the widget now shows something else.</summary>
    public static void StopPictureRetries(UIWidget widget) => LastPictures.Remove(widget);

    private static IEnumerator RetryPicture(BundleItemData item, UIWidget widget)
    {
        yield return Wait.Until(() => item.pIsEnded);
        while (!item.pIsReady && !Utilities.IsConnectedToWWW())
        {
            yield return Wait.Until(static () => Utilities.IsConnectedToWWW());
            if (item.pWidget == null || !LastPictures.TryGetValue(widget, out BundleItemData? last) || last != item)
            {
                yield break;
            }
            item.LoadResource();
            yield return Wait.Until(() => item.pIsEnded);
        }
    }
}
