using System.Globalization;
using Brindlemoor.Battles;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The server opens the boxes. What came out of them gets its stats here, and a card; a box in a box is opened in its turn.
public partial class UiRewardDisplay
{
    /// <summary>The services may have opened the boxes all the same.</summary>
    public LocaleString _UnansweredText = new("The chest won't open just now. What's inside is still yours.");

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

    /// <summary>Often several things fail at once, and of what opens unasked nothing is told.</summary>
    private bool mIsTold;

    /// <summary>Where a granted item comes from: the box that names its drops, and the entry that it has become.</summary>
    private sealed record Origin(int Box, int Entry, int Quantity);

    private static int GetLootBoxID(CommonInventoryResponse response, int prizeItemID) =>
        response.PrizeItems?.Find(prize => prize.PrizeItemID == prizeItemID)?.ItemID ?? NO_BOX;

    private void OnRedeemComplete(CommonInventoryResponse? response)
    {
        if (response is not { Success: true })
        {
            VlxDebug.Log($"!!!!!!!!!!!!!OnRedeemComplete failed!!!!!!!!!{mRemainingRewardCount}: {mProcessedRewardData.Count}");
            if (response is null && !mIsTold)
            {
                // It opens when the services answer again, or else when the player comes home.
                ShowLate();
                TellUnanswered();
            }
            mUserItemDataList = [];
            CountDown();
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
        CountDown();
    }

    private void TellUnanswered()
    {
        // Whoever has gone on, into a battle perhaps, isn't disturbed.
        if (!mIsTold && !mIsClosed && this != null)
        {
            mIsTold = GameUtilities.ShowFailure(_UnansweredText.GetLocalizedString()) != null;
        }
    }

    private void ProcessRedeemedItem(int inItemID, ItemData? inItemData, object? inUserData)
    {
        if (inItemData is null)
        {
            mLate[inItemID] = mLate.GetValueOrDefault(inItemID) + ((Origin)inUserData!).Quantity;
            NoteLate();
            CountDown();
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
        CountDown();
        VlxDebug.Log($"ProcessRedeemedItem :{inItemID}: RemainingRewardsCount = {mRemainingRewardCount}");
    }

    /// <summary>Makes the entry that a card shows, and counts what it is.</summary>
    private UserItemData SetStats(ItemData item, Origin origin)
    {
        int id = origin.Entry > 0 ? origin.Entry : CommonInventoryData.NO_ID;
        var entry = new UserItemData { Item = item, UserInventoryID = id, Quantity = origin.Quantity, Uses = item.Uses };
        string drop = origin.Box.ToString(CultureInfo.InvariantCulture);
        if (ItemCategory.IsAscendMaterial(item))
        {
            ItemManager.SetDroppedCharacterStats(entry, drop, syncWithServer: true);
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
            ItemManager.SetDroppedCharacterStats(entry, drop, syncWithServer: true);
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
