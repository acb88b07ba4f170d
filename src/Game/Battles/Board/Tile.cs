using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A widget that can be placed on a cell.</summary>
public partial class Tile : UIWidget
{
    /// <summary>Cell that the tile is on; null while it is dragged or not on a grid.</summary>
    [RunTime]
    public Cell? _Cell;

    private const float HINT_ALPHA = 0.4f;
    private const float HINT_TEXT_ALPHA = 0.7f;

    /// <summary>Size of the tile in its prefab. The size while dragging is a multiple of it.</summary>
    public Vector2 pOriginalTileSize { get; private set; }

    public override void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        base.Initialize(parentUI, parentWidget);
        if (pOriginalTileSize == Vector2.Zero)
        {
            pOriginalTileSize = pRectTransform.Size;
        }
    }

    /// <summary>Places the tile on a cell, or removes it from its cell if <paramref name="cell"/> is null. As a guide, it does not occupy the cell.</summary>
    public virtual void SetGridCell(Cell? cell, bool setAsGuide)
    {
        if (_Cell != null)
        {
            if (_Cell._CurrentTile == this)
            {
                _Cell.SetTile(null);
            }
            if (_Cell._GuideTile == this)
            {
                _Cell.SetGuideTile(null);
            }
        }
        _Cell = cell;
        if (cell == null)
        {
            return;
        }
        if (setAsGuide)
        {
            cell.SetGuideTile(this);
        }
        else
        {
            cell.SetTile(this);
        }
        FitToCell();
    }

    public virtual void SetRectSize(Vector2 size) => pRectTransform.SizeDelta = size;

    public void SetRectSizeToCell()
    {
        if (_Cell != null)
        {
            SetRectSize(_Cell.pRectTransform.Size);
        }
    }

    /// <summary>Returns the tile to its cell after it was attached to another parent.</summary>
    public virtual void ResetTile()
    {
        if (_Cell != null)
        {
            Transform.SetParent(_Cell.Transform);
            FitToCell();
        }
    }

    public void SetParentUI(UI? parentUI) => pParentUI = parentUI;

    /// <summary>Makes the tile transparent, as a hint where to place the real one.</summary>
    public void FadeToHint()
    {
        pAlpha = HINT_ALPHA;
        if (_Text != null)
        {
            pTextColor = pTextColor.WithAlpha(HINT_TEXT_ALPHA);
        }
    }

    private void FitToCell()
    {
        Transform.LocalScale = Vector3.One;
        pRectTransform.AnchorMin = pRectTransform.AnchorMax = new Vector2(0.5f);
        pRectTransform.AnchoredPosition = Vector2.Zero;
        SetRectSizeToCell();
    }
}
