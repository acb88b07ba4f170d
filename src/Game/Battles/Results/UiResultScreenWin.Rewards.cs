using System.Linq;
using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Sounds;

namespace Brindlemoor.Screens;

// The reward display: first for the boxes of the level, later for the items of a new rank.
public partial class UiResultScreenWin
{
    private static readonly LocaleString NextText = new("Next");

    private UiRewardDisplay? mResultScreenLootBoxReward;

    /// <summary>
    /// Items that a new rank has brought and that are still in the inventory. A chest may have been opened together with the boxes of
    /// the level.
    /// </summary>
    private IEnumerable<AchievementReward> pRankItems =>
        mRewards.Where(static reward => reward.PointTypeID == RewardType.Item && CommonInventoryData.pInstance.FindItem(reward.ItemID) is not null);

    /// <summary>IDs of the boxes to open: those of the level, and those of earlier levels that are still closed.</summary>
    private IEnumerable<int> pBoxes => mlootRarityList.Select(static box => box._ItemID).Where(static id => id > 1)
        .Union((CommonInventoryData.pInstance.GetItems(ItemCategory.LOOT_BOX) ?? []).Select(static entry => entry.Item.ItemID));

    /// <summary>Called when the boxes have been shown, or if there are none.</summary>
    public void HandleOnRewardsClosed()
    {
        if (mResultScreenLootBoxReward != null)
        {
            mResultScreenLootBoxReward.OnOkButtonClicked -= HandleOnRewardsClosed;
        }
        pVisible = true;
        SoundChannel.Play(_WinFX, "Music_Pool", inForce: true);
        StartRoutine(ShowXP());
    }

    private void OpenRewards(OnRewardUILoaded onLoaded, Action onGivenUp) => UiRewardDisplay.DisplayRewardDrop(
        display =>
        {
            display.SetOkButtonText(NextText.GetLocalizedString());
            onLoaded(display);
            display.RedeemAllRewards();
        },
        container: null,
        allowSell: mNextAllowed && mReplayAllowed,
        onGivenUp);

    private void OnBoxesLoaded(UiRewardDisplay display)
    {
        mResultScreenLootBoxReward = display;
        display.OnOkButtonClicked += HandleOnRewardsClosed;
        if (!GameData.pIsFirstBattleDone)
        {
            ShowTutorialRewards(display);
            return;
        }
        foreach (int box in pBoxes)
        {
            display.AddLootBoxRewards(box);
        }
        display.SetLootBoxRarity(mlootRarityList.Select(static box => box._Rarity).DefaultIfEmpty().Max(), RewardLootBoxType.GAMEPLAY);
    }

    private void OnRankItemsLoaded(UiRewardDisplay display)
    {
        foreach (AchievementReward reward in pRankItems)
        {
            display.AddItemReward(reward.ItemID, reward.Amount ?? 1, reward.CommonInventoryID);
        }
    }

    /// <summary>Shows the items that the tutorial of the first battle has already given.</summary>
    private static void ShowTutorialRewards(UiRewardDisplay display)
    {
        foreach (int id in LevelFUEManager.pInstance == null ? [] : LevelFUEManager.pInstance._RewardLookupItemIds)
        {
            if (CommonInventoryData.pInstance.FindItem(id) is not { } giftItem)
            {
                continue;
            }
            if (ItemCategory.IsCharacter(giftItem.Item)
                && CharacterData.GetDataForInventoryItem(giftItem) is { } character
                && CharacterInventoryManager.pInstance != null)
            {
                CharacterInventoryManager.pInstance.UpdateCharacterCodex(character);
            }
            display.AddItemReward(giftItem);
        }
        GamePairData.Save();
        display.SetLootBoxRarity(RarityType.ANY, RewardLootBoxType.GAMEPLAY);
    }
}
