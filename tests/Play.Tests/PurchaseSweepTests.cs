using System.IO;
using Backend.Faults;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// Each call with which clothes and eggs are bought fails in turn. Whatever the player does then, they are paid once and there,
/// or neither. A usual run tries the worst case; QUILLHAVEN_FAULTS=1/1 tries all, with the calls that a healthy purchase makes.
/// </summary>
public sealed class PurchaseSweepTests : IDisposable
{
    private const int Crown = 17621, Egg = 17361, Coins = 100_000, Gems = 500;

    /// <summary>The services do what was asked, but their answer is lost, and then they are away for some questions or for good.</summary>
    private static readonly Fault[][] lostAnswers = [[new(FaultKind.CutOff, Times: 1), new(FaultKind.Error, Times: 2)], [new(FaultKind.CutOff, Times: 1), new(FaultKind.Error)]];

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-shop-");
    private int games;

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
    public void What_is_paid_is_there(int item)
    {
        string start = Path.Combine(folder.FullName, "start");
        using (var stage = new HubStage(start))
        {
            stage.Run.Backend.State.Execute($"UPDATE wallet SET coins = {Coins}, gems = {Gems}");
        }
        SortedSet<string> calls = [];
        Assert.Equal("bought", Buy(start, item, [], calls, Next.GoOn));
        List<string> losses = [];
        Fault[][] troubles = !FailureSweepTests.IsThorough ? lostAnswers
            : [.. lostAnswers, .. Enum.GetValues<FaultKind>().SelectMany(static kind => new Fault[][] { [new(kind)], [new(kind, Times: 1)] })];
        foreach (string call in FailureSweepTests.IsThorough ? calls : ["PurchaseItems"])
        {
            foreach (Fault[] trouble in troubles)
            {
                foreach (Next next in Enum.GetValues<Next>())
                {
                    string outcome = Buy(start, item, Array.ConvertAll(trouble, fault => fault with { Path = "/" + call }), null, next);
                    if (!outcome.EndsWith("bought", StringComparison.Ordinal))
                    {
                        losses.Add($"{call} {string.Join(", ", trouble.Select(static fault => $"{fault.Kind} {fault.Times}"))}, {next}: {outcome}");
                    }
                }
            }
        }
        Assert.True(losses.Count == 0, string.Join("\n", losses));
    }

    private string Buy(string start, int item, Fault[] trouble, SortedSet<string>? calls, Next next)
    {
        string place = Path.Combine(folder.FullName, $"game{++games}");
        KillTests.Copy(start, place);
        var stage = new HubStage(place);
        try
        {
            UIWidget card = Open(stage, item);
            stage.Run.Press(card);
            stage.Run.Backend.Faults.Asked += path => Note(path[(path.LastIndexOf('/') + 1)..]);
            Array.ForEach(trouble, stage.Run.Backend.Faults.Add);
            stage.Run.Hand.Tap(BuyButton);
            if (next == Next.Killed)
            {
                stage.Run.Hand.Wait(0.3f);
                KillTests.Copy(place, place + "-left");
                stage.Dispose();
                stage = new HubStage(place + "-left");
                stage.Run.Hand.Wait(5f);
            }
            else
            {
                stage.Run.PlayUntil(static () => Newcomer.FindButton() != null || EndButton.pVisibleInHierarchy, "a word to the player", seconds: 200f);
                stage.Run.Backend.Faults.Clear();
                bool isLost = Newcomer.FindButton() != null;
                if (!isLost)
                {
                    stage.Run.Press(EndButton);
                    if (next == Next.TryAgain && HubStage.Hub.pState == HubState.STORE && CommonInventoryData.pInstance.FindItem(item) is null)
                    {
                        stage.Run.Press(card);
                        stage.Run.Hand.Tap(BuyButton);
                        stage.Run.PlayUntil(static () => EndButton.pVisibleInHierarchy, "the second try");
                        stage.Run.Press(EndButton);
                    }
                }
                stage.Run.Hand.Wait(15f);
                if (isLost)
                {
                    // The message of a lost connection leads to the title.
                    stage.Dispose();
                    stage = new HubStage(place);
                    stage.Run.Hand.Wait(5f);
                }
            }
            return Judge(stage.Run, item);
        }
        finally
        {
            stage.Dispose();
        }

        void Note(string method)
        {
            if (calls is not null && char.IsUpper(method[0]) && !method.Contains('.', StringComparison.Ordinal))
            {
                lock (calls)
                {
                    calls.Add(method);
                }
            }
        }
    }

    private static string Judge(GameRun run, int item)
    {
        int paid = item == Egg ? (Gems - run.Backend.State.Value<int>($"SELECT min(gems) FROM wallet")) / 80 : (Coins - run.Backend.State.Value<int>($"SELECT min(coins) FROM wallet")) / 800;
        int got = run.Backend.State.Value<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE item = {item}");
        int known = CommonInventoryData.pInstance.GetQuantity(item);
        return paid != got || got != known || paid is < 0 or > 1 ? $"paid {paid}, got {got}, knows {known}"
            : Finder.ByName("PfUILoadingGears") != null ? "the gear stays"
            : HubStage.Hub.pState == HubState.STORE && Shop.pStateInHierarchy != WidgetState.INTERACTIVE ? "the shop is dead"
            : paid == 1 ? "bought" : "not bought";
    }

    /// <summary>Goes to the shelf, and finds what is to be bought.</summary>
    private static UIWidget Open(HubStage stage, int item)
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.PassNotices();
        stage.Run.PlayUntil(static () => HubStage.Hub.pBottomHud is UiMainBottomHUD, "the bar");
        stage.Run.Hand.Tap(Finder.OfType<UiMainBottomHUD>()!._Store);
        stage.Run.PlayUntil(static () => Shop != null && Shop.pSelectedCategory is not null, "the shop");
        Choose(Shop._UIStoreMainMenu!, item == Egg ? "Summons" : "Wardrobe");
        if (item == Egg)
        {
            Choose(Shop._UIStoreCategoryMenu!, "Leader");
        }
        return item == Egg ? Shop._UIStoreSummonsItemsMenu!.FindWidget("Dream Egg")! : Shop._UIStoreCategoryItemsMenu.FindWidget("Paper Crown")!;

        void Choose(UIMenu menu, string entry)
        {
            stage.Run.Hand.Wait(0.5f);
            stage.Run.Hand.Tap(menu.FindWidget(entry)!);
            stage.Run.PlayUntil(static () => Shop.pStateInHierarchy == WidgetState.INTERACTIVE, "the shelf");
            stage.Run.Hand.Wait(0.5f);
        }
    }
}
