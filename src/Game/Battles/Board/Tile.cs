using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A widget that lies on a cell.</summary>
public partial class Tile : UIWidget
{
    /// <summary>Where the tile lies; none while it is dragged or off the grids.</summary>
    [RunTime]
    public Cell? _Cell;

    /// <summary>The size in the template; what is dragged is a multiple of it.</summary>
    public Vector2 pOriginalTileSize { get; private set; }

    public override void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        base.Initialize(parentUI, parentWidget);
        if (pOriginalTileSize == Vector2.Zero)
        {
            pOriginalTileSize = pRectTransform.Size;
        }
    }

    /// <summary>Lays the tile on a cell or takes it off; as a guide it only hints at itself there.</summary>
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
        Settle();
    }

    public virtual void SetRectSize(Vector2 size) => pRectTransform.SizeDelta = size;

    public void SetRectSizeToCell()
    {
        if (_Cell != null)
        {
            SetRectSize(_Cell.pRectTransform.Size);
        }
    }

    /// <summary>Brings the tile back into its cell, whatever it hung on.</summary>
    public virtual void ResetTile()
    {
        if (_Cell != null)
        {
            Transform.SetParent(_Cell.Transform);
            Settle();
        }
    }

    public void SetParentUI(UI? parentUI) => pParentUI = parentUI;

    /// <summary>Makes the tile see-through.</summary>
    public void Fade(float alpha, float textAlpha)
    {
        pAlpha = alpha;
        if (_Text != null)
        {
            pTextColor = pTextColor.WithAlpha(textAlpha);
        }
    }

    private void Settle()
    {
        Transform.LocalScale = Vector3.One;
        pRectTransform.AnchorMin = pRectTransform.AnchorMax = new Vector2(0.5f);
        pRectTransform.AnchoredPosition = Vector2.Zero;
        SetRectSizeToCell();
    }
}
