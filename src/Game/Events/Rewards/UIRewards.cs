/*
 * Shows the current large box with its points, and keeps the counts of waiting rewards up to date.
 * While enabled, the screen listens to the reward manager and to the achievement status, and
 * redraws the part that changed. Gained points instead start the coroutine UpdateParentLootBox,
 * which animates them and then shows the saved state, or its own end value if more points have
 * come meanwhile. Closing and claiming are only raised as events, and a click on a tab sets the
 * manager's current tab.
 */
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The rewards screen: the large box at the top, and below it the daily rewards or the achievements.</summary>
public class UIRewards : UI
{
    public UIDailyRewards _DailyRewardsUI;
    public UIAchievements _AchiementsUI;
    public UIToggleButton _DailiesTab;
    public UIToggleButton _AchievementTab;
    public UIWidget _DailyRewardsCount;
    public UIWidget _AchievementRewardsCount;

    /// <summary>The large box with its title, image, progress bar and claim button.</summary>
    public UITaskPreview _ParentLootBoxWidget;

    /// <summary>Position to which new points fly.</summary>
    public UIWidget _ParentLootBoxBadge;

    /// <summary>Shows the new points while they fly.</summary>
    public UIWidget? _BadgePoints;
    public float _AnimationDelay = 0.5f;
    public float _AnimationDuration = 1.5f;
    public Vector3 _ScalePunch = new(1.5f, 1.5f, 1.5f);
    public int _ScalePunchVibration;
    public float _ScalePunchElasticity = 1f;
    /// <summary>
    /// Divisor for the step that the bar makes in each frame; a larger value fills it more slowly.
    /// </summary>
    public float _ParentLootBoxBarFillDuration = 2f;

    /// <summary>
    /// True from the delay before a flight until the points arrive. Coroutines for later gains wait
    /// for it because they share the one _BadgePoints widget. It is cleared before the bar fills,
    /// so it doesn't cover the filling.
    /// </summary>
    private bool mArePointsFlying;

    /// <summary>Raised when the player wants to leave the screen.</summary>
    public event Action? OnHandleClose;

    /// <summary>Raised with the index of the large box that the player opens.</summary>
    public event Action<int>? OnHandleClaimReward;

    private static RewardManager? pManager => RewardManager.pInstance;

    /// <summary>
    /// Activates the panel of the tab and deactivates the other. OnClick doesn't call this; it only
    /// sets pCurrentTab in the manager.
    /// </summary>
    public void ShowTab(RewardTab tab)
    {
        _DailyRewardsUI.Owner.IsActive = tab == RewardTab.DAILY;
        _AchiementsUI.Owner.IsActive = tab == RewardTab.ACHIEVEMENT;
        (tab == RewardTab.ACHIEVEMENT ? _AchievementTab : _DailiesTab).pChecked = true;
    }

    public void SetUpParentLootBox()
    {
        (int index, int progress) = RewardManager.GetParentLootBoxDetails();
        // If there is no box with this index, the previous title, image, bar and button stay as
        // they are.
        if (RewardManager.GetParentLootBox(index) is { } box)
        {
            _ParentLootBoxWidget._TitleWidget!.pText = box._TitleText.GetLocalizedString();
            _ParentLootBoxWidget._Icon!.pSprite =
                GameData.pInstance!._ParentLootBoxSprites.Find(entry => entry._RarityType == box._ParentLootBoxRarityType)?._Sprite;
            // ShowPoints can hide the claim button but never show it, so ShowClaimButton has to
            // come after it.
            ShowPoints(index, progress);
            ShowClaimButton(index, progress);
        }
    }

    /// <summary>
    /// Without a manager the count is 0, which hides the badge.
    /// </summary>
    public void SetDailyRewardsCount() => ShowCount(_DailyRewardsCount, pManager == null ? 0 : pManager.GetDailyRewardsCount());

    public void SetAchievementRewardsCount() => ShowCount(_AchievementRewardsCount, RewardManager.GetClaimableMissionAchievementCount());

    /// <summary>Shows the new points flying to the box, then fills its bar.</summary>
    public IEnumerator UpdateParentLootBox(int before, int after)
    {
        // Waits until the player has closed the reward and earlier points have arrived.
        yield return Wait.Until(() => _GlobalExclusiveUI == null && !mArePointsFlying);
        // Read after the wait, during which the current box can change. The index is kept to
        // notice a later change at the end.
        int index = RewardManager.GetParentLootBoxDetails().Index;
        if (after > before && _BadgePoints != null)
        {
            mArePointsFlying = true;
            yield return Wait.Seconds(_AnimationDelay);
            // The tween moves the widget itself, so its place is remembered and restored for the
            // next flight.
            Vector3 start = _BadgePoints.pPosition;
            _BadgePoints.pText = $"+{after - before}";
            _BadgePoints.pVisible = true;
            _ParentLootBoxWidget._ClaimBtn!.pState = WidgetState.NOT_INTERACTIVE;
            Tween.PunchScale(_BadgePoints.Owner, _ScalePunch, _AnimationDuration, _ScalePunchVibration, _ScalePunchElasticity);
            Tween.MoveFromHere(_BadgePoints.Owner, _ParentLootBoxBadge.pPosition, _AnimationDuration);
            // Both tweens last equally long, so neither should still be moving the widget when it
            // is put back.
            yield return Wait.Seconds(_AnimationDuration);
            _BadgePoints.pPosition = start;
            _BadgePoints.pVisible = false;
            mArePointsFlying = false;
        }
        int max = RewardManager.GetParentLootBox(index)?._MaxAchievementPoints ?? 0;
        float shown = before;
        // Each step covers only a part of the remaining gap, so the loop stops less than one point
        // before the end; the exact value is shown afterwards. It also stops when the bar is full,
        // and doesn't run if no points were gained or the box is missing.
        for (float fraction = 0f; shown < after - 1 && shown < max;)
        {
            // From 10 to 30 points with 0.1 seconds per frame and a divisor of 2, the fraction is
            // 0.05 and the bar shows 11; in the next frame it is 0.075 and the bar shows 12.425.
            fraction = (fraction + Runtime.Current.Time.Delta) / _ParentLootBoxBarFillDuration;
            shown += (after - shown) * Math.Min(fraction, 1f);
            ShowPoints(index, shown);
            yield return null;
        }
        (int currentIndex, int progress) = RewardManager.GetParentLootBoxDetails();
        if (currentIndex == index && progress > after)
        {
            // The player is still looking at the next reward. Its points are saved, but their animation follows.
            ShowPoints(index, after);
        }
        else
        {
            // The player may have opened the box in the meantime.
            SetUpParentLootBox();
        }
        _ParentLootBoxWidget._ClaimBtn!.pState = WidgetState.INTERACTIVE;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (pManager != null)
        {
            pManager.OnLootBoxPointsGained += OnPointsGained;
            pManager.OnLootBoxChanged += SetUpParentLootBox;
            pManager.OnDailyRewardClaimed += OnDailyRewardChanged;
            pManager.OnDailyRewardReady += OnDailyRewardChanged;
            pManager.OnMissionsChanged += SetDailyRewardsCount;
        }
        RedeemableAchievements.OnGetAchievmentStatus += ShowCounts;
        // Changes made while the screen was disabled raised no handler here, so everything is read
        // afresh.
        SetUpParentLootBox();
        ShowCounts();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Each handler added in OnEnabled has to be removed here; otherwise enabling the screen
        // again would run it twice per event.
        if (pManager != null)
        {
            pManager.OnLootBoxPointsGained -= OnPointsGained;
            pManager.OnLootBoxChanged -= SetUpParentLootBox;
            pManager.OnDailyRewardClaimed -= OnDailyRewardChanged;
            pManager.OnDailyRewardReady -= OnDailyRewardChanged;
            pManager.OnMissionsChanged -= SetDailyRewardsCount;
        }
        // This event is static, so a handler left on it would keep the screen referenced.
        RedeemableAchievements.OnGetAchievmentStatus -= ShowCounts;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            OnHandleClose?.Invoke();
        }
        else if (widget == _DailiesTab || widget == _AchievementTab)
        {
            pManager!.pCurrentTab = widget == _DailiesTab ? RewardTab.DAILY : RewardTab.ACHIEVEMENT;
        }
        else if (widget == _ParentLootBoxWidget._ClaimBtn && widget.pData is int index)
        {
            // The index is the one that ShowClaimButton stored in the button, so it belongs to the
            // box on display.
            OnHandleClaimReward?.Invoke(index);
        }
    }

    private static void ShowCount(UIWidget badge, int count)
    {
        badge.pVisible = count > 0;
        badge.pText = $"{count}";
    }

    private void ShowCounts()
    {
        SetDailyRewardsCount();
        SetAchievementRewardsCount();
    }

    private void OnDailyRewardChanged(int index) => SetDailyRewardsCount();

    private void OnPointsGained(int before, int after)
    {
        // A disabled screen skips the animation; OnEnabled shows the new total later.
        if (IsActiveAndEnabled)
        {
            StartRoutine(UpdateParentLootBox(before, after));
        }
    }

    /// <summary>
    /// Takes a float because the animation passes values between whole points.
    /// </summary>
    private void ShowPoints(int index, float points)
    {
        int max = RewardManager.GetParentLootBox(index)?._MaxAchievementPoints ?? 0;
        UIProgressBar bar = _ParentLootBoxWidget._ProgressBar!;
        // The bar gives way to the button when full: with a maximum of 100 it is visible at 99.6,
        // although its text is already 100/100.
        bar.pVisible = points < max;
        // After several claims the box may be full while the bar still counts up.
        _ParentLootBoxWidget._ClaimBtn!.pVisible &= !bar.pVisible;
        // A missing box has a maximum of 0, which must not become a divisor.
        bar.pProgress = max > 0 ? points / max : 0f;
        bar.pText = $"{(int)MathF.Round(points)}/{max}";
    }

    private void ShowClaimButton(int index, int progress)
    {
        UIWidget button = _ParentLootBoxWidget._ClaimBtn!;
        button.pData = index;
        // For a missing box the limit is int.MaxValue, not 0 as in ShowPoints, so that the button
        // stays hidden.
        button.pVisible = progress >= (RewardManager.GetParentLootBox(index)?._MaxAchievementPoints ?? int.MaxValue);
    }
}
