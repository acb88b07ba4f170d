/*
 * Keeps a modifier recognisable while a tile hides it. The board's event handlers call AddMarker
 * when a tile is placed, RemoveMarker when it is taken back and RemoveMarkers when the turn is
 * submitted. They share mMarkers, which holds at most one icon per tile.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiWordGrid
{
    /// <summary>Icons of modifiers that are covered by a tile.</summary>
    private readonly Dictionary<LetterTile, UIWidget> mMarkers = [];

    /// <summary>Shows the icon of a modifier in the corner of the tile that covers it.</summary>
    private void AddMarker(LetterTile tile)
    {
        ScrabbleManager? manager = ScrabbleManager.pInstance;
        if (manager == null || manager._UiScrabble == null || tile._Cell == null)
        {
            return;
        }
        SceneObject? template = manager._UiScrabble._WordModifierTip;
        ScoringModifier? modifier = manager.pScoringModifiers.Find(other => other.pBoardModifier.Position == tile._Cell._GridPosition);
        // A second icon for the same tile would make mMarkers.Add throw after the widget had been
        // created.
        if (template == null || modifier == null || mMarkers.ContainsKey(tile))
        {
            return;
        }
        UIWidget marker = Instantiate(template).Get<UIWidget>()!;
        AddWidget(marker);
        marker.pPosition = modifier.pRectTransform.GetCornerWorldPosition(RectTransformExtensions.Corner.TOPRIGHT);
        marker.pSprite = modifier.pScoringModifierData._ModifierUseSprite;
        mMarkers.Add(tile, marker);
    }

    private void RemoveMarker(LetterTile tile)
    {
        // A tile without a marker is simply skipped. This matters where two words cross: their
        // common tile arrives twice, and the second call finds nothing.
        if (mMarkers.Remove(tile, out UIWidget? marker))
        {
            RemoveWidget(marker);
        }
    }

    private void RemoveMarkers(List<WordData> words)
    {
        foreach (WordData word in words)
        {
            word._Tiles.ForEach(RemoveMarker);
        }
    }
}
