/*
 * Times loading, searching and changing the shared inventory, which Init replaces as a whole. The
 * setup loads it once, because the other two benchmarks read it through pInstance.
 */
using Veltrix.Items;

namespace Benchmarks.Items;

/// <summary>A collector's inventory of 2,000 entries in 20 categories.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class InventoryBenchmarks
{
    private const int Entries = 2_000;
    private const int Categories = 20;

    private UserItemData[] entries = null!;

    [GlobalSetup]
    public void Fill()
    {
        entries = [.. Enumerable.Range(1, Entries).Select(static id => new UserItemData
        {
            UserInventoryID = id,
            Quantity = 1_000_000,
            Item = new ItemData { ItemID = id, Category = [new ItemDataCategory { CategoryId = id % Categories }] },
        })];
        Load();
    }

    /// <summary>The game does this once for each login.</summary>
    [Benchmark]
    public void Load() => CommonInventoryData.Init(new CommonInventoryData { Item = entries });

    /// <summary>
    /// Finds 100 entries, those with the IDs 7, 27 and so on up to 1987.
    /// </summary>
    [Benchmark]
    public int SearchByCategory() => CommonInventoryData.pInstance.GetItems(7)!.Length;

    /// <summary>Changes the item that a search finds last.</summary>
    [Benchmark]
    public int AddAndRemove()
    {
        // Removes as many as it adds, so the quantity is the same after each call, however often
        // the benchmark runs. The ID equals the number of entries because IDs start at 1.
        CommonInventoryData inventory = CommonInventoryData.pInstance!;
        inventory.AddItem(Entries, 2);
        return inventory.RemoveItem(Entries, updateServer: false, 2);
    }
}
