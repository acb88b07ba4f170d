using System.Runtime.CompilerServices;

namespace Framework.Tests.Items;

/// <summary>
/// A logged-in user with a loaded inventory: 3 berries (entry 50), a fox card (entry 60) and a chest (entry 70, two units).
/// Cards are single: each unit has an entry of its own.
/// </summary>
internal sealed class InventoryStage : IDisposable
{
    public const int Berry = 5;
    public const int Fox = 6;
    public const int Chest = 7;
    public const int Owl = 8;

    public InventoryStage(bool load = true)
    {
        Process = GameProcess.Begin(new RuntimeOptions(), typeof(ItemData).Assembly);
        Services = new FakeServices
        {
            Responses =
            {
                ["GetCommonInventory"] = static _ => $"""
                    <CI><uid>00000000-0000-0000-0000-000000000001</uid>
                      <i><uiid>50</uiid><q>3</q><i><id>{Berry}</id><c><cid>10</cid></c><c><cid>20</cid></c></i></i>
                      <i>
                        <uiid>60</uiid><q>1</q><u>1</u><i><id>{Fox}</id><itn>Fox</itn><c><cid>603</cid></c><u>1</u></i>
                        <uia><Pair><PairKey>Level</PairKey><PairValue>4</PairValue></Pair></uia>
                      </i>
                      <i><uiid>70</uiid><q>2</q><i><id>{Chest}</id></i></i>
                    </CI>
                    """,
                ["GetItem"] = static call =>
                {
                    string category = call["itemId"] == $"{Owl}" ? "<c><cid>603</cid></c><u>1</u>" : "<c><cid>10</cid></c>";
                    return $"<I><id>{call["itemId"]}</id><itn>Item {call["itemId"]}</itn>{category}</I>";
                },
            },
        };
        UserInfo.Init(new UserInfo { UserID = "00000000-0000-0000-0000-000000000001" });
        if (load)
        {
            CommonInventoryData.Init();
            WaitForResponses();
        }
    }

    public GameProcess Process { get; }

    public FakeServices Services { get; }

    public static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    /// <summary>The inventory by category, each entry as "item:units#entry".</summary>
    public static string Owned => string.Join(" ", new[] { 10, 603, -1 }
        .SelectMany(static category => Inventory.GetItems(category) ?? [])
        .Select(static entry => $"{entry.Item.ItemID}:{entry.Quantity}#{entry.UserInventoryID}"));

    /// <summary>The changes that were last sent to the server, as "item:change#entry".</summary>
    public string LastSaved
    {
        get
        {
            string request = Services.Calls.Last(static call => call.Method == "SetCommonInventory")["commonInventoryRequestXml"];
            CommonInventoryRequest[] changes = Utilities.DeserializeFromXml<CommonInventoryRequest[]>(request)!;
            return string.Join(" ", changes.Select(static change => $"{change.ItemID}:{change.Quantity}#{change.CommonInventoryID}"));
        }
    }

    /// <summary>Returns a response that lists entries, as pairs of item and entry ID.</summary>
    public static string CreateResponse(string extraXml, params (int Item, int Entry)[] entries) =>
        $"<CIRS><s>true</s>{string.Concat(entries.Select(static line => $"<cids><iid>{line.Item}</iid><cid>{line.Entry}</cid></cids>"))}{extraXml}</CIRS>";

    public void WaitForResponses() => FakeServices.WaitForResponses(Process);

    /// <summary>Waits for responses until a condition is true. Fails after 200 attempts.</summary>
    public void WaitUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string conditionCode = "")
    {
        for (int i = 0; i < 200 && !condition(); i++)
        {
            WaitForResponses();
        }
        Assert.True(condition(), $"Still not true: {conditionCode}");
    }

    public void Dispose()
    {
        Services.Dispose();
        Process.Dispose();
    }
}
