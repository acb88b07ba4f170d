using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Accounts;
using Veltrix.Items;

namespace Benchmarks.Services;

/// <summary>Measures opening a creature's wardrobe until its pieces are visible, for a player who owns 100.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class WardrobeBenchmarks
{
    private const int FOX = 17001;

    private ServedGame game = null!;
    private UserItemData creature = null!;

    [GlobalSetup]
    public void Begin()
    {
        game = new ServedGame();
        game.LoadManagers("PfStateManager");
        CustomizationManager.pInstance!._CustomizationStoreIds = [];
        var look = new WumbleData { _InventoryID = 1, _Id = FOX, _Name = "Blaze", _EquippedItems = [] };
        var attributes = new PairData { Pairs = [new Pair { PairKey = DataManager.WUMBLE_DATA, PairValue = look.ToJson() }] };
        attributes.Init();
        creature = new UserItemData
        {
            UserInventoryID = 1,
            Quantity = 1,
            Item = new ItemData { ItemID = FOX, ItemName = "Ember Fox", Category = [new ItemDataCategory { CategoryId = ItemCategory.WUMBLE_LEADER }] },
            UserItemAttributes = attributes,
        };
        CommonInventoryData.Init(new CommonInventoryData { Item = [creature, .. Enumerable.Range(2, 100).Select(MakeHat)] });
        game.Frame();
    }

    [GlobalCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void OpenWardrobe()
    {
        CustomizationManager manager = CustomizationManager.pInstance!;
        manager.InitCustomization(creature);
        game.StepUntil(static () => Finder.OfType<UICustomizationMenu>() is var items && items != null && items.pChildWidgets.Count == 100);
        game.Frame();
        manager.Leave();
        StateManager.pInstance!.SetContent(null, instantiate: false);
        StateManager.pInstance.SetBottomActionBar(null, instantiate: false);
        game.Frame();
    }

    private static UserItemData MakeHat(int number) => new()
    {
        UserInventoryID = number,
        Quantity = 1,
        Item = new ItemData
        {
            ItemID = number,
            ItemName = "Hat " + number,
            IconName = "IconAcornCap",
            Category = [new ItemDataCategory { CategoryId = ItemCategory.HAT }],
        },
    };
}
