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

    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static AscendTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._EvolveTutorialKey) ? null : pInstance;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget { get; set; }

    protected override UI pOverlay => _UI;

    protected override UIWidget? pLit => pTarget;

    /// <summary>Goes on if the player has done what a step asks; the hand then points at the next thing.</summary>
    public static void Advance(string step, UIWidget? target = null)
    {
        AscendTutorialManager? lesson = pOpen;
        if (lesson != null && lesson.GetStepName() == step)
        {
            lesson.pTarget = target != null ? target : lesson.pTarget;
            lesson.StartNextTutorial();
        }
    }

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
