using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Accounts;
using Veltrix.Items;
using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>The cards of a player with 500 characters.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class TeamBenchmarks
{
    private const int CHARACTERS = 603;
    private const int FramesPerFling = 60;
    private const int DraggedFrames = 5;

    private readonly Stage stage = new();
    private UICharactersMenu menu = null!;
    private bool goesUp;

    [GlobalSetup]
    public void Fill()
    {
        EngineObject.Instantiate(stage.Template("PfDataManager"));
        CharacterStatsImportData[] rows = [.. DataManager.pInstance!._CharacterStatData!.dataArray.Where(static row => row._ItemID > 0)];
        CommonInventoryData.Init(new CommonInventoryData { Item = [.. Enumerable.Range(1, 500).Select(number => Card(number, rows[number % rows.Length]))] });
        stage.AddScreen<UI>(screen => menu = EngineObject.Instantiate(stage.Template("PfCharacterList"), screen.Transform).Get<UICharactersMenu>()!);
        menu._CategoryID = CHARACTERS;
        menu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        stage.Frame();
        stage.Frame();
        stage.Frame();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    /// <summary>Up to the first frame.</summary>
    [Benchmark]
    public void Sort500Cards()
    {
        menu.PopulateMenu(ItemSorting.SortingType.LEVEL);
        stage.Frame();
    }

    /// <summary>A hand flings the list, up and down by turns, and lets it run.</summary>
    [Benchmark(OperationsPerInvoke = FramesPerFling)]
    public void Fling500Cards()
    {
        goesUp = !goesUp;
        Vector2 low = new(540f, 700f);
        Vector2 high = new(540f, 1200f);
        stage.Hand.Drag(goesUp ? low : high, goesUp ? high : low, DraggedFrames);
        for (int i = DraggedFrames + 3; i < FramesPerFling; i++)
        {
            stage.Frame();
        }
    }

    private static UserItemData Card(int number, CharacterStatsImportData row)
    {
        var attributes = new PairData { Pairs = [new Pair { PairKey = DataManager.LEVEL, PairValue = $"{number % 60}" }, new Pair { PairKey = DataManager.STAR_LEVEL, PairValue = $"{1 + (number % 4)}" }] };
        attributes.Init();
        return new UserItemData
        {
            UserInventoryID = number,
            Quantity = 1,
            Item = new ItemData { ItemID = row._ItemID, ItemName = row._Name, IconName = "EmberFoxPortrait", Category = [new ItemDataCategory { CategoryId = CHARACTERS }] },
            UserItemAttributes = attributes,
        };
    }
}
