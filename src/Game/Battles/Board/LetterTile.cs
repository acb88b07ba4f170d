using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A letter tile in the player's hand, on the board, or moving between them.</summary>
public partial class LetterTile : Tile, IBeforeDragHandler
{
    /// <summary>One of the dots that show the letter's tier.</summary>
    public SceneObject? _TierElementPrefab;
    public Transform? _TierLayoutGroup;
    public Color _ScoringColor = Color.White;
    public Sprite? _ActiveTileSprite;
    public Sprite? _PlayedTileSprite;

    /// <summary>Sprite of a tile that is selected for swapping.</summary>
    public Sprite? _SwapTileSprite;

    /// <summary>Effect that plays while the tile scores.</summary>
    public UIWidget? _EnergyFx;
    public Color _EnergyNormalColor = Color.White;

    /// <summary>Effect colour for a word with a multiplier.</summary>
    public Color _EnergySurgeColor = Color.White;

    [RunTime]
    public TileData? _TileData;

    private float mOriginalTextSize;
    private GridLayout? mTierDots;
    private Vector2 mOriginalDotSize;

    /// <summary>Whether the tile was played and can no longer be moved.</summary>
    public bool pIsLocked { get; set; }

    public char pLetter => _TileData?._LetterData._Letter ?? '\0';

    /// <summary>The board that the rules use, or null while the tile is not on the letter grid.</summary>
    private Board? pBoard => _Cell != null && _Cell._CurrentTile == this && _Cell.pUiGrid is UiWordGrid grid ? grid.pBoard : null;

    /// <summary>Lets a movable letter follow the pointer from the first movement, without the drag threshold.</summary>
    public void OnBeforeDrag(PointerEvent pointer) => pointer.UsesDragThreshold = !ScrabbleManager.IsMovable(this);

    public void Initialize(Cell cell, TileData tileData)
    {
        SetTileData(tileData);
        DisplayTier();
        SetGridCell(cell, false);
        pIsLocked = false;
    }

    public void InitializeAsGuide(Cell cell, TileData tileData)
    {
        SetTileData(tileData);
        SetGridCell(cell, true);
        pIsLocked = false;
    }

    /// <summary>Moves the tile on the screen and on the board that the rules use.</summary>
    public override void SetGridCell(Cell? cell, bool setAsGuide)
    {
        if (_Cell != null)
        {
            pBoard?.Set(_Cell._GridPosition, null);
        }
        base.SetGridCell(cell, setAsGuide);
        if (cell != null)
        {
            pBoard?.Set(cell._GridPosition, _TileData);
            SetText();
        }
    }

    public void SetTileData(TileData tileData) => _TileData = tileData;

    /// <summary>Adds one dot for each tier of the letter.</summary>
    public void DisplayTier()
    {
        for (int i = 0; i < _TileData?._LetterData._Tier && _TierLayoutGroup != null; i++)
        {
            Instantiate(_TierElementPrefab!, _TierLayoutGroup);
        }
    }

    public void SetText() => pText = _TileData is null ? "" : pLetter.ToString();

    public void ClearText() => pText = "";

    /// <summary>Scales the letter and its dots with the tile. The sizes are calculated from the original ones, so that rounding errors do not add up.</summary>
    public override void SetRectSize(Vector2 size)
    {
        if (mOriginalTextSize == 0f)
        {
            mOriginalTextSize = _Text!.Size;
            mTierDots = GetBelow<GridLayout>(includeInactive: true);
            mOriginalDotSize = mTierDots == null ? Vector2.Zero : mTierDots.CellSize;
        }
        base.SetRectSize(size);
        float ratio = Math.Min(size.X / pOriginalTileSize.X, size.Y / pOriginalTileSize.Y);
        _Text!.Size = MathF.Round(ratio * mOriginalTextSize);
        if (mTierDots != null)
        {
            mTierDots.CellSize = new Vector2(MathF.Round(ratio * mOriginalDotSize.X));
        }
    }

    public override void ResetTile()
    {
        base.ResetTile();
        SetText();
    }

    /// <summary>Marks the tile as played, so that it can no longer be moved.</summary>
    public void PlayTile()
    {
        pIsLocked = true;
        pSprite = _PlayedTileSprite;
        if (_Cell != null)
        {
            pBoard?.Lock(_Cell._GridPosition);
        }
    }

    public void SetTileScoringActive(bool active, bool wordMultiplerActive)
    {
        pColor = active ? _ScoringColor : Color.White;
        if (_EnergyFx == null)
        {
            return;
        }
        _EnergyFx.pColor = wordMultiplerActive ? _EnergySurgeColor : _EnergyNormalColor;
        _EnergyFx.pVisible = active;
        UIAnim2D? animation = _EnergyFx.pAnim2D;
        if (active && animation != null)
        {
            animation.Play(0);
        }
        else if (animation != null && animation.mIsPlaying)
        {
            animation.Stop();
        }
    }
}
