using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The player was among the best of an event: the reward can be fetched here.</summary>
public class UISoloTitanLBRewardsDB : UI
{
    public UIWidget _NameWidget;
    public UIWidget _RankWidget;
    public UIWidget _ClaimBtn;
    public Sprite _CoinsIcon;
    public Sprite _GemsIcon;
    public List<UIWidget> _RewardsWidgets = [];

    private AchievementTaskReward[] mRewards = [];
    private UserAchievementTask? mUserAchievementRedeemableTask;

    /// <summary>The reward was fetched and seen.</summary>
    public event Action? OnRewardsClaimed;

    /// <summary>The player goes on without the reward, which still waits.</summary>
    public event Action? OnRewardsLeft;

    public void SetupUI(AchievementTaskReward[] inRewards, UserAchievementTask inAchievementTask, int inRank, string inName)
    {
        mRewards = inRewards;
        mUserAchievementRedeemableTask = inAchievementTask;
        pVisible = true;
        SetExclusive();
        _NameWidget.pText = inName;
        _RankWidget.pText = $"{inRank}";
        SetupRewards();
    }

    public void SetupRewards() => TitanRewardSlots.Fill(_RewardsWidgets, mRewards, _CoinsIcon, _GemsIcon);

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _ClaimBtn)
        {
            Claim();
        }
    }

    /// <summary>The event is done with once the services have paid. Until then its results come again.</summary>
    private void Claim()
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        RedeemableAchievements.RedeemReward(mUserAchievementRedeemableTask!, rewards =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (this == null)
            {
                return;
            }
            if (rewards.Length == 0)
            {
                RetryDialog.Ask(Claim, LeaveForLater, RetryDialog.RewardText);
                return;
            }
            UISoloTitleEventLeaderboard.ForgetLastEvent();
            pVisible = false;
            SetVisible(pParentUI, false);
            UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, () => Leave(OnRewardsClaimed));
        });
    }

    private void LeaveForLater() => Leave(OnRewardsLeft);

    private void Leave(Action? then)
    {
        RemoveExclusive();
        then?.Invoke();
    }
}
