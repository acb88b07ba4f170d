/*
 * Checks when callbacks of preview items run, with item 7 taken from the cache and item 8 from the
 * fake services, so that one of the two is still missing at first.
 */
using Veltrix.Store;

namespace Framework.Tests.StoreScreens;

public sealed class PreviewItemTests
{
    [Fact]
    public void Loading_an_item_again_repeats_its_callbacks_but_a_list_waits_for_all_items()
    {
        using GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ItemData).Assembly);
        using var services = new FakeServices { Responses = { ["GetItem"] = static _ => "<I><id>8</id></I>" } };
        ItemData.AddToCache(new ItemData { ItemID = 7, AssetName = "NULL" });
        List<string> events = [];
        var list = new PreviewItemDataList(1);
        list.AddItem(7);
        list.AddItem(8);
        list.LoadResList((_, _, success) => events.Add("all " + success));
        list.pList[0].Load((_, _) => events.Add("first"));
        list.pList[0].Load((_, _) => events.Add("second"));
        // The second load runs the first callback again before its own, hence "first" twice. The
        // list stays silent until item 8 arrives.
        Assert.Equal(["first", "first", "second"], events);
        FakeServices.WaitForResponses(process);
        Assert.Equal("all True", events[^1]);
    }
}
