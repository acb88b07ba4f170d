using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Achievement;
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

    /// <summary>Names the challenge whose reward was asked for last, until it is saved that it was fetched.</summary>
    private static string pFetchNote => "fetchedChallenge" + UserInfo.pInstance?.UserID;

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

    /// <summary>Fetches the reward of a challenge and shows it. One that can't be fetched still waits.</summary>
    public void ClaimReward(DailyMissionTask challenge, Action onClosed)
    {
        if (challenge._TaskData is not { } row || RedeemableAchievements.FindAchievementTask(row._AchievementTaskGroupId) is not { } task)
        {
            onClosed();
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(true);
        KeptNote.Write(pFetchNote, row._TaskCode);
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
            ForgetFetch();
            UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, () =>
            {
                showPoints?.Invoke();
                onClosed();
            });
        });
    }

    /// <summary>The game was closed while a reward was on its way: one that doesn't wait any longer was fetched.</summary>
    private void NoteFetchedReward()
    {
        if (RedeemableAchievements.pRedeemableRewards is null || KeptNote.Read<string>(pFetchNote) is not { } code)
        {
            return;
        }
        if (mActiveMissions?._ActiveMissions.Find(mission => mission._TaskCode == code) is { pClaimed: false } challenge && !MissionRows.IsClaimable(challenge))
        {
            SetClaimedStatus(code);
            if (RewardManager.pInstance != null)
            {
                RewardManager.pInstance.OnClaimDailyTask(challenge);
            }
        }
        ForgetFetch();
    }

    private static void ForgetFetch() => PairData.SaveAll(static isSaved =>
    {
        if (isSaved)
        {
            KeptNote.Remove(pFetchNote);
        }
    });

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
        else if (mPurchasedTask is { } bought)
        {
            mPurchasedTask = null;
            UICursorManager.ShowExclusiveLoadingGear(false);
            bought.Attach();
            if (MissionRows.IsClaimable(bought) && GetCompletionItem(bought) is { } item)
            {
                CommonInventoryData.pInstance?.RemoveItem(item.ItemID, updateServer: true);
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
        if (GetCompletionItem(challenge) is not { } item || CommonInventoryData.pInstance is not { } inventory || mPurchasedTask is not null)
        {
            LoadCompletionItems();
            return;
        }
        if (inventory.GetQuantity(item.ItemID) > 0)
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
        inventory.AddPurchaseItem(item.ItemID, 1);
        inventory.DoPurchase(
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
        ClaimReward(challenge, () =>
        {
            if (mCrossoverUI != null)
            {
                mCrossoverUI.PopulateMenu();
            }
        });
    }
}
