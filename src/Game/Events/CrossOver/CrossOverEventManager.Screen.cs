using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

// The screen of the challenges, their rewards, and expired ones that are completed for gems.
public partial class CrossOverEventManager
{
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
            mCrossoverUI.Dismiss();
        }
        mCrossoverUI = null;
    }

    /// <summary>What completes an expired challenge.</summary>
    public ItemData? GetCompletionItem(DailyMissionTask challenge) =>
        challenge._TaskData?._TaskDifficulty == TaskDifficulty.EASY ? pPurchasedEasyItemData : pPurchasedMedItemData;

    /// <summary>Asks the store: an item that could not be had once is not looked for again by itself.</summary>
    private void LoadCompletionItems(Action? then = null) => ItemStoreDataLoader.Load(
        ItemManager.SUNDRIES_STORE,
        store =>
        {
            pPurchasedEasyItemData = store?.FindItem(_PurchasableEasyExpiredEventItemID) ?? pPurchasedEasyItemData;
            pPurchasedMedItemData = store?.FindItem(_PurchasableMedExpiredEventItemID) ?? pPurchasedMedItemData;
            then?.Invoke();
        },
        ItemStoreDataLoader.ANY_AGE);

    /// <summary>Nothing is bought before its price can be seen.</summary>
    private void FindPrice(DailyMissionTask challenge)
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        LoadCompletionItems(() =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (GetCompletionItem(challenge) is null)
            {
                RetryDialog.Ask(() => FindPrice(challenge), static () => { });
            }
        });
    }

    private void OnHandleGetAchievementStatus()
    {
        if (mRewardClick)
        {
            mRewardClick = false;
            UICursorManager.ShowExclusiveLoadingGear(false);
            OpenScreen();
        }
        else if (mPurchasedTask is { } bought)
        {
            mPurchasedTask = null;
            UICursorManager.ShowExclusiveLoadingGear(false);
            bought.Attach();
            if (MissionRows.IsClaimable(bought) && GetCompletionItem(bought) is { } item)
            {
                CommonInventoryData.pInstance.RemoveItem(item.ItemID, updateServer: true);
                ShowCompleted(bought);
            }
            else
            {
                VlxDebug.LogError("The challenge could not be completed; what was bought for it is kept.");
                RetryDialog.Ask(() => OnHandlePurhcaseQuest(bought), static () => { });
            }
        }
    }

    private void OpenScreen()
    {
        if (RedeemableAchievements.pRedeemableRewards is null || mActiveMissions is null)
        {
            ConnectivityMonitor.ForceCheck();
            GameUtilities.ShowMessage(_EventUnAvailable.GetLocalizedString());
            return;
        }
        mActiveMissions._ActiveMissions.ForEach(static mission => mission.Attach());
        ScreenRequest.For<UIQuellaraCrossOver>(_CrossOverPath, screen =>
        {
            DestroyCrossOverUI();
            mCrossoverUI = screen;
            screen.SetupUI();
            if (GamePairData.pPairData?.KeyExists(NOTICE_KEY) == false)
            {
                // Whoever looks at the week need not be told of it.
                GamePairData.pPairData.SetValueAndSave(NOTICE_KEY, "true");
            }
        }, onGivenUp: static () => { }).Send();
    }

    /// <summary>Buys what completes a challenge, unless one is left from a try that failed.</summary>
    private void OnHandlePurhcaseQuest(DailyMissionTask challenge)
    {
        if (challenge is not { _TaskData: not null, _AchievementInfo: not null })
        {
            // It has left the tables, and nothing could be given for the gems.
            return;
        }
        if (mPurchasedTask is not null)
        {
            return;
        }
        if (GetCompletionItem(challenge) is not { } item)
        {
            FindPrice(challenge);
            return;
        }
        if (CommonInventoryData.pInstance.GetQuantity(item.ItemID) > 0)
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            Complete(challenge);
            return;
        }
        string occasion = $"{challenge._TaskCode} {challenge.mDailyTaskCooldownTimer:yyyyMMdd}";
        if (Money.pCashCurrency < item.FinalCashCost && !CommonInventoryData.HasBegunPurchase(item.ItemID, occasion))
        {
            UIBuyClosestItem.ShowByItemData(item, 1, ItemManager.SUNDRIES_STORE);
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(true);
        CommonInventoryData.pInstance.AddPurchaseItem(item.ItemID, 1);
        CommonInventoryData.pInstance.DoPurchase(
            item.GetPurchaseType(),
            ItemManager.SUNDRIES_STORE,
            answer =>
            {
                if (answer is { Success: true })
                {
                    Complete(challenge);
                    return;
                }
                UICursorManager.ShowExclusiveLoadingGear(false);
                RetryDialog.Ask(() => OnHandlePurhcaseQuest(challenge), static () => { });
            },
            occasion);
    }

    /// <summary>Whether the challenge is complete is told by what waits then: an answer can be lost.</summary>
    private void Complete(DailyMissionTask challenge) => UserAchievementTask.Set(
        UserInfo.pInstance?.UserID ?? "", challenge._TaskData!._AchievementTaskId, AchievementOwner.USER, "", displayRewards: false, achievementInfoID: 0,
        challenge._AchievementInfo!.pTargetValue - challenge.pTotalCounter,
        (_, _, _) =>
        {
            mPurchasedTask = challenge;
            RedeemableAchievements.GetAchievements();
        },
        userdata: null);

    private void ShowCompleted(DailyMissionTask challenge)
    {
        if (IsWumbleRewardWeek())
        {
            DestroyCrossOverUI();
            UICrossOverRewards.ShowRewardDB(challenge, skipclaim: true);
            return;
        }
        FetchedReward.Fetch(challenge, () =>
        {
            if (mCrossoverUI != null)
            {
                mCrossoverUI.pCrossOverChallengeList.ForEach(static row => row.UpdateQuest());
            }
        });
    }
}
