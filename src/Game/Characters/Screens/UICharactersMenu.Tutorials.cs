using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The lessons that lead to a card of the list.
public partial class UICharactersMenu
{
    /// <summary>The card with which the player is to train somebody, once it has been found.</summary>
    private UserItemData? mTrainingCard;

    /// <summary>The panel for evolving shows helpers, too, but not those of the lesson.</summary>
    private static bool IsTraining => TrainingTutorialManager.pInstance != null && TrainingTutorialManager.pInstance.GetStepName() == TrainingTutorialManager.HELPER
        && CharacterTrainingManager.pInstance!.pType == TrainingType.TRAIN;

    private static bool IsAscending => AscendTutorialManager.pInstance != null && AscendTutorialManager.pInstance.GetStepName() is AscendTutorialManager.TEAM or AscendTutorialManager.CARD;

    /// <summary>Points at the card with which a lesson goes on, and lets no other be pressed.</summary>
    private void PointTutorialAt(UIWidget row, bool isInParty)
    {
        if (IsTraining)
        {
            if (isInParty || row.pState == WidgetState.DISABLED || (mTrainingCard is not null && mTrainingCard != row.pData))
            {
                TrainingTutorialManager.pInstance!.Hold(row, WidgetState.DISABLED, after: row.pState);
                return;
            }
            mTrainingCard = (UserItemData)row.pData!;
            TrainingTutorialManager.pInstance!.HoldStill(pScrollRect);
            TrainingTutorialManager.PointAt(row);
        }
        else if (IsAscending && mPositions.GetValueOrDefault((UserItemData)row.pData!) == 0 && row.pState != WidgetState.DISABLED)
        {
            // A list that is filled anew may show the card elsewhere.
            AscendTutorialManager.pInstance!.HoldStill(pScrollRect);
            AscendTutorialManager.pInstance.pTarget = row;
            AscendTutorialManager.Advance(AscendTutorialManager.TEAM);
        }
    }

    private static void DisableForTutorial(UIWidget row)
    {
        if (IsAscending)
        {
            row.pState = WidgetState.DISABLED;
        }
    }

    /// <summary>The lesson in ascending goes on with the card that it shows, and no other.</summary>
    private static void AdvanceTutorial(UIWidget card)
    {
        if (AscendTutorialManager.pInstance != null && AscendTutorialManager.pInstance.pTarget == card)
        {
            AscendTutorialManager.Advance(AscendTutorialManager.CARD);
        }
    }
}
