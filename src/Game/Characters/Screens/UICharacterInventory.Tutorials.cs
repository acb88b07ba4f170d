using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The lessons that pass through the team.
public partial class UICharacterInventory
{
    /// <summary>The details that a lesson has led to are open.</summary>
    public void ContinueTutorials()
    {
        TrainingTutorialManager? training = TrainingTutorialManager.pOpen;
        if (training != null)
        {
            SetPartyState(WidgetState.INTERACTIVE);
            training.StartNextTutorial();
        }
        AscendTutorialManager.Advance(AscendTutorialManager.CARD_CLICKED);
    }

    /// <summary>A lesson in training begins with the leader: nobody else can be pressed. One in ascending gets to know the screen.</summary>
    private void PrepareTutorials()
    {
        TrainingTutorialManager? training = TrainingTutorialManager.pOpen;
        if (training != null)
        {
            training.StartNextTutorial();
            training.pPointerTarget = _PartyCards.Count > 0 ? _PartyCards[0] : null;
            SetPartyState(WidgetState.DISABLED);
        }
        AscendTutorialManager? ascension = AscendTutorialManager.pOpen;
        if (ascension != null)
        {
            ascension.pUICharacterInventory = this;
            ascension.ReturnToTeam();
        }
    }
}
