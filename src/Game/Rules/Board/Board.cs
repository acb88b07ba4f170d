namespace Brindlemoor.Battles.Rules;

/// <summary>The letter board with the tile on each cell. Row 0 is the lowest.</summary>
public sealed class Board(int columns, int rows, GridPosition start)
{
    private readonly TileData?[] tiles = new TileData?[columns * rows];
    private readonly bool[] locked = new bool[columns * rows];

    public int Columns { get; } = columns;

    public int Rows { get; } = rows;

    /// <summary>The cell that the first word has to cover.</summary>
    public GridPosition Start { get; } = start;

    /// <summary>Number of tiles that have been played.</summary>
    public int LockedCount { get; private set; }

    /// <summary>The tile on a cell, or null if the cell is empty or outside the board.</summary>
    public TileData? this[int x, int y] => Contains(x, y) ? tiles[(y * Columns) + x] : null;

    public bool Contains(int x, int y) => (uint)x < (uint)Columns && (uint)y < (uint)Rows;

    public bool IsLocked(int x, int y) => Contains(x, y) && locked[(y * Columns) + x];

    /// <summary>Puts a tile on a cell, or removes the tile if null. The cell is unlocked.</summary>
    public void Set(GridPosition position, TileData? tile)
    {
        int cell = (position.y * Columns) + position.x;
        if (locked[cell])
        {
            locked[cell] = false;
            LockedCount--;
        }
        tiles[cell] = tile;
    }

    /// <summary>Marks the tile on a cell as played: it stays, and new words may connect to it.</summary>
    public void Lock(GridPosition position)
    {
        int cell = (position.y * Columns) + position.x;
        if (!locked[cell] && tiles[cell] is not null)
        {
            locked[cell] = true;
            LockedCount++;
        }
    }

    public void Clear()
    {
        Array.Clear(tiles);
        Array.Clear(locked);
        LockedCount = 0;
    }

    /// <summary>Returns the unbroken run of tiles through a cell.</summary>
    public FormedWord FindWordThrough(GridPosition position, WordOrientation orientation)
    {
        (int dx, int dy) = orientation == WordOrientation.ROW ? (1, 0) : (0, -1);
        int x = position.x;
        int y = position.y;
        while (this[x - dx, y - dy] is not null)
        {
            x -= dx;
            y -= dy;
        }
        int length = 1;
        while (this[x + (dx * length), y + (dy * length)] is not null)
        {
            length++;
        }
        return new FormedWord(new GridPosition(x, y), length, orientation);
    }
}

public enum WordOrientation
{
    ROW,
    COLUMN,
}

/// <summary>A run of tiles, read from left to right or from top to bottom.</summary>
public readonly record struct FormedWord(GridPosition First, int Length, WordOrientation Orientation)
{
    public GridPosition this[int index] =>
        Orientation == WordOrientation.ROW ? new GridPosition(First.x + index, First.y) : new GridPosition(First.x, First.y - index);

    public bool Covers(GridPosition position) =>
        Orientation == WordOrientation.ROW
            ? position.y == First.y && position.x >= First.x && position.x < First.x + Length
            : position.x == First.x && position.y <= First.y && position.y > First.y - Length;

    /// <summary>Writes the letters into a buffer and returns the part that was written.</summary>
    public Span<char> Spell(Board board, Span<char> letters)
    {
        for (int i = 0; i < Length; i++)
        {
            GridPosition position = this[i];
            letters[i] = board[position.x, position.y]!._LetterData._Letter;
        }
        return letters[..Length];
    }

    public string Spell(Board board) => string.Create(Length, (Word: this, board), static (letters, state) => state.Word.Spell(state.board, letters));
}
