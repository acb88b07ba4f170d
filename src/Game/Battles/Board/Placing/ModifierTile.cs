namespace Brindlemoor.Battles;

/// <summary>A tile that stands for a modifier until the player has chosen its place.</summary>
public partial class ModifierTile : Tile
{
    [RunTime]
    public ScoringModifierData? _ModifierData;

    /// <summary>The modifier of the board that it covers.</summary>
    public ScoringModifier? pOverridenModifier { get; private set; }

    public override void SetGridCell(Cell? cell, bool setAsGuide)
    {
        ShowOverriden(true);
        base.SetGridCell(cell, setAsGuide);
        pOverridenModifier = cell == null ? null : ScrabbleManager.pInstance!.pScoringModifiers.Find(modifier => modifier.pBoardModifier.Position == cell._GridPosition);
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
