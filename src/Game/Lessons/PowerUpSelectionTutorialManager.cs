using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Tutorial on choosing power-ups for a battle and buying more. It starts when the player is at the screen before a battle.</summary>
public partial class PowerUpSelectionTutorialManager : HandTutorial<PowerUpSelectionTutorialManager>
{
    /// <summary>Name of the power-up that the player chooses in the tutorial.</summary>
    public const string POWER_UP = "Heal All";

    /// <summary>Step in which the player selects the potion in the shop.</summary>
    public const string STORE_ICON = "SelectPowerupStoreIcon";

    /// <summary>Step in which a dialog asks whether to go to the shop.</summary>
    public const string QUESTION = "GoToStoreConfirmDB";

    /// <summary>Overlay that contains the hand.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;

    /// <summary>Starts the tutorial with its first step.</summary>
    public void Begin()
    {
        InitTutorial(isFilterSteps: false);
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, _TutIndexKeyName, 0);
        PlayTutorial();
    }
}
