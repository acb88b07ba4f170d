/*
 * Builds a calendar with one item per bonus day, counts down to the end of the day and sends the
 * claim for today's bonus. Show requests the screen, and Init fills it before the timer first
 * runs. A click leads through Claim to DailyBonusClaim, and a successful response to
 * OnBonusClaimed, which records the day and shows the rewards. mEndOfDay ties these together: it
 * is the target of the countdown and also identifies the stored request.
 */
using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Calendar of the login bonus, in which the player can claim today's.</summary>
public class UIDailyBonus : UI
{
    public UIWidget _TimeLeftWidget;
    public UIMenu _UIMenu;
    public LocaleString _ClaimRewardText = new("Claim Reward in {0}");
    public LocaleString _NextRewardText = new("Next reward will be available in  {0}");
    public Sprite _GemsIcon;
    public Sprite _CoinsIcon;
    public UIWidget? _DescriptionWidget;
    public LocaleString _DescriptionText = new();
    public LocaleString _DayCount = new("Day: {0}");
    public LocaleString _GemsCount = new("Gems: {0}");
    public LocaleString _CoinsCount = new("Coins: {0}");
    public float _RefreshTimer = 1f;

    private const string mPath = "RS_DATA/pfuimonthlybonus/PfUIMonthlyBonus";

    /// <summary>
    /// End of the day for which the calendar was filled. It is part of the request's identity, so
    /// it must not change between a claim and its retry.
    /// </summary>
    private DateTime mEndOfDay;
    private long mLastSecond;
    /// <summary>
    /// Kept because Fill needs it again when the calendar is rebuilt for a new day.
    /// </summary>
    private bool mShowCloseBtn;
    /// <summary>
    /// Set by the first claim and not set back here. It blocks further clicks and keeps UpdateTimer
    /// from replacing the items while a response is awaited.
    /// </summary>
    private bool mIsClaimed;

    /// <summary>Raised when the calendar has closed or could not be opened.</summary>
    public static event Action? OnExit;

    /// <summary>
    /// OnExit is also raised when the request is given up, so that listeners waiting for the
    /// calendar can go on.
    /// </summary>
    public static void Show(bool inCloseBtnStatus) =>
        ScreenRequest.For<UIDailyBonus>(mPath, calendar => calendar.Init(inCloseBtnStatus), onGivenUp: static () => OnExit?.Invoke()).Send();

    public void Exit()
    {
        Dismiss();
        OnExit?.Invoke();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Exit();
        }
        else if (!mIsClaimed && widget.pParentWidget is UIDailyBonusItem { pData: DailyBonus day } item && widget == item._ClaimButton)
        {
            Claim(day, item, DailyBonusAndPromo.pToday);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ServerTime.IsUpdateDue(ref mLastSecond, _RefreshTimer))
        {
            UpdateTimer();
        }
    }

    private void Init(bool showCloseButton)
    {
        SetExclusive();
        mShowCloseBtn = showCloseButton;
        // Must come before UpdateTimer: it sets mEndOfDay, whose default value would look like a
        // day that is long over.
        Fill();
        UpdateTimer();
    }

    private void Fill()
    {
        // Updates the day, because the game may have been open since yesterday.
        DailyBonusAndPromo.pInstance?.GetDayCount();
        // Counts an unanswered claim of an earlier day for the streak before the button and the
        // items below read it.
        DailyBonusClaim.FinishEarlierDay();
        // Claiming closes the screen; without a bonus to claim the player needs the back button.
        _BackButton!.pVisible = mShowCloseBtn || DailyBonusAndPromo.pInstance?.GetBonusInfoForToday() is null;
        if (!DailyBonusAndPromo.pIsReady || DailyBonusAndPromo.pInstance is not { } bonus)
        {
            VlxDebug.LogError("Daily Bonus not found!");
            return;
        }
        SetText(_DescriptionWidget, _DescriptionText.GetLocalizedString().Replace("{0}", $"{bonus.MaxDayCount}"));
        UIDailyBonusItem? firstUnclaimed = null;
        for (int day = 1; day <= bonus.MaxDayCount; day++)
        {
            if (DailyBonusAndPromo.GetBonusInfo(day) is { } info)
            {
                var item = (UIDailyBonusItem)_UIMenu.AddWidget($"Day{day}")!;
                item.pData = info;
                // Must be set before SetUp, which returns at once without it.
                item.pUIDailyBonus = this;
                item.SetUp(info);
                // SetUp gives DISABLED only to claimed days. With days 1 to 4 claimed, the menu
                // scrolls to day 5.
                if (firstUnclaimed == null && item.pState != WidgetState.DISABLED)
                {
                    firstUnclaimed = item;
                }
            }
        }
        _UIMenu.BringIntoView(firstUnclaimed);
        // DailyBonusClaim gets the claimed date back by subtracting one day, so this has to stay
        // exactly one day after pToday.
        mEndOfDay = DailyBonusAndPromo.pToday.AddDays(1);
    }

    /// <summary>Claims the bonus. The day is marked as claimed once the server has responded; repeated requests are paid only once.</summary>
    /// <param name="date">Day on which the player claimed the bonus; the response may arrive on the next one.</param>
    private void Claim(DailyBonus day, UIDailyBonusItem item, DateTime date)
    {
        // Set before the request goes out, so that a second click can't start another claim.
        mIsClaimed = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        DailyBonusClaim.Send(
            day.AchID,
            (_, serviceEvent, _, response, _) =>
            {
                if (!serviceEvent.IsFinal())
                {
                    return;
                }
                // Comes before the check of the screen, because the loading gear would otherwise
                // stay if the screen was destroyed meanwhile.
                UICursorManager.ShowExclusiveLoadingGear(false);
                if (this == null)
                {
                    return;
                }
                if (response is AchievementReward[] rewards)
                {
                    OnBonusClaimed(day, item, date, rewards);
                }
                else
                {
                    // The retry passes the same bonus and mEndOfDay, so it has the same occasion
                    // and DailyBonusClaim can repeat the stored request.
                    RetryDialog.Ask(() => Claim(day, item, date), Exit, RetryDialog.RewardText);
                }
            },
            mEndOfDay);
    }

    private void OnBonusClaimed(DailyBonus day, UIDailyBonusItem item, DateTime date, AchievementReward[] rewards)
    {
        // Has to precede Finish, which saves the player's data and then deletes the request. In
        // the other order the request could be gone without the claim being recorded.
        DailyBonusAndPromo.pInstance?.UpdateLastPlayedData(date, day.Day);
        DailyBonusClaim.Finish(mEndOfDay);
        item.ShowClaimState(isClaimable: false, isDone: true);
        if (rewards.Length == 0)
        {
            // The bonus was already claimed, perhaps on another device.
            _BackButton!.pVisible = true;
            return;
        }
        // The screen is only hidden while the rewards are shown, which also stops UpdateTimer;
        // Exit closes it afterwards.
        pVisible = false;
        UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, Exit);
    }

    private void UpdateTimer()
    {
        if (!DailyBonusAndPromo.pIsReady || !pVisible || DailyBonusAndPromo.pInstance is not { } bonus)
        {
            return;
        }
        // The current time is converted from UTC to Pacific time, in which the end of the day is
        // measured.
        double secondsLeft = ServerTime.GetSecondsLeft(mEndOfDay, Utilities.GetPSTTimeFromUTC(ServerTime.pCurrentTime));
        if (secondsLeft > 0)
        {
            LocaleString text = bonus.GetBonusInfoForToday() is null ? _NextRewardText : _ClaimRewardText;
            _TimeLeftWidget.pText = text.GetLocalizedString().Replace("{0}", GameUtilities.GetTimerString(secondsLeft, useFullFormat: true, showDays: true));
        }
        else if (!mIsClaimed)
        {
            // The day ended with the calendar open. The old items go first, since Fill only adds
            // new ones; it also moves mEndOfDay on, so the countdown restarts.
            _UIMenu.ClearChildren();
            Fill();
        }
    }
}
