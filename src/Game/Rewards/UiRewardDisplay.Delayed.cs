using System.Linq;
using Brindlemoor.Items;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Rewards whose item data could not be loaded. The device stores their IDs until the data is available and the player is in the hub.
// Boxes that were never opened, such as one whose purchase got no response, are opened there too.
public partial class UiRewardDisplay
{
    private const float SECONDS_BETWEEN_CHECKS = 1f;

    /// <summary>Item IDs with their quantities.</summary>
    private readonly Dictionary<int, int> mDelayedItems = [];

    private static string pDelayedItemsKey => "lateRewards" + UserInfo.pInstance?.UserID;

    /// <summary>Whether the player is in the main state or at the rewards, and no other screen, loading or tutorial is in progress.</summary>
    private static bool pIsPlayerFree =>
        UI._GlobalExclusiveUI == null
            && mRequest is not { pIsLoading: true }
            && !RetryDialog.pIsOpen
            && !ResourceManager.pLevelLoading
            && !ResourceManager.pLevelLoadingScreen
            && StateManager.pInstance != null
            && (StateManager.pInstance.pState == HubState.REWARDS
                || (StateManager.pInstance.pState == HubState.MAIN && Finder.OfType<CommonLevelBrm>()!.pWaitListCompleted))
            && Finder.OfType<UiRewardDisplay>() == null
            && Array.TrueForAll(Finder.AllOfType<PointerTutorial>(), static lesson => lesson.pIsTutorialPaused);

    /// <summary>Shows rewards that a server failure has hidden, as soon as the data is available and the player is free.</summary>
    public static void ShowDelayedRewards()
    {
        CommonLevelBrm? scene = Finder.OfType<CommonLevelBrm>();
        if (scene != null)
        {
            scene.StartRoutine(ShowDelayedWhenReady());
        }
    }

    /// <summary>Opens boxes that were granted when no screen was waiting for them any more.</summary>
    public static void OpenDelayedBoxes(CommonInventoryResponse response)
    {
        // The player may have logged out meanwhile.
        if (CommonInventoryData.pIsReady)
        {
            // An inventory load that is already running may not include the boxes yet; Reload makes it repeat.
            CommonInventoryData.pInstance.AddMissingUnits(response);
            CommonInventoryData.pInstance.Reload();
            ShowDelayedRewards();
        }
    }

    private static IEnumerator ShowDelayedWhenReady()
    {
        // Further items may be stored meanwhile, or another display may have shown them.
        while (CommonInventoryData.pInstance.pIsReloadPending || LoadDelayedItems() is not null)
        {
            if (pIsPlayerFree && !CommonInventoryData.pInstance.pIsReloadPending && LoadDelayedItems() is { } delayed)
            {
                int[] uncachedIDs = [.. delayed.Items.Keys.Where(static item => !ItemData.IsCached(item))];
                if (uncachedIDs.Length == 0)
                {
                    EncryptedStorage.Remove(pDelayedItemsKey);
                    Show(delayed);
                    yield break;
                }
                // Items that were used up are missing in the inventory, so their data is loaded here. Once each request has ended,
                // even without data, the rest can be shown.
                Array.ForEach(uncachedIDs, static item => ItemData.Load(item, null));
            }
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_CHECKS);
        }
    }

    private static DelayedItems? LoadDelayedItems()
    {
        DelayedItems delayed = EncryptedStorage.Read<DelayedItems>(pDelayedItemsKey) ?? new DelayedItems([]);
        foreach (UserItemData box in CommonInventoryData.pInstance.GetItems(ItemCategory.LOOT_BOX) ?? [])
        {
            delayed.Items.TryAdd(box.Item.ItemID, box.Quantity);
        }
        return delayed.Items.Count > 0 ? delayed : null;
    }

    private static void Show(DelayedItems delayed)
    {
        // Some boxes may have been opened together with others meanwhile.
        int[] ownedIDs = [.. delayed.Items.Keys.Where(static item => CommonInventoryData.pInstance.FindItem(item) is not null)];
        if (ownedIDs.Length > 0)
        {
            DisplayRewardDrop(
                display =>
                {
                    display.mHasShownFailure = true;
                    display.SetLootBoxRarity(ownedIDs.Max(static item => UIStoreBrm.FindChestRarity(ItemData.FindCached(item)!)), RewardLootBoxType.GAMEPLAY);
                    Array.ForEach(ownedIDs, item => display.AddItemReward(item, delayed.Items[item]));
                    display.RedeemAllRewards();
                },
                container: null,
                allowSell: true);
        }
    }

    private void AddDelayedItem(Reward reward)
    {
        if (reward.pItemID is { } item && ItemData.FindCached(item) is null)
        {
            mDelayedItems[item] = mDelayedItems.GetValueOrDefault(item) + (reward.pQuantity ?? 1);
        }
    }

    private void SaveDelayedItems()
    {
        if (mDelayedItems.Count > 0)
        {
            foreach ((int item, int quantity) in EncryptedStorage.Read<DelayedItems>(pDelayedItemsKey)?.Items ?? [])
            {
                mDelayedItems[item] = mDelayedItems.GetValueOrDefault(item) + quantity;
            }
            EncryptedStorage.Write(pDelayedItemsKey, new DelayedItems(mDelayedItems));
            mDelayedItems.Clear();
            ShowDelayedRewards();
            ShowNoResponse();
        }
    }

    private sealed record DelayedItems(Dictionary<int, int> Items);
}
