using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Tutorial on summoning a hero with a seal.</summary>
public partial class SummonsTutorialManager : HandTutorial<SummonsTutorialManager>
{
    /// <summary>Step in which the player brings a seal to the crystal.</summary>
    public const string SEAL = "TokenSelection";

    /// <summary>Overlay that contains the hand.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;
}
