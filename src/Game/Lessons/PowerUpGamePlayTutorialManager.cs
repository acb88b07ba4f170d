using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Explains the power-ups in a battle.</summary>
public class PowerUpGamePlayTutorialManager : PointerTutorial
{
    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget { get; set; }
}
