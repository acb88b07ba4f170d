namespace Brindlemoor.Battles;

// What the board calls and the battle's flow brings. This file goes when the flow comes.
public partial class BattleManager
{
    public void Initialize()
    {
    }

    public void AddWordScore(int score)
    {
    }
}

public partial class ScoringModifier
{
    public void Initialize(GridPosition position, ScoringModifierData scoringModifierData, Cell cell)
    {
        pBoardModifier = new BoardModifier(position, scoringModifierData);
        cell.AddWidget(this);
        pLocalScale = Vector3.One;
        pLocalPosition = Vector3.Zero;
        pSize = cell.pRectTransform.Size;
        pSprite = scoringModifierData._TileSprite;
    }
}

public partial class GameManager
{
    public void ShowTutorial()
    {
    }
}
