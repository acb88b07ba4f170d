/*
 * Sets up everything the reward tests need: a game process with simulated input, fake services,
 * cached items, a player with an inventory, and an open reward display. Tests set
 * Services.Responses, add rewards to Display, and then call Redeem, Tap and Wait to move the game
 * on. Nothing happens between those calls, because time passes only through them. CardList and
 * RedeemedBoxes turn the results into text that is easy to compare.
 */
using Brindlemoor.Screens;
using Framework.Tests;
using Veltrix.Ui;

namespace Game.Tests.Screens;

/// <summary>A reward display, with services that respond as a test says. The player owns two chests (entry 70).</summary>
internal sealed class RewardStage : IDisposable
{
    public const int Chest = 17301;
    public const int InnerChest = 17302;
    public const int Fox = 17001;
    public const int Otter = 17002;
    public const int Potion = 17201;
    /// <summary>
    /// No item with this ID is put in the cache, so a prize that names it can't be resolved from
    /// there.
    /// </summary>
    public const int Unknown = 4;

    private readonly GameProcess process;
    private readonly SimulatedInput hand = new();

    public RewardStage(bool allowSell = true)
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = hand, BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        // This answer is there from the start because won characters get an attribute stored,
        // which would otherwise need a response in many tests.
        Services = new FakeServices { Responses = { ["SetCommonInventoryAttribute"] = static _ => "<boolean>true</boolean>" } };
        LaunchSettings.Set(LaunchSettings.Page, "Rewards");
        process.Game.Scenes.Load("Workbench");
        hand.Wait(0.5f);
        // Both chests list a prize, though their real contents come from the answer that a test
        // gives.
        foreach (int chest in (int[])[Chest, InnerChest])
        {
            ItemData.AddToCache(new ItemData
            {
                ItemID = chest,
                Category = [new() { CategoryId = 690 }],
                Relationship = [new() { Type = ItemRelationshipType.PRIZE, ItemId = Potion }],
            });
        }
        ItemData.AddToCache(new ItemData { ItemID = Fox, ItemName = "Ember Fox", Uses = 1, Category = [new() { CategoryId = 603 }] });
        ItemData.AddToCache(new ItemData { ItemID = Otter, ItemName = "Brook Otter", Uses = 1, Category = [new() { CategoryId = 603 }] });
        ItemData.AddToCache(new ItemData { ItemID = Potion, ItemName = "Potion", Category = [new() { CategoryId = 647 }] });
        UserInfo.Init(new UserInfo { UserID = "00000000-0000-0000-0000-000000000001" });
        // One entry with a quantity of 2 stands for both chests, so a redeem request names the
        // same ID twice.
        CommonInventoryData.Init(new CommonInventoryData
        {
            Item = [new UserItemData
            {
                UserInventoryID = 70,
                Quantity = 2,
                Item = new ItemData { ItemID = Chest, Category = [new() { CategoryId = 690 }], Relationship = [new() { Type = ItemRelationshipType.PRIZE }] },
            }],
        });
        Money.Init();
        Money.InitDefault();
        // The prefab comes from the built-in content, whose folder was given to the process above.
        Display = Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfRewardDisplay")!).Get<UiRewardDisplay>()!;
        Display.Open(static _ => { }, null, allowSell);
        Display.OnOkButtonClicked += () => ClosedCount++;
    }

    public FakeServices Services { get; }

    public UiRewardDisplay Display { get; }

    /// <summary>How often the display has called its opener's callback.</summary>
    public int ClosedCount { get; private set; }

    /// <summary>
    /// The check goes by the name of the UI that currently has exclusive input; with none there,
    /// the result is false.
    /// </summary>
    public static bool IsGearVisible => UI._GlobalExclusiveUI != null && UI._GlobalExclusiveUI.Name.Contains("Gear", StringComparison.Ordinal);

    /// <summary>
    /// Each access builds a new list, so cards taken before a sale or a wait don't follow later
    /// changes.
    /// </summary>
    public IReadOnlyList<UiRewardCardThumbnail> Cards => [.. Display._RewardCardMenu.pChildWidgets.Cast<UiRewardCardThumbnail>()];

    /// <summary>The listed cards by name or amount, each with its quantity.</summary>
    public string CardList => string.Join(", ", Cards.Select(static card =>
        (card.pData is UserItemData entry ? entry.Item.ItemName : card._LevelWidget!.pText) + (card._Quantity!.pVisible ? " " + card._Quantity.pText : "")));

    /// <summary>The boxes that each redeem request named.</summary>
    public string RedeemedBoxes => string.Join(" / ", Services.Calls.Where(static call => call.Method == "RedeemItems")
        .Select(static call => string.Join(" ", Utilities.DeserializeFromXml<RedeemRequest>(call["request"])!.ItemID)));

    /// <summary>Returns a response of the services that lists what came out of a box.</summary>
    public static string Answer(int box, params (int Item, int Entry)[] prizes)
    {
        // A prize is listed twice: here with the inventory entry it becomes, and below with the
        // box it came from. For Answer(Chest, (Fox, 80)) that is 17001 with 80, and 17301 with
        // 17001.
        string entries = string.Concat(prizes.Select(prize => $"<cids><iid>{prize.Item}</iid><cid>{prize.Entry}</cid></cids>"));
        string items = string.Concat(prizes.Select(prize => $"<pir><i>{box}</i><pi>{prize.Item}</pi></pir>"));
        return $"<CIRS><s>true</s>{entries}{items}</CIRS>";
    }

    /// <summary>Redeems the queued rewards, and waits until the services have responded to everything.</summary>
    public void Redeem()
    {
        Display.RedeemAllRewards();
        // One round may not be enough, since a chest in a chest causes another request after the
        // first answer. The loop ends when the display is visible or gone, and after ten rounds at
        // the latest, so a failure can't hang the test.
        for (int i = 0; i < 10 && Display != null && !Display.pVisible; i++)
        {
            WaitForResponses();
        }
    }

    public void WaitForResponses() => FakeServices.WaitForResponses(process);

    public void Wait(float seconds) => hand.Wait(seconds);

    public void Tap(UIWidget widget)
    {
        hand.Tap(widget);
        // The short wait gives the game time to handle the tap before the test looks at the
        // result.
        hand.Wait(0.1f);
    }

    /// <summary>Skips to the list of all cards.</summary>
    public void ShowAll()
    {
        // The opening has to play before the button can be tapped, and the cards need time to
        // reach the list afterwards.
        Wait(2f);
        Tap(Display._ClaimAllButton);
        Wait(3f);
    }

    public void Dispose()
    {
        // The services go first, while the process they work with still exists.
        Services.Dispose();
        process.Dispose();
    }
}
