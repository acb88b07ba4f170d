using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Dialog in which the player claims the reward for a top rank in an event.</summary>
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

    /// <summary>Raised when the reward was claimed and shown.</summary>
    public event Action? OnRewardsClaimed;

    /// <summary>Raised when the player leaves without the reward, which can still be claimed later.</summary>
    public event Action? OnRewardsPostponed;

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

    /// <summary>Claims the reward and shows it. If that fails, the player can retry or leave.</summary>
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
                RetryDialog.Ask(Claim, PostponeRewards, RetryDialog.RewardText);
                return;
            }
            pVisible = false;
            SetVisible(pParentUI, false);
            UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, () => Leave(OnRewardsClaimed));
        });
    }

    private void PostponeRewards() => Leave(OnRewardsPostponed);

    private void Leave(Action? callback)
    {
        RemoveExclusive();
        callback?.Invoke();
    }
}
