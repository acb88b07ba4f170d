using System.Linq;
using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Sounds;

namespace Brindlemoor.Screens;

// What the player gets to see in the reward display: first the boxes of the level, later what a new rank has brought.
public partial class UiResultScreenWin
{
    private static readonly LocaleString NextText = new("Next");

    private UiRewardDisplay? mResultScreenLootBoxReward;

    /// <summary>What a new rank has brought. A chest may have been opened along with those of the level.</summary>
    private IEnumerable<AchievementReward> pRankItems =>
        mRewards.Where(static reward => reward.PointTypeID == RewardType.Item && CommonInventoryData.pInstance.FindItem(reward.ItemID) is not null);

    /// <summary>The boxes have been seen, or there are none.</summary>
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
            ShowFirstGifts(display);
            return;
        }
        // What an earlier game has found, but not opened, is opened along.
        IEnumerable<int> held = (CommonInventoryData.pInstance.GetItems(ItemCategory.LOOT_BOX) ?? []).Select(static entry => entry.Item.ItemID);
        foreach (int box in mlootRarityList.Select(static box => box._ItemID).Where(static id => id > 1).Union(held))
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

    /// <summary>The lesson of the first battle has given these already.</summary>
    private static void ShowFirstGifts(UiRewardDisplay display)
    {
        foreach (int id in LevelFUEManager.pInstance == null ? [] : LevelFUEManager.pInstance._RewardLookupItemIds)
        {
            if (CommonInventoryData.pInstance.FindItem(id) is not { } gift)
            {
                continue;
            }
            if (ItemCategory.IsCharacter(gift.Item) && CharacterData.GetDataForInventoryItem(gift) is { } character && CharacterInventoryManager.pInstance != null)
            {
                CharacterInventoryManager.pInstance.UpdateCharacterCodex(character);
            }
            display.AddItemReward(gift);
        }
        GamePairData.Save();
        display.SetLootBoxRarity(RarityType.ANY, RewardLootBoxType.GAMEPLAY);
    }
}
