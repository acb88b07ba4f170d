/*
 * Buys an item again and again in copies of one prepared game folder, each time with other
 * failures, and compares what was paid, received and shown. The test first buys without failures,
 * which also collects the names of the requests, and then runs Buy for each combination of
 * request, faults and player's reaction. Buy opens the shop, adds the faults just before the tap,
 * reacts, and lets DescribeResult turn the final state into a short text. Texts other than the two
 * good ones are gathered and reported together at the end.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// Each request of a purchase of clothes or eggs fails in turn. Whatever the player does then, the item must be paid once and
/// delivered, or neither. Normally only the worst case is tested; QUILLHAVEN_FAULTS=1/1 tests every request that a purchase without
/// failures makes.
/// </summary>
public sealed class PurchaseSweepTests : IDisposable
{
    /// <summary>
    /// The balances are written to the wallet before the first purchase, and the number of payments
    /// is later worked out from what is missing. The crown is paid in coins, the egg in gems.
    /// </summary>
    private const int Crown = 17621, Egg = 17361, Coins = 100_000, Gems = 500;

    /// <summary>The server carries out the request, but its response is lost; then either two more requests fail, or all.</summary>
    private static readonly Fault[][] lostResponses =
    [
        [new(FaultKind.CutOff, Times: 1), new(FaultKind.Error, Times: 2)],
        [new(FaultKind.CutOff, Times: 1), new(FaultKind.Error)],
    ];

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-shop-");
    /// <summary>
    /// Raised before each use, so the folders are game1, game2 and so on, and no purchase sees the
    /// state of another.
    /// </summary>
    private int gameCount;

    /// <summary>
    /// What happens after the tap on the buy button: the player leaves it at that, buys again if
    /// the item is missing, or the game ends abruptly and is started from what it had stored.
    /// </summary>
    private enum Next
    {
        GoOn,
        TryAgain,
        Killed,
    }

    private static UIStoreBrm Shop => UIStoreBrm.Find()!;

    private static UIWidget BuyButton => Shop._UIStorePreview._BtnBuy!;

    private static UIWidget EndButton => Shop._SyncPopup._BtnContinue!;

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData(Crown)]
    [InlineData(Egg)]
    public void A_paid_item_is_delivered_once_despite_failures(int item)
    {
        string startFolder = Path.Combine(folder.FullName, "start");
        using (var stage = new HubStage(startFolder))
        {
            stage.Run.Backend.State.Execute($"UPDATE wallet SET coins = {Coins}, gems = {Gems}");
        }
        SortedSet<string> calls = [];
        // Shows that the purchase works at all before failures are judged, and fills the set of
        // calls for the loop below.
        Assert.Equal("bought", Buy(startFolder, item, [], calls, Next.GoOn));
        List<string> losses = [];
        // The thorough run adds two sets for each kind of fault: one without a limit and one that
        // strikes once.
        Fault[][] faultSets = !FailureSweepTests.IsThorough ? lostResponses
            : [.. lostResponses, .. Enum.GetValues<FaultKind>().SelectMany(static kind => new Fault[][] { [new(kind)], [new(kind, Times: 1)] })];
        // The short run makes 1 call x 2 fault sets x 3 reactions = 6 purchases for each item,
        // after the one without failures.
        foreach (string call in FailureSweepTests.IsThorough ? calls : ["PurchaseItems"])
        {
            foreach (Fault[] faults in faultSets)
            {
                foreach (Next next in Enum.GetValues<Next>())
                {
                    // The fault sets name no request, so the path is filled in here. The with
                    // expression makes copies and leaves the shared sets unchanged.
                    string outcome = Buy(startFolder, item, Array.ConvertAll(faults, fault => fault with { Path = "/" + call }), null, next);
                    // Accepts both "bought" and "not bought", since an item that was neither paid
                    // nor delivered is fine too.
                    if (!outcome.EndsWith("bought", StringComparison.Ordinal))
                    {
                        losses.Add($"{call} {string.Join(", ", faults.Select(static fault => $"{fault.Kind} {fault.Times}"))}, {next}: {outcome}");
                    }
                }
            }
        }
        Assert.True(losses.Count == 0, string.Join("\n", losses));
    }

    private string Buy(string startFolder, int item, Fault[] faults, SortedSet<string>? calls, Next next)
    {
        string gameFolder = Path.Combine(folder.FullName, $"game{++gameCount}");
        KillTests.CopyAsKilled(startFolder, gameFolder);
        // Not a using declaration, because the variable may be given a second stage below. The
        // finally block disposes the one that is current then.
        var stage = new HubStage(gameFolder);
        try
        {
            UIWidget card = Open(stage, item);
            stage.Run.TapAndWait(card);
            // Attached only after the card is open, so that requests of the start and of browsing
            // are not counted as part of the purchase.
            stage.Run.Backend.Faults.RequestReceived += path => RecordRequest(path[(path.LastIndexOf('/') + 1)..]);
            Array.ForEach(faults, stage.Run.Backend.Faults.Add);
            stage.Run.Hand.Tap(BuyButton);
            if (next == Next.Killed)
            {
                stage.Run.Hand.Wait(0.3f);
                // Copied while the game still runs, so the copy holds what a killed game would
                // leave behind. The orderly end on the next line can no longer change it.
                KillTests.CopyAsKilled(gameFolder, gameFolder + "-left");
                stage.Dispose();
                stage = new HubStage(gameFolder + "-left");
                stage.Run.Hand.Wait(5f);
            }
            else
            {
                stage.Run.WaitUntil(static () => Newcomer.FindMessageButton() != null || EndButton.pVisibleInHierarchy, seconds: 200f);
                // A fault without a limit would otherwise also stop the second attempt and the
                // requests that follow.
                stage.Run.Backend.Faults.Clear();
                bool isConnectionLost = Newcomer.FindMessageButton() != null;
                if (!isConnectionLost)
                {
                    stage.Run.TapAndWait(EndButton);
                    // Buys again only if the item did not arrive. With the item already there, a
                    // second purchase would rightly be paid again and look like a double payment.
                    if (next == Next.TryAgain && HubStage.Hub.pState == HubState.STORE && CommonInventoryData.pInstance.FindItem(item) is null)
                    {
                        stage.Run.TapAndWait(card);
                        stage.Run.Hand.Tap(BuyButton);
                        stage.Run.WaitUntil(static () => EndButton.pVisibleInHierarchy);
                        stage.Run.TapAndWait(EndButton);
                    }
                }
                stage.Run.Hand.Wait(15f);
                if (isConnectionLost)
                {
                    // The message about a lost connection leads to the title.
                    stage.Dispose();
                    stage = new HubStage(gameFolder);
                    stage.Run.Hand.Wait(5f);
                }
            }
            return DescribeResult(stage.Run, item);
        }
        finally
        {
            stage.Dispose();
        }

        void RecordRequest(string method)
        {
            // Keeps names such as PurchaseItems and leaves out names in lower case and file names,
            // which contain a dot.
            if (calls is not null && char.IsUpper(method[0]) && !method.Contains('.', StringComparison.Ordinal))
            {
                lock (calls)
                {
                    calls.Add(method);
                }
            }
        }
    }

    private static string DescribeResult(GameRun run, int item)
    {
        // Divides what is missing by the price of one item: 99,200 coins left give (100,000 -
        // 99,200) / 800 = 1 payment, and 98,400 give 2.
        int paidCount = item == Egg
            ? (Gems - run.Backend.State.QueryValue<int>($"SELECT min(gems) FROM wallet")) / 80
            : (Coins - run.Backend.State.QueryValue<int>($"SELECT min(coins) FROM wallet")) / 800;
        int receivedCount = run.Backend.State.QueryValue<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE item = {item}");
        int shownCount = CommonInventoryData.pInstance.GetQuantity(item);
        // The three counts must agree and be 0 or 1. Only then is the screen checked, because a
        // correct purchase still counts as a loss if the game is stuck afterwards.
        return paidCount != receivedCount || receivedCount != shownCount || paidCount is < 0 or > 1
            ? $"paid {paidCount}, received {receivedCount}, the game shows {shownCount}"
            : Finder.ByName("PfUILoadingGears") != null ? "the loading gear stays"
            : HubStage.Hub.pState == HubState.STORE && Shop.pStateInHierarchy != WidgetState.INTERACTIVE ? "the shop does not respond"
            : paidCount == 1 ? "bought" : "not bought";
    }

    /// <summary>Opens the item's category in the shop and returns the item's card.</summary>
    private static UIWidget Open(HubStage stage, int item)
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.PassNotices();
        stage.Run.WaitUntil(static () => HubStage.Hub.pBottomHud is UiMainBottomHUD);
        stage.Run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Store);
        stage.Run.WaitUntil(static () => Shop != null && Shop.pSelectedCategory is not null);
        OpenCategory(Shop._UIStoreMainMenu!, item == Egg ? "Summons" : "Wardrobe");
        // Eggs lie one menu deeper than clothes, so a second category has to be opened first.
        if (item == Egg)
        {
            OpenCategory(Shop._UIStoreCategoryMenu!, "Leader");
        }
        return item == Egg ? Shop._UIStoreSummonsItemsMenu!.FindWidget("Dream Egg")! : Shop._UIStoreCategoryItemsMenu.FindWidget("Paper Crown")!;

        void OpenCategory(UIMenu menu, string entry)
        {
            stage.Run.Hand.Wait(0.5f);
            stage.Run.Hand.Tap(menu.FindWidget(entry)!);
            stage.Run.WaitUntil(static () => Shop.pStateInHierarchy == WidgetState.INTERACTIVE);
            stage.Run.Hand.Wait(0.5f);
        }
    }
}
