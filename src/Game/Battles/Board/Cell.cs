/*
 * Ties a grid position to the tile shown there and to the widgets that draw the cell. Initialize
 * comes first: it finds the collider that SetRectSize resizes, and stores the grid through which a
 * LetterTile reaches the board of the rules. SetTile and SetGuideTile both swap child widgets
 * through ReplaceWidget and then record the new tile.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A cell of a grid that holds one tile at most. While it holds one, the tile receives the pointer events.</summary>
public partial class Cell : UIWidget
{
    public GridPosition _GridPosition;

    [RunTime]
    public List<Cell> _Neighbors = [];

    [RunTime]
    public Tile? _CurrentTile;

    /// <summary>Transparent hint of the tile that belongs here.</summary>
    [RunTime]
    public Tile? _GuideTile;

    private BoxCollider? mCollider;

    public UIGrid? pUiGrid { get; private set; }

    public void Initialize(GridPosition position, Vector2 anchoredPosition, Vector2 size, UIGrid uiGrid, Sprite? sprite)
    {
        _GridPosition = position;
        mCollider = Get<BoxCollider>();
        SetRectPosition(anchoredPosition);
        SetRectSize(size);
        SetImage(sprite);
        pUiGrid = uiGrid;
    }

    /// <summary>Sets the position of the cell's centre, relative to the grid's lower left corner.</summary>
    public void SetRectPosition(Vector2 position)
    {
        pRectTransform.AnchorMin = Vector2.Zero;
        pRectTransform.AnchorMax = Vector2.Zero;
        pRectTransform.AnchoredPosition = position;
    }

    public void SetRectSize(Vector2 size)
    {
        pRectTransform.SizeDelta = size;
        if (mCollider != null)
        {
            mCollider.Size = new Vector3(size, 0f);
        }
    }

    public void SetImage(Sprite? sprite)
    {
        if (_Background != null)
        {
            pSprite = sprite;
            _Background.Enabled = sprite != null;
        }
    }

    public void SetText(string text, Color color)
    {
        if (_Text != null)
        {
            pTextColor = color;
            pText = text;
        }
    }

    /// <summary>
    /// Copies the entries, so the caller's list is not kept and later changes to it have no effect
    /// here.
    /// </summary>
    public void SetNeighbors(List<Cell> neighbors)
    {
        _Neighbors.Clear();
        _Neighbors.AddRange(neighbors);
    }

    public void SetTile(Tile? tile)
    {
        ReplaceWidget(_CurrentTile, tile);
        // An occupied cell gives up input to its tile, and null turns it on again. SetGuideTile
        // leaves this flag alone, so a hint doesn't block the cell.
        pCanReceiveInput = tile == null;
        _CurrentTile = tile;
    }

    public void SetGuideTile(Tile? tile)
    {
        ReplaceWidget(_GuideTile, tile);
        _GuideTile = tile;
        if (tile != null)
        {
            tile.FadeToHint();
        }
    }

    private void ReplaceWidget(Tile? old, Tile? tile)
    {
        if (old != null)
        {
            // Only detached, because the tile may move on to another cell; destroying it is up to
            // the caller.
            RemoveWidget(old, destroy: false);
        }
        if (tile != null)
        {
            AddWidget(tile);
        }
    }
}
