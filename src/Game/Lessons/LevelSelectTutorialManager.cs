using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

public class LevelSelectTutorialManager : FeatureTutorial<LevelSelectTutorialManager>
{
    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;

    /// <summary>What the hand points at.</summary>
    public UIWidget? _Target;
}
