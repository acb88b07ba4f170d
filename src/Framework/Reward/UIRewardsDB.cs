/*
 * Runs the end of an activity from the result text to the paid-out reward. Show locks the dialog
 * on a win and asks the service either to grant rewards or just to return an amount of coins. The
 * matching handler adds the result to the local money and inventory, and EndWait unlocks the
 * dialog again, so each path that finishes a request has to lead there. Answers may arrive when
 * the dialog no longer exists, which is why the data is updated first and the widgets are touched
 * only after a check.
 */
using System.Globalization;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Veltrix.Reward;

public delegate void OnReplay();

public delegate void OnNext();

/// <summary>Dialog at the end of an activity. It shows whether the player has won, requests the rewards for the score and shows them.</summary>
public class UIRewardsDB : UIModal
{
    private const string ARROW = "Arrow";
    private const string LOADING = "Loading";

    public List<RewardData> _RewardData = [];
    public RewardWidget? _RewardWidget;

    /// <summary>Name of the activity, which determines the rewards.</summary>
    public string _ModuleName = "";
    public UIWidget _TxtEarnedTickets;
    public UIWidget _TxtTitle;
    public UIWidget _BtnNext;

    /// <summary>Whether the server grants the rewards; otherwise it only returns how many coins the score is worth.</summary>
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
        // Rewards that the server grants are shown one by one instead.
        _TxtEarnedTickets.pText = isGameWin && _UseAchievementReward ? "" : "0";
        // A lost game requests nothing, so there is nothing to wait for and the player can't go on
        // to the next activity.
        if (!isGameWin)
        {
            _BtnNext.pState = WidgetState.DISABLED;
            EndWait();
            return;
        }
        onNextCallback = nextCallback;
        pState = WidgetState.NOT_INTERACTIVE;
        // An earlier lost game may have left the button disabled.
        _BtnNext.pState = WidgetState.INTERACTIVE;
        UICursorManager.SetCursor(LOADING, false);
        if (_UseAchievementReward)
        {
            // The score is also passed as user data, because ApplyPayoutEventHandler needs it if
            // no rewards come back.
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
        // After a failure the text stays at "0" and the dialog is just unlocked.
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
        // Progress events match none of the branches and are ignored. The branches that show
        // rewards don't call EndWait themselves, as ShowRewards leads to it.
        if (inEvent == ServiceEvent.COMPLETE && inObject is AchievementReward[] { Length: > 0 } rewards)
        {
            AddRewards(rewards);
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            // The server has granted nothing, so the score itself is added as coins.
            int score = (int)inUserData!;
            Money.AddMoney(score, true);
            ShowRewards([new AchievementReward { PointTypeID = RewardType.Coins, Amount = score }]);
        }
        else if (inEvent.IsFinal())
        {
            EndWait();
        }
    }

    /// <summary>Adds the rewards that the server has granted to the local data, and shows them.</summary>
    protected virtual void AddRewards(AchievementReward[] rewards)
    {
        // A missing amount counts as one item but as zero currency. Items are skipped while the
        // inventory isn't ready, and kinds without a case are not added here; ShowRewards still
        // receives all of them.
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

    /// <summary>
    /// Runs for both statuses, so the dialog can be used from LOADING on, while pictures may still
    /// be loading. The call for COMPLETE also covers the case in which SetRewards reports nothing
    /// else.
    /// </summary>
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
            // Closing comes before the callback, because a callback that calls Show again would
            // otherwise have its new dialog hidden and its rewards cleared.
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
            // Without a reward widget OnSetReward isn't called, so the wait has to end here.
            EndWait();
        }
    }

    private void EndWait()
    {
        // The cursor is shared by the whole program and must be restored even if this dialog is
        // gone.
        UICursorManager.SetCursor(ARROW, false);
        if (this != null)
        {
            pState = WidgetState.INTERACTIVE;
        }
    }
}
