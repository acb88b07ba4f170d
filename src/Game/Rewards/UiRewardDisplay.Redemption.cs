using System.Globalization;
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Claims the queued rewards and makes cards of them. All operations in progress are counted; when none is left, the display
// continues.
public partial class UiRewardDisplay
{
    private const float ITEM_LOOKUP_INTERVAL = 0.1f;

    /// <summary>Categories of items that are shown but never opened.</summary>
    public List<int> _RedeemExlusionCategorey = [];

    /// <summary>Seconds without any progress after which the display continues with what it has.</summary>
    public float _ProgressTimeout = 20f;

    /// <summary>Maximum number of seconds to wait for the granted items to appear in the inventory.</summary>
    public float _ItemTimeout = 8f;

    /// <summary>The number of operations in progress while rewards are being claimed; afterwards the number of cards left in the box.</summary>
    private int mRemainingRewardCount;
    private bool mIsRedeeming;
    private bool mIsPresenting;
    private bool mIsGearShown;

    /// <summary>Increases when an operation ends, so that a standstill can be detected.</summary>
    private int mProgress;

    public void RedeemAllRewards()
    {
        if (this != null && !mIsClosed)
        {
            StartRoutine(RedeemRewards());
        }
    }

    /// <summary>
    /// Claims all queued rewards, the last one first. If that is already running, it also claims what was added meanwhile, and a
    /// second call does nothing.
    /// </summary>
    public IEnumerator RedeemRewards()
    {
        if (mIsRedeeming || mIsPresenting || mIsClosed)
        {
            yield break;
        }
        mIsRedeeming = true;
        mRemainingRewardCount++;
        ShowGear(true);
        float deadline = Runtime.Current.Time.UnscaledNow + _ItemTimeout;
        List<UserItemData> boxes = [];
        while (unprocessedRewards.Count > 0)
        {
            Reward reward = unprocessedRewards[^1];
            unprocessedRewards.RemoveAt(unprocessedRewards.Count - 1);
            mRemainingRewardCount++;
            if (reward.pType is RewardCategory.ITEM or RewardCategory.LOOT_BOX)
            {
                while (FindGranted(reward) is null && !HasLoadFailed(reward) && Runtime.Current.Time.UnscaledNow < deadline)
                {
                    yield return Wait.UnscaledSeconds(ITEM_LOOKUP_INTERVAL);
                }
                AddDelayedItem(reward);
            }
            Redeem(reward, boxes);
        }
        if (boxes.Count > 0)
        {
            mRemainingRewardCount++;
            mUserItemDataList = boxes;
            // The server opens only boxes that it knows of, so the inventory is saved first.
            CommonInventoryData.pInstance.Save((success, _, _) =>
            {
                if (success)
                {
                    CommonInventoryData.pInstance.RedeemItems(boxes, 1, OnRedeemComplete);
                }
                else
                {
                    OnRedeemComplete(null);
                }
            });
        }
        mIsRedeeming = false;
        SaveDelayedItems();
        CompleteOperation();
    }

    /// <summary>Handles the response to the claim of a payout or an achievement.</summary>
    protected virtual void ServiceEventHandler(string type, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.ERROR)
        {
            CompleteOperation();
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            ProcessRewards(inObject as AchievementReward[], type, inAddRewardsLocaly: true);
        }
    }

    /// <summary>Creates cards for the rewards in a response.</summary>
    /// <param name="inAddRewardsLocaly">Whether the rewards still have to be added to the player's local data.</param>
    protected virtual void ProcessRewards(AchievementReward[]? rewards, string inModuleType, bool inAddRewardsLocaly)
    {
        if (rewards is not null && inAddRewardsLocaly)
        {
            GameUtilities.AddRewards(rewards, false, true, inModuleType, GetLevelText());
        }
        foreach (AchievementReward reward in rewards ?? [])
        {
            switch (reward.PointTypeID)
            {
                case RewardType.Points:
                    break;
                case RewardType.Coins:
                    AddCard(RewardCategory.CASH, reward.Amount ?? 0, null);
                    break;
                case RewardType.VCash:
                    AddCard(RewardCategory.VCASH, reward.Amount ?? 0, null);
                    break;
                case RewardType.Item:
                    mRemainingRewardCount++;
                    ItemData.Load(reward.ItemID, ProcessRedeemedItem, new Origin(NO_BOX, reward.CommonInventoryID, reward.Amount ?? 1));
                    break;
                default:
                    AddCard(RewardCategory.PAYOUT, reward.Amount ?? 0, null);
                    break;
            }
        }
        CompleteOperation();
    }

    private static UserItemData? FindOwnedEntry(Reward reward) => reward.pItemID is { } item ? CommonInventoryData.pInstance.FindItem(item) : null;

    /// <summary>Whether the item's data was requested but could not be loaded.</summary>
    private static bool HasLoadFailed(Reward reward) => reward.pItemID is { } item && ItemData.IsCached(item) && ItemData.FindCached(item) is null;

    /// <summary>
    /// Returns the inventory entry that a reward has become. Characters of the same kind have separate entries, so a character is
    /// found by its entry's ID.
    /// </summary>
    private static UserItemData? FindGranted(Reward reward) =>
        FindOwnedEntry(reward) is { } ownedEntry && reward.pInventoryID > 0 && ItemCategory.IsCharacter(ownedEntry.Item)
            ? CommonInventoryData.pInstance.FindItemByUserInventoryID(reward.pInventoryID)
            : FindOwnedEntry(reward);

    private static string GetLevelText()
    {
        PlayerProgress? progress = GameData.pInstance == null ? null : PlayerProgress.GetPlayerProgress();
        LandData? land = progress?.GetCurrentLand();
        return land == null ? "" : progress!.GetLandProgress(land)!._CurrentLevelIndex.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Adds all units of a box that the player owns, including those left unopened earlier.</summary>
    private static void AddUnits(List<UserItemData> boxes, int itemID)
    {
        if (boxes.Exists(box => box.Item.ItemID == itemID) || CommonInventoryData.pInstance.FindItem(itemID) is not { } ownedEntry)
        {
            return;
        }
        UserItemData[] entries = ownedEntry.Item.Category is [var category, ..]
            ? CommonInventoryData.pInstance.GetItems(category.CategoryId) ?? []
            : [ownedEntry];
        foreach (UserItemData entry in entries.Where(entry => entry.Item.ItemID == itemID))
        {
            boxes.AddRange(Enumerable.Repeat(entry, Math.Max(entry.Quantity, 1)));
        }
    }

    private void Redeem(Reward reward, List<UserItemData> boxes)
    {
        switch (reward.pType)
        {
            case RewardCategory.PAYOUT:
                AchievementService.ApplyPayout(reward.pModuleName, reward.pQuantity ?? 0, ServiceEventHandler, null);
                return;
            case RewardCategory.ACHIEVEMENT:
                AchievementService.SetUserAchievementAndGetReward(reward.pItemID ?? 0, ServiceEventHandler, null);
                return;
            case RewardCategory.REDEEMABLE_ACHIEVEMENT:
                RedeemableAchievements.RedeemReward(reward.pUserAchievmentTask!, OnRedeemRewards);
                return;
            case RewardCategory.LOOT_BOX:
                AddUnits(boxes, reward.pItemID ?? 0);
                break;
            case RewardCategory.ITEM:
                if (FindGranted(reward) is not { } entry)
                {
                    VlxDebug.LogWarning($"The rewarded item {reward.pItemID} is not in the inventory.");
                }
                else if (entry.Item.Relationship is null or [] || _RedeemExlusionCategorey.Exists(entry.Item.HasCategory))
                {
                    mBattleTokenCount += ItemCategory.CountBattleTokens(entry.Item, reward.pQuantity ?? 1);
                    AddCard(RewardCategory.ITEM, reward.pQuantity ?? 0, entry);
                }
                else
                {
                    AddUnits(boxes, entry.Item.ItemID);
                }
                break;
            default:
                AddCard(reward.pType, reward.pQuantity ?? 0, null);
                break;
        }
        CompleteOperation();
    }

    private void OnRedeemRewards(AchievementReward[] achievementRewards) =>
        ProcessRewards(achievementRewards, "RedeemableAchievement", inAddRewardsLocaly: false);

    /// <summary>Called when an operation has ended. Rewards that arrive too late for the display still belong to the player but aren't shown.</summary>
    private void CompleteOperation()
    {
        if (mIsPresenting || mIsClosed || this == null)
        {
            return;
        }
        mProgress++;
        mRemainingRewardCount = Math.Max(mRemainingRewardCount - 1, 0);
        if (mRemainingRewardCount == 0)
        {
            ContinueAfterClaims();
        }
    }

    /// <summary>Continues without the missing rewards if no operation has ended for too long.</summary>
    private IEnumerator WatchProgress()
    {
        int lastProgress = mProgress;
        float deadline = Runtime.Current.Time.UnscaledNow + _ProgressTimeout;
        while (!mIsPresenting && !mIsClosed)
        {
            // A request to open boxes always ends with a response. Continuing before that could open the same box again.
            if (lastProgress != mProgress || mIsRedeeming || mUserItemDataList.Count > 0)
            {
                lastProgress = mProgress;
                deadline = Runtime.Current.Time.UnscaledNow + _ProgressTimeout;
            }
            else if (Runtime.Current.Time.UnscaledNow > deadline)
            {
                VlxDebug.LogWarning($"Timeout: {mRemainingRewardCount} rewards are missing.");
                mProgress++;
                mRemainingRewardCount = 0;
                ContinueAfterClaims();
            }
            yield return null;
        }
    }

    private void ContinueAfterClaims()
    {
        if (unprocessedRewards.Count > 0)
        {
            RedeemAllRewards();
            return;
        }
        SendBossBattleAnalytics();
        if (mProcessedRewardData.Count > 0)
        {
            ShowRewards();
        }
        else
        {
            OnHandleOk();
        }
    }

    private void ShowGear(bool show)
    {
        if (show != mIsGearShown)
        {
            mIsGearShown = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }
}
