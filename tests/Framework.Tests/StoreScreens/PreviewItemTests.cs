using Veltrix.Store;

namespace Framework.Tests.StoreScreens;

public sealed class PreviewItemTests
{
    [Fact]
    public void All_who_asked_for_an_item_hear_of_it_again_and_a_list_still_waits_for_the_others()
    {
        using GameProcess process = GameProcess.Begin(new RuntimeOptions(), typeof(ItemData).Assembly);
        using var services = new FakeServices { Answers = { ["GetItem"] = static _ => "<I><id>8</id></I>" } };
        ItemData.AddToCache(new ItemData { ItemID = 7, AssetName = "NULL" });
        List<string> heard = [];
        var list = new PreviewItemDataList(1);
        list.AddItem(7);
        list.AddItem(8);
        list.LoadResList((_, _, success) => heard.Add("all " + success));
        list.pList[0].Load((_, _) => heard.Add("first"));
        list.pList[0].Load((_, _) => heard.Add("second"));
        Assert.Equal(["first", "first", "second"], heard);
        FakeServices.Settle(process);
        Assert.Equal("all True", heard[^1]);
    }
}
