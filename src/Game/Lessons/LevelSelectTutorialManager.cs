using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Leads the player from the forest into the first level.</summary>
public partial class LevelSelectTutorialManager : SpotlightTutorial<LevelSelectTutorialManager>
{
    /// <summary>The steps at which it goes on on the map, at the levels, and before the battle.</summary>
    public const string LAND = "LandSelection";
    public const string LEVEL = "LevelSelection";
    public const string BATTLE = "BattleSelection";

    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    /// <summary>What the hand points at.</summary>
    public UIWidget? _Target
    {
        get => pTarget;
        set => pTarget = value;
    }

    protected override UI pOverlay => _UI;

    /// <summary>A screen stands on which the lesson goes on, also when the player has come back to it.</summary>
    public void GoOn(string step, UIWidget target)
    {
        _Target = target;
        StartStep(step);
    }

    protected override bool LeadsTo(HubState place) => place is HubState.WORLD_MAP or HubState.LEVEL_SELECTION or HubState.PRE_BATTLE;
}
