using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>A row that tells of something to do: what it is, how far it is, and what it brings.</summary>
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

    /// <summary>Seen while the mission rests.</summary>
    public UIWidget? _NextTaskWidget;

    /// <summary>Seen when nothing is left to do.</summary>
    public UIWidget? _DoneMark;

    /// <summary>Whether the reward waits.</summary>
    private bool mInStatus;

    /// <summary>Everything was done and fetched.</summary>
    public bool IsClaimed => !mInStatus && _ProgressBar!.pProgress >= 1f;

    /// <summary>Tells of a mission.</summary>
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

    /// <summary>Tells of an achievement.</summary>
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

    /// <summary>Shows a mission, or that another one will come in its place.</summary>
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

    /// <summary>Missions can be swapped now, or not yet.</summary>
    public void ShowSwapButton(bool isAllowed) => _SwapBtn!.pVisible = isAllowed && !_ClaimBtn!.pVisible && !_RefreshTimer!.pVisible;

    private void ShowProgress(int count, int target) => _ProgressBar!.ShowCount(Math.Min(count, target), target);
}

/// <summary>The picture of a family of missions.</summary>
public class DailyMissionInfo
{
    public TaskType _TaskType;
    public Sprite? _Icon;
}
