using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The lessons that pass through the team.
public partial class UICharacterInventory
{
    /// <summary>The details that a lesson has led to are open.</summary>
    public void ContinueTutorials()
    {
        TrainingTutorialManager? training = TrainingTutorialManager.pInstance;
        if (training != null)
        {
            training.LetGo();
            TrainingTutorialManager.Advance(TrainingTutorialManager.CARD);
        }
        AscendTutorialManager? ascension = AscendTutorialManager.pInstance;
        if (ascension != null && ascension.pTarget != null && ascension.pTarget.pData == CharacterTrainingManager.pInstance!.pCurrentCharacterItem)
        {
            // The leader's card in the party does as well as the one in the list.
            AscendTutorialManager.Advance(AscendTutorialManager.CARD);
        }
        AscendTutorialManager.Advance(AscendTutorialManager.CARD_CLICKED);
    }

    /// <summary>A lesson in training begins with the leader: nobody else in the party can be pressed.</summary>
    public void BeginTraining()
    {
        TrainingTutorialManager? training = TrainingTutorialManager.pInstance;
        if (training != null)
        {
            TrainingTutorialManager.ReturnTo(TrainingTutorialManager.CARD, _PartyCards.FirstOrDefault());
            HoldOtherUses(training);
            _PartyCards.Skip(1).ToList().ForEach(place => training.Hold(place, WidgetState.DISABLED));
        }
    }

    /// <summary>The screen is there: a lesson that leads to it goes on.</summary>
    private void PrepareTutorials()
    {
        BeginTraining();
        if (AscendTutorialManager.pInstance != null)
        {
            AscendTutorialManager.pInstance.ReturnToTeam();
            HoldOtherUses(AscendTutorialManager.pInstance);
        }
    }

    /// <summary>A tap on a card shows it, and neither sells it nor changes the party.</summary>
    private void HoldOtherUses(PointerTutorial lesson)
    {
        lesson.Hold(_EditPartyBtn);
        lesson.Hold(_SellBtn);
    }
}
