using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Explains the power-ups in a battle.</summary>
public partial class PowerUpGamePlayTutorialManager : HandTutorial<PowerUpGamePlayTutorialManager>
{
    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    /// <summary>Stands in for an empty list of power-ups.</summary>
    public UIWidget? _DummyPowerUpTray;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget
    {
        get => pShown;
        set => pShown = value;
    }

    protected override UI pOverlay => _UI;
}
