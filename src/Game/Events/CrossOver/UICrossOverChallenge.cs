/*
 * Presents one challenge of the week as a list row and works out which of its panels and buttons
 * may be seen. Setup binds the row to a screen, a task and an index and writes the fixed texts,
 * then calls UpdateQuest. UpdateQuest reads the remaining times from the manager, has GetStatus
 * turn them into a single status, and derives the visibility of the status panels from it. It can
 * be called again at any time after Setup, as the manager does once a reward is claimed.
 */
using Veltrix.Ui;

namespace Brindlemoor.Events;

public enum QUEST_STATUS
{
    NONE,
    IN_PROGRESS,
    LOCKED,
    EXPIRED,
    COMPLETED,
    CLAIMED,
}

/// <summary>Row for one challenge in the list of the week.</summary>
public class UICrossOverChallenge : UIWidget
{
    public UIWidget _Title;
    public UIWidget _Description;
    public UIWidget _ClaimedWidget;
    public UIWidget _InProgressWidget;
    public UIWidget _ExpiredWidget;

    /// <summary>Shows the task on the expired panel, which hides the description.</summary>
    public UIWidget _ExpiredTask;
    public UIWidget _LockedWidget;
    public UIWidget _CompletedWidget;

    /// <summary>Completes an expired challenge for gems.</summary>
    public UIWidget _ExpiredButton;
    public UIWidget _ClaimExpiredButton;
    public UIWidget _LockedTimerWidget;

    /// <summary>Shown while the grand challenge is locked because others are not done.</summary>
    public UIWidget _GrandQuestLockedWidget;
    public UIWidget _CrownWidget;
    public UIProgressBar _Progressbar;
    public UIWidget _SwapBtn;
    public UIRewardsPreview _BRMPreview;

    private int mIndex = -1;
    private DailyMissionTask mTask;
    private UIQuellaraCrossOver mUIQuellaraCrossOver;

    /// <summary>
    /// Result of the latest UpdateQuest; it does not change by itself when a timer runs out.
    /// </summary>
    public QUEST_STATUS pCurrentStatus { get; private set; }

    private static CrossOverEventManager pManager => CrossOverEventManager.pInstance!;

    /// <summary>
    /// The last challenge of the week is the grand one. Without active challenges the count is
    /// null, so this is false.
    /// </summary>
    private bool pIsLast => mIndex + 1 == pManager.pActiveMissions?._ActiveMissions.Count;

    /// <param name="left">Seconds until the challenge ends.</param>
    /// <param name="untilUnlock">Seconds until the previous challenge ends.</param>
    /// <param name="waits">Whether this is the grand challenge and others are not done yet.</param>
    public static QUEST_STATUS GetStatus(double left, double untilUnlock, DailyMissionTask task, bool isRedeemable, bool waits) =>
        !task.pTaskActive && (untilUnlock > 0 || left > 0) ? QUEST_STATUS.LOCKED
        : left <= 0 ? task.pClaimed ? QUEST_STATUS.CLAIMED : QUEST_STATUS.EXPIRED
        : waits && !task.pClaimed ? QUEST_STATUS.LOCKED
        : isRedeemable ? QUEST_STATUS.COMPLETED
        : task.pClaimed ? QUEST_STATUS.CLAIMED : QUEST_STATUS.IN_PROGRESS;

    public void Setup(UIQuellaraCrossOver screen, DailyMissionTask task, int index, string inTitleText)
    {
        (mUIQuellaraCrossOver, mTask, mIndex) = (screen, task, index);
        string title = task._TaskData?._TitleLocaleText.GetLocalizedString() ?? "";
        // pIsLast reads mIndex, so the fields have to be assigned first. With the title text
        // "Challenge", index 0 gives "Challenge 1: ..." while the grand challenge gets no number.
        _Title.pText = pIsLast ? $"{inTitleText.Trim()} {title}" : $"{inTitleText.Trim()} {index + 1}: {title}";
        _Description.pText = task.GetDescription();
        string unlocks = screen._UnlocksText.GetLocalizedString();
        _LockedWidget.pText = pIsLast
            ? $"{screen._GrandEventTitleText.GetLocalizedString()} {unlocks}"
            : $"{screen.GetEventTitleText().Trim()} {index + 1} {unlocks}";
        _GrandQuestLockedWidget.pText = screen._GrandQuestText.GetLocalizedString();
        _ExpiredWidget.pText = screen.GetEventExpiredTitleText();
        _ExpiredTask.pText = _Description.pText;
        _BRMPreview.SetUpDailyTask(task);
        foreach (UIWidget button in (ReadOnlySpan<UIWidget>)[_SwapBtn, _ExpiredButton, _ClaimExpiredButton, _CompletedWidget])
        {
            // Each button carries the task, so that a click on it can be traced back to its
            // challenge.
            button.pData = task;
        }
        UpdateQuest();
    }

    public void UpdateQuest()
    {
        double left = pManager.GetRemainingTimeForEvent(mIndex);
        // The first challenge has no predecessor to wait for, so its own remaining time stands in.
        double untilUnlock = mIndex > 0 ? pManager.GetRemainingTimeForEvent(mIndex - 1) : left;
        bool isRedeemable = MissionRows.IsClaimable(mTask);
        bool waits = pIsLast && !mUIQuellaraCrossOver.AllQuestClaimed();
        // For an active, unclaimed task with 3600 seconds left the result is IN_PROGRESS, or
        // COMPLETED if its reward is redeemable. At -1 seconds it is EXPIRED even if redeemable,
        // which is why the two expired buttons below also check isRedeemable.
        pCurrentStatus = GetStatus(left, untilUnlock, mTask, isRedeemable, waits);
        ShowProgress(isRedeemable);
        _InProgressWidget.pVisible = pCurrentStatus == QUEST_STATUS.IN_PROGRESS;
        _InProgressWidget.pText = GameUtilities.GetTimerString(Math.Max(left, 0), true, true, true);
        // A locked row shows either this panel with its timer or the grand challenge's panel,
        // never both. While other challenges are open, a countdown would promise an unlock that
        // time alone does not bring.
        _LockedWidget.pVisible = pCurrentStatus == QUEST_STATUS.LOCKED && !waits;
        _LockedTimerWidget.pVisible = _LockedWidget.pVisible;
        _LockedTimerWidget.pText = GameUtilities.GetTimerString(Math.Max(untilUnlock, 0), true, true, true);
        _GrandQuestLockedWidget.pVisible = pCurrentStatus == QUEST_STATUS.LOCKED && waits;
        _ExpiredWidget.pVisible = pCurrentStatus == QUEST_STATUS.EXPIRED;
        _Description.pVisible = pCurrentStatus != QUEST_STATUS.EXPIRED;
        // A challenge that was finished in time but not claimed keeps its reward after it expires,
        // so it gets the claim button instead of the one that costs gems.
        _ExpiredButton.pVisible = pCurrentStatus == QUEST_STATUS.EXPIRED && !isRedeemable;
        // The price stays blank until the manager has loaded the store item.
        _ExpiredButton.pText = $"{pManager.GetCompletionItem(mTask)?.FinalCashCost}";
        _ClaimExpiredButton.pVisible = pCurrentStatus == QUEST_STATUS.EXPIRED && isRedeemable;
        _CompletedWidget.pVisible = pCurrentStatus == QUEST_STATUS.COMPLETED;
        _ClaimedWidget.pVisible = pCurrentStatus == QUEST_STATUS.CLAIMED;
        _CrownWidget.pVisible = pIsLast;
        _SwapBtn.pVisible = pCurrentStatus == QUEST_STATUS.IN_PROGRESS;
        // The key holds the code of the challenge that was last swapped in, so that replacement
        // can't be swapped again.
        _SwapBtn.pState = GamePairData.pPairData?.GetStringValue(CrossOverEventManager.SWAPPED_KEY, "") == mTask._TaskCode
            ? WidgetState.DISABLED
            : WidgetState.INTERACTIVE;
    }

    /// <summary>Shows a full bar once the reward is available or claimed, because the server no longer has the progress then.</summary>
    private void ShowProgress(bool isRedeemable)
    {
        int target = mTask._AchievementInfo?.pTargetValue ?? 0;
        // The count is capped at the target: 7 of 5 is shown as 5 of 5. A claimed task with a
        // counter of 0 also shows 5 of 5.
        int count = mTask.pClaimed || isRedeemable ? target : Math.Min(mTask.pTotalCounter, target);
        _Progressbar.ShowCount(count, target);
    }
}
