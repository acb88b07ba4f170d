namespace Brindlemoor.Tutorials;

public partial class PowerUpSelectionTutorialManager
{
    /// <summary>The screen on which the lesson is played.</summary>
    public Screens.UiPreBattle? pUiPreBattle { get; set; }
}
