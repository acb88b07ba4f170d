using System.Globalization;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Veltrix.Reward;

public delegate void OnReplay();

public delegate void OnNext();

/// <summary>Ends an activity with a score: tells whether it was won, asks what the score is worth, and shows the rewards.</summary>
public class UIRewardsDB : UIModal
{
    private const string ARROW = "Arrow";
    private const string LOADING = "Loading";

    public List<RewardData> _RewardData = [];
    public RewardWidget? _RewardWidget;

    /// <summary>The activity for which the services pay.</summary>
    public string _ModuleName = "";
    public UIWidget _TxtEarnedTickets;
    public UIWidget _TxtTitle;
    public UIWidget _BtnNext;

    /// <summary>The services grant the rewards; otherwise they only tell how many coins the score is worth.</summary>
    public bool _UseAchievementReward;
    public string _WinMessage = "Great Job! You've Completed the Activity!";
    public string _LooseMessage = "Sorry! You lost the Game";

    private OnReplay? onReplayCallback;
    private OnNext? onNextCallback;

    public virtual void Show(int score, OnReplay? replayCallback, OnNext? nextCallback, bool isGameWin)
    {
        pVisible = true;
        onReplayCallback = replayCallback;
        _TxtTitle.pText = isGameWin ? _WinMessage : _LooseMessage;
        // Granted rewards are shown one by one.
        _TxtEarnedTickets.pText = isGameWin && _UseAchievementReward ? "" : "0";
        if (!isGameWin)
        {
            _BtnNext.pState = WidgetState.DISABLED;
            EndWait();
            return;
        }
        onNextCallback = nextCallback;
        pState = WidgetState.NOT_INTERACTIVE;
        _BtnNext.pState = WidgetState.INTERACTIVE;
        UICursorManager.SetCursor(LOADING, false);
        if (_UseAchievementReward)
        {
            AchievementService.ApplyPayout(_ModuleName, score, ApplyPayoutEventHandler, score);
        }
        else
        {
            AchievementService.GetPayout(_ModuleName, score, GetPayoutEventHandler, score);
        }
    }

    protected virtual void GetPayoutEventHandler(string type, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ServiceEvent.COMPLETE && inObject is int amount)
        {
            Money.AddMoney(amount, true);
            if (this != null)
            {
                _TxtEarnedTickets.pText = amount.ToString(CultureInfo.InvariantCulture);
            }
        }
        EndWait();
    }

    protected virtual void ApplyPayoutEventHandler(string type, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.COMPLETE && inObject is AchievementReward[] { Length: > 0 } rewards)
        {
            AddRewards(rewards);
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            // The services have granted nothing: the score itself is paid from here.
            int score = (int)inUserData!;
            Money.AddMoney(score, true);
            ShowRewards([new AchievementReward { PointTypeID = RewardType.Coins, Amount = score }]);
        }
        else if (inEvent.IsFinal())
        {
            EndWait();
        }
    }

    /// <summary>Counts here what the services have granted, and shows it.</summary>
    protected virtual void AddRewards(AchievementReward[] rewards)
    {
        foreach (AchievementReward reward in rewards)
        {
            switch (reward.PointTypeID)
            {
                case RewardType.Item when CommonInventoryData.pIsReady:
                    CommonInventoryData.pInstance.AddGrantedItem(reward.ItemID, reward.CommonInventoryID, reward.Amount ?? 1);
                    break;
                case RewardType.VCash:
                    Money.AddToCashCurrency(reward.Amount ?? 0);
                    break;
                case RewardType.Coins:
                    Money.AddToGameCurrency(reward.Amount ?? 0);
                    break;
            }
        }
        ShowRewards(rewards);
    }

    protected virtual void OnRewardItemCreated(UIWidget rewardParentWidget, AchievementReward achievementReward)
    {
    }

    protected virtual void OnSetReward(SetRewardStatus inSetRewardStatus) => EndWait();

    protected virtual void Reset()
    {
        if (_RewardWidget != null)
        {
            _RewardWidget.ClearWidgetsCreated();
        }
        pVisible = false;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.Name == "BtnReplay")
        {
            Reset();
            onReplayCallback?.Invoke();
        }
        else if (widget.Name == "BtnNext")
        {
            Reset();
            onNextCallback?.Invoke();
        }
    }

    private void ShowRewards(AchievementReward[] rewards)
    {
        if (this != null && _RewardWidget != null)
        {
            _RewardWidget.SetRewards(_RewardData, rewards, OnRewardItemCreated, OnSetReward);
        }
        else
        {
            EndWait();
        }
    }

    private void EndWait()
    {
        UICursorManager.SetCursor(ARROW, false);
        if (this != null)
        {
            pState = WidgetState.INTERACTIVE;
        }
    }
}
