/*
 * Lists the enabled achievements as rows and lets the player claim their rewards. BuildRows fills
 * the menu once, and each later status event makes ShowProgress update the same rows in place. A
 * click on a claim button goes through RewardClaims, whose success callback requests the status
 * again, so the refreshed row comes back through ShowProgress.
 */
using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>List of the achievements: those with an unclaimed reward first, completed ones last.</summary>
public class UIAchievements : UI
{
    public UIMenu _Menu;

    /// <summary>Raised when the reward of an achievement was claimed.</summary>
    public event Action<AchievementTitleInfo>? OnClaimAchievement;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        RedeemableAchievements.OnGetAchievmentStatus += ShowProgress;
        if (_Menu.pChildWidgets.Count == 0)
        {
            BuildRows();
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        RedeemableAchievements.OnGetAchievmentStatus -= ShowProgress;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.pData is AchievementTitleInfo entry && widget.pParentWidget is UITaskPreview row && widget == row._ClaimBtn)
        {
            Claim(entry, row);
        }
    }

    /// <summary>
    /// Needs pAchievementTaskInfo, so BuildRows and ShowProgress set it before they call this.
    /// </summary>
    private static bool IsAvailable(AchievementTitleInfo entry) =>
        RedeemableAchievements.GetRedeemStatus(entry.pAchievementTaskInfo!) == RedeemStatus.Available;

    private void BuildRows()
    {
        List<AchievementTitleInfo> entries = [];
        foreach (AchievementTaskInfo info in RedeemableAchievements.pAchievementTaskInfo)
        {
            if (AchievementManager.pInstance!.FindAchievementInfo(info.pAchievementTaskGroupID) is { _Enable: true, _ID: not -1 } entry)
            {
                entry.pAchievementTaskInfo = info;
                entries.Add(entry);
            }
        }
        List<UITaskPreview> completedRows = [];
        // The sort is stable: available entries get 0 and the others 1, and within both groups the
        // order of pAchievementTaskInfo remains.
        foreach (AchievementTitleInfo entry in entries.OrderBy(static entry => IsAvailable(entry) ? 0 : 1))
        {
            var row = (UITaskPreview)_Menu.AddWidget(entry._ID.ToString(CultureInfo.InvariantCulture))!;
            row.SetUpWidget(entry);
            if (row.IsClaimed)
            {
                completedRows.Add(row);
            }
        }
        // Moved only after the loop, so that completed rows don't mix with rows that are still
        // being added.
        completedRows.ForEach(static row => row.Transform.SiblingIndex = int.MaxValue);
    }

    /// <summary>Updates the rows. After a claimed reward, the next one may already be available.</summary>
    private void ShowProgress()
    {
        // The event can still reach a screen that is already destroyed.
        if (this == null)
        {
            return;
        }
        // The menu stays empty if no achievements were known when the screen was enabled, so the
        // first answer builds the rows.
        if (_Menu.pChildWidgets.Count == 0)
        {
            BuildRows();
            return;
        }
        foreach (UITaskPreview row in _Menu.pChildWidgets.Cast<UITaskPreview>())
        {
            if (row._ClaimBtn!.pData is AchievementTitleInfo entry && RedeemableAchievements.FindAchievementInfo(entry._ID) is { } info)
            {
                entry.pAchievementTaskInfo = info;
                // Read before SetUpWidget, which sets the row up anew. Claim hides this button, so
                // if the next level is available when the new status arrives, the row counts as
                // newly available and moves from the end to the top. A row that was available
                // before keeps its place.
                bool wasAvailable = row._ClaimBtn.pVisible;
                row.SetUpWidget(entry);
                if (IsAvailable(entry) && !wasAvailable)
                {
                    row.Transform.SiblingIndex = 0;
                }
            }
        }
    }

    /// <summary>
    /// The callback runs only when the claim returned rewards, and before they are displayed. By
    /// then the row may be destroyed, hence its null check; the event, the shared level and the new
    /// request don't depend on it.
    /// </summary>
    private void Claim(AchievementTitleInfo entry, UITaskPreview row) => RewardClaims.Claim(entry, () =>
    {
        OnClaimAchievement?.Invoke(entry);
        ShareLevel(entry);
        RedeemableAchievements.GetAchievements();
        if (row != null)
        {
            row._ClaimBtn!.pVisible = false;
            row._RewardsPreview!.pVisible = false;
            row.Transform.SiblingIndex = int.MaxValue;
        }
    });

    /// <summary>Stores the next level in the player's shared data, where other players see it.</summary>
    private static void ShareLevel(AchievementTitleInfo entry)
    {
        // An achievement with a single level has no next one to share, so it is skipped, as is one
        // without a shown level.
        if (entry._AchievementInfoData.Length > 1 && entry.GetShownLevel() is { } level)
        {
            PlayerPairData.pPairData?.SetValueAndSave(
                DataManager.ACHIEVEMENT_TASK_CLAIM + entry._ID, level._AchievementInfoID.ToString(CultureInfo.InvariantCulture));
        }
    }
}
