using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>Shows how a character wins its next star.</summary>
public partial class AscendTutorialManager : SpotlightTutorial<AscendTutorialManager>
{
    /// <summary>The steps that screens lead on.</summary>
    public const string TEAM = "SelectTeams";
    public const string CARD = "SelectWumbleLeader";
    public const string CARD_CLICKED = "WumbleLeaderClicked";
    public const string DETAILS = "OpenCharacterDetails";
    public const string TAB = "SelectAscendTab";
    public const string SLOT = "SelectEmptySlot";
    public const string HELPER = "SelectCharacter";

    /// <summary>The overlay in which the hand lies.</summary>
    public UI _UI = null!;

    protected override UI pOverlay => _UI;

    /// <summary>The player is back at the cards: one of them is chosen first.</summary>
    public void ReturnToTeam()
    {
        if (GetStepName() != TEAM)
        {
            pTarget = null;
            StartStep(TEAM);
        }
    }

    protected override bool LeadsTo(HubState place) => place == HubState.INVENTORY;
}
