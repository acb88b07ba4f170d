using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A bonus piece on the letter board.</summary>
public partial class ScoringModifier : UIWidget
{
    public BoardModifier pBoardModifier { get; private set; } = null!;

    public ScoringModifierData pScoringModifierData => pBoardModifier.Data;
}
