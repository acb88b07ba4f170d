using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Tutorials that lead through the team screen.
public partial class UICharacterInventory
{
    /// <summary>Continues a tutorial when the character's details have opened.</summary>
    public void ContinueTutorials()
    {
        TrainingTutorialManager? training = TrainingTutorialManager.pInstance;
        if (training != null)
        {
            training.UnlockAll();
            TrainingTutorialManager.Advance(TrainingTutorialManager.CARD);
        }
        AscendTutorialManager? ascension = AscendTutorialManager.pInstance;
        if (ascension != null && ascension.pTarget != null && ascension.pTarget.pData == CharacterTrainingManager.pInstance!.pCurrentCharacterItem)
        {
            // The player may have clicked the leader's card in the party instead of the one in the list.
            AscendTutorialManager.Advance(AscendTutorialManager.CARD);
        }
        AscendTutorialManager.Advance(AscendTutorialManager.CARD_CLICKED);
    }

    /// <summary>Starts the tutorial for training at the leader's card. The other party members are disabled.</summary>
    public void BeginTraining()
    {
        TrainingTutorialManager? training = TrainingTutorialManager.pInstance;
        if (training != null)
        {
            TrainingTutorialManager.ReturnTo(TrainingTutorialManager.CARD, _PartyCards.FirstOrDefault());
            DisableOtherActions(training);
            _PartyCards.Skip(1).ToList().ForEach(card => training.LockWidget(card, WidgetState.DISABLED));
        }
    }

    /// <summary>Continues a tutorial that has led to this screen.</summary>
    private void PrepareTutorials()
    {
        BeginTraining();
        if (AscendTutorialManager.pInstance != null)
        {
            AscendTutorialManager.pInstance.ReturnToTeam();
            DisableOtherActions(AscendTutorialManager.pInstance);
        }
    }

    /// <summary>Disables editing and selling, so that a tap on a card only shows its details.</summary>
    private void DisableOtherActions(PointerTutorial tutorial)
    {
        tutorial.LockWidget(_EditPartyBtn);
        tutorial.LockWidget(_SellBtn);
    }
}
