using System.Globalization;

namespace Brindlemoor.Events;

// What a tap on a challenge would cost or throw away is asked first: its buttons are small.
public partial class CrossOverEventManager
{
    /// <summary>{0} is the challenge, {1} how far the player is.</summary>
    public LocaleString _SwapQuestion = new("Do you want another challenge instead of “{0}”? What you have done for it ({1}) will be lost.");

    /// <summary>The same when nothing was done yet.</summary>
    public LocaleString _SwapUnbegunQuestion = new("Do you want another challenge instead of “{0}”?");

    /// <summary>{0} is the challenge, {1} the price in gems.</summary>
    public LocaleString _CompleteQuestion = new("Finish “{0}” for {1} gems, and get its reward?");

    private DailyMissionTask? mAsked;

    /// <summary>What was asked about; none when its week has ended before the answer.</summary>
    private DailyMissionTask? pAsked => mAsked is null ? null : MissionKey.Of(mAsked).Find();

    /// <summary>The answer to the question about another challenge, of which only that of the day can be swapped.</summary>
    public void SwapAskedChallenge()
    {
        if (pAsked is { pTaskActive: true } challenge)
        {
            OnHandleSwapTask(challenge);
        }
    }

    /// <summary>The answer to the question about the gems.</summary>
    public void CompleteAskedChallenge()
    {
        if (pAsked is { } challenge)
        {
            OnHandlePurhcaseQuest(challenge);
        }
    }

    private void AskToSwap(DailyMissionTask challenge)
    {
        int done = challenge.pTotalCounter;
        Ask(done > 0 ? _SwapQuestion : _SwapUnbegunQuestion, challenge, $"{done}/{challenge._AchievementInfo?.pTargetValue}", nameof(SwapAskedChallenge));
    }

    private void AskToComplete(DailyMissionTask challenge)
    {
        if (GetCompletionItem(challenge) is { } item && CommonInventoryData.pInstance.GetQuantity(item.ItemID) == 0 && Money.pCashCurrency >= item.FinalCashCost)
        {
            Ask(_CompleteQuestion, challenge, $"{item.FinalCashCost}", nameof(CompleteAskedChallenge));
        }
        else
        {
            // It is paid already, or the player is told what is missing.
            OnHandlePurhcaseQuest(challenge);
        }
    }

    private void Ask(LocaleString question, DailyMissionTask challenge, string figure, string yesMessage)
    {
        mAsked = challenge;
        string text = string.Format(CultureInfo.InvariantCulture, question.GetLocalizedString(), challenge._TaskData?._TitleLocaleText.GetLocalizedString(), figure);
        GameUtilities.DisplayGenericDB("PfUIGenericDB", text, "", Owner, null, yesMessage, "No");
    }
}
