using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Tutorial on the power-ups in a battle.</summary>
public partial class PowerUpGamePlayTutorialManager : HandTutorial<PowerUpGamePlayTutorialManager>
{
    /// <summary>Overlay that contains the hand.</summary>
    public UI _UI = null!;

    /// <summary>Shown in place of the list of power-ups if that is empty.</summary>
    public UIWidget? _DummyPowerUpTray;

    protected override UI pOverlay => _UI;
}
