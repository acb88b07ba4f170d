using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>How a friend is summoned with a seal.</summary>
public partial class SummonsTutorialManager : HandTutorial<SummonsTutorialManager>
{
    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;
}
