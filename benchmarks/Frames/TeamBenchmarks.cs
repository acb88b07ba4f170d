/*
 * Gives the player an inventory of 500 generated character cards and shows them in the character
 * list. The setup loads the data, fills the inventory and opens the menu, in that order, because
 * each step uses the one before. The benchmarks then sort the list or fling it. The cards are
 * built from the rows of the game's own character table.
 */
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Accounts;
using Veltrix.Items;
using Veltrix.Ui;

namespace Benchmarks.Frames;

/// <summary>Measures the character cards of a player with 500 characters.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class TeamBenchmarks
{
    /// <summary>
    /// The menu's category and the category of every generated card; the two must agree for the
    /// menu to find the cards.
    /// </summary>
    private const int CHARACTERS = 603;
    private const int FramesPerFling = 60;

    private readonly Stage stage = new();
    private UICharactersMenu menu = null!;

    [GlobalSetup]
    public void Fill()
    {
        // Must come first: MakeCards reads the character table through DataManager.pInstance.
        EngineObject.Instantiate(stage.Template("PfDataManager"));
        CommonInventoryData.Init(new CommonInventoryData { Item = MakeCards(500) });
        stage.AddScreen<UI>(screen => menu = EngineObject.Instantiate(stage.Template("PfCharacterList"), screen.Transform).Get<UICharactersMenu>()!);
        menu._CategoryID = CHARACTERS;
        menu.ShowMenuItems(ItemSorting.SortingType.NORMAL);
        stage.Frame();
        stage.Frame();
        stage.Frame();
    }

    [GlobalCleanup]
    public void End() => stage.Dispose();

    /// <summary>Sorts the cards, up to the first frame that shows them.</summary>
    [Benchmark]
    public void Sort500Cards()
    {
        menu.PopulateMenu(ItemSorting.SortingType.LEVEL);
        stage.Frame();
    }

    [Benchmark(OperationsPerInvoke = FramesPerFling)]
    public void Fling500Cards() => stage.Fling(FramesPerFling);

    /// <summary>Makes cards for all characters in turn, with different stars and levels.</summary>
    internal static UserItemData[] MakeCards(int count)
    {
        CharacterStatsImportData[] rows = [.. DataManager.pInstance._CharacterStatData!.dataArray.Where(static row => row._ItemID > 0)];
        // The remainder starts over when the rows run out, so characters repeat. With 40 rows,
        // card 1 gets row 1, card 40 row 0 and card 41 row 1 again.
        return [.. Enumerable.Range(1, count).Select(number => Card(number, rows[number % rows.Length]))];
    }

    private static UserItemData Card(int number, CharacterStatsImportData row)
    {
        // Levels run from 0 to 59 and stars from 1 to 4: card 125 has level 5 and 2 stars.
        var attributes = new PairData
        {
            Pairs =
            [
                new Pair { PairKey = DataManager.LEVEL, PairValue = $"{number % 60}" },
                new Pair { PairKey = DataManager.STAR_LEVEL, PairValue = $"{1 + (number % 4)}" },
            ],
        };
        attributes.Init();
        return new UserItemData
        {
            UserInventoryID = number,
            Quantity = 1,
            Item = new ItemData
            {
                ItemID = row._ItemID,
                ItemName = row._Name,
                IconName = "EmberFoxPortrait",
                Category = [new ItemDataCategory { CategoryId = CHARACTERS }],
            },
            UserItemAttributes = attributes,
        };
    }
}
