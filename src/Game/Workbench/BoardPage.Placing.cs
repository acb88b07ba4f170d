/*
 * Lets the player lay modifier tiles on the board and then turns them into real modifiers.
 * BeginPlacing hides the usual content and fills the menu, OnTileDrop accepts or refuses each
 * tile, and EndPlacing gets the placed tiles back from the placing screen.
 */
using Brindlemoor.Battles;

namespace Brindlemoor.Workbench;

public partial class BoardPage
{
    private const int COUNT_PER_MODIFIER = 2;

    public UiPlaceModifier _Placing;

    private void BeginPlacing()
    {
        _Usual.IsActive = false;
        _Placing._Menu.ClearChildren();
        foreach (ScoringModifierData piece in mManager!._ScoringModifierData)
        {
            _Placing._Menu.AddItem(piece, COUNT_PER_MODIFIER);
        }
        _Placing.Show(EndPlacing);
    }

    private void OnTileDrop(Cell? cell)
    {
        if (mManager != null && mManager.pCurrentActiveDragTile is ModifierTile tile)
        {
            // A tile may only land on an empty cell of the word grid, and only while the placing
            // screen allows it.
            bool isFree = cell != null && cell.pUiGrid == mManager._WordGrid && cell._CurrentTile == null && _Placing.AllowPlacement;
            if (isFree)
            {
                tile.SetGridCell(cell, false);
            }
            // The placing screen is told about refused tiles too, not just about those that found
            // a cell.
            _Placing.OnModifierDropped(tile, isFree);
        }
    }

    /// <summary>Turns the placed tiles into modifiers on the board, which replace those beneath them.</summary>
    private void EndPlacing(List<ModifierTile> placed)
    {
        _Usual.IsActive = true;
        foreach (ModifierTile tile in placed)
        {
            ScoringModifier? replaced = tile.pOverridenModifier;
            if (replaced != null)
            {
                mManager!.pScoringModifiers.Remove(replaced);
                Destroy(replaced.Owner);
            }
            // The position must be read now, because the next step takes the tile off its cell.
            GridPosition position = tile._Cell!._GridPosition;
            tile.SetGridCell(null, false);
            Destroy(tile.Owner);
            mManager!.AddScoringModifier(
                new ScoringModifierInfo { _Type = tile._ModifierData!._Type, _Variation = tile._ModifierData._Variation, _GridPosition = position });
        }
        placed.Clear();
    }
}
