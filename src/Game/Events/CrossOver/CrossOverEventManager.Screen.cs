using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

// The screen of the challenges, their rewards, and the completion of expired ones for gems.
public partial class CrossOverEventManager
{
    public string _CrossOverPath = "RS_DATA/pfuiquellaracrossover/PfUIQuellaraCrossOver";
    public int _PurchasableEasyExpiredEventItemID = 16791;
    public int _PurchasableMedExpiredEventItemID = 16792;
    public LocaleString _EventUnAvailable = new("The challenges can't be reached just now. Please try again later.");

    /// <summary>Whether the screen opens as soon as the achievements are loaded.</summary>
    private bool mRewardClick;
    /// <summary>Challenge that was completed for gems. The next load of the achievements shows whether that worked.</summary>
    private DailyMissionTask? mPurchasedTask;
    private UIQuellaraCrossOver? mCrossoverUI;

    public ItemData? pPurchasedEasyItemData { get; private set; }

    public ItemData? pPurchasedMedItemData { get; private set; }

    /// <summary>Loads the player's progress, then opens the screen.</summary>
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

    /// <summary>Returns the store item that completes an expired challenge; null until it is loaded.</summary>
    public ItemData? GetCompletionItem(DailyMissionTask challenge) =>
        challenge._TaskData?._TaskDifficulty == TaskDifficulty.EASY ? pPurchasedEasyItemData : pPurchasedMedItemData;

    /// <summary>
    /// Loads the items that complete challenges. They come with their store, because a single item that failed to load once is not
    /// requested again.
    /// </summary>
    private void LoadCompletionItems(Action? callback = null) => ItemStoreDataLoader.Load(
        ItemManager.GENERAL_STORE_ID,
        store =>
        {
            pPurchasedEasyItemData = store?.FindItem(_PurchasableEasyExpiredEventItemID) ?? pPurchasedEasyItemData;
            pPurchasedMedItemData = store?.FindItem(_PurchasableMedExpiredEventItemID) ?? pPurchasedMedItemData;
            callback?.Invoke();
        },
        ItemStoreDataLoader.ANY_AGE);

    /// <summary>Loads the price, so that nothing is bought before the player has seen it.</summary>
    private void LoadPrice(DailyMissionTask challenge)
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        LoadCompletionItems(() =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (GetCompletionItem(challenge) is null)
            {
                RetryDialog.Ask(() => LoadPrice(challenge), RetryDialog.JustClose);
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
            bought.UpdateProgress();
            if (MissionRows.IsClaimable(bought) && GetCompletionItem(bought) is { } item)
            {
                CommonInventoryData.pInstance.RemoveItem(item.ItemID, updateServer: true);
                ShowCompleted(bought);
            }
            else
            {
                VlxDebug.LogError("The challenge could not be completed; what was bought for it is kept.");
                RetryDialog.Ask(() => OnHandlePurhcaseQuest(bought), RetryDialog.JustClose);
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
        mActiveMissions._ActiveMissions.ForEach(static mission => mission.UpdateProgress());
        ScreenRequest.For<UIQuellaraCrossOver>(_CrossOverPath, screen =>
        {
            DestroyCrossOverUI();
            mCrossoverUI = screen;
            screen.SetupUI();
        }, onGivenUp: RetryDialog.JustClose).Send();
    }

    /// <summary>Buys the item that completes a challenge, unless one is left from a failed attempt.</summary>
    private void OnHandlePurhcaseQuest(DailyMissionTask challenge)
    {
        if (challenge is not { _TaskData: not null, _AchievementInfo: not null })
        {
            // The challenge is no longer in the tables, so the gems would buy nothing.
            return;
        }
        if (mPurchasedTask is not null)
        {
            return;
        }
        if (GetCompletionItem(challenge) is not { } item)
        {
            LoadPrice(challenge);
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
            UIBuyClosestItem.ShowByItemData(item, 1, ItemManager.GENERAL_STORE_ID);
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(true);
        CommonInventoryData.pInstance.AddPurchaseItem(item.ItemID, 1);
        CommonInventoryData.pInstance.DoPurchase(
            item.GetPurchaseType(),
            ItemManager.GENERAL_STORE_ID,
            response =>
            {
                if (response is { Success: true })
                {
                    Complete(challenge);
                    return;
                }
                UICursorManager.ShowExclusiveLoadingGear(false);
                RetryDialog.Ask(() => OnHandlePurhcaseQuest(challenge), RetryDialog.JustClose);
            },
            occasion);
    }

    /// <summary>
    /// Completes the challenge on the server. The achievements are loaded afterwards to see whether it worked, because the response
    /// can be lost.
    /// </summary>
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
        RewardClaims.Claim(challenge, () =>
        {
            // The server has restarted the task. Until its new data is loaded, a list that is rebuilt can't show the reward.
            RedeemableAchievements.GetAchievements();
            if (mCrossoverUI != null)
            {
                mCrossoverUI.pCrossOverChallengeList.ForEach(static row => row.UpdateQuest());
            }
        });
    }
}
