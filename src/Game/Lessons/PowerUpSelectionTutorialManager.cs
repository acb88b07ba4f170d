using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>How power-ups are taken along, and where there are more. It waits until the player is before a battle.</summary>
public partial class PowerUpSelectionTutorialManager : HandTutorial<PowerUpSelectionTutorialManager>
{
    /// <summary>The power-up that the player takes along in the lesson.</summary>
    public const string POWER_UP = "Heal All";

    /// <summary>The step that waits for the potion in the shop.</summary>
    public const string SHELF = "SelectPowerupStoreIcon";

    /// <summary>The step that asks whether to go to the shop.</summary>
    public const string QUESTION = "GoToStoreConfirmDB";

    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;

    /// <summary>The player is before a battle: begins with the first step.</summary>
    public void Begin()
    {
        InitTutorial(isFilterSteps: false);
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, _TutIndexKeyName, 0);
        PlayTutorial();
    }
}
