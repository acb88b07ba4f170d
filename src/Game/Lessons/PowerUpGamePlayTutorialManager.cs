using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Explains the power-ups in a battle.</summary>
public partial class PowerUpGamePlayTutorialManager : HandTutorial<PowerUpGamePlayTutorialManager>
{
    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    /// <summary>Stands in for an empty list of power-ups.</summary>
    public UIWidget? _DummyPowerUpTray;

    protected override UI pOverlay => _UI;
}
