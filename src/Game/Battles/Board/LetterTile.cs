using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A letter in the player's hand, on the board, or on its way between them.</summary>
public partial class LetterTile : Tile, IBeforeDragHandler
{
    /// <summary>One of the dots that tell how strong the letter is.</summary>
    public SceneObject? _TierElementPrefab;
    public Transform? _TierLayoutGroup;
    public Color _ScoringColor = Color.White;
    public Sprite? _ActiveTileSprite;
    public Sprite? _PlayedTileSprite;

    /// <summary>Marks a tile that is chosen to be swapped.</summary>
    public Sprite? _SwapTileSprite;

    /// <summary>Plays while the tile scores.</summary>
    public UIWidget? _EnergyFx;
    public Color _EnergyNormalColor = Color.White;

    /// <summary>For a word that counts several times.</summary>
    public Color _EnergySurgeColor = Color.White;

    [RunTime]
    public TileData? _TileData;

    private float mOriginalTextSize;
    private GridLayout? mPips;
    private Vector2 mOriginalPipSize;

    /// <summary>Whether the tile was played and stays where it is.</summary>
    public bool pIsLocked { get; set; }

    public char pLetter => _TileData?._LetterData._Letter ?? '\0';

    /// <summary>The rules' board, while the tile lies on the grid that shows it.</summary>
    private Board? pBoard => _Cell != null && _Cell._CurrentTile == this && _Cell.pUiGrid is UiWordGrid grid ? grid.pBoard : null;

    /// <summary>A letter that can be moved is in the player's fingers from the first movement on.</summary>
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

    /// <summary>Moves the tile on the screen and in the rules' board alike.</summary>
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

    /// <summary>Shows a dot for each point of the letter's strength.</summary>
    public void DisplayTier()
    {
        for (int i = 0; i < _TileData?._LetterData._Tier && _TierLayoutGroup != null; i++)
        {
            Instantiate(_TierElementPrefab!, _TierLayoutGroup);
        }
    }

    public void SetText() => pText = _TileData is null ? "" : pLetter.ToString();

    public void ClearText() => pText = "";

    /// <summary>The letter and its dots grow with the tile. They are measured anew from the template's, so that no rounding adds up.</summary>
    public override void SetRectSize(Vector2 size)
    {
        if (mOriginalTextSize == 0f)
        {
            mOriginalTextSize = _Text!.Size;
            mPips = GetBelow<GridLayout>(includeInactive: true);
            mOriginalPipSize = mPips == null ? Vector2.Zero : mPips.CellSize;
        }
        base.SetRectSize(size);
        float ratio = Math.Min(size.X / pOriginalTileSize.X, size.Y / pOriginalTileSize.Y);
        _Text!.Size = MathF.Round(ratio * mOriginalTextSize);
        if (mPips != null)
        {
            mPips.CellSize = new Vector2(MathF.Round(ratio * mOriginalPipSize.X));
        }
    }

    public override void ResetTile()
    {
        base.ResetTile();
        SetText();
    }

    /// <summary>The tile was played: it can't be taken back.</summary>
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
