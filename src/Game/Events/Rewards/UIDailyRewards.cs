/*
 * Connects the daily rewards screen to the manager's events and shows the missions as rows. While
 * enabled, it rebuilds the rows whenever the missions, the achievement status or the reported
 * steps change, and passes the cooldown events to the timers. Clicks are sorted by the data of the
 * widget: a chest step goes to ClaimStep, a mission to RewardClaims or to the manager for a swap.
 */
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the steps of the daily chest and the missions.</summary>
public partial class UIDailyRewards : UI
{
    public UIMenu _UIMenu;
    public List<DailyMissionInfo> _DailyTaskInfo = [];

    private static RewardManager? pManager => RewardManager.pInstance;

    /// <summary>Rebuilds the list of missions.</summary>
    public void SetupMissions(List<DailyMissionTask> missions)
    {
        _UIMenu.ClearChildren();
        foreach (DailyMissionTask mission in missions)
        {
            // A mission without task data gets no row, so FindRow returns null for it.
            if (mission._TaskData is { } row)
            {
                var preview = (UITaskPreview)_UIMenu.AddWidget(row._TaskSubType.ToString())!;
                // FindRow looks for this same object to match a timer event to its row.
                preview.pData = mission;
                preview.SetUpWidget(mission, _DailyTaskInfo);
            }
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Without a manager nothing is subscribed or drawn until the screen is enabled again.
        if (pManager == null)
        {
            return;
        }
        pManager.OnDailyRewardCooldown += ShowStepTimer;
        pManager.OnLootBoxCooldown += ShowRefreshTimer;
        pManager.OnDailyRewardReady += OnStepReady;
        pManager.OnDailyTaskCooldown += ShowMissionTimer;
        pManager.OnSwapTaskCoolDown += ShowSwapButtons;
        pManager.OnMissionsChanged += ShowMissions;
        RedeemableAchievements.OnGetAchievmentStatus += ShowMissions;
        MissionSteps.OnReported += ShowMissions;
        // The events only report changes, so the present state is drawn once here.
        SetUpDailyRewards();
        ShowMissions();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (pManager != null)
        {
            pManager.OnDailyRewardCooldown -= ShowStepTimer;
            pManager.OnLootBoxCooldown -= ShowRefreshTimer;
            pManager.OnDailyRewardReady -= OnStepReady;
            pManager.OnDailyTaskCooldown -= ShowMissionTimer;
            pManager.OnSwapTaskCoolDown -= ShowSwapButtons;
            pManager.OnMissionsChanged -= ShowMissions;
        }
        // These two events don't belong to the manager, so they are released even if it is gone;
        // otherwise they would keep calling this screen. Removing a handler that was never added
        // does nothing.
        RedeemableAchievements.OnGetAchievmentStatus -= ShowMissions;
        MissionSteps.OnReported -= ShowMissions;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // The index that SetUpDailyRewards stored. Mission buttons carry their mission instead and
        // must have the row as parent, or the click is ignored.
        if (widget.pData is int step)
        {
            ClaimStep(step);
        }
        else if (widget.pData is DailyMissionTask mission && widget.pParentWidget is UITaskPreview row)
        {
            if (widget == row._ClaimBtn)
            {
                RewardClaims.Claim(mission);
            }
            else if (widget == row._SwapBtn)
            {
                pManager!.OnSwapDailyTask(mission);
            }
        }
    }

    private void ShowMissions()
    {
        // A destroyed screen hears events until the end of the frame.
        if (this != null && pManager != null && pManager.GetActiveMissionTasks() is { } missions)
        {
            SetupMissions(missions);
        }
    }

    private UITaskPreview? FindRow(DailyMissionTask mission) => _UIMenu.pChildWidgets.Find(row => row.pData == mission) as UITaskPreview;

    private void ShowMissionTimer(double seconds, DailyMissionTask mission)
    {
        UITaskPreview? row = FindRow(mission);
        // The row can be missing, and at zero the last text stays until the rows are rebuilt.
        if (row != null && seconds > 0)
        {
            row._RefreshTimer!.pText = GameUtilities.GetTimerString(seconds, useFullFormat: false);
        }
    }

    /// <summary>
    /// The cast holds because SetupMissions fills the menu only with UITaskPreview rows.
    /// </summary>
    private void ShowSwapButtons(bool isAllowed) => _UIMenu.pChildWidgets.ForEach(row => ((UITaskPreview)row).ShowSwapButton(isAllowed));
}
