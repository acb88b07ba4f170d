using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>How power-ups are taken along, and where there are more. It waits until the player is before a battle.</summary>
public partial class PowerUpSelectionTutorialManager : HandTutorial<PowerUpSelectionTutorialManager>
{
    /// <summary>The power-up that the player takes along in the lesson.</summary>
    public const string POWER_UP = "Heal All";

    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget
    {
        get => pShown;
        set => pShown = value;
    }

    protected override UI pOverlay => _UI;
}
