using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;

namespace Benchmarks.Battles.Simulation;

/// <summary>Finds words that can be laid from a hand of tiles, one at a time at random positions, as a player does.</summary>
internal sealed class WordFinder(Board board, MoveChecker checker, WordTree words, IRandom random)
{
    private readonly List<(GridPosition Cell, TileData Tile)> move = [];
    private readonly GridPosition[] cells = new GridPosition[16];
    private readonly (GridPosition First, int Dx)[] starts = [.. AllStarts(board)];
    private TileData?[] hand = [];
    private int dx;
    private int wordLength;

    /// <summary>The tiles of the last word that was found; they are not on the board.</summary>
    public IReadOnlyList<(GridPosition Cell, TileData Tile)> Move => move;

    /// <summary>Looks for a word of the given length, counting letters that are already on the board.</summary>
    public bool Find(List<TileData> tiles, int length)
    {
        hand = [.. tiles];
        Shuffle(hand);
        wordLength = length;
        int offset = random.Range(0, starts.Length);
        int stride = Stride(starts.Length);
        for (int i = 0; i < starts.Length; i++)
        {
            (GridPosition first, dx) = starts[(offset + (i * stride)) % starts.Length];
            move.Clear();
            if (CanLieAt(first) && Extend(first, node: 0, depth: 0))
            {
                return true;
            }
        }
        return false;
    }

    private static IEnumerable<(GridPosition First, int Dx)> AllStarts(Board board) =>
        from y in Enumerable.Range(0, board.Rows)
        from x in Enumerable.Range(0, board.Columns)
        from direction in new[] { 0, 1 }
        select (new GridPosition(x, y), direction);

    /// <summary>Returns a step size that reaches every start position once, and rarely two neighbours in a row.</summary>
    private static int Stride(int count)
    {
        int stride = 89;
        while (count % stride == 0)
        {
            stride += 2;
        }
        return stride;
    }

    /// <summary>Returns the cell a number of letters further in the word's direction: to the right if dx is 1, down if it is 0.</summary>
    private GridPosition Step(GridPosition cell, int count) => dx == 1 ? new GridPosition(cell.x + count, cell.y) : new GridPosition(cell.x, cell.y - count);

    /// <summary>Whether a word of the wanted length fits here: no further letters at its ends, and connected to words on the board.</summary>
    private bool CanLieAt(GridPosition first)
    {
        GridPosition before = Step(first, -1);
        GridPosition after = Step(first, wordLength);
        GridPosition last = Step(first, wordLength - 1);
        if (!board.Contains(last.x, last.y) || board[before.x, before.y] is not null || board[after.x, after.y] is not null)
        {
            return false;
        }
        int free = 0;
        bool touches = false;
        for (int i = 0; i < wordLength; i++)
        {
            GridPosition cell = Step(first, i);
            bool isFree = board[cell.x, cell.y] is null;
            free += isFree ? 1 : 0;
            touches |= board.LockedCount == 0 ? cell == board.Start : !isFree || TouchesLocked(cell);
        }
        return touches && free > 0 && free <= hand.Length;
    }

    private bool TouchesLocked(GridPosition cell) =>
        board.IsLocked(cell.x - 1, cell.y) || board.IsLocked(cell.x + 1, cell.y) || board.IsLocked(cell.x, cell.y - 1) || board.IsLocked(cell.x, cell.y + 1);

    private bool Extend(GridPosition cell, int node, int depth)
    {
        if (depth == wordLength)
        {
            return words.IsWord(node) && IsValid();
        }
        if (board[cell.x, cell.y] is { } existingTile)
        {
            int next = words.Next(node, existingTile._LetterData._Letter);
            return next != 0 && Extend(Step(cell, 1), next, depth + 1);
        }
        for (int i = 0; i < hand.Length; i++)
        {
            if (hand[i] is not { } tile || words.Next(node, tile._LetterData._Letter) is not (var next and not 0))
            {
                continue;
            }
            hand[i] = null;
            move.Add((cell, tile));
            if (Extend(Step(cell, 1), next, depth + 1))
            {
                return true;
            }
            move.RemoveAt(move.Count - 1);
            hand[i] = tile;
        }
        return false;
    }

    /// <summary>Checks the move with the game's rules, which include the crossing words.</summary>
    private bool IsValid()
    {
        for (int i = 0; i < move.Count; i++)
        {
            cells[i] = move[i].Cell;
            board.Set(move[i].Cell, move[i].Tile);
        }
        bool isValid = checker.Check(cells.AsSpan(0, move.Count)) == TipType.VALIDWORD;
        foreach ((GridPosition cell, _) in move)
        {
            board.Set(cell, null);
        }
        return isValid;
    }

    private void Shuffle(TileData?[] tiles)
    {
        for (int i = tiles.Length - 1; i > 0; i--)
        {
            int other = random.Range(0, i + 1);
            (tiles[i], tiles[other]) = (tiles[other], tiles[i]);
        }
    }
}
