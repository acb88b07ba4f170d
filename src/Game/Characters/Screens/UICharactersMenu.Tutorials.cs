using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// The lessons that lead to a card of the list.
public partial class UICharactersMenu
{
    private const string TRAINING_STEP = "SelectTrainingPet";

    /// <summary>The card that the player is to train has been found.</summary>
    private bool mShowTrainCharacter;

    private static bool IsTraining => TrainingTutorialManager.pOpen is var lesson && lesson != null && lesson.GetStepName() == TRAINING_STEP;

    private static bool IsAscending => AscendTutorialManager.pOpen is var lesson && lesson != null && lesson.GetStepName() is AscendTutorialManager.TEAM or AscendTutorialManager.CARD;

    /// <summary>Points at the card with which a lesson goes on, and lets no other be pressed.</summary>
    private void PointTutorialAt(UIWidget row, bool isInParty)
    {
        if (IsTraining)
        {
            if (isInParty || row.pState == WidgetState.DISABLED || mShowTrainCharacter)
            {
                row.pState = WidgetState.DISABLED;
                return;
            }
            mShowTrainCharacter = true;
            if (_VerticalScrollbar != null)
            {
                _VerticalScrollbar.Owner.IsActive = false;
            }
            TrainingTutorialManager.PointAt(row);
        }
        else if (IsAscending && mPositions.GetValueOrDefault((UserItemData)row.pData!) == 0 && row.pState != WidgetState.DISABLED)
        {
            // A list that is filled anew may show the card elsewhere.
            AscendTutorialManager.pInstance!.pTarget = row;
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
