using System.Globalization;
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Turns the queue into cards. Everything under way is counted; when nothing is left, the display goes on.
public partial class UiRewardDisplay
{
    private const float ITEM_LOOKUP_INTERVAL = 0.1f;

    /// <summary>Items of these categories are shown and never opened.</summary>
    public List<int> _RedeemExlusionCategorey = [];

    /// <summary>So many seconds may pass without any progress until the display goes on with what there is.</summary>
    public float _Patience = 20f;

    /// <summary>So many seconds may pass until the items that were granted are in the inventory.</summary>
    public float _ItemPatience = 8f;

    /// <summary>While redeeming, what is under way; afterwards the cards that are still in the box.</summary>
    private int mRemainingRewardCount;
    private bool mIsRedeeming;
    private bool mIsPresenting;
    private bool mHasGear;

    /// <summary>Rises with everything that ends, so that a standstill is seen.</summary>
    private int mProgress;

    public void RedeemAllRewards()
    {
        if (this != null && !mIsClosed)
        {
            StartRoutine(RedeemRewards());
        }
    }

    /// <summary>Redeems all that is queued, the last one first. A second one joins the first.</summary>
    public IEnumerator RedeemRewards()
    {
        if (mIsRedeeming || mIsPresenting || mIsClosed)
        {
            yield break;
        }
        mIsRedeeming = true;
        mRemainingRewardCount++;
        ShowGear(true);
        float end = Runtime.Current.Time.UnscaledNow + _ItemPatience;
        List<UserItemData> boxes = [];
        while (unprocessedRewards.Count > 0)
        {
            Reward reward = unprocessedRewards[^1];
            unprocessedRewards.RemoveAt(unprocessedRewards.Count - 1);
            mRemainingRewardCount++;
            if (reward.pType is RewardCategory.ITEM or RewardCategory.LOOT_BOX)
            {
                while (FindGranted(reward) is null && !IsUnknown(reward) && Runtime.Current.Time.UnscaledNow < end)
                {
                    yield return Wait.UnscaledSeconds(ITEM_LOOKUP_INTERVAL);
                }
                KeepLate(reward);
            }
            Redeem(reward, boxes);
        }
        if (boxes.Count > 0)
        {
            mRemainingRewardCount++;
            mUserItemDataList = boxes;
            // The server opens only what it knows of.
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
        NoteLate();
        CountDown();
    }

    /// <summary>The answer to a payout or an achievement.</summary>
    protected virtual void ServiceEventHandler(string type, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.ERROR)
        {
            CountDown();
        }
        else if (inEvent == ServiceEvent.COMPLETE)
        {
            ProcessRewards(inObject as AchievementReward[], type, inAddRewardsLocaly: true);
        }
    }

    /// <summary>Makes cards of what an answer grants.</summary>
    /// <param name="inAddRewardsLocaly">The rewards were not counted here yet.</param>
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
        CountDown();
    }

    private static UserItemData? FindHeld(Reward reward) => reward.pItemID is { } item ? CommonInventoryData.pInstance.FindItem(item) : null;

    /// <summary>The services were asked in vain what it is.</summary>
    private static bool IsUnknown(Reward reward) => reward.pItemID is { } item && ItemData.IsCached(item) && ItemData.FindCached(item) is null;

    /// <summary>The entry that a reward has become. Heroes of a kind have entries of their own, and the first may be an old one.</summary>
    private static UserItemData? FindGranted(Reward reward) => FindHeld(reward) is { } held && reward.pInventoryID > 0 && ItemCategory.IsCharacter(held.Item)
        ? CommonInventoryData.pInstance.FindItemByUserInventoryID(reward.pInventoryID)
        : FindHeld(reward);

    private static string GetLevelText()
    {
        PlayerProgress? progress = GameData.pInstance == null ? null : PlayerProgress.GetPlayerProgress();
        LandData? land = progress?.GetCurrentLand();
        return land == null ? "" : progress!.GetLandProgress(land)!._CurrentLevelIndex.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Adds every unit that the player holds of a box, also those that an earlier game left unopened.</summary>
    private static void AddUnits(List<UserItemData> boxes, int itemID)
    {
        if (boxes.Exists(box => box.Item.ItemID == itemID) || CommonInventoryData.pInstance.FindItem(itemID) is not { } held)
        {
            return;
        }
        UserItemData[] entries = held.Item.Category is [var category, ..] ? CommonInventoryData.pInstance.GetItems(category.CategoryId) ?? [] : [held];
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
                    VlxDebug.LogWarning($"The item {reward.pItemID} did not come.");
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
        CountDown();
    }

    private void OnRedeemRewards(AchievementReward[] achievementRewards) => ProcessRewards(achievementRewards, "RedeemableAchievement", inAddRewardsLocaly: false);

    /// <summary>Something has ended. What comes too late for the display is the player's all the same, only nobody sees it.</summary>
    private void CountDown()
    {
        if (mIsPresenting || mIsClosed || this == null)
        {
            return;
        }
        mProgress++;
        mRemainingRewardCount = Math.Max(mRemainingRewardCount - 1, 0);
        if (mRemainingRewardCount == 0)
        {
            GoOn();
        }
    }

    /// <summary>Not everything that is asked for answers. Nobody waits for the rest forever.</summary>
    private IEnumerator WatchProgress()
    {
        int seen = mProgress;
        float end = Runtime.Current.Time.UnscaledNow + _Patience;
        while (!mIsPresenting && !mIsClosed)
        {
            // An opening always ends with an answer. Whoever went on before that could open the same box again.
            if (seen != mProgress || mIsRedeeming || mUserItemDataList.Count > 0)
            {
                seen = mProgress;
                end = Runtime.Current.Time.UnscaledNow + _Patience;
            }
            else if (Runtime.Current.Time.UnscaledNow > end)
            {
                VlxDebug.LogWarning($"{mRemainingRewardCount} rewards did not come.");
                mProgress++;
                mRemainingRewardCount = 0;
                GoOn();
            }
            yield return null;
        }
    }

    private void GoOn()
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
        if (show != mHasGear)
        {
            mHasGear = show;
            UICursorManager.ShowExclusiveLoadingGear(show);
        }
    }
}
