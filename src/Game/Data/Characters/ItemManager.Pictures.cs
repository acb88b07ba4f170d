using System.Runtime.CompilerServices;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

public static partial class ItemManager
{
    /// <summary>The picture that each widget was given last.</summary>
    private static readonly ConditionalWeakTable<UIWidget, BundleItemData> LastPictures = [];

    /// <summary>Starts to load a picture for a widget. One that is lost with the connection comes when that is back.</summary>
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
                CoroutineRunner.RunCoroutine(AskAgain(item, widget));
            }
        }
        return item;
    }

    /// <summary>The widget shows something else from now on, or nothing.</summary>
    public static void ForgetPicture(UIWidget widget) => LastPictures.Remove(widget);

    private static IEnumerator AskAgain(BundleItemData item, UIWidget widget)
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
