using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>How a friend is summoned with a seal.</summary>
public partial class SummonsTutorialManager : HandTutorial<SummonsTutorialManager>
{
    /// <summary>The step in which a seal is brought to the crystal.</summary>
    public const string SEAL = "TokenSelection";

    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;
}
