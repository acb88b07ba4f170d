using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Tutorial that leads the player from the forest into the first level.</summary>
public partial class LevelSelectTutorialManager : SpotlightTutorial<LevelSelectTutorialManager>
{
    /// <summary>Names of the steps on the world map, in the level list and before the battle.</summary>
    public const string LAND = "LandSelection";
    public const string LEVEL = "LevelSelection";
    public const string BATTLE = "BattleSelection";

    /// <summary>Overlay that contains the hand.</summary>
    public UI _UI = null!;

    /// <summary>The widget that the hand points at.</summary>
    public UIWidget? _Target
    {
        get => pTarget;
        set => pTarget = value;
    }

    protected override UI pOverlay => _UI;

    /// <summary>Starts the step of a screen that has just opened, also if the player has returned to an earlier screen.</summary>
    public void StartStepAt(string step, UIWidget target)
    {
        _Target = target;
        StartStep(step);
    }

    protected override bool ContinuesIn(HubState place) => place is HubState.WORLD_MAP or HubState.LEVEL_SELECTION or HubState.PRE_BATTLE;
}
