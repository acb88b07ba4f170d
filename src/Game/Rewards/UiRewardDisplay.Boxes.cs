using System.Globalization;
using Brindlemoor.Battles;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The server opens the boxes. Their contents get stats and cards here; a box inside a box is opened in turn.
public partial class UiRewardDisplay
{
    /// <summary>Shown if the server didn't respond. It may have opened the boxes all the same.</summary>
    public LocaleString _NoResponseText = new("The chest won't open just now. What's inside is still yours.");

    private const int NO_BOX = -1;

    /// <summary>The boxes that are being opened.</summary>
    private List<UserItemData> mUserItemDataList = [];
    private int mCharacterCount;
    private int mSummonCount;
    private int mAscendMaterialCount;
    private int mAscendCurrencyCount;
    private int mBattleTokenCount;
    private int mCoins;
    private int mGems;

    /// <summary>
    /// Whether the player has been told of a failure, so that several failures show only one message. For boxes that open without the
    /// player's request it is true from the start, so no message appears.
    /// </summary>
    private bool mHasShownFailure;

    /// <summary>Where a granted item comes from: the box, which decides the item's stats, and the ID of the inventory entry that it has become.</summary>
    private sealed record Origin(int Box, int Entry, int Quantity);

    private static int GetLootBoxID(CommonInventoryResponse response, int prizeItemID) =>
        response.PrizeItems?.Find(prize => prize.PrizeItemID == prizeItemID)?.ItemID ?? NO_BOX;

    private void OnRedeemComplete(CommonInventoryResponse? response)
    {
        if (response is not { Success: true })
        {
            VlxDebug.Log($"!!!!!!!!!!!!!OnRedeemComplete failed!!!!!!!!!{mRemainingRewardCount}: {mProcessedRewardData.Count}");
            if (response is null && !mHasShownFailure)
            {
                // The box opens when the server responds again, or else when the player returns to the hub.
                ShowDelayedRewards();
                ShowNoResponse();
            }
            mUserItemDataList = [];
            CompleteOperation();
            return;
        }
        if (RewardManager.pInstance != null)
        {
            RewardManager.pInstance.UpdateMissionTask(TaskSubType.OPEN_LOOTBOX, 1, "ANY");
        }
        CommonInventoryResponseItem[] granted = response.CommonInventoryIDs ?? [];
        mRemainingRewardCount += granted.Length;
        foreach (CommonInventoryResponseItem item in granted)
        {
            int box = GetLootBoxID(response, item.ItemID);
            if (box == NO_BOX && GameManager.pGameMode == GameMode.SOLO_TITAN)
            {
                box = mUserItemDataList[0].Item.ItemID;
            }
            ItemData.Load(item.ItemID, ProcessRedeemedItem, new Origin(box, item.CommonInventoryID, 1));
        }
        mUserItemDataList = [];
        CompleteOperation();
    }

    private void ShowNoResponse()
    {
        // The player is not disturbed after leaving the display, perhaps for a battle.
        if (!mHasShownFailure && !mIsClosed && this != null)
        {
            mHasShownFailure = GameUtilities.ShowFailure(_NoResponseText.GetLocalizedString()) != null;
        }
    }

    private void ProcessRedeemedItem(int inItemID, ItemData? inItemData, object? inUserData)
    {
        if (inItemData is null)
        {
            mDelayedItems[inItemID] = mDelayedItems.GetValueOrDefault(inItemID) + ((Origin)inUserData!).Quantity;
            SaveDelayedItems();
            CompleteOperation();
            return;
        }
        UserItemData entry = SetStats(inItemData, (Origin)inUserData!);
        if (inItemData.IsPrizeItem())
        {
            AddItemReward(inItemID, entry.Quantity);
        }
        else if (!inItemData.HasCategory(ItemCategory.WUMBLES_REWARD) || (LoginManager.pInstance != null && LoginManager.pInstance.IsAccountLinked))
        {
            AddCard(RewardCategory.ITEM, entry.Quantity, entry);
        }
        CompleteOperation();
        VlxDebug.Log($"ProcessRedeemedItem :{inItemID}: RemainingRewardsCount = {mRemainingRewardCount}");
    }

    /// <summary>Creates the inventory entry that a card shows, and counts the item for analytics.</summary>
    private UserItemData SetStats(ItemData item, Origin origin)
    {
        int id = origin.Entry > 0 ? origin.Entry : CommonInventoryData.NO_ID;
        var entry = new UserItemData { Item = item, UserInventoryID = id, Quantity = origin.Quantity, Uses = item.Uses };
        string boxID = origin.Box.ToString(CultureInfo.InvariantCulture);
        if (ItemCategory.IsAscendMaterial(item))
        {
            ItemManager.SetDroppedCharacterStats(entry, boxID, syncWithServer: true);
            mAscendMaterialCount++;
        }
        else if (ItemCategory.IsSummonToken(item))
        {
            mSummonCount++;
        }
        else if (ItemCategory.IsAscendCurrency(item))
        {
            mAscendCurrencyCount++;
        }
        else if (item.IsCoin())
        {
            mCoins += item.GetCoinValue();
        }
        else if (item.IsVCash())
        {
            mGems += item.GetVCashValue();
        }
        else if (ItemCategory.IsCharacter(item))
        {
            ItemManager.SetDroppedCharacterStats(entry, boxID, syncWithServer: true);
            mCharacterCount++;
        }
        else
        {
            mBattleTokenCount += ItemCategory.CountBattleTokens(item, entry.Quantity);
        }
        return entry;
    }

    private void SendBossBattleAnalytics()
    {
        if (GameManager.pGameMode != GameMode.SOLO_TITAN || BossBattleManager.pInstance == null)
        {
            return;
        }
        Dictionary<string, object> values = BossBattleManager.pInstance.pAnalytic_dic;
        values["BATTLE_TOKENS"] = mBattleTokenCount;
        values["ASCEND_CURRENCY"] = mAscendCurrencyCount;
        values["CHARACTERS"] = mCharacterCount;
        values["ASCEND_MATERIALS"] = mAscendMaterialCount;
        values["SUMMON_TOKENS"] = mSummonCount;
        values["COINS"] = mCoins + (values.GetValueOrDefault("COINS") is int coins ? coins : 0);
        values["GEMS"] = mGems + (values.GetValueOrDefault("GEMS") is int gems ? gems : 0);
        AnalyticAgent.LogEvent("Boss_Reward", values);
    }
}
