using System.Globalization;

namespace Brindlemoor.Events;

// Asks the player before a tap on a challenge spends gems or discards progress, because its buttons are small.
public partial class CrossOverEventManager
{
    /// <summary>{0} is the challenge, {1} the player's progress.</summary>
    public LocaleString _SwapQuestion = new("Do you want another challenge instead of “{0}”? What you have done for it ({1}) will be lost.");

    /// <summary>Used instead if the player has no progress yet.</summary>
    public LocaleString _SwapUnbegunQuestion = new("Do you want another challenge instead of “{0}”?");

    /// <summary>{0} is the challenge, {1} the price in gems.</summary>
    public LocaleString _CompleteQuestion = new("Finish “{0}” for {1} gems, and get its reward?");

    private DailyMissionTask? mAskedChallenge;

    /// <summary>The challenge that the dialog asked about; null if its week has ended since.</summary>
    private DailyMissionTask? pAskedChallenge => mAskedChallenge is null ? null : MissionKey.Of(mAskedChallenge).Find();

    /// <summary>Called by the dialog. Swaps the challenge if it is still the current day's, because no other one can be swapped.</summary>
    public void SwapAskedChallenge()
    {
        if (pAskedChallenge is { pTaskActive: true } challenge)
        {
            OnHandleSwapTask(challenge);
        }
    }

    /// <summary>Called by the dialog. Completes the challenge for gems.</summary>
    public void CompleteAskedChallenge()
    {
        if (pAskedChallenge is { } challenge)
        {
            OnHandlePurhcaseQuest(challenge);
        }
    }

    private void AskToSwap(DailyMissionTask challenge)
    {
        int progress = challenge.pTotalCounter;
        Ask(
            progress > 0 ? _SwapQuestion : _SwapUnbegunQuestion,
            challenge,
            $"{GameUtilities.FormatNumber(progress)}/{GameUtilities.FormatNumber(challenge._AchievementInfo?.pTargetValue ?? 0)}",
            nameof(SwapAskedChallenge));
    }

    private void AskToComplete(DailyMissionTask challenge)
    {
        if (GetCompletionItem(challenge) is { } item
            && CommonInventoryData.pInstance.GetQuantity(item.ItemID) == 0
            && Money.pCashCurrency >= item.FinalCashCost)
        {
            Ask(_CompleteQuestion, challenge, $"{item.FinalCashCost}", nameof(CompleteAskedChallenge));
        }
        else
        {
            // Nothing needs to be confirmed: the player already has the item, or is told that gems are missing, or the price has to
            // be loaded first.
            OnHandlePurhcaseQuest(challenge);
        }
    }

    private void Ask(LocaleString question, DailyMissionTask challenge, string detail, string yesMessage)
    {
        mAskedChallenge = challenge;
        string text = string.Format(
            CultureInfo.InvariantCulture, question.GetLocalizedString(), challenge._TaskData?._TitleLocaleText.GetLocalizedString(), detail);
        GameUtilities.DisplayGenericDB("PfUIGenericDB", text, "", Owner, null, yesMessage, GameUtilities.JUST_CLOSE);
    }
}
