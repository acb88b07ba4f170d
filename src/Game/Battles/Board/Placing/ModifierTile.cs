namespace Brindlemoor.Battles;

/// <summary>A tile with which the player places a modifier on the board.</summary>
public partial class ModifierTile : Tile
{
    [RunTime]
    public ScoringModifierData? _ModifierData;

    /// <summary>Modifier that is hidden while this tile covers it, or null.</summary>
    public ScoringModifier? pOverridenModifier { get; private set; }

    public override void SetGridCell(Cell? cell, bool setAsGuide)
    {
        ShowOverriden(true);
        base.SetGridCell(cell, setAsGuide);
        pOverridenModifier = cell == null
            ? null
            : ScrabbleManager.pInstance!.pScoringModifiers.Find(modifier => modifier.pBoardModifier.Position == cell._GridPosition);
        ShowOverriden(false);
    }

    private void ShowOverriden(bool isShown)
    {
        if (pOverridenModifier != null)
        {
            pOverridenModifier.Owner.IsActive = isShown;
        }
    }
}
