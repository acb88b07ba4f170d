using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Tutorial on ascending a character to its next star.</summary>
public partial class AscendTutorialManager : SpotlightTutorial<AscendTutorialManager>
{
    /// <summary>Names of the steps that the game's screens complete.</summary>
    public const string TEAM = "SelectTeams";
    public const string CARD = "SelectWumbleLeader";
    public const string CARD_CLICKED = "WumbleLeaderClicked";
    public const string DETAILS = "OpenCharacterDetails";
    public const string TAB = "SelectAscendTab";
    public const string SLOT = "SelectEmptySlot";
    public const string HELPER = "SelectCharacter";

    /// <summary>Overlay that contains the hand.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;

    /// <summary>Goes back to the first step when the player returns to the list of cards and has to choose one again.</summary>
    public void ReturnToTeam()
    {
        if (GetStepName() != TEAM)
        {
            pTarget = null;
            StartStep(TEAM);
        }
    }

    protected override bool ContinuesIn(HubState place) => place == HubState.INVENTORY;
}
