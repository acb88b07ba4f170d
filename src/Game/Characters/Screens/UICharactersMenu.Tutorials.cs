using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Tutorials that lead to a card of the list.
public partial class UICharactersMenu
{
    /// <summary>Card that the player must use in the tutorial for training; null until it is found.</summary>
    private UserItemData? mTrainingCard;

    /// <summary>Whether the tutorial for training waits for a card. The panel for ascending also lists cards, but not those of the tutorial.</summary>
    private static bool IsTrainingTutorialActive =>
        TrainingTutorialManager.pInstance != null
            && TrainingTutorialManager.pInstance.GetStepName() == TrainingTutorialManager.HELPER
            && CharacterTrainingManager.pInstance!.pType == TrainingType.TRAIN;

    private static bool IsAscendTutorialActive =>
        AscendTutorialManager.pInstance != null
            && AscendTutorialManager.pInstance.GetStepName() is AscendTutorialManager.TEAM or AscendTutorialManager.CARD;

    /// <summary>Points at the card that the tutorial needs, and disables the others.</summary>
    private void PointTutorialAt(UIWidget row, bool isInParty)
    {
        if (IsTrainingTutorialActive)
        {
            if (isInParty || row.pState == WidgetState.DISABLED || (mTrainingCard is not null && mTrainingCard != row.pData))
            {
                TrainingTutorialManager.pInstance!.LockWidget(row, WidgetState.DISABLED, after: row.pState);
                return;
            }
            mTrainingCard = (UserItemData)row.pData!;
            TrainingTutorialManager.pInstance!.LockScrolling(pScrollRect);
            TrainingTutorialManager.PointAt(row);
        }
        else if (IsAscendTutorialActive && mSortIndices.GetValueOrDefault((UserItemData)row.pData!) == 0 && row.pState != WidgetState.DISABLED)
        {
            // The list may have been filled again and show the card elsewhere.
            AscendTutorialManager.pInstance!.LockScrolling(pScrollRect);
            AscendTutorialManager.pInstance.pTarget = row;
            AscendTutorialManager.Advance(AscendTutorialManager.TEAM);
        }
    }

    private static void DisableForTutorial(UIWidget row)
    {
        if (IsAscendTutorialActive)
        {
            row.pState = WidgetState.DISABLED;
        }
    }

    /// <summary>Continues the tutorial for ascending if its card was clicked.</summary>
    private static void AdvanceTutorial(UIWidget card)
    {
        if (AscendTutorialManager.pInstance != null && AscendTutorialManager.pInstance.pTarget == card)
        {
            AscendTutorialManager.Advance(AscendTutorialManager.CARD);
        }
    }
}
