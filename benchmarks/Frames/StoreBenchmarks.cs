/*
 * Fills a store with 500 made-up items and shows them in the shop's grid. One benchmark populates
 * the grid again and steps a frame, the other flings the grid that the setup has already opened.
 */
using Brindlemoor.Items;
using Veltrix.Items;
using Veltrix.Store;
using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>Measures a shelf of the shop with 500 cards.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class StoreBenchmarks
{
    private const int FramesPerFling = 60;

    private readonly Stage stage = new();
    private readonly StoreMenuItemData shelf = new() { _Name = "All" };
    private readonly StoreData store = new() { _ID = 154 };
    private UIStoreCategoryItemsMenuBrm menu = null!;

    [GlobalSetup]
    public void Fill()
    {
        store.SetStoreData(new ItemsInStoreData
        {
            Items = [.. Enumerable.Range(1, 500)
                .Select(static number => new ItemData { ItemID = number, ItemName = $"Item {number}", IconName = "IconHoney", Cost = number })],
        });
        // AddScreen runs the callback before it returns, so the menu is set when the next line
        // uses it.
        stage.AddScreen<UI>(screen => menu = EngineObject.Instantiate(stage.Template("PfStoreGrid"), screen.Transform).Get<UIStoreCategoryItemsMenuBrm>()!);
        Open500Items();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    /// <summary>Opens the shelf, up to its first frame.</summary>
    [Benchmark]
    public void Open500Items()
    {
        menu.PopulateMenuItems([store], shelf._Filter, shelf);
        stage.Frame();
    }

    /// <summary>
    /// A call is one whole fling, drag included, and the reported time is the average of its 60
    /// frames.
    /// </summary>
    [Benchmark(OperationsPerInvoke = FramesPerFling)]
    public void Fling500Items() => stage.Fling(FramesPerFling);
}
