/*
 * Times one move check on a full board and a run of a thousand simulated battles. Begin loads the
 * content once, collects the levels of each land and builds the board, so none of that setup is
 * measured. The parallel battles share that content, while each creates its own battle state.
 */
using System.Threading.Tasks;
using Benchmarks.Battles.Simulation;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles;

/// <summary>Measures the check that runs after each dropped tile, and whole battles.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class BattleBenchmarks
{
    /// <summary>
    /// Cells x = 3 to 9 in row 5, the ones FullBoard leaves unlocked so that they count as freshly
    /// laid.
    /// </summary>
    private static readonly GridPosition[] Move = [.. Enumerable.Range(0, 7).Select(static x => new GridPosition(x + 3, 5))];

    private BattleContent content = null!;
    private LevelData[] levels = null!;
    private MoveChecker checker = null!;

    [GlobalSetup]
    public void Begin()
    {
        content = new BattleContent();
        levels = [.. content.World._LandData.SelectMany(static land => land.AllLevels)];
        checker = FullBoard();
    }

    [GlobalCleanup]
    public void End() => content.Dispose();

    /// <summary>Checks seven tiles across a full board: eight words, each looked up in two lists.</summary>
    [Benchmark]
    public int CheckMove() => (int)checker.Check(Move);

    [Benchmark]
    public int PlayThousandBattles()
    {
        // The seed picks the level by remainder and also drives the battle's random numbers, so
        // each run plays the same thousand battles.
        Parallel.For(0, 1000, seed => new SimulatedBattle(content, levels[seed % levels.Length], Speller.Modest, seed).Play());
        return levels.Length;
    }

    private MoveChecker FullBoard()
    {
        var board = new Board(13, 9, new GridPosition(6, 4));
        var dictionary = new WordList("");
        LetterData letter = content.Rules._LetterData[0];
        for (int y = 0; y < board.Rows; y++)
        {
            for (int x = 0; x < board.Columns; x++)
            {
                var cell = new GridPosition(x, y);
                board.Set(cell, new TileData(letter));
                if (!Move.Contains(cell))
                {
                    board.Lock(cell);
                }
            }
        }
        // The lengths fit the 13 by 9 board: seven columns of 9 letters and one row of 13 make the
        // eight words.
        dictionary.Add("aaaaaaaaa\naaaaaaaaaaaaa");
        return new MoveChecker(board, dictionary, content.Blacklist);
    }
}
