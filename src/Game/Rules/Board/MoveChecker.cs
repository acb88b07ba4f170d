namespace Brindlemoor.Battles.Rules;

/// <summary>Checks whether a move is valid and which words it forms. It allocates no memory, because it runs each time a tile is dropped.</summary>
public sealed class MoveChecker(Board board, WordList dictionary, WordList? blacklist)
{
    private readonly List<FormedWord> words = [];

    /// <summary>The words that the last checked move forms, main word first; empty if a tile is misplaced or a word is blacklisted.</summary>
    public IReadOnlyList<FormedWord> Words => words;

    /// <summary>Index of the first word that isn't in the dictionary, if the result was <see cref="TipType.INVALIDWORD"/>.</summary>
    public int InvalidWord { get; private set; }

    public bool IsWord(FormedWord word) => IsIn(dictionary, word);

    /// <param name="move">The cells of the tiles that were placed this turn, in the order of placing.</param>
    public TipType Check(ReadOnlySpan<GridPosition> move)
    {
        words.Clear();
        if (move.Length == 0)
        {
            return TipType.REMAININGTILES;
        }
        bool isColumn = true;
        bool isRow = true;
        bool isTouchingLockedTile = false;
        bool isCoveringStart = false;
        foreach (GridPosition cell in move)
        {
            isColumn &= cell.x == move[0].x;
            isRow &= cell.y == move[0].y;
            isCoveringStart |= cell == board.Start;
            isTouchingLockedTile |= board.IsLocked(cell.x - 1, cell.y)
                || board.IsLocked(cell.x + 1, cell.y)
                || board.IsLocked(cell.x, cell.y - 1)
                || board.IsLocked(cell.x, cell.y + 1);
        }
        if (!isColumn && !isRow)
        {
            return TipType.NOTSTRAIGHTLINE;
        }
        if (board.LockedCount > 0 ? !isTouchingLockedTile : !isCoveringStart)
        {
            return board.LockedCount > 0 ? TipType.NOTTOUCHINGLOCKEDTILE : TipType.NOTSTARTTILE;
        }
        if (board.LockedCount == 0 && move.Length == 1)
        {
            return TipType.SINGLETILE;
        }
        return CollectWords(move, isColumn);
    }

    private TipType CollectWords(ReadOnlySpan<GridPosition> move, bool isColumn)
    {
        if (move.Length > 1)
        {
            FormedWord main = board.FindWordThrough(move[0], isColumn ? WordOrientation.COLUMN : WordOrientation.ROW);
            if (IsBlacklisted(main))
            {
                return TipType.BLACKLISTED;
            }
            foreach (GridPosition cell in move)
            {
                if (!main.Covers(cell))
                {
                    return TipType.NOSPACES;
                }
            }
            words.Add(main);
        }
        // Cross words: the columns from the left, then the rows from the top. A single tile has one of each.
        if ((move.Length == 1 || !isColumn) && !TryAddCrossWords(move, WordOrientation.COLUMN))
        {
            return TipType.BLACKLISTED;
        }
        if ((move.Length == 1 || isColumn) && !TryAddCrossWords(move, WordOrientation.ROW))
        {
            return TipType.BLACKLISTED;
        }
        for (InvalidWord = 0; InvalidWord < words.Count; InvalidWord++)
        {
            if (!IsWord(words[InvalidWord]))
            {
                return TipType.INVALIDWORD;
            }
        }
        return TipType.VALIDWORD;
    }

    /// <summary>Adds the words that cross the move. Returns false if one of them is blacklisted.</summary>
    private bool TryAddCrossWords(ReadOnlySpan<GridPosition> move, WordOrientation orientation)
    {
        int lastOrder = int.MinValue;
        for (int i = 0; i < move.Length; i++)
        {
            GridPosition next = FindNextCell(move, orientation, lastOrder);
            lastOrder = GetOrder(next, orientation);
            FormedWord word = board.FindWordThrough(next, orientation);
            if (IsBlacklisted(word))
            {
                words.Clear();
                return false;
            }
            if (word.Length > 1)
            {
                words.Add(word);
            }
        }
        return true;
    }

    /// <summary>Returns the placed cell that follows the previous one: columns are searched from the left, rows from the top.</summary>
    private static GridPosition FindNextCell(ReadOnlySpan<GridPosition> move, WordOrientation orientation, int previousOrder)
    {
        GridPosition next = default;
        int lowestOrder = int.MaxValue;
        foreach (GridPosition cell in move)
        {
            int order = GetOrder(cell, orientation);
            if (order > previousOrder && order < lowestOrder)
            {
                (next, lowestOrder) = (cell, order);
            }
        }
        return next;
    }

    private static int GetOrder(GridPosition cell, WordOrientation orientation) => orientation == WordOrientation.COLUMN ? cell.x : -cell.y;

    private bool IsBlacklisted(FormedWord word) => blacklist is not null && IsIn(blacklist, word);

    private bool IsIn(WordList list, FormedWord word)
    {
        Span<char> letters = stackalloc char[word.Length];
        return list.Contains(word.Spell(board, letters));
    }
}

/// <summary>The result of checking a move, which the line below the board explains to the player.</summary>
public enum TipType
{
    REMAININGTILES,
    NOTSTARTTILE,
    SINGLETILE,
    INVALIDWORD,
    VALIDWORD,
    NOTSTRAIGHTLINE,
    NOSPACES,
    NOTTOUCHINGLOCKEDTILE,
    NOTMATCHINGGUIDETILES,
    BLACKLISTED,
}
