using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

// The screen of the challenges, their rewards, and expired ones that are completed for gems.
public partial class CrossOverEventManager
{
    private const int STORE = 150;

    public string _CrossOverPath = "RS_DATA/pfuiquellaracrossover/PfUIQuellaraCrossOver";
    public int _PurchasableEasyExpiredEventItemID = 16791;
    public int _PurchasableMedExpiredEventItemID = 16792;
    public LocaleString _EventUnAvailable = new("The challenges can't be reached just now. Please try again later.");

    private bool mRewardClick;
    private DailyMissionTask? mPurchasedTask;
    private UIQuellaraCrossOver? mCrossoverUI;

    public ItemData? pPurchasedEasyItemData { get; private set; }

    public ItemData? pPurchasedMedItemData { get; private set; }

    /// <summary>Fetches how far the player is, and opens the screen.</summary>
    public void OnClickCrossOverEvent()
    {
        if (!mRewardClick)
        {
            mRewardClick = true;
            UICursorManager.ShowExclusiveLoadingGear(true);
            LoadCompletionItems();
            RedeemableAchievements.GetAchievements();
        }
    }

    public void DestroyCrossOverUI()
    {
        if (mCrossoverUI != null)
        {
            mCrossoverUI.RemoveExclusive();
            Destroy(mCrossoverUI.Owner);
        }
        mCrossoverUI = null;
    }

    /// <summary>What completes an expired challenge.</summary>
    public ItemData? GetCompletionItem(DailyMissionTask challenge) =>
        challenge._TaskData?._TaskDifficulty == TaskDifficulty.EASY ? pPurchasedEasyItemData : pPurchasedMedItemData;

    /// <summary>Fetches the reward of a challenge and shows it. One that can't be fetched still waits.</summary>
    public void ClaimReward(DailyMissionTask challenge, Action onClosed)
    {
        if (challenge._TaskData is not { } row || RedeemableAchievements.FindAchievementTask(row._AchievementTaskGroupId) is not { } task)
        {
            onClosed();
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(true);
        RedeemableAchievements.RedeemReward(task, rewards =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (rewards.Length == 0)
            {
                RetryDialog.Ask(() => ClaimReward(challenge, onClosed), onClosed);
                return;
            }
            SetClaimedStatus(row._TaskCode);
            Action? showPoints = RewardManager.pInstance == null ? null : RewardManager.pInstance.OnClaimDailyTask(challenge);
            UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, () =>
            {
                showPoints?.Invoke();
                onClosed();
            });
        });
    }

    private void LoadCompletionItems()
    {
        ItemData.Load(_PurchasableEasyExpiredEventItemID, (_, item, _) => pPurchasedEasyItemData = item, null);
        ItemData.Load(_PurchasableMedExpiredEventItemID, (_, item, _) => pPurchasedMedItemData = item, null);
    }

    private void OnHandleGetAchievementStatus()
    {
        if (mRewardClick)
        {
            mRewardClick = false;
            UICursorManager.ShowExclusiveLoadingGear(false);
            OpenScreen();
        }
        else if (mPurchasedTask is { } completed)
        {
            mPurchasedTask = null;
            UICursorManager.ShowExclusiveLoadingGear(false);
            completed.Attach();
            ShowCompleted(completed);
        }
    }

    private void OpenScreen()
    {
        if (RedeemableAchievements.pRedeemableRewards is null || mActiveMissions is null)
        {
            ConnectivityMonitor.ForceCheck();
            GameUtilities.DisplayGenericDB("PfUIGenericDB", _EventUnAvailable.GetLocalizedString(), null, Owner, "OnOK");
            return;
        }
        mActiveMissions._ActiveMissions.ForEach(static mission => mission.Attach());
        ScreenRequest.For<UIQuellaraCrossOver>(_CrossOverPath, screen =>
        {
            DestroyCrossOverUI();
            mCrossoverUI = screen;
            screen.SetupUI();
        }, onGivenUp: static () => { }).Send();
    }

    /// <summary>Buys what completes a challenge, unless one is left from a try that failed.</summary>
    private void OnHandlePurhcaseQuest(DailyMissionTask challenge)
    {
        if (challenge._TaskData is null)
        {
            // It has left the tables, and nothing could be given for the gems.
            return;
        }
        if (GetCompletionItem(challenge) is not { } item || CommonInventoryData.pInstance is not { } inventory || mPurchasedTask is not null)
        {
            LoadCompletionItems();
            return;
        }
        if (inventory.GetQuantity(item.ItemID) > 0)
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            Complete(challenge, item);
            return;
        }
        if (Money.pCashCurrency < item.FinalCashCost)
        {
            UIBuyClosestItem.ShowByItemData(item, 1, STORE);
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(true);
        inventory.AddPurchaseItem(item.ItemID, 1);
        inventory.DoPurchase(item.GetPurchaseType(), STORE, answer =>
        {
            if (answer is { Success: true })
            {
                Complete(challenge, item);
            }
            else
            {
                UICursorManager.ShowExclusiveLoadingGear(false);
            }
        });
    }

    private void Complete(DailyMissionTask challenge, ItemData item) => UserAchievementTask.Set(
        UserInfo.pInstance?.UserID ?? "", challenge._TaskData!._AchievementTaskId, AchievementOwner.USER, "", displayRewards: false, achievementInfoID: 0,
        (challenge._AchievementInfo?.pTargetValue ?? 0) - challenge.pTotalCounter,
        (_, success, _) =>
        {
            if (!success)
            {
                VlxDebug.LogError("The challenge could not be completed; what was bought for it is kept.");
                UICursorManager.ShowExclusiveLoadingGear(false);
                return;
            }
            CommonInventoryData.pInstance?.RemoveItem(item.ItemID, updateServer: true);
            mPurchasedTask = challenge;
            RedeemableAchievements.GetAchievements();
        },
        item);

    private void ShowCompleted(DailyMissionTask challenge)
    {
        if (IsWumbleRewardWeek())
        {
            DestroyCrossOverUI();
            UICrossOverRewards.ShowRewardDB(challenge, skipclaim: true);
            return;
        }
        ClaimReward(challenge, () =>
        {
            if (mCrossoverUI != null)
            {
                mCrossoverUI.PopulateMenu();
            }
        });
    }
}
