/*
 * Lets the player exchange letter tiles or clear the board. For a swap of single tiles, Begin
 * subscribes to clicks on the tray, each click toggles a tile in mTiles, and Apply hands the
 * collected tiles to ScrabbleManager. End then undoes the subscription. The other two power-ups
 * need no choice, so they keep no state and can be confirmed as soon as they have started.
 */
namespace Brindlemoor.Battles;

public partial class SwapTiles
{
    private readonly List<LetterTile> mTiles = [];
    private bool mIsChoosing;

    public override bool Ready() => mTiles.Count > 0;

    /// <summary>With an empty bag, the player would get the same letters back.</summary>
    protected override bool Valid() => ScrabbleManager.pInstance!.BagContainsTiles;

    protected override void Begin(bool isValid)
    {
        if (!isValid)
        {
            return;
        }
        ScrabbleManager board = ScrabbleManager.pInstance!;
        mTiles.Clear();
        mIsChoosing = true;
        board.SetActiveTilesToTray();
        // Starting again without an End in between must not subscribe twice: one click would then
        // add the tile and remove it again.
        board.TrayTileClicked -= OnTileClicked;
        board.TrayTileClicked += OnTileClicked;
    }

    /// <summary>
    /// Passes a copy, because End clears mTiles right afterwards.
    /// </summary>
    protected override void Apply() => ScrabbleManager.pInstance!.SwapTiles([.. mTiles]);

    /// <summary>Restores the look of the tiles that were not swapped.</summary>
    protected override void End()
    {
        mTiles.Clear();
        // End also runs on destruction, even if no choice was begun; the flag limits the cleanup
        // to one per choice.
        if (mIsChoosing && ScrabbleManager.pInstance != null)
        {
            mIsChoosing = false;
            ScrabbleManager.pInstance.TrayTileClicked -= OnTileClicked;
            ScrabbleManager.pInstance.EndTileSwap();
        }
    }

    private void OnTileClicked(LetterTile tile)
    {
        if (mTiles.Remove(tile))
        {
            tile.pSprite = tile._ActiveTileSprite;
        }
        else
        {
            mTiles.Add(tile);
            tile.pSprite = tile._SwapTileSprite;
        }
        NotifyReadyChanged();
    }
}

public partial class SwapAllTiles
{
    public override bool Ready() => true;

    protected override bool Valid() => ScrabbleManager.pInstance!.BagContainsTiles;

    protected override void Begin(bool isValid) => ScrabbleManager.pInstance!.SetActiveTilesToTray();

    protected override void Apply() => ScrabbleManager.pInstance!.SwapAllTiles();
}

public partial class ClearBoard
{
    /// <summary>
    /// Evaluated afresh after Begin, not remembered from the start.
    /// </summary>
    public override bool Ready() => Valid();

    protected override bool Valid() => ScrabbleManager.pInstance!.BoardContainsTiles;

    protected override void Begin(bool isValid) => ScrabbleManager.pInstance!.SetActiveTilesToTray();

    protected override void Apply() => ScrabbleManager.pInstance!.ClearBoardTiles();
}
