using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

public partial class AscendTutorialManager : FeatureTutorial<AscendTutorialManager>
{
    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;

    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static AscendTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._EvolveTutorialKey) ? null : pInstance;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget { get; set; }
}
