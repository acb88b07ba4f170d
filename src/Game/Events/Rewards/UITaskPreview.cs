using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Row for a mission, an achievement or the large box, with its description, progress and rewards.</summary>
public class UITaskPreview : UIWidget
{
    public UIWidget? _Icon;
    public UIWidget? _IconBg;
    public UIWidget? _TitleWidget;
    public UIWidget? _DescriptionWidget;
    public UIProgressBar? _ProgressBar;
    public UIRewardsPreview? _RewardsPreview;
    public UIWidget? _ClaimBtn;
    public UIWidget? _SwapBtn;

    /// <summary>Counts down to the next mission.</summary>
    public UIWidget? _RefreshTimer;

    /// <summary>Shown while the mission is paused.</summary>
    public UIWidget? _NextTaskWidget;

    /// <summary>Shown if nothing is left to do.</summary>
    public UIWidget? _DoneMark;

    /// <summary>Whether the reward can be claimed.</summary>
    private bool mInStatus;

    /// <summary>Whether the task is complete and its reward was claimed.</summary>
    public bool IsClaimed => !mInStatus && _ProgressBar!.pProgress >= 1f;

    /// <summary>Shows a mission.</summary>
    public void SetUpWidget(DailyMissionTask mission, List<DailyMissionInfo> icons)
    {
        _TitleWidget!.pText = mission._TaskData?._TitleLocaleText.GetLocalizedString() ?? "";
        _DescriptionWidget!.pText = mission.GetDescription();
        _Icon!.pSprite = icons.Find(info => info._TaskType == mission._TaskData?._TaskType)?._Icon;
        _RewardsPreview!.SetUpDailyTask(mission);
        _ClaimBtn!.pData = mission;
        _SwapBtn!.pData = mission;
        RewardManager.GetDailyTaskCooldown(mission);
        mInStatus = !mission.pIsOnCooldown && MissionRows.IsClaimable(mission);
        ShowProgress(mission.pTotalCounter, mission._AchievementInfo?.pTargetValue ?? 0);
        RefreshDailyTaskAfterClaim(!mission.pIsOnCooldown);
    }

    /// <summary>Shows an achievement.</summary>
    public void SetUpWidget(AchievementTitleInfo entry)
    {
        AchievementInfoData? level = entry.GetShownLevel();
        _TitleWidget!.pText = level?._TitleText.GetLocalizedString() ?? "";
        _DescriptionWidget!.pText = level?._DescriptionText.GetLocalizedString() ?? "";
        _Icon!.pSprite = entry._Icon;
        mInStatus = entry.pAchievementTaskInfo is { } info && RedeemableAchievements.GetRedeemStatus(info) == RedeemStatus.Available;
        ShowProgress(entry.pAchievementTaskInfo?.pCounter ?? 0, entry.pAchievementTaskInfo?.pTargetValue ?? 0);
        _ProgressBar!.pVisible = !IsClaimed && !mInStatus;
        _DoneMark!.pVisible = IsClaimed;
        _ClaimBtn!.pData = entry;
        _ClaimBtn.pVisible = mInStatus;
        _SwapBtn!.pVisible = false;
        _RewardsPreview!.SetUpAchievement(entry);
    }

    /// <summary>Shows the mission if <paramref name="active"/> is true, otherwise the countdown to the next one.</summary>
    public void RefreshDailyTaskAfterClaim(bool active)
    {
        foreach (UIWidget? part in (ReadOnlySpan<UIWidget?>)[_Icon, _IconBg, _TitleWidget, _DescriptionWidget])
        {
            part!.pVisible = active;
        }
        _RewardsPreview!.pVisible = active && _RewardsPreview.pHasRewards;
        _ProgressBar!.pVisible = active && !mInStatus;
        _ClaimBtn!.pVisible = active && mInStatus;
        _SwapBtn!.pVisible = active && !mInStatus && RewardManager.IsSwapTaskOnCooldown();
        _NextTaskWidget!.pVisible = !active;
        _RefreshTimer!.pVisible = !active;
        pState = active ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
    }

    /// <summary>Shows the swap button if swapping is allowed and the mission is neither complete nor paused.</summary>
    public void ShowSwapButton(bool isAllowed) => _SwapBtn!.pVisible = isAllowed && !_ClaimBtn!.pVisible && !_RefreshTimer!.pVisible;

    private void ShowProgress(int count, int target) => _ProgressBar!.ShowCount(Math.Min(count, target), target);
}

/// <summary>Icon for one kind of missions.</summary>
public class DailyMissionInfo
{
    public TaskType _TaskType;
    public Sprite? _Icon;
}
